import { providerErrorText } from '#core/errors/provider-error.ts'
import { router } from '../boot/router.ts'
import { useBrowser } from '../native/in-app-browser.ts'
import { ProviderError } from './provider-error.ts'
import { finishSignIn, tellSigning } from './provider-finish.ts'
import { clearOAuthHandoff, isHandoffUnderWay } from './provider-handoff.ts'
import { readProviderReturn } from './provider-return.ts'

/** Tells the screen from which the person has left for the provider's page. */
let tellScreen: ((error: ProviderError) => void) | undefined

/** Hears of a failure that the in-app browser hands back, until `signal` ends the sign-in. */
export function onFailedLink(listener: (error: ProviderError) => void, signal: AbortSignal) {
  tellScreen = listener
  signal.addEventListener('abort', () => {
    if (tellScreen === listener) tellScreen = undefined
  })
}

/** Goes on with a sign-in that the in-app browser has handed back by a link to the app. */
export async function followProviderLink(address: string): Promise<void> {
  // Any page can open such a link. Only a sign-in that was begun here can have failed.
  if (address.startsWith('lumora://oauth-error') && !tellScreen && !isHandoffUnderWay()) return
  const result = await readProviderReturn(address)
  // The one that is under way goes on.
  if ('failed' in result && result.failed === 'state' && isHandoffUnderWay()) return
  void useBrowser().close()
  if (!('failed' in result)) {
    tellSigning(address.startsWith('lumora://oauth-callback'))
    return finishSignIn(result)
  }
  // Its cover would hide what is said now.
  tellSigning(false)
  clearOAuthHandoff()
  // A return that is sound but empty has nothing to tell.
  if (result.failed === 'token' || result.failed === 'mfa') return
  const text = providerErrorText(result.reason) ?? result.reason ?? 'Sign in failed. Please try again.'
  // The phone may have ended the app meanwhile: then the sign-in begins anew.
  if (tellScreen) tellScreen(new ProviderError(text))
  else await router.push({ name: 'login', query: { oauth_error: text } })
}
