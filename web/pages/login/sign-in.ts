import { readClaims } from '#core/page/token-clock.ts'
import type { AuthTokenResponse } from '#core/records/auth.ts'

const refusals = new Map<unknown, string>([
  ['account_locked', 'Account is locked. Please contact support.'],
  ['account_suspended', 'Your account has been suspended. Please contact support.'],
  ['email_not_verified', 'Please verify your email address before logging in.'],
  ['too_many_attempts', 'Too many failed login attempts. Please try again in 1 hour.'],
])

/** What the form says about a failed attempt: mostly the same, so that nobody learns who has an account. */
export function refusalText(failure: unknown): string {
  const { detail, error } = failure as { detail?: unknown; error?: unknown }
  const isRecord = typeof detail === 'object' && detail && !Array.isArray(detail)
  const code = isRecord ? (detail as { error?: unknown }).error : error
  return refusals.get(code) ?? 'Invalid email or password'
}

/** Whether the reply's token can be read and belongs to the person whom the reply names. */
export function hasOwnToken(reply: AuthTokenResponse): reply is AuthTokenResponse & { access_token: string } {
  const claims = readClaims(reply.access_token)
  return !!claims && (!reply.user_id || claims.uid === reply.user_id)
}
