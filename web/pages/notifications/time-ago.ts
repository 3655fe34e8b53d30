/** "5m ago"; after a week, the date alone. */
export function timeAgo(time: string | null | undefined, now = Date.now()): string {
  // Null has to become NaN here: as a date of its own it would count as 1970.
  const date = new Date(time || Number.NaN)
  if (Number.isNaN(date.getTime())) return ''
  const seconds = Math.floor((now - date.getTime()) / 1000)
  // A time in the future gives negative seconds and ends here too.
  if (seconds < 60) return 'just now'
  if (seconds < 3600) return `${Math.floor(seconds / 60)}m ago`
  // 5400 seconds are 1.5 hours and show as "1h ago".
  if (seconds < 86_400) return `${Math.floor(seconds / 3600)}h ago`
  if (seconds < 604_800) return `${Math.floor(seconds / 86_400)}d ago`
  return date.toLocaleDateString()
}
