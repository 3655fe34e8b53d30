/*
 * Turns the backend's replies to refused sign-ins and refused codes into sentences for people.
 * Both exported functions look for an error code first, then for a list of validation faults, then
 * for free text, and end at a fixed sentence. Reply bodies are untyped, so their nested parts go
 * through `recordOf` before a property is read.
 */
import { shortText } from '#core/errors/short-text.ts'

const loginCodes = new Map([
  ['invalid_credentials', 'Invalid email or password. Please try again.'],
  ['user_not_found', 'User not found. Please check your email address.'],
  ['account_locked', 'Account is locked. Please contact support.'],
  ['email_not_verified', 'Please verify your email address before logging in.'],
])
const wrongDevice = 'Device verification failed. Please refresh the page and try again.'
const verifyCodes = new Map([
  ['invalid_code', 'Invalid verification code. Please try again.'],
  ['expired_code', 'Verification code has expired. Please request a new one.'],
  ['too_many_attempts', 'Too many failed attempts. Please wait before trying again.'],
  ['fingerprint_required', wrongDevice],
  ['fingerprint_mismatch', wrongDevice],
])
const loginStatuses = new Map([
  [422, 'Please check your input. Make sure your password is at least 6 characters long.'],
  [401, 'Invalid email or password. Please try again.'],
])

type Body = Record<string, unknown>
/**
 * Null, arrays and primitives become an empty object, so destructuring the result can't throw.
 */
export const recordOf = (value: unknown): Body =>
  typeof value === 'object' && value && !Array.isArray(value) ? (value as Body) : {}

/**
 * Only the first fault is told; an empty list gives 'Validation error'.
 */
const firstFault = (faults: unknown[]) => {
  const { msg, message } = recordOf(faults[0])
  return String(msg || message || 'Validation error')
}

/** What to tell people about a refused sign-in. */
export function loginMessage(status: number, body: Body): string {
  const { error, detail, message } = body
  if (error) return loginCodes.get(String(error)) ?? `Login failed: ${error}`
  if (Array.isArray(detail)) return firstFault(detail)
  // A detail object without a message doesn't fall back to the body's own `message`: 422 with an
  // empty object as detail gives the password hint.
  const text = detail ? recordOf(detail).message || (typeof detail === 'string' && detail) : message
  return String(text || loginStatuses.get(status) || 'Login failed')
}

/** The same about a refused code, with the backend's own word for it. */
export function verifyRefusal(body: Body): { error: string | null; message: string } {
  const nested = recordOf(body.detail)
  const error = (nested.error ?? body.error) || null
  const refusal = (message: string) => ({ error: error && String(error), message })
  if (error) return refusal(verifyCodes.get(String(error)) ?? `Verification failed: ${error}`)
  if (Array.isArray(body.detail)) return refusal(firstFault(body.detail))
  const text = body.detail || body.message
  // An object that gets this far brought no error code, and as text it would read '[object
  // Object]'.
  if (!text || typeof text === 'object') return refusal('Invalid verification code')
  return refusal(shortText(text, 'Verification failed'))
}
