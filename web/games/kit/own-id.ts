import { readClaims } from '#core/session/claims.ts'
import { sessionKeys } from '#core/storage/session.ts'

/** The signed-in person's numeric id, read from the access token; 0 without a readable one. */
export function ownUserId(): number {
  const claims = readClaims(
    window.AuthUtils?.getStoredToken() ?? localStorage.getItem(sessionKeys.accessToken),
  )
  return Number(claims?.uid ?? claims?.sub) || 0
}
