/*
 * Turns the body of a refused code into one sentence. An error code is looked for first, then a
 * list of validation errors, then plain text; the first one found decides.
 */
import { isShort } from '#web/registration/refusal-text.ts'
import { recordOf } from '#web/session/sign-in-texts.ts'

const wrongDevice = 'Device verification failed. Please refresh the page and try again.'
/**
 * Keys are `unknown` so that whatever the body holds can be looked up without a check.
 */
const texts = new Map<unknown, string>([
  ['invalid_code', 'Invalid verification code. Please try again.'],
  ['expired_code', 'Code has expired. Please request a new one.'],
  ['too_many_attempts', 'Too many failed attempts. Please wait before trying again.'],
  ['fingerprint_required', wrongDevice],
  ['fingerprint_mismatch', wrongDevice],
])
const otherwise = 'Verification failed'

/** What the page says of a refused code. */
export function refusalText(body: Record<string, unknown>): string {
  const { detail, message } = body
  const error = recordOf(detail).error || body.error
  // A code without a text of its own is shown as it is, if short.
  if (error) return texts.get(error) ?? (isShort(error) ? error : otherwise)
  if (Array.isArray(detail)) {
    const { msg, message: words } = recordOf(detail[0])
    return String(msg || words || 'Validation error')
  }
  const text = detail || message
  // `detail` goes before `message` even when it is an object without words, so `{ detail: { odd: 1
  // }, message: 'unused' }` ends here.
  if (!text || typeof text === 'object') return 'Invalid verification code'
  return isShort(text) ? text : otherwise
}
