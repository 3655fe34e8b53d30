/** The token that the link from the mail carries: after the `#`, where no server sees it, or as older links do. */
export function readResetToken({ hash, search }: Pick<Location, 'hash' | 'search'>): string {
  const token = new URLSearchParams(hash.replace(/^#/, '')).get('token')
  if (token) return token
  const older = new URLSearchParams(search).get('token')
  if (older)
    console.warn('Password-reset token received via query string (legacy). New emails use URL fragment.')
  return older ?? ''
}
