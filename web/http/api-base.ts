/** Where the backend listens on a developer's machine. */
export const LOCAL_API = 'http://localhost:8000'

/**
 * The configured address of the backend. What an empty one means is the caller's to say: `keep` it (addresses stay
 * relative to the page), take the `local` one instead, or `refuse` to go on (the answer is empty then).
 */
export function apiBase(whenEmpty: 'keep' | 'local' | 'refuse'): string {
  const configured = window.AppConfig?.API_BASE_URL
  if (whenEmpty === 'refuse') return window.__LU_FORCE_EMPTY_API_URL__ ? '' : (configured ?? '')
  return (whenEmpty === 'keep' ? configured : configured || undefined) ?? LOCAL_API
}
