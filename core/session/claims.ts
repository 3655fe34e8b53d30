import type { AccessTokenClaims } from '#core/records/auth.ts'

/**
 * The claims that an access token carries, or null for one that can't be read. The signature is not checked: only the
 * backend can tell whether a token is genuine.
 */
export function decodeClaims(token: string | null | undefined): AccessTokenClaims | null {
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
  const claims = decodeClaims(token)
  if (!claims) return null
  for (const name of ['uid', 'user_id', 'sub', 'id', 'userId']) {
    const id = claims[name]
    if (id) return id as number | string
  }
  return null
}
