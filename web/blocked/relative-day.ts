const DAY = 86_400_000

/** How many days ago something was, for people: "yesterday", "3 days ago", "Mar 5". */
export function relativeDay(time: string | null | undefined, now = Date.now()): string {
  const date = new Date(time || Number.NaN)
  if (Number.isNaN(date.getTime())) return ''
  const days = Math.floor((now - date.getTime()) / DAY)
  // The clocks of two machines differ a little.
  if (days <= 0) return 'today'
  if (days === 1) return 'yesterday'
  if (days < 7) return `${days} days ago`
  if (days < 30) return `${Math.floor(days / 7)} week(s) ago`
  const isThisYear = date.getFullYear() === new Date(now).getFullYear()
  return date.toLocaleDateString('en-US', {
    month: 'short',
    day: 'numeric',
    ...(!isThisYear && { year: 'numeric' }),
  })
}
