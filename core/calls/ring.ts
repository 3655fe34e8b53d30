import type { CallSignal, IncomingCall } from '#core/records/calls.ts'
import type { CallHost } from './host.ts'
import { isSameCall, noCall } from './record.ts'
import { Wait } from './wait.ts'

/** Milliseconds. The backend ends a ring earlier, unless its word got lost. */
const RING_FOR = 70_000

/** The call that rings here, with all that the caller has said so far. */
export class Ring {
  private said: CallSignal[] = []
  private readonly limit = new Wait()

  constructor(private readonly host: CallHost) {}

  is(callId: unknown): boolean {
    return isSameCall(callId, this.host.record.incomingCallData?.call_id)
  }
  /** The call is here, and silent yet. `said`: what was heard from its caller before. */
  show(incoming: IncomingCall, said: CallSignal[] = []): void {
    const { record } = this.host
    this.said = said
    if (record.callState === 'idle') Object.assign(record, noCall())
    record.incomingCallData = incoming
  }
  start(missed: () => void): void {
    const { incomingCallData } = this.host.record
    if (!incomingCallData) return
    this.limit.start(RING_FOR, missed)
    void this.host.ring(incomingCallData)
  }
  hear(signal: CallSignal): void {
    this.said.push(signal)
  }

  /** Ends the ring, whatever comes next. */
  take(): { incoming: IncomingCall; said: CallSignal[] } | undefined {
    const { record, stopRinging } = this.host
    const { said } = this
    const incoming = record.incomingCallData
    this.limit.stop()
    this.said = []
    if (!incoming) return
    record.incomingCallData = null
    void stopRinging(incoming.call_id)
    return { incoming, said }
  }
}
