import { sendEndBeacon } from '#core/calls/api.ts'
import type { CallOptions } from '#core/calls/calls.ts'
import { Calls } from '#core/calls/calls.ts'
import type { Connection } from '#core/globals/realtime.ts'
import { atSessionEnd, beforeSessionEnd } from '#core/page/session-end.ts'
import type { CallId, CallSignal, CallType } from '#core/records/calls.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { forgetFarewell } from './farewell.ts'
import { hostOf } from './host.ts'
import { call, hasOngoingCall, sharedState } from './state.ts'
import { preloadCallSounds } from './useNativeAudio.ts'

export type { CallOptions } from '#core/calls/calls.ts'
export type { CallGiftRequirement, CallState, ConnectingCallInfo } from '#core/calls/record.ts'

let connection: Connection | null = null
const host = hostOf(() => connection)
/** Those of whoever is signed in. */
let calls = new Calls(host)

/** Whoever leaves in a call must not leave the other side waiting. */
function leave(accessToken: string | null) {
  // After a sleep, the connection can be dead without knowing it yet.
  if (calls.ending && accessToken) sendEndBeacon(calls.ending, accessToken)
  calls.hangUp(false)
}
addEventListener('pagehide', () => leave(localStorage.getItem(sessionKeys.accessToken)))
beforeSessionEnd(leave)
atSessionEnd(() => {
  calls.dispose()
  calls = new Calls(host)
  forgetFarewell()
})

type CallEvent = keyof Calls['events']
/** What the connection tells, also before anybody listened here. Whose calls it is for may have changed since. */
export const hear = (event: CallEvent, payload: unknown) => calls.events[event](payload as never)

/** Takes part in the calls that this connection tells of. */
function bindSocket(to: Connection | null | undefined) {
  if (!to || to === connection) return
  connection = to
  void preloadCallSounds()
  for (const event of Object.keys(calls.events) as CallEvent[]) to.on(event, payload => hear(event, payload))
}

/** For an answer or a decline that was chosen outside the app's screens. */
export const queueCallAction = (...choice: Parameters<Calls['choose']>) => calls.choose(...choice)
/** The person doesn't want to wait any longer for the call that they answered there. */
export const cancelPendingAnswer = () => calls.cancelChoice()
export const isCallOver = (id: CallId) => calls.isOver(id)

const operations = {
  initiateCall: (peerId: number | string, type?: CallType, callee?: CallOptions) =>
    calls.place(peerId, type, callee),
  acceptCall: () => calls.accept(),
  declineCall: () => calls.decline(),
  endCall: () => calls.end(),
  toggleMute: () => calls.toggleMute(),
  toggleCamera: () => calls.toggleCamera(),
  flipCamera: () => calls.flipCamera(),
  handleSignal: (signal: CallSignal) => calls.receiveSignal(signal),
  cleanup: (withSound?: boolean) => calls.finish(withSound),
  minimizeCall() {
    call.isMinimized = true
  },
  maximizeCall() {
    call.isMinimized = false
  },
  clearGiftRequired() {
    call.giftRequired = null
  },
  bindSocket,
  hasOngoingCall,
}

/** Voice and video calls between two people: one call at a time for the whole app, whatever screen shows it. */
export const useCall = () => ({ ...sharedState, ...operations })
