const MINUTE = 60_000
const units: [name: string, ms: number, below: number][] = [
  ['minute', MINUTE, 60 * MINUTE],
  ['hour', 60 * MINUTE, 1440 * MINUTE],
  ['day', 1440 * MINUTE, 7 * 1440 * MINUTE],
]

/** How long ago that was, in words; the date alone after a week. */
export function timeAgo(date?: string | null): string {
  const time = new Date(date ?? '')
  if (Number.isNaN(time.getTime())) return ''
  const elapsed = Date.now() - time.getTime()
  if (elapsed < MINUTE) return 'just now'
  const unit = units.find(([, , below]) => elapsed < below)
  if (!unit) return time.toLocaleDateString()
  const count = Math.floor(elapsed / unit[1])
  return `${count} ${unit[0]}${count === 1 ? '' : 's'} ago`
}
