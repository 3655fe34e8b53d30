import type { AuthTokenResponse } from '#core/records/auth.ts'
import { checkPkceEcho, consumeOAuthState } from './provider-handoff.ts'

export interface FailedReturn {
  /** The step that failed. */
  failed: 'parse' | 'server' | 'state' | 'pkce' | 'mfa' | 'token'
  /** The backend's reason where it gave one: a key, or words. */
  reason?: string
}

/**
 * Reads and checks the address of the app's own scheme with which a provider's sign-in returns to a phone. The state
 * that was kept for it is used up.
 */
export async function readProviderReturn(address: string): Promise<AuthTokenResponse | FailedReturn> {
  const [, path, query] = /^lumora:\/\/([^?#/]+)\/?(?:\?([^#]*))?(?:#.*)?$/.exec(address) ?? []
  if (!path) return { failed: 'parse' }
  const result = new URLSearchParams(query)
  const get = (name: string) => result.get(name) || undefined

  if (path === 'oauth-error') return { failed: 'server', reason: get('message') }
  if (!consumeOAuthState(get('state'))) return { failed: 'state' }
  if (!(await checkPkceEcho(get('code_challenge')))) return { failed: 'pkce' }
  if (path === 'oauth-mfa') {
    const pending_id = get('pending_id')
    return pending_id ? { mfa_required: true, pending_id, email: get('email') } : { failed: 'mfa' }
  }
  const access_token = get('token')
  return access_token ? { access_token, refresh_token: get('refresh_token') } : { failed: 'token' }
}
