import { watch } from 'vue'
import { useRouter } from 'vue-router'
import { whenBack } from '#core/page/when-back.ts'
import { useLater } from '#ui/useLater.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useAppLock } from '../lock/useAppLock.ts'
import { isNative } from '../native/phone.ts'
import { bindExisting, connect } from '../realtime/bridge.ts'
import { useReconnect } from '../realtime/on-reconnect.ts'
import { hasSession, signedIn } from '../session/check-auth.ts'
import { sameSession } from '../session/same-session.ts'
import { useAuth } from '../session/useAuth.ts'
import { useProfile } from '../session/useProfile.ts'
import { useEducationTips } from '../tips/useEducationTips.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import { fetchPart, SCREEN_FIRST } from './late-part.ts'

/** Prepares what every screen needs of the person who is signed in, at the start and after every sign-in. */
export function useMember() {
  const router = useRouter()
  const { checkAuth, restoreTokens } = useAuth()

  const later = useLater()
  function prepare(isStart = false) {
    if (!checkAuth()) return
    void useFeatureGates().refresh()
    later(async () => {
      const { tellLeftOver } = await fetchPart(() => import('./left-over.ts'))
      if (checkAuth()) tellLeftOver(isStart)
    }, SCREEN_FIRST)
  }
  /** What goes on beside the screens. */
  function accompany(mayAsk = true) {
    later(async () => {
      const { syncProfileLocation } = await fetchPart(() => import('../location/sync-location.ts'))
      if (hasSession()) void syncProfileLocation()
    }, SCREEN_FIRST)
    if (isNative()) void import('../push/start-push.ts').then(({ startPush }) => startPush(router, mayAsk))
  }
  useWindowEvent('lu:login-success', () => {
    prepare()
    accompany()
  })
  // Pushes and the position may have been allowed in the phone's settings meanwhile.
  useWindowEvent('lu:app-state-change', ({ detail }) => detail.isActive && hasSession() && accompany(false))
  // The start may have failed to get it, or another device has changed it.
  const readProfile = () => hasSession() && void useProfile().loadProfile(true)
  useReconnect(() => {
    prepare()
    readProfile()
  })
  whenBack(readProfile)

  async function start() {
    // Tokens that the start couldn't read may be readable now.
    if (isNative() && !checkAuth()) {
      await restoreTokens().catch(() => {})
      void useAppLock().init()
    }
    // Also with an access token that has run out: without a network it can't be renewed yet.
    accompany()
    if (!checkAuth() && !(await renewedLater())) return
    prepare(true)
    // A session that was only just restored comes too late for the realtime module's own start.
    if (window.GlobalSocketManager?.socket) bindExisting()
    else void connect()
    void useEducationTips().init()
  }
  void start()
}

/** Resolves once a bad network lets the stored session be renewed. False when there is none, or none any more. */
function renewedLater(): boolean | Promise<boolean> {
  const isSame = sameSession()
  return hasSession() && new Promise(resolve => watch(signedIn, () => resolve(isSame()), { once: true }))
}
