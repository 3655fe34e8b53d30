import type { Connection, HeardEvents, Listener } from '#core/globals/realtime.ts'

/** A connection without a backend, for tests. */
export class FakeConnection implements Connection {
  connected = false
  active = true
  sendBuffer: unknown[] = []
  calls: string[] = []
  private heard: [event: keyof HeardEvents, listener: Listener<never>][] = []

  constructor(readonly options: Record<string, unknown> = {}) {}

  on<Event extends keyof HeardEvents>(event: Event, listener: Listener<Event>) {
    this.heard.push([event, listener])
  }
  off<Event extends keyof HeardEvents>(event: Event, listener: Listener<Event>) {
    this.heard = this.heard.filter(([name, one]) => name !== event || one !== listener)
  }
  emit(event: string) {
    this.calls.push(event)
  }
  connect() {
    this.calls.push('connect')
    this.active = true
  }
  disconnect() {
    this.calls.push('disconnect')
    this.connected = this.active = false
  }

  /** Plays an event of the backend or of the client library. Payloads may be broken. */
  arrive(event: keyof HeardEvents, payload?: unknown) {
    if (event === 'connect') this.connected = true
    if (event === 'disconnect') this.connected = false
    // From any other end, the client library comes back by itself.
    if (payload === 'io server disconnect') this.active = false
    for (const [name, listener] of this.heard) if (name === event) listener(payload as never)
  }
  /** The token that the next attempt would send. */
  handshake(): string {
    let sent = ''
    const auth = this.options.auth as (answer: (auth: { token: string }) => void) => void
    auth(({ token }) => {
      sent = token
    })
    return sent
  }
}

/** An unsigned token that names a person and runs out in so many seconds. */
export function tokenFor(uid: number, seconds = 900, more: Record<string, unknown> = {}): string {
  const claims = { uid, exp: Math.floor(Date.now() / 1000) + seconds, ...more }
  return `x.${btoa(JSON.stringify(claims))}.x`
}
