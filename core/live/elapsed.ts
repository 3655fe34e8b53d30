/** Whole seconds since a time; nothing for one that is missing or broken. Below 0 for one that is still to come. */
export function secondsSince(start: string | null | undefined, now: number): number | undefined {
  const seconds = Math.floor((now - Date.parse(start ?? '')) / 1000)
  return Number.isNaN(seconds) ? undefined : seconds
}

/** "45s", "1m 5s", "2m": a unit that stands at 0 is left out. */
export function inMinutes(seconds: number): string {
  if (seconds < 60) return `${seconds}s`
  const rest = seconds % 60
  return `${Math.floor(seconds / 60)}m${rest ? ` ${rest}s` : ''}`
}

/** "1m 5s" since a time; nothing for one that is missing, broken or still to come. */
export function elapsedSince(start: string | null | undefined, now: number): string {
  const seconds = secondsSince(start, now) ?? -1
  return seconds < 0 ? '' : inMinutes(seconds)
}
