import { atSessionEnd } from '#core/page/session-end.ts'
import { makeRoom } from '#ui/sheets.ts'
import { router } from '../boot/router.ts'
import { useHaptics } from '../native/haptics.ts'
import { checkAuth } from '../session/check-auth.ts'
import { renewSession } from '../session/renew-session.ts'
import { sameSession } from '../session/same-session.ts'
import { useSecureStorage } from '../session/useSecureStorage.ts'
import { go } from './go.ts'
import { forgetLiveLink, type LiveInvitation, liveInvitation, PENDING } from './live-invitation.ts'

/** Milliseconds for which a link waits for the sign-in. */
const KEPT = 600_000

/** Opens the live tab, and with an id that session in it. Forced, since the tab may be open already. */
const toLive = (autoJoinSessionId?: number) =>
  go({ name: 'live', state: autoJoinSessionId ? { autoJoinSessionId } : {}, force: true })

/** Takes part in a session, after somebody has said yes to that. */
export async function joinLive({ sessionId, key }: LiveInvitation): Promise<void> {
  if (!key) return toLive(sessionId)
  const isSame = sameSession()
  const outcome = await import('../live/useLiveShare.ts')
    .then(({ useLiveShare }) => useLiveShare().redeemLink(sessionId, key))
    .catch(() => 'failed')
  if (!isSame()) return
  if (outcome === 'ended' || outcome === 'failed') void useHaptics().notification('error')
  await toLive(sessionId)
}

export async function openLive(read: (name: string) => string): Promise<void> {
  const [digits, key] = [read('sessionId'), read('k')]
  const isId = /^\d{1,19}$/.test(digits) && Number.isSafeInteger(Number(digits))
  const sessionId = isId ? Number(digits) : undefined
  if (!sessionId) return toLive()
  // Access tokens run out long before their session does.
  if (checkAuth() || (await renewSession())) {
    // A call would lie over the question; an earlier one is already there, and goes on with this link.
    if (!liveInvitation.value) makeRoom()
    liveInvitation.value = { sessionId, key }
    return
  }
  await useSecureStorage()
    .setItem(PENDING, JSON.stringify({ sessionId, k: key, at: Date.now() }))
    .catch(() => {})
  // Somebody who is signing in or up goes on with that, and with all that they have typed.
  const { name, meta } = router.currentRoute.value
  if (meta.navLevel !== 'auth' || name === 'welcome') await router.push('/login')
}

/** Goes on with a link after the sign-in that it had to wait for. Tried once. */
export async function redeemPendingLiveLink(): Promise<void> {
  try {
    const kept = await useSecureStorage().getItem(PENDING)
    if (!kept) return
    await forgetLiveLink()
    const { sessionId, k: key, at } = JSON.parse(kept)
    const age = Date.now() - at
    if (!sessionId || !(age >= 0 && age < KEPT)) return
    if (await enterApp()) liveInvitation.value = { sessionId, key }
  } catch {
    // Nothing that can be read is nothing to go on with.
  }
}

/**
 * Waits until the sign-in has led into the app, over whatever steps it still had to take: it would replace a screen
 * that opens before. False when the person signs out instead.
 */
function enterApp(): Promise<boolean> {
  const isInside = () => {
    const { auth, navLevel } = router.currentRoute.value.meta
    return auth !== false && (navLevel === 'tab' || navLevel === 'sub-page')
  }
  if (isInside()) return Promise.resolve(true)
  return new Promise(resolve => {
    const end = (isIn: boolean) => {
      stop()
      stopHearing()
      resolve(isIn)
    }
    const stop = router.afterEach(() => isInside() && end(true))
    const stopHearing = atSessionEnd(() => end(false))
  })
}
