import { isDecided } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { readClaims } from '#core/page/token-clock.ts'
import type { AuthTokenResponse } from '#core/records/auth.ts'

const UNREACHABLE = 'Lumora can’t be reached right now. Check your connection and try again.'
const refusals = new Map<unknown, string>([
  ['account_locked', 'Account is locked. Please contact support.'],
  ['account_suspended', 'Your account has been suspended. Please contact support.'],
  ['email_not_verified', 'Please verify your email address before logging in.'],
  ['too_many_attempts', 'Too many failed login attempts. Please try again in 1 hour.'],
])

/**
 * What the form says about a failed attempt. Refusals mostly read the same, so that nobody learns who has an account; but
 * nobody is to change a right password because the service couldn't look at it.
 */
export function refusalText(failure: unknown): string {
  const { detail, error, status } = failure as Partial<ApiErrorShape> & { error?: unknown }
  const isRecord = typeof detail === 'object' && detail && !Array.isArray(detail)
  const code = isRecord ? (detail as { error?: unknown }).error : error
  return (
    refusals.get(code) ?? (status === 401 || isDecided(failure) ? 'Invalid email or password' : UNREACHABLE)
  )
}

/** Whether the reply's token can be read and belongs to the person whom the reply names. */
export function hasOwnToken(reply: AuthTokenResponse): reply is AuthTokenResponse & { access_token: string } {
  const claims = readClaims(reply.access_token)
  return !!claims && (!reply.user_id || claims.uid === reply.user_id)
}
