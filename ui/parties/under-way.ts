import type { PartyId } from '#core/parties/api.ts'
import { underWay } from '../under-way.ts'

// What is being done about parties, by party. It goes on when its screen is left, and shows again on the way back.
export const joining = underWay<PartyId>()
export const leaving = underWay<PartyId>()
export const keeping = underWay<PartyId>()
export const accepting = underWay<PartyId>()
export const declining = underWay<PartyId>()
export const checkingIn = underWay<PartyId>()
export const telling = underWay<PartyId>()
export const deleting = underWay<PartyId>()
