import { readClaims } from '#core/page/token-clock.ts'
import { storedToken } from '#web/session/tokens.ts'

/** The signed-in person's numeric id, read from the access token; 0 without a readable one. */
export function ownUserId(): number {
  const claims = readClaims(storedToken())
  return Number(claims?.uid ?? claims?.sub) || 0
}
