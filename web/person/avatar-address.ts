import { photoAddress as photoAt } from '#core/person/photo-address.ts'
import { apiBase } from '../http/api-base.ts'

export const photoAddress = (given: unknown): string | null => photoAt(given, apiBase('keep'))

/** Whatever could end the quoted text of a style or an attribute. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are looked for
const BREAKS_OUT = /[\x00-\x1f\x7f"'()\\<>]/

/** The same as it may stand in a style value: a web address, a picture as data, or a path of the backend. */
export function avatarAddress(given: unknown): string | null {
  const address = photoAddress(given) ?? ''
  return /^(https?:\/\/|\/|data:image\/)/i.test(address) && !BREAKS_OUT.test(address) ? address : null
}
