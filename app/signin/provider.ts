import { type Provider, providers } from '#core/look/provider-marks.ts'
import type { AuthTokenResponse } from '#core/records/auth.ts'
import { useHaptics } from '../native/haptics.ts'
import { useBrowser } from '../native/in-app-browser.ts'
import { isNative } from '../native/phone.ts'
import { hasAppleSignIn, hasWebAuthSession } from '../native/web-auth.ts'
import { signInWithAppleNative } from './provider-apple.ts'
import { ProviderError, type ProviderPause } from './provider-error.ts'
import { finishSignIn } from './provider-finish.ts'
import { clearOAuthHandoff } from './provider-handoff.ts'
import { onFailedLink } from './provider-link.ts'
import { onProviderMessage, openProviderWindow, readMessage } from './provider-popup.ts'
import { signInWithSession } from './provider-session.ts'
import { authorizeAddress } from './provider-start.ts'

export type OnProviderError = (message: string, pause?: ProviderPause) => void

/** Milliseconds for all that happens in the provider's window. */
const PATIENCE = 300_000

/** Signing in with an account of somebody else's. A new start ends the one before. */
export function useOAuth() {
  let attempt = new AbortController()
  /** What is kept for the way back belongs to all tabs: only whoever left it may clear it. */
  let isBegun = false

  /** Ends what is under way: whatever still comes back from it is refused. */
  function cleanup(): void {
    attempt.abort()
    attempt = new AbortController()
    if (isBegun) clearOAuthHandoff()
    isBegun = false
  }

  /** Failures are told to `onError`; to leave the provider's page without signing in is none. */
  async function start(provider: Provider, onError: OnProviderError): Promise<void> {
    void useHaptics().tap()
    cleanup()
    isBegun = true
    const { signal } = attempt

    async function finish(reply: AuthTokenResponse | undefined) {
      if (!reply || signal.aborted) return
      cleanup()
      await finishSignIn(reply)
    }
    function fail(error: unknown) {
      if (signal.aborted) return
      cleanup()
      if (!(error instanceof ProviderError)) throw error
      onError(error.message, error.pause)
    }

    /** Brings the result where the provider's page hands it back here; elsewhere it comes by itself. */
    async function leave(): Promise<AuthTokenResponse | undefined> {
      const fault = window.AppConfig?.API_CONFIG_ERROR
      if (fault) throw new ProviderError(fault)
      if (provider === 'apple' && hasAppleSignIn()) return signInWithAppleNative(signal)

      const popup = isNative() ? undefined : openProviderWindow(providers[provider], signal)
      const address = await authorizeAddress(provider, signal)
      if (signal.aborted) return
      if (hasWebAuthSession()) {
        const reply = await signInWithSession(address, signal)
        // The person has closed it: nothing is on its way any more.
        if (!reply && !signal.aborted) cleanup()
        return reply
      }
      if (popup) {
        onProviderMessage(message => void readMessage(message).then(finish, fail), signal)
        const waiting = setTimeout(cleanup, PATIENCE)
        signal.addEventListener('abort', () => clearTimeout(waiting))
        popup.location.href = address
      } else {
        onFailedLink(fail, signal)
        await useBrowser().open(address)
      }
    }
    await leave().then(finish, fail)
  }

  /** Ends a sign-in whose tokens have come. */
  function handleToken(access_token: string, refresh_token?: string): Promise<void> {
    cleanup()
    return finishSignIn({ access_token, refresh_token })
  }

  return { start, cleanup, handleToken }
}
