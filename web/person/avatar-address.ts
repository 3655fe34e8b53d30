import { apiBase } from '../http/api-base.ts'

/** Whatever could end the quoted text of a style or an attribute. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are looked for
const BREAKS_OUT = /[\x00-\x1f\x7f"'()\\<>]/

/** An address from outside as it may stand in a style value: a web address, a picture as data, or a path of the backend. */
export function avatarAddress(given: unknown): string | null {
  const address = typeof given === 'string' ? given.trim() : ''
  if (BREAKS_OUT.test(address)) return null
  if (/^https?:\/\//.test(address) || /^data:image\//i.test(address)) return address
  return address.startsWith('/') ? apiBase('keep').replace(/\/$/, '') + address : null
}
