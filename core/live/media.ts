import { photoAddress } from '../person/photo-address.ts'

/**
 * Where a clip or a picture of a live stream lies. Its address comes from somebody else's device: only a safe one is
 * loaded, or a path of our own service, whose address is `base`.
 */
export function mediaAddress(given: unknown, base: string): string | undefined {
  const address = typeof given === 'string' ? given.trim() : ''
  if (/^https:\/\//i.test(address)) return address
  // Two slashes lead to another server; browsers take a backslash for one.
  if (/^\/(?![/\\])/.test(address)) return photoAddress(address, base) ?? undefined
}
