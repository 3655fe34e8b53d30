import { readonly, ref, watch } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import { deviceKeys } from '#core/storage/device.ts'
import { router } from '../boot/router.ts'
import { setPrivacyScreen } from '../native/privacy-screen.ts'
import { hasSession } from '../session/check-auth.ts'
import { sameSession } from '../session/same-session.ts'
import { useSecureStorage } from '../session/useSecureStorage.ts'

/** Milliseconds that the app may be away without being locked when it comes back. */
const AWAY = 30_000
/** The choice once more, in the phone's secure store: who clears the web view's storage doesn't open the lock. */
const MIRROR = 'lu_app_lock_mirror'

const enabled = ref(localStorage.getItem(deviceKeys.appLock) === '1')
const isLocked = ref(false)
/** When the app went away unlocked: by the clock, and by one that nobody can set, but that may rest with the phone. */
let leftAt: { clock: number; run: number } | undefined
const now = () => ({ clock: Date.now(), run: performance.now() })
let reconciling: Promise<void> | undefined
/** The session has ended, or was refused: there is nothing to lock until somebody signs in, though a token may be there. */
let isRefused = false

function keep(flag: boolean) {
  enabled.value = flag
  if (flag) localStorage.setItem(deviceKeys.appLock, '1')
  else localStorage.removeItem(deviceKeys.appLock)
}
function lock() {
  if (enabled.value && !isRefused && hasSession()) isLocked.value = true
}
function unlock() {
  isLocked.value = false
  leftAt = undefined
}

/** Either copy of the choice being on turns both on. */
async function reconcile() {
  try {
    const isMirrored = (await useSecureStorage().getItem(MIRROR)) === '1'
    if (isMirrored && !enabled.value) {
      keep(true)
      lock()
    } else if (!isMirrored && enabled.value) await useSecureStorage().setItem(MIRROR, '1')
  } catch {
    // Without the secure store, the web view's own copy decides.
  }
  setPrivacyScreen(enabled.value)
}

/** Locks at the start, if somebody is signed in and wants it. */
function init(): Promise<void> {
  lock()
  reconciling ??= reconcile()
  return reconciling
}

/** Turns the lock on or off; it doesn't lock at once. Rejects, with nothing changed, when the phone can't keep it. */
async function setEnabled(flag: boolean): Promise<void> {
  await useSecureStorage().setItem(MIRROR, flag ? '1' : '0')
  keep(flag)
  setPrivacyScreen(flag)
}

window.addEventListener('lu:app-state-change', ({ detail: { isActive } }) => {
  if (isActive) {
    const { clock, run } = now()
    const away = leftAt ? clock - leftAt.clock : 0
    // Whoever sets the clock back must not come in by that.
    if (away < 0 || Math.max(away, run - (leftAt?.run ?? run)) > AWAY) lock()
    leftAt = undefined
  } else if (!isLocked.value) leftAt = now()
})
/** Whoever signs out instead of unlocking must not see the screen under the lock: that one goes first. */
function unlockElsewhere() {
  leftAt = undefined
  isRefused = true
  if (!isLocked.value) return
  const stop = router.afterEach(() => {
    stop()
    unlock()
  })
}
atSessionEnd(unlockElsewhere)
window.addEventListener('lu:token-expired', unlockElsewhere)
window.addEventListener('lu:login-success', () => {
  isRefused = false
  // Whoever comes back from signing in elsewhere has just shown who they are.
  leftAt = undefined
})
router.afterEach(({ meta, redirectedFrom }, _from, failure) => {
  if (failure) return
  // Only the guard leads from a member's screen to the sign-in.
  if (meta.navLevel === 'auth' && redirectedFrom) {
    isRefused = true
    unlock()
  } else if (meta.auth !== false && isRefused) {
    // The same session goes on after all, without a sign-in.
    isRefused = false
    lock()
  }
})

/**
 * What comes from outside, by a link or a tapped notification, waits for the app's owner. False when they sign out
 * instead: it isn't for whoever comes next.
 */
export async function untilUnlocked(): Promise<boolean> {
  const isSame = sameSession()
  // The phone may hand over the tap before it says that the app is back, which may lock it.
  if (leftAt)
    await new Promise(resolve => window.addEventListener('lu:app-state-change', resolve, { once: true }))
  if (isLocked.value) await new Promise(resolve => watch(isLocked, resolve, { once: true }))
  return isSame()
}

/** The lock over the whole app that its owner's finger, face or passcode opens. */
export const useAppLock = () => ({
  enabled: readonly(enabled),
  isLocked: readonly(isLocked),
  init,
  setEnabled,
  unlock,
})
