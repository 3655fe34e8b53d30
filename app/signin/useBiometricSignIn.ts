/*
 * Offers sign-in through the phone's own prompt and keeps the state that a form shows about it.
 * `check` asks the phone what it can do; `signIn` repeats that question, has the person prove who
 * they are, and hands over to `takeUpSession`, which restores the tokens, starts the session and
 * enters the app. Errors go to the `Attempt` that the caller passes in, so they appear with the
 * form's other ones. The first check runs on mounting, and another when the page becomes visible
 * again while enrollment is pending.
 */
import { onMounted, onUnmounted, readonly, ref } from 'vue'
import { sessionKeys } from '#core/storage/session.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useBiometric } from '../native/biometry.ts'
import { useHaptics } from '../native/haptics.ts'
import { useAuth } from '../session/useAuth.ts'
import { enterApp } from './enter-app.ts'
import { startSession } from './start-session.ts'
import type { Attempt } from './useAttempt.ts'

/** Signs in by finger or face, with the session that the phone's secure store still holds. */
export function useBiometricSignIn({ showError, clearError }: Attempt) {
  const { isAvailable, authenticate, isUserCancel, isEnrollmentError, biometryLabel } = useBiometric()
  const { impact, notification, tap } = useHaptics()
  const { restoreTokens, checkAuth } = useAuth()

  const availability = ref<'checking' | 'ready' | 'setup' | 'unavailable'>('checking')
  /** What the phone calls its way of telling its owner. */
  const label = ref(biometryLabel())
  /** Why it can't, in the phone's words. */
  const reason = ref('')
  const signingIn = ref(false)
  const checkingAgain = ref(false)
  const isLeft = useIsLeft()

  async function check() {
    const { available, needsEnrollment, biometryType, code = '' } = await isAvailable()
    label.value = biometryLabel(biometryType)
    reason.value = code
    availability.value = available ? 'ready' : needsEnrollment ? 'setup' : 'unavailable'
  }

  async function signIn() {
    // Set before the first `await`, the flag keeps a second tap from opening another prompt beside
    // the first.
    if (signingIn.value) return
    signingIn.value = true
    clearError()
    void impact('medium')
    try {
      // The answer from mounting may be outdated by now. In `setup` this ends without an error
      // text; only `unavailable` gets one.
      await check()
      if (availability.value === 'unavailable')
        showError('Biometric authentication is not available on this device.')
      if (availability.value !== 'ready') return
      await authenticate({ reason: 'Sign in to Lumora', allowDeviceCredential: true })
      if (!isLeft()) await takeUpSession()
    } catch (error) {
      // Cancelling is a choice, so nothing is shown; `finally` still frees the button.
      if (isUserCancel(error)) return
      // Moving to `setup` also makes `comeBack` look again after a visit to the settings.
      if (isEnrollmentError(error)) availability.value = 'setup'
      else showError('Biometric authentication failed. Please try again.')
    } finally {
      signingIn.value = false
    }
  }

  async function takeUpSession() {
    // Has to finish first: the check and the reads from localStorage below depend on it. Should
    // the access token still be absent there, `startSession` throws and `signIn` shows its general
    // failure.
    await restoreTokens()
    if (!checkAuth()) return showError('Session expired. Please log in with your password first.')
    void notification('success')
    startSession({
      access_token: localStorage.getItem(sessionKeys.accessToken) ?? undefined,
      refresh_token: localStorage.getItem(sessionKeys.refreshToken) ?? undefined,
    })
    await enterApp()
  }

  async function checkAgain() {
    checkingAgain.value = true
    clearError()
    void tap()
    await check()
    checkingAgain.value = false
    if (availability.value === 'ready') void notification('success')
    if (availability.value === 'setup')
      showError(`${label.value} still isn't set up. Finish enrollment in Settings first.`)
  }

  /** The person may have been in the phone's settings. */
  async function comeBack() {
    // The event also fires when the page gets hidden. While `checkAgain` runs, that function
    // reports the result itself.
    const isWaiting = availability.value === 'setup' && !checkingAgain.value
    if (document.visibilityState !== 'visible' || !isWaiting) return
    await check()
    if (availability.value === 'ready') clearError()
  }
  onMounted(() => {
    void check()
    document.addEventListener('visibilitychange', comeBack)
  })
  onUnmounted(() => document.removeEventListener('visibilitychange', comeBack))

  return {
    availability: readonly(availability),
    label: readonly(label),
    reason: readonly(reason),
    signingIn: readonly(signingIn),
    checkingAgain: readonly(checkingAgain),
    signIn,
    checkAgain,
  }
}
