import { userIdOf } from '#core/session/claims.ts'
import { sessionKeys } from '#core/storage/session.ts'

/** The person who is signed in on this device. An answer that comes late may be about somebody else. */
export const whoIsHere = () => userIdOf(localStorage.getItem(sessionKeys.accessToken))
