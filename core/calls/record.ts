import type { CallId, CallType, IncomingCall } from '#core/records/calls.ts'

/**
 * - `idle`: no call, though one may ring (then `incomingCallData` is set)
 * - `ringing-out`: placed, and not answered yet
 * - `ringing-in`: answered; the two sides are being connected
 */
export type CallState = 'idle' | 'ringing-out' | 'ringing-in' | 'connected'

/** What a call that was refused needs first, and whom it was for. */
export interface CallGiftRequirement {
  minCents: number
  callType: CallType
  calleeId: number | null
  name: string
  avatar: string
  profileSecureId: string
}

/** Somebody answered outside the app; the call itself has yet to arrive. */
export interface ConnectingCallInfo {
  callId: CallId
  callerName: string
  callType: CallType
  callerAvatar: string
}

/** The one call of a window, as every screen sees it. */
export interface CallRecord {
  callState: CallState
  callType: CallType | null
  callId: CallId | null
  peerId: number | null
  peerName: string
  /** Absolute, or empty. */
  peerAvatar: string
  peerSecureId: string
  localStream: MediaStream | null
  remoteStream: MediaStream | null
  isMuted: boolean
  isCameraOff: boolean
  isFrontCamera: boolean
  /** The other side sends no picture in a video call. */
  isPeerCameraOff: boolean
  /** Whole seconds since the two were connected. */
  callDuration: number
  /** The call that rings here. */
  incomingCallData: IncomingCall | null
  isMinimized: boolean
  connectionQuality: 'good' | 'fair' | 'poor'
  isReconnecting: boolean
  /** About to call somebody: the person is being asked for the microphone, and nobody rings yet. */
  isAsking: boolean
  /** An accepted call waits for the microphone or the camera. */
  isPreparingMedia: boolean
  callEndReason: 'ended' | 'no_answer' | null
}

/** With what outlives a call, until it is taken up or the session ends. */
export interface CallsRecord extends CallRecord {
  giftRequired: CallGiftRequirement | null
  connectingCallInfo: ConnectingCallInfo | null
}

export const noCall = (): CallRecord => ({
  callState: 'idle',
  callType: null,
  callId: null,
  peerId: null,
  peerName: '',
  peerAvatar: '',
  peerSecureId: '',
  localStream: null,
  remoteStream: null,
  isMuted: false,
  isCameraOff: false,
  isFrontCamera: true,
  isPeerCameraOff: false,
  callDuration: 0,
  incomingCallData: null,
  isMinimized: false,
  connectionQuality: 'good',
  isReconnecting: false,
  isAsking: false,
  isPreparingMedia: false,
  callEndReason: null,
})
export const noCalls = (): CallsRecord => ({ ...noCall(), giftRequired: null, connectingCallInfo: null })

/** Whether there is a call, one rings, or one is about to be placed. */
export const isOngoing = ({ callState, incomingCallData, isAsking }: CallRecord): boolean =>
  callState !== 'idle' || incomingCallData !== null || isAsking

/** The backend may send one id as a number and as text. */
export const isSameCall = (one: unknown, other: unknown): boolean =>
  one != null && other != null && String(one) === String(other)
