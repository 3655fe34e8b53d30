import { acceptCall, declineCall } from './answer.ts'
import { flipCamera, toggleCamera, toggleMute } from './controls.ts'
import { cleanup, endCall } from './end.ts'
import { bindSocket } from './events.ts'
import { whenLeaving } from './leave.ts'
import { initiateCall } from './place.ts'
import { receiveSignal as handleSignal } from './signals.ts'
import { call, hasOngoingCall, sharedState } from './state.ts'

export { queueCallAction } from './answer.ts'
export { hear } from './events.ts'
export { cancelPendingAnswer } from './pending-action.ts'
export type { CallOptions } from './place.ts'
export type { CallGiftRequirement, CallState, ConnectingCallInfo } from './state.ts'

whenLeaving()

const minimizeCall = () => {
  call.isMinimized = true
}
const maximizeCall = () => {
  call.isMinimized = false
}
const clearGiftRequired = () => {
  call.giftRequired = null
}

/** Voice and video calls between two people: one call at a time for the whole app, whatever screen shows it. */
export const useCall = () => ({
  ...sharedState,
  initiateCall,
  acceptCall,
  declineCall,
  endCall,
  toggleMute,
  toggleCamera,
  flipCamera,
  handleSignal,
  minimizeCall,
  maximizeCall,
  cleanup,
  bindSocket,
  hasOngoingCall,
  clearGiftRequired,
})
