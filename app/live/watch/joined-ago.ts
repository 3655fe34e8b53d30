import { pluralize } from '#ui/time.ts'

/** How long ago a viewer came, in minutes and hours, however many. */
export function joinedAgo(joinedAt: string | null | undefined, now: number): string {
  const minutes = Math.floor((now - Date.parse(joinedAt ?? '')) / 60_000)
  if (!(minutes > 0)) return 'just now'
  return `${minutes < 60 ? pluralize(minutes, 'minute') : pluralize(Math.floor(minutes / 60), 'hour')} ago`
}
