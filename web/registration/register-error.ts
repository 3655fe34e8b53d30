/*
 * Picks the one line that explains a refused registration. The status 409 is settled first, then
 * the shape of `detail` decides, and whatever yields no fitting text falls through to `message`
 * and at last to a fixed sentence. Length limits keep long texts out of the form.
 */
import { isMachineTalk } from '#core/errors/machine-words.ts'

const fits = (text: unknown, most: number): text is string =>
  typeof text === 'string' && !!text && text.length <= most

/** What the form says of a refused registration. `detail` is the backend's, of any shape. */
export function buildRegisterError(status: number | undefined, detail: unknown, message: unknown): string {
  if (status === 409)
    return fits(detail, 120) ? detail : 'That email is already registered. Try logging in instead.'
  if (Array.isArray(detail)) {
    // Of a list only the first entry is told.
    const msg: unknown = detail[0]?.msg
    if (msg) return fits(msg, 220) ? msg : 'Please check your details and try again.'
  } else if (typeof detail === 'object' && detail) {
    const { messages, ...words } = detail as Record<string, unknown>
    if (Array.isArray(messages) && messages.length) {
      // Two messages of 120 characters make 243 with the separator, over the limit, so only the
      // first is shown.
      const joined = messages.join(' • ')
      return joined.length <= 220 ? joined : String(messages[0])
    }
    // The first word that isn't empty is chosen before `fits` looks at it: an object in `detail`
    // hides a usable `message` beside it.
    const text = words.detail || words.label || words.message
    if (fits(text, 220)) return text
  } else if (fits(detail, 160)) return detail
  const isTelling = fits(message, 100) && message !== 'Request failed' && !isMachineTalk(message)
  return isTelling ? message : 'Registration failed. Please try again.'
}
