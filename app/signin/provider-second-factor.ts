import type { ProviderSignInMessage } from '#core/records/auth.ts'

/**
 * A sign-in that needs a second factor ends on the app's own page, in the provider's window. It goes on where it
 * began: this window passes it on and closes. False for every other start of the app.
 */
export function passSecondFactorOn(): boolean {
  const [path, query] = location.hash.slice(1).split('?')
  const result = new URLSearchParams(query)
  const [pending_id, state] = [result.get('pending_id'), result.get('state')]
  const opener: Window | null = window.opener
  if (path !== '/verify-mfa' || !pending_id || !state || !opener || opener === window) return false
  const message = { type: 'oauth-mfa', pending_id, state, email: result.get('email') ?? '' } as const
  opener.postMessage(message satisfies ProviderSignInMessage, location.origin)
  window.close()
  return true
}
