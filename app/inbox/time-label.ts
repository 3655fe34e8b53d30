const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** How old something is, in the room that a row has for it: "now", "5m", "3h", "Mon", "Jan 5". */
export function timeLabel(time: string | null | undefined, now = Date.now()): string {
  const date = new Date(time ?? '')
  const age = now - date.getTime()
  if (Number.isNaN(age)) return ''
  if (age < MINUTE) return 'now'
  if (age < HOUR) return `${Math.floor(age / MINUTE)}m`
  if (age < DAY) return `${Math.floor(age / HOUR)}h`
  if (age < 7 * DAY) return date.toLocaleDateString('en-US', { weekday: 'short' })
  return date.toLocaleDateString('en-US', { month: 'short', day: 'numeric' })
}

/** "Blocked 5m ago", "Blocked on Jan 5". */
export function blockedLabel(time: string, now = Date.now()): string {
  const label = timeLabel(time, now)
  if (!label) return 'Blocked'
  if (label === 'now') return 'Blocked just now'
  return /^\d+[mh]$/.test(label) ? `Blocked ${label} ago` : `Blocked on ${label}`
}
