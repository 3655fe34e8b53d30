import type { ServerEvents } from '#core/records/events.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import type { UserSettings } from '#core/records/settings.ts'
import { Clock } from './clock.ts'
import { people as seed } from './people/index.ts'
import type { Sitter } from './portraits/looks.ts'

/** Somebody whom the service knows, with everything that several subjects need. */
export interface Person {
  nickname: string
  email: string
  password: string
  user_id: number
  profile_secure_id: string
  /** One of the many who fill searches, rather than somebody to sign in as. */
  crowd: boolean
  /** Has deleted the account: what others did with them still leads here. */
  isGone?: boolean
  /** Has deactivated the account: nobody finds them until they sign in again. */
  isAway?: boolean
  /** The part of town where the person lives. */
  place: string | null
  /** From what the person's photos are drawn. */
  sitter: Sitter
  profile: OwnProfile
  settings: UserSettings
  /** Education tips that the person dismissed. */
  tips: string[]
  /** Gates held open or closed whatever the person has earned. */
  gates: Partial<Record<`can_${GatedFeature}`, boolean>>
  wallet: { balance_cents: number; points_balance: number }
}

export interface LogEntry {
  n: number
  method?: string
  path?: string
  query?: Record<string, string>
  headers?: Record<string, string>
  body?: unknown
  status?: number
  event?: string
  payload?: unknown
  user_id: number | null
  /** Why a request was refused as not understood. */
  fault?: string
}

/** An answer that a test or a person has put in place of the real one. */
export interface SetReply {
  method: string
  path: string
  status?: number
  body?: unknown
  delay_ms?: number
  times: number
}

/** Everything that one backend remembers. A reset replaces the world by a new one. */
export class World {
  readonly people: Person[]
  readonly log: LogEntry[] = []
  readonly replies: SetReply[] = []
  /** People whose realtime connections are refused. */
  readonly cutOff = new Set<number>()
  private readonly clock = new Clock()
  private lastId = 5000
  private over = false

  constructor(private readonly wire: Wire) {
    this.people = seed(this.now())
  }

  /** Milliseconds since the epoch by this backend's own clock. */
  now(): number {
    return this.clock.now()
  }
  moveClock(ms: number) {
    this.clock.move(ms)
  }
  /** Does something after a while by this world's clock; returns how to call it off. */
  after(ms: number, act: () => void): () => void {
    return this.clock.after(ms, act)
  }

  /** A number that nothing else in this world has. */
  newId(): number {
    return ++this.lastId
  }

  find(by: {
    nickname?: string
    email?: string
    user_id?: number
    profile_secure_id?: string
  }): Person | undefined {
    return this.people.find(person =>
      Object.entries(by).every(([key, value]) => person[key as keyof typeof by] === value),
    )
  }

  /** Sends a realtime event to every connection of that person, or to all but one. */
  emit<Event extends keyof ServerEvents>(
    to: Person,
    event: Event,
    payload: ServerEvents[Event],
    except?: string,
  ) {
    if (!this.over) this.wire.emit(to.user_id, event, payload, except === undefined ? [] : [except])
  }
  /** Sends a realtime event to a single connection. */
  emitTo<Event extends keyof ServerEvents>(connection: string, event: Event, payload: ServerEvents[Event]) {
    if (!this.over) this.wire.emitTo(connection, event, payload)
  }
  online(person: Person): boolean {
    return this.wire.online(person.user_id)
  }
  /** Breaks that person's connections off, as a lost network would. */
  disconnect(person: Person) {
    this.wire.disconnect(person.user_id)
  }
  /** Ends the connections that were made with that session. */
  endConnections(sessionId: string, why: SessionEnd) {
    this.wire.endSession(sessionId, why)
  }
  /** Puts a new world in this one's place. */
  startAnew() {
    this.over = true
    this.clock.stop()
    this.wire.startAnew()
  }

  note(entry: Omit<LogEntry, 'n'>) {
    this.log.push({ n: (this.log.at(-1)?.n ?? 0) + 1, ...entry })
    if (this.log.length > 20_000) this.log.splice(0, 5_000)
  }
}

/** What the place of an ended session hears. Only the first blames a sign-in elsewhere. */
export type SessionEnd = 'session_invalidated' | 'token_expired'

/** The realtime connections, as the world sees them. */
export interface Wire {
  /** To one person, without the connections named. */
  emit(userId: number, event: keyof ServerEvents, payload: unknown, except?: string[]): void
  emitTo(connection: string, event: keyof ServerEvents, payload: unknown): void
  online(userId: number): boolean
  disconnect(userId: number): void
  endSession(sessionId: string, why: SessionEnd): void
  startAnew(): void
}
