/**
 * Turns a time into a short age, rounded down, or into a date from seven days on.
 */
const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** "5m ago", "3h ago", "6d ago", then the day. */
export function formatTime(iso: string | null | undefined, now = Date.now()): string {
  const at = iso ? Date.parse(iso) : Number.NaN
  if (Number.isNaN(at)) return ''
  const age = now - at
  // A time in the future has a negative age and ends up here too.
  if (age < MINUTE) return 'just now'
  if (age < HOUR) return `${Math.floor(age / MINUTE)}m ago`
  if (age < DAY) return `${Math.floor(age / HOUR)}h ago`
  if (age < 7 * DAY) return `${Math.floor(age / DAY)}d ago`
  return new Date(at).toLocaleDateString([], { month: 'short', day: 'numeric' })
}
