import type { OwnProfile } from '#core/records/profile.ts'
import { people as seed } from './people/index.ts'

/** A demo person with everything that the service knows of them. */
export interface Person {
  nickname: string
  email: string
  password: string
  user_id: number
  profile_secure_id: string
  /** Asked for a second factor at sign-in. */
  second_factor: boolean
  profile: OwnProfile
  settings: Record<string, unknown>
  /** Education tips that the person dismissed. */
  tips: string[]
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
  readonly people: Person[] = seed()
  readonly log: LogEntry[] = []
  readonly replies: SetReply[] = []
  /** People whose realtime connections are refused. */
  readonly cutOff = new Set<number>()
  private ahead = 0

  constructor(private readonly wire: Wire) {}

  /** Milliseconds since the epoch by this backend's own clock. */
  now(): number {
    return Date.now() + this.ahead
  }
  moveClock(ms: number) {
    this.ahead += ms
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

  /** Sends a realtime event to every connection of that person. */
  emit(to: Person, event: string, payload?: unknown) {
    this.wire.emit(to.user_id, event, payload)
  }
  online(person: Person): boolean {
    return this.wire.online(person.user_id)
  }
  disconnect(person: Person) {
    this.wire.disconnect(person.user_id)
  }
  /** Puts a new world in this one's place. */
  startAnew() {
    this.wire.startAnew()
  }

  note(entry: Omit<LogEntry, 'n'>) {
    this.log.push({ n: (this.log.at(-1)?.n ?? 0) + 1, ...entry })
    if (this.log.length > 20_000) this.log.splice(0, 5_000)
  }
}

/** The realtime connections, as the world sees them. */
export interface Wire {
  emit(userId: number, event: string, payload?: unknown): void
  online(userId: number): boolean
  disconnect(userId: number): void
  startAnew(): void
}
