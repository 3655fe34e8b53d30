import { photoAddress } from '../person/photo-address.ts'

/** The photo that came with a call: from the other side, so it may be anything. */
export const absolutePhoto = (given: unknown): string =>
  (typeof given === 'string' && photoAddress(given.trim())) || ''
