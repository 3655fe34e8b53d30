import type { RateLimitDetail } from '#core/records/auth.ts'

const FALLBACK = 'Failed to send reset link. Please try again.'

/** What the form says when the backend doesn't send a link. */
export function refusalText(status: number, body: Record<string, unknown>): string {
  if (status !== 429) return window.ApiUtils?.friendlyError(body, FALLBACK) ?? FALLBACK
  const limit = (body.detail ?? body) as Partial<RateLimitDetail>
  if (limit.message) return limit.message
  const time =
    limit.remaining_time_formatted ||
    (limit.remaining_time ? formatTimeRemaining(limit.remaining_time) : 'a few minutes')
  return `Too many reset requests. Please try again in ${time}.`
}

const counted = (count: number, unit: string) => `${count} ${unit}${count === 1 ? '' : 's'}`

/** A wait in its largest unit; hours and days with what is left over in the next smaller one. */
export function formatTimeRemaining(seconds: number | undefined): string {
  if (!seconds || seconds <= 0) return '0 minutes'
  const minutes = Math.floor(seconds / 60)
  const hours = Math.floor(minutes / 60)
  const days = Math.floor(hours / 24)
  if (days) return withRest(counted(days, 'day'), hours % 24, 'hour')
  if (hours) return withRest(counted(hours, 'hour'), minutes % 60, 'minute')
  return minutes ? counted(minutes, 'minute') : counted(seconds, 'second')
}

const withRest = (whole: string, rest: number, unit: string) =>
  rest ? `${whole} and ${counted(rest, unit)}` : whole
