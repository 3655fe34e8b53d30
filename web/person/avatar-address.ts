import { apiBase } from '../http/api-base.ts'

/** Where a picture of somebody lies. Paths are the backend's; what is neither a path nor an address stays as it is. */
export function photoAddress(given: unknown): string | null {
  if (typeof given !== 'string' || !given) return null
  const address = given.trim()
  if (/^(data:|https?:\/\/)/.test(address)) return address
  return address.startsWith('/') ? apiBase('keep').replace(/\/$/, '') + address : given
}

/** Whatever could end the quoted text of a style or an attribute. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are looked for
const BREAKS_OUT = /[\x00-\x1f\x7f"'()\\<>]/

/** The same as it may stand in a style value: a web address, a picture as data, or a path of the backend. */
export function avatarAddress(given: unknown): string | null {
  const address = photoAddress(given) ?? ''
  return /^(https?:\/\/|\/|data:image\/)/i.test(address) && !BREAKS_OUT.test(address) ? address : null
}
