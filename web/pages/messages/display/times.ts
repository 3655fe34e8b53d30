const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

type Time = string | null | undefined
const timeOf = (time: Time) => (time ? Date.parse(time) : Number.NaN)

/** "5m ago" and "3h ago", then the date as the browser writes it. */
export function formatTime(time: Time, now = Date.now()): string {
  const at = timeOf(time)
  const age = now - at
  if (Number.isNaN(at) || age < MINUTE) return 'now'
  if (age < HOUR) return `${Math.floor(age / MINUTE)}m ago`
  if (age < DAY) return `${Math.floor(age / HOUR)}h ago`
  return new Date(at).toLocaleDateString()
}

/** "9:05 PM" */
export function formatMessageTime(time: Time): string {
  const at = new Date(timeOf(time))
  const hour = at.getHours()
  if (Number.isNaN(hour)) return ''
  return `${hour % 12 || 12}:${String(at.getMinutes()).padStart(2, '0')} ${hour < 12 ? 'AM' : 'PM'}`
}

/** Days since some day long ago, as the calendar here counts them. */
const calendarDay = (at: Date) => Date.UTC(at.getFullYear(), at.getMonth(), at.getDate()) / DAY

/** "Today", "Yesterday", "Monday", "Mar 5", "Mar 5, 2023" */
export function formatDateLabel(time: Time, now = new Date()): string {
  const at = new Date(timeOf(time))
  if (Number.isNaN(at.getTime())) return 'Today'
  const age = calendarDay(now) - calendarDay(at)
  if (age === 0) return 'Today'
  if (age === 1) return 'Yesterday'
  if (age < 7) return at.toLocaleDateString('en-US', { weekday: 'long' })
  const year = at.getFullYear() === now.getFullYear() ? undefined : 'numeric'
  return at.toLocaleDateString('en-US', { month: 'short', day: 'numeric', year })
}
