import { type Ref, shallowReactive, shallowReadonly, toRefs } from 'vue'
import type { CallId, CallType, IncomingCall } from '#core/records/calls.ts'
import { currentAttempt } from './attempt.ts'

/**
 * - `idle`: no call, though one may ring (then `incomingCallData` is set)
 * - `ringing-out`: placed, and not answered yet
 * - `ringing-in`: answered; the two sides are being connected
 */
export type CallState = 'idle' | 'ringing-out' | 'ringing-in' | 'connected'

/** What the callee wants before a call. */
export interface CallGiftRequirement {
  minCents: number
  callType: CallType
  calleeId: number | null
}

/** Somebody answered outside the app; the call itself has yet to arrive. */
export interface ConnectingCallInfo {
  callId: CallId
  callerName: string
  callType: CallType
  callerAvatar: string
}

/** The one call of this app, as every screen sees it. */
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
  /** Whole seconds since the two were connected. */
  callDuration: number
  /** The call that rings here. */
  incomingCallData: IncomingCall | null
  isMinimized: boolean
  connectionQuality: 'good' | 'fair' | 'poor'
  isReconnecting: boolean
  /** An accepted call waits for the microphone or the camera. */
  isPreparingMedia: boolean
  callEndReason: 'ended' | 'no_answer' | null
}

/** What outlives a call, until it is taken up or the session ends. */
interface Lasting {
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
  callDuration: 0,
  incomingCallData: null,
  isMinimized: false,
  connectionQuality: 'good',
  isReconnecting: false,
  isPreparingMedia: false,
  callEndReason: null,
})

/** Only the engine writes to it. Shallow, since a browser's own objects break behind a proxy. */
export const call = shallowReactive<CallRecord & Lasting>({
  ...noCall(),
  giftRequired: null,
  connectingCallInfo: null,
})

type Shared = typeof call
export const sharedState = toRefs(shallowReadonly(call)) as {
  readonly [Name in keyof Shared]: Readonly<Ref<Shared[Name]>>
}

/**
 * Whether the connection is needed even while the app is away. An iPhone puts the app away also to ask for the
 * microphone, which is before there is a call.
 */
export const hasOngoingCall = (): boolean =>
  call.callState !== 'idle' || call.incomingCallData !== null || currentAttempt() !== undefined

/** Whether a call fills the screen, and has it for itself. */
export const isCallInFront = (): boolean =>
  (call.callState !== 'idle' && !call.isMinimized) || !!call.incomingCallData || !!call.connectingCallInfo

/** The backend may send one id as a number and as text. */
export const isSameCall = (one: unknown, other: unknown): boolean =>
  one != null && other != null && String(one) === String(other)
