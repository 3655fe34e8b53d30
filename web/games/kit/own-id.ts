/** The signed-in person's numeric id, read from the access token; 0 without a readable one. */
export function ownUserId(): number {
  try {
    const token = window.AuthUtils?.getStoredToken() ?? localStorage.getItem('jwt') ?? ''
    const part = token.split('.')[1]!.replace(/-/g, '+').replace(/_/g, '/')
    const claims = JSON.parse(atob(part)) as { uid?: unknown; sub?: unknown }
    return Number(claims.uid ?? claims.sub) || 0
  } catch {
    return 0
  }
}
