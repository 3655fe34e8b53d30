import { randomBytes } from 'node:crypto'
import type { LiveSessionCreateRequest } from '#core/records/live.ts'
import type { Person, World } from '../../world.ts'

/** Somebody in a room, by one connection. */
export interface Member {
  person: Person
  /** Milliseconds since the epoch. */
  at: number
}
export interface Invitation {
  until: number
  callOff: () => void
}

/** A session, from going live to long after its end. */
export interface Live {
  id: number
  host: Person
  wish: LiveSessionCreateRequest
  /** Shown in place of a host's missing picture. */
  trailer: string | null
  startedAt: number
  pausedAt?: number
  endedAt?: number
  /** When the host was last heard of. */
  heardAt: number
  /** Hosted by a sample person, who needs no phone and is always there. */
  isSample: boolean
  goal: { title: string; target: number; count: number; reachedAt?: number }
  /** Who is in the room now, by connection; also its host. */
  members: Map<string, Member>
  /** Who came while the host was away, by connection. */
  waiting: Map<string, Person>
  guests: Set<Person>
  invited: Map<Person, Invitation>
  /** Raised hands, with the time of each. */
  hands: Map<Person, number>
  /** Opens a private session to whoever holds the link. */
  token: string
  admitted: Set<Person>
  /** For the host's summary. */
  sums: {
    peak: number
    hearts: number
    coins: number
    /** Points that the host earned. */
    earned: number
    messages: number
    matches: number
    speakers: Set<Person>
    /** What each person gave or said. */
    fans: Map<Person, number>
  }
}

/** Also what somebody is told who shouldn't learn more. */
export const OVER = 'This session is over.'

export const newToken = () => randomBytes(18).toString('base64url')

export type NewLive = Pick<Live, 'host' | 'wish'> & Partial<Pick<Live, 'trailer' | 'startedAt' | 'isSample'>>

export const newLive = (world: World, start: NewLive): Live => ({
  id: world.newId(),
  trailer: null,
  startedAt: world.now(),
  heardAt: world.now(),
  isSample: false,
  goal: { title: '', target: 0, count: 0 },
  members: new Map(),
  waiting: new Map(),
  guests: new Set(),
  invited: new Map(),
  hands: new Map(),
  token: newToken(),
  admitted: new Set(),
  sums: {
    peak: 0,
    hearts: 0,
    coins: 0,
    earned: 0,
    messages: 0,
    matches: 0,
    speakers: new Set([start.host]),
    fans: new Map(),
  },
  ...start,
})
