import type { CallId, CallType } from '#core/records/calls.ts'
import type { CallHost } from './host.ts'
import { isSameCall } from './record.ts'
import { Wait } from './wait.ts'

/** Milliseconds that a choice made outside the app stays valid, and that the screen waits for its call. */
const VALID = 60_000
const PATIENCE = 30_000

export type CallChoice = 'answer' | 'decline'
export interface CallerOptions {
  callerName?: string
  callType?: string
  callerAvatar?: string
}

/** What was chosen, outside the app's screens, for a call that has yet to arrive. */
export class EarlyChoice {
  private kept?: { callId: CallId; choice: CallChoice; expiresAt: number }
  private readonly patience = new Wait()

  constructor(private readonly host: CallHost) {}

  keep(callId: CallId, choice: CallChoice, caller: CallerOptions): void {
    this.kept = { callId, choice, expiresAt: Date.now() + VALID }
    if (choice === 'decline') return
    this.host.record.connectingCallInfo = {
      callId,
      callerName: caller.callerName ?? '',
      callType: (caller.callType || 'audio') as CallType,
      callerAvatar: this.host.photo(caller.callerAvatar),
    }
    this.patience.start(PATIENCE, () => this.giveUp())
  }
  private giveUp() {
    this.stopWaiting()
    this.host.tell({ kind: 'gone' })
  }
  /** A call is over. It may be the one that the person waits for. */
  hearEnd(callId: CallId): void {
    if (isSameCall(callId, this.host.record.connectingCallInfo?.callId)) this.giveUp()
  }

  /** The person doesn't want to wait any longer: the call is declined as soon as it arrives. */
  cancel(): void {
    if (this.kept?.choice === 'answer') this.kept.choice = 'decline'
    this.stopWaiting()
  }

  /** What was chosen for the call that has arrived, if anything. Any call uses it up. */
  take(callId: CallId): CallChoice | undefined {
    const { kept } = this
    if (!kept) return
    this.kept = undefined
    this.stopWaiting()
    if (Date.now() <= kept.expiresAt && isSameCall(kept.callId, callId)) return kept.choice
  }

  stopWaiting(): void {
    this.patience.stop()
    this.host.record.connectingCallInfo = null
  }
}
