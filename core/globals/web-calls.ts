import type { CallOptions } from '#core/calls/calls.ts'
import type { CallOutcome } from '#core/calls/host.ts'
import type { CallsRecord } from '#core/calls/record.ts'
import type { CallRejection, CallType, IncomingCall } from '#core/records/calls.ts'
import type { Connection } from './realtime.ts'

/** Somebody who is called. */
export interface Callee {
  userId: number
  profileSecureId: string
  nickname: string
  profileImage: string
}

/** The call that goes on in a window of the site. */
export interface ActiveCall
  extends Pick<
    CallsRecord,
    'callId' | 'peerName' | 'peerAvatar' | 'remoteStream' | 'localStream' | 'isMuted' | 'isCameraOff'
  > {
  callType: CallType
  isMinimized: boolean
  /** Milliseconds; nothing before the two are connected. */
  callStartTime: number | null
}

/** The site's call handler, as other modules see it. */
export interface WebCallManager {
  initialize(connection: Connection | null): unknown
  destroy(): void
  /** True while a call goes on in its floating bubble. */
  isInActiveMinimizedCall?(): boolean
  /** The call that rings now. */
  currentIncomingCall?: unknown
}

/** What the messages page needs besides: it places calls. */
export interface CallPlacer extends WebCallManager {
  currentIncomingCall: IncomingCall | null
  placeCall(userId: number, type: CallType, callee: CallOptions): Promise<void>
  isInActiveCall(): boolean
  /** Shows the running call over the whole window. */
  showActiveCallOverlay(): void
  toggleMute(): void
  /** `toast`: says so, unless it is false. */
  endActiveCall(options?: { toast?: boolean }): void
  showGiftUnlockModal(rejection: CallRejection, callee: Callee, type: CallType): void
}

/** What the bubble of a minimised call shows. */
export interface PipConfig {
  remoteStream?: MediaStream | null
  localStream?: MediaStream | null
  /** Read for the quality of the connection only. */
  peerConnection?: Pick<RTCPeerConnection, 'connectionState' | 'getStats'> | null
  /** Anything but "audio" is a video call. */
  callType?: string
  peerName?: string
  peerAvatar?: string
  /** Milliseconds. */
  callStartTime?: number | null
  connectionQuality?: string
  onMaximize?: () => void
  onEnd?: () => void
}
export interface VideoCallPipModule {
  show(config?: PipConfig): Promise<void>
  hide(): void
}

declare global {
  interface Window {
    CallManager?: new () => WebCallManager
    /** The page's one call handler. */
    globalCallManager?: WebCallManager | null
    /** The messages page's name for it. */
    callManager?: WebCallManager | null
    VideoCallPip?: VideoCallPipModule
    /** Whether something that came over the network can be a session description. */
    isValidSDP?: (given: unknown) => boolean
    /** Writes to the console while local storage says so. */
    MessagesCallDebug?: (...values: unknown[]) => void
  }
  interface WindowEventMap {
    /** Somebody answered on the messages page, which shows whom they talk to. */
    'call-accepted': CustomEvent<{
      callId: IncomingCall['call_id']
      callType: CallType
      callerId: number
      callerProfileSecureId: string | null
      callerName: string
      callerAvatar: string | null
    }>
    /** What became of a call. Whoever tells the person themselves prevents the default, which are a few plain words. */
    'call-outcome': CustomEvent<{ outcome: CallOutcome; callee: Callee; callType: CallType }>
    /** The gift that somebody asks for before a call has gone out, and its sender still waits for the call. */
    'call-gift-sent': CustomEvent<{ callType: CallType; callee: Callee }>
    'pip:snap-zone-enter': CustomEvent<{ side: 'left' | 'right' }>
    'pip:snap-zone-leave': CustomEvent<Record<string, never>>
  }
}
