import { onScopeDispose, watch } from 'vue'
import { readClaims } from '#core/page/token-clock.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { hasOngoingCall } from '../calls/state.ts'
import { onAppState } from '../native/app-state.ts'
import { isNative, platform } from '../native/phone.ts'
import { useNotifications } from '../notifications/useNotifications.ts'
import { connect } from '../realtime/bridge.ts'
import { useSocket } from '../realtime/useSocket.ts'
import { hasSession } from '../session/check-auth.ts'
import { renewSession } from '../session/renew-session.ts'
import { useSound } from '../settings/useSound.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'

/** Milliseconds away after which the app greets with its opening sound again. */
const LONG = 1_800_000
/** Seconds that an access token must still last. */
const ENOUGH = 300

/** Brings the app up to date when it comes back to the front, and lets go of the connection while it is away. */
export function useForeground() {
  const { playSonicLogo } = useSound()
  const { connected, isConnected, getSocket } = useSocket()
  // A phone puts the last number back on the icon at every start.
  void useNotifications().clearBadge()
  let lastActive = Date.now()
  /** Counts the changes: coming back may take longer than staying. */
  let changes = 0
  let isAway = false

  async function comeBack(change: number) {
    if (Date.now() - lastActive > LONG) void playSonicLogo()
    lastActive = Date.now()
    void useNotifications().clearBadge()
    if (runsOutSoon()) await renewSession()
    // A session that couldn't be renewed in time goes on: connection and requests try again by themselves.
    if (change !== changes || !hasSession()) return
    if (!isConnected()) void connect()
    void useFeatureGates().refresh(true)
  }
  function goAway() {
    // A page in a browser goes on behind another one; a phone stops the app soon, and pushes take over.
    // A call needs its connection wherever the person is.
    // One that is just being made counts, too: it would stand a moment later.
    if (isNative() && !hasOngoingCall()) getSocket()?.socket?.disconnect()
  }

  // Otherwise the backend would count the person as here, and send no pushes.
  watch(hasOngoingCall, isOngoing => {
    // A call may also have started the app out of sight.
    if ((isAway || document.hidden) && !isOngoing) goAway()
  })
  // An Android phone leaves the app running, which connects again whenever the network changes. An iPhone wakes it
  // only for a call, and then the connection is wanted.
  watch(connected, isConnected => {
    if (isAway && isConnected && platform() === 'android') goAway()
  })

  onScopeDispose(
    onAppState(isActive => {
      changes++
      isAway = !isActive
      window.dispatchEvent(new CustomEvent('lu:app-state-change', { detail: { isActive } }))
      if (isActive) void comeBack(changes)
      else goAway()
    }),
  )
}

function runsOutSoon(): boolean {
  const exp = readClaims(localStorage.getItem(sessionKeys.accessToken))?.exp
  return !!exp && exp < Date.now() / 1000 + ENOUGH
}
