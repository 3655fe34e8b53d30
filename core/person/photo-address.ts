/**
 * Where a picture of somebody lies. Paths are the service's, whose address is `base`: a page may come from elsewhere.
 * What is neither a path nor an address stays as it is, a picture from this device for one.
 */
export function photoAddress(given: unknown, base: string): string | null {
  if (typeof given !== 'string' || !given) return null
  const address = given.trim()
  if (/^(data:|https?:\/\/)/.test(address)) return address
  return address.startsWith('/') ? base.replace(/\/$/, '') + address : given
}
