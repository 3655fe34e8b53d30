import type { Connection } from '#core/globals/realtime.ts'
import type { CallAnswer, CallId, CallSignal, InitiateCallRequest } from '#core/records/calls.ts'
import type { ClientEvents } from '#core/records/events.ts'

type Said = Pick<ClientEvents, 'answer_call' | 'webrtc_signal' | 'end_call'>

/**
 * What calls say to the other side. The client library's own buffer is never used: it would send these events whatever
 * has become of the call, and of the person, in the meantime.
 */
export class CallLine {
  /** What the other side has to hear as soon as the connection stands again. */
  private waiting: { event: keyof Said; payload: Said[keyof Said] }[] = []

  constructor(private readonly connection: () => Connection | null | undefined) {}

  get isConnected(): boolean {
    return !!this.connection()?.connected
  }

  say<Event extends keyof Said>(event: Event, payload: ClientEvents[Event]): void {
    if (this.isConnected) this.connection()?.emit(event, payload)
    else this.waiting.push({ event, payload })
  }
  signal(call_id: CallId, type: CallSignal['type'], data: CallSignal['data']): void {
    this.say('webrtc_signal', { call_id, type, data } as CallSignal)
  }
  /** Makes sense now or never: false when it can't be said. */
  initiate(request: InitiateCallRequest): boolean {
    const can = this.isConnected
    if (can) this.connection()?.emit('initiate_call', request)
    return can
  }

  sayWaiting(): void {
    for (const { event, payload } of this.waiting.splice(0)) this.say(event, payload as never)
  }
  /** When a call is over, the other side still has to hear that, and nothing else. */
  dropWaiting(): void {
    this.waiting = this.waiting.filter(
      ({ event, payload }) => event === 'end_call' || (payload as CallAnswer).action === 'reject',
    )
  }
  /** After a change of network, the connection may be dead without anybody knowing. */
  renew(): void {
    this.connection()?.disconnect()
    this.connection()?.connect()
  }
}
