import type { RateLimitDetail } from '#core/records/auth.ts'

/** The detail of a 429, which may be the whole body. */
export const limitIn = (body: Record<string, unknown>) => (body.detail ?? body) as Partial<RateLimitDetail>

/** How long to wait after it, in words. */
export const waitIn = ({ remaining_time_formatted, remaining_time = 0 }: Partial<RateLimitDetail>): string =>
  remaining_time_formatted || (remaining_time > 0 ? formatTimeRemaining(remaining_time) : 'a few minutes')

/** What is said of any other refusal. */
export const friendly = (body: Record<string, unknown>, otherwise: string): string =>
  window.ApiUtils?.friendlyError(body, otherwise) ?? otherwise

/** What the form says when the backend doesn't send a link. */
export function refusalText(status: number, body: Record<string, unknown>): string {
  if (status !== 429) return friendly(body, 'Failed to send reset link. Please try again.')
  const limit = limitIn(body)
  return limit.message || `Too many reset requests. Please try again in ${waitIn(limit)}.`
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
