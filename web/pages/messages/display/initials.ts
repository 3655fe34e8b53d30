/** Beside a message, "mary jane watson" is "MJ". */
export const firstInitials = (name: string): string =>
  (name || 'User')
    .split(' ')
    .flatMap(word => [...word][0] ?? [])
    .slice(0, 2)
    .join('')
    .toUpperCase()
