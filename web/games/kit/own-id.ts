import { userIdOf } from '#core/session/claims.ts'
import { storedToken } from '#web/lib/session/tokens.ts'

/** The signed-in person's numeric id, read from the access token; 0 without a readable one. */
export function ownUserId(): number {
  return Number(userIdOf(storedToken())) || 0
}
