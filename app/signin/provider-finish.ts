import type { AuthTokenResponse } from '#core/records/auth.ts'
import { within } from '#core/time/within.ts'
import { useToast } from '#ui/useToast.ts'
import { router } from '../boot/router.ts'
import { useHaptics } from '../native/haptics.ts'
import { enterApp } from './enter-app.ts'
import { startSession } from './start-session.ts'

/** Milliseconds that the greeting waits for the profile. */
const PATIENCE = 3500

/** The app root covers the screen while it is true. */
export const tellSigning = (active: boolean) =>
  window.dispatchEvent(new CustomEvent('lu:oauth-signing', { detail: { active } }))

/** Takes a sign-in with a provider from its result to the first screen, or to the code that it still needs. */
export async function finishSignIn(reply: AuthTokenResponse): Promise<void> {
  const { mfa_required, pending_id, email = '' } = reply
  if (mfa_required) {
    await router.push({ name: 'verify-mfa', query: { pending_id, email } })
    return
  }
  void useHaptics().notification('success')
  tellSigning(true)
  try {
    startSession(reply)
    await enterApp()
    void showSignedInToast()
  } finally {
    tellSigning(false)
  }
}

/** A provider may know somebody under another address than they think. */
export async function showSignedInToast(): Promise<void> {
  const profile = await within(
    PATIENCE,
    window.ProfileCache?.getProfile().catch(() => null),
  )
  const email = profile?.email?.trim()
  if (email) useToast().show(`Signed in as ${email}`, 'success')
}
