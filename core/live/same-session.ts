import type { LiveSessionId } from '../records/live.ts'

/** Ids are compared as text: a page may only know the one in its address. */
export const isSameSession = (one: LiveSessionId | undefined, other: LiveSessionId | undefined): boolean =>
  one !== undefined && String(one) === String(other)
