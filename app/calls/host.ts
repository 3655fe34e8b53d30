import type { CallHost } from '#core/calls/host.ts'
import { iceServers } from '#core/page/ice-servers.ts'
import { MediaAttempt } from '#core/page/media.ts'
import {
  cancelIncomingCallNotification,
  showIncomingCallNotification,
} from '../native/local-notifications.ts'
import { keepCallGoing } from '../native/ongoing-call.ts'
import { photoAddress } from '../person/photo-address.ts'
import { forgetFarewell } from './farewell.ts'
import { tellOutcome } from './outcomes.ts'
import { call } from './state.ts'
import { useNativeAudio } from './useNativeAudio.ts'
import { keepScreenOn } from './wake-lock.ts'

/** What the app gives its calls. */
export const hostOf = (connection: CallHost['connection']): CallHost => ({
  record: call,
  connection,
  photo: address => photoAddress(address) ?? '',
  openMedia: () => new MediaAttempt(),
  openPeer: () => new RTCPeerConnection({ iceServers: iceServers() }),
  sounds: useNativeAudio(),
  ring({ call_id: callId, caller_name: callerName, call_type: callType }) {
    // Two who call each other at once: one call has to give way, and nobody has hung up.
    forgetFarewell()
    void useNativeAudio().playIncoming()
    if (document.hidden) void showIncomingCallNotification({ callId, callerName, callType })
  },
  stopRinging(callId) {
    void cancelIncomingCallNotification(callId)
    void useNativeAudio().stopAll()
  },
  keepOn(what) {
    keepCallGoing(what !== 'nothing')
    keepScreenOn(what === 'screen')
  },
  tell: tellOutcome,
  // The service would go on thinking that the person is in this call, and tell others so.
  giveUp: (_, line) => line.isConnected && line.renew(),
})
