import type { Connection } from '#core/globals/realtime.ts'

type Hear = (...payload: unknown[]) => unknown

/** A connection without a backend, for tests. */
export class FakeConnection implements Connection {
  connected = false
  active = true
  sendBuffer: unknown[] = []
  calls: string[] = []
  private hear = new Map<string, Hear[]>()

  constructor(readonly options: Record<string, unknown> = {}) {}

  on(event: string, hear: Hear) {
    this.hear.set(event, [...(this.hear.get(event) ?? []), hear])
  }
  off() {}
  emit(event: string) {
    this.calls.push(event)
  }
  connect() {
    this.calls.push('connect')
  }
  disconnect() {
    this.calls.push('disconnect')
    this.connected = false
  }

  /** Plays an event of the backend or of the client library. */
  arrive(event: string, ...payload: unknown[]) {
    if (event === 'connect') this.connected = true
    if (event === 'disconnect') this.connected = false
    for (const hear of this.hear.get(event) ?? []) hear(...payload)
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
