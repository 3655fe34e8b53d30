/** How long ago something happened to the account: "3h ago", after a week its day. */
export function activityTime(time: string | null | undefined, now = Date.now()): string {
  const date = new Date(time || Number.NaN)
  if (Number.isNaN(date.getTime())) return ''
  const minutes = Math.floor((now - date.getTime()) / 60_000)
  const hours = Math.floor(minutes / 60)
  const days = Math.floor(hours / 24)
  if (minutes < 1) return 'Just now'
  if (hours < 1) return `${minutes}m ago`
  if (days < 1) return `${hours}h ago`
  if (days < 7) return `${days}d ago`
  return date.toLocaleDateString('en-US', { month: 'short', day: 'numeric', year: 'numeric' })
}
