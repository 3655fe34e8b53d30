import { providerErrorText } from '#core/errors/provider-error.ts'
import type { AuthTokenResponse, ProviderSignInMessage } from '#core/records/auth.ts'
import { ProviderError } from './provider-error.ts'
import { consumeOAuthState } from './provider-handoff.ts'

/** Pixels: a window of its own beside the app, where there is room for one. */
const SIZE = 'popup,width=480,height=720'

/**
 * Opens the window for the provider's page; it closes when `signal` ends the sign-in. Only a click may open one, so
 * this comes before the page's address is known.
 */
export function openProviderWindow(provider: string, signal: AbortSignal): Window {
  const popup = window.open('', '_blank', SIZE)
  if (!popup) throw new ProviderError('Your browser blocked the sign-in window. Allow it, then try again.')
  signal.addEventListener('abort', () => popup.close())
  // What it reports later would reach nobody.
  window.addEventListener('pagehide', () => popup.close(), { signal })
  popup.document.title = provider
  const { body } = popup.document
  const colour = (name: string) => getComputedStyle(document.documentElement).getPropertyValue(name)
  body.style.cssText =
    'display: grid; place-content: center; height: 100vh; margin: 0; font: 600 17px system-ui'
  Object.assign(body.style, { background: colour('--lu-page'), color: colour('--lu-ink') })
  body.textContent = `Opening ${provider}`
  return popup
}

/** Hears what the provider's window reports, until `signal` ends it. Other origins have no say here. */
export function onProviderMessage(listener: (message: ProviderSignInMessage) => void, signal: AbortSignal) {
  window.addEventListener(
    'message',
    ({ origin, data }) => {
      if (origin === location.origin && /^oauth-/.test(data?.type)) listener(data)
    },
    { signal },
  )
}

/** Takes a result only for the sign-in that was begun here. */
export async function readMessage(message: ProviderSignInMessage): Promise<AuthTokenResponse | undefined> {
  if (message.type === 'oauth-error')
    throw new ProviderError(providerErrorText(message.message) ?? (message.message || 'OAuth login failed'))
  if (message.type === 'oauth-success' && !message.access_token) return
  if (!consumeOAuthState(message.state))
    throw new ProviderError('OAuth state mismatch — possible CSRF attempt')
  if (message.type === 'oauth-mfa') return { ...message, mfa_required: true }
  return { access_token: message.access_token, refresh_token: message.refresh_token ?? undefined }
}
