import type { AccessTokenClaims } from '../records/auth.ts'
import { decodeClaims } from '../session/claims.ts'
import { deviceKeys } from '../storage/device.ts'

/** Seconds that a token which has just come lasts at least. */
const SHORTEST = 300

/** What a token says, with its expiry as this device's clock has it. Null for one that can't be read. */
export function readClaims(token: string | null | undefined): AccessTokenClaims | null {
  const claims = decodeClaims(token)
  const ahead = Number(localStorage.getItem(deviceKeys.clockAhead))
  return claims?.exp && ahead ? { ...claims, exp: claims.exp + ahead } : claims
}

/**
 * A token that has just come from the backend can't have run out. Where it seems to, this device's clock is ahead, and
 * nobody could stay signed in: from then on its expiry is read as that clock has it.
 */
export function noteClock(newToken: string | null | undefined) {
  const exp = decodeClaims(newToken)?.exp
  if (!exp) return
  const late = Math.ceil(Date.now() / 1000) - exp
  if (late > 0) localStorage.setItem(deviceKeys.clockAhead, String(late + SHORTEST))
  else localStorage.removeItem(deviceKeys.clockAhead)
}
