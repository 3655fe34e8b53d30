import type { Connection } from '#core/globals/realtime.ts'
import type { CallEnd, CallId, CallRejection, CallType, IncomingCall } from '#core/records/calls.ts'
import type { CallLine } from './line.ts'
import type { CallMedia } from './media.ts'
import type { CallsRecord } from './record.ts'

/** What became of a call. Each side has its own words and tones for it. */
export type CallOutcome =
  /** There is no connection over which to call. */
  | { kind: 'offline' }
  /** Camera, microphone or browser refused. */
  | { kind: 'failed'; error: unknown; callType: CallType; isCaller: boolean }
  | { kind: 'refused'; rejection: CallRejection }
  | { kind: 'unanswered' }
  /** Ended by the person here. */
  | { kind: 'ended' }
  /** Ended by the other side. */
  | { kind: 'left'; name: string }
  /** The way between the two broke, or was never found. */
  | { kind: 'lost'; wasConnected: boolean }
  /** It rang here: nobody answered, the caller gave up, another device took it. */
  | { kind: 'missed' | 'cancelled' | 'elsewhere'; name: string }
  /** Answered before it had arrived, and it never came. */
  | { kind: 'gone' }

/** What the app, or a page of the site, gives its calls. */
export interface CallHost {
  /** What the screens show. Only the calls write to it. */
  record: CallsRecord
  connection(): Connection | null | undefined
  /** A photo's address, as it can be shown here; empty when there is none. */
  photo(address: unknown): string
  openMedia(): CallMedia
  openPeer(): RTCPeerConnection
  sounds: Record<'playOutgoing' | 'playConnected' | 'playEnded' | 'stopAll', () => unknown>
  /** Makes a call heard and seen that rings from now on, and takes that back. */
  ring(call: IncomingCall): unknown
  stopRinging(callId: CallId): unknown
  /** What has to stay on meanwhile: the app out of sight, and from the first word on the screen, too. */
  keepOn(what: 'nothing' | 'app' | 'screen'): void
  tell(outcome: CallOutcome): void
  /**
   * Every call rings, also during another one, which it never disturbs: answered then, it is turned down. Otherwise it
   * rings only for somebody who is free.
   */
  ringsAlways?: boolean
  /** A call that came without an offer can't be answered. Otherwise the offer may follow. */
  needsOffer?: boolean
  /** How the service learns of a call whose way broke. */
  giveUp(end: CallEnd, line: CallLine): void
}
