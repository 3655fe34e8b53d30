import type { AccessTokenClaims } from '#core/records/auth.ts'
import { deviceKeys } from '#core/storage/device.ts'

/** Seconds that a token which has just come lasts at least. */
const SHORTEST = 300

/**
 * The claims that an access token carries, or null for one that can't be read. The signature is not checked:
 * only the backend can tell whether a token is genuine.
 */
export function readClaims(token: string | null | undefined): AccessTokenClaims | null {
  const claims = decode(token)
  const ahead = Number(localStorage.getItem(deviceKeys.clockAhead))
  return claims?.exp && ahead ? { ...claims, exp: claims.exp + ahead } : claims
}

/**
 * A token that has just come from the backend can't have run out. Where it seems to, this device's clock is ahead, and
 * nobody could stay signed in: from then on its expiry is read as that clock has it.
 */
export function noteClock(newToken: string | null | undefined) {
  const exp = decode(newToken)?.exp
  if (!exp) return
  const late = Math.ceil(Date.now() / 1000) - exp
  if (late > 0) localStorage.setItem(deviceKeys.clockAhead, String(late + SHORTEST))
  else localStorage.removeItem(deviceKeys.clockAhead)
}

function decode(token: string | null | undefined): AccessTokenClaims | null {
  const part = token?.split('.')[1]
  if (!part) return null
  try {
    const bytes = Uint8Array.from(atob(part.replace(/-/g, '+').replace(/_/g, '/')), c => c.charCodeAt(0))
    const claims: unknown = JSON.parse(new TextDecoder().decode(bytes))
    return claims && typeof claims === 'object' ? (claims as AccessTokenClaims) : null
  } catch {
    return null
  }
}

/** The person that a token belongs to: the first of the id claims that says something. */
export function userIdOf(token: string | null | undefined): number | string | null {
  const claims = readClaims(token)
  if (!claims) return null
  for (const name of ['uid', 'user_id', 'sub', 'id', 'userId']) {
    const id = claims[name]
    if (id) return id as number | string
  }
  return null
}
