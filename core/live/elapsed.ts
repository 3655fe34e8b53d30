/** "1m 5s" since a time; nothing for one that is missing, broken or still to come. */
export function elapsedSince(start: string | null | undefined, now: number): string {
  const seconds = Math.floor((now - Date.parse(start ?? '')) / 1000)
  if (!(seconds >= 0)) return ''
  if (seconds < 60) return `${seconds}s`
  const rest = seconds % 60
  return `${Math.floor(seconds / 60)}m${rest ? ` ${rest}s` : ''}`
}
