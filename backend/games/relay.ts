import type { ServerEvents } from '#core/records/events.ts'
import type { MatchPeerProfile } from '#core/records/games.ts'
import { slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { type Match, matchesOf } from './matches.ts'
import { playedOf } from './results.ts'
import { playersOfRoom } from './rooms.ts'

/** How long a match waits for somebody who left or lost the connection. */
const GRACE_MS = 20_000

interface Table {
  /** Who is in the match now, by the connection that joined. */
  members: Map<Person, string>
  /** Calls off the end that waits for somebody's return. */
  awaited: Map<Person, () => void>
  finals: Map<Person, number>
  /** What each of them has reached so far. */
  running: Map<Person, number>
  settled: boolean
}

const tablesOf = slot(() => new Map<string, Table>())

/** Scripted players hear what the relay tells them. */
export const earsOf = slot(() => new Map<Person, (event: string, payload: Record<string, unknown>) => void>())

function tell<Event extends keyof ServerEvents>(
  world: World,
  to: Person,
  event: Event,
  payload: ServerEvents[Event] & object,
) {
  world.emit(to, event, payload)
  earsOf(world).get(to)?.(event, payload as Record<string, unknown>)
}

function tableOf(world: World, matchId: string): Table {
  const tables = tablesOf(world)
  let table = tables.get(matchId)
  if (!table) {
    table = { members: new Map(), awaited: new Map(), finals: new Map(), running: new Map(), settled: false }
    tables.set(matchId, table)
  }
  return table
}

/** What a bad network does to single people, as tests and people at work set it. */
const troubleOf = slot(() => ({
  held: new Map<Person, (() => void)[]>(),
  losses: [] as { of: Person; action: string; after: number }[],
}))

/** Keeps back all that this person sends, until it is let go in one burst. */
export function hold(world: World, person: Person, on: boolean) {
  const { held } = troubleOf(world)
  const waiting = held.get(person) ?? []
  if (on) held.set(person, waiting)
  else held.delete(person)
  if (!on) for (const send of waiting) send()
}
/** Loses one message on its way: the nth of that action from now on, counted from 1. */
export function loseMessage(world: World, of: Person, action: string, nth: number) {
  troubleOf(world).losses.push({ of, action, after: nth })
}
function isLost(world: World, me: Person, action: string): boolean {
  const { losses } = troubleOf(world)
  const mine = losses.filter(loss => loss.of === me && loss.action === action)
  for (const loss of mine) loss.after--
  const due = mine.find(loss => loss.after === 0)
  if (due) losses.splice(losses.indexOf(due), 1)
  return !!due
}

const profileOf = ({ user_id, profile_secure_id, profile }: Person, match_id: string): MatchPeerProfile => ({
  match_id,
  user_id,
  display_name: profile.nick_name,
  profile_secure_id,
  avatar_url: profile.primary_photo_url,
})

const others = (table: Table, me: Person) => [...table.members.keys()].filter(member => member !== me)

function whyNot(world: World, me: Person, matchId: string, connection: string): string | undefined {
  const players = playersOfRoom(world, matchId) ?? matchesOf(world).get(matchId)?.players
  if (!players || tablesOf(world).get(matchId)?.settled) return 'match_expired'
  if (!players.includes(me)) return 'not_a_player'
  for (const [id, table] of tablesOf(world)) {
    const elsewhere = table.members.get(me)
    if (id !== matchId && !table.settled && elsewhere && elsewhere !== connection) return 'already_in_match'
  }
}

/** Joining again runs the same exchange again: a page that was reloaded relies on it. */
export function join(world: World, me: Person, matchId: string, connection: string) {
  const reason = whyNot(world, me, matchId, connection)
  if (reason) return tell(world, me, 'match_blocked', { match_id: matchId, reason })
  const table = tableOf(world, matchId)
  table.awaited.get(me)?.()
  table.awaited.delete(me)
  table.members.set(me, connection)
  for (const other of others(table, me)) {
    tell(world, other, 'match_peer_joined', profileOf(me, matchId))
    tell(world, me, 'match_peer_joined', profileOf(other, matchId))
  }
}

export type Passed = 'match_ping' | 'match_score' | 'match_input' | 'match_finish'
/** Passes something on to everybody else in the match. Nothing is kept or repeated. */
export function pass(
  world: World,
  me: Person,
  event: Passed,
  payload: { match_id: string; action?: string },
) {
  const table = tablesOf(world).get(payload.match_id)
  if (!table?.members.has(me) || isLost(world, me, payload.action ?? event)) return
  const send = () => {
    for (const other of others(table, me)) tell(world, other, event, { ...payload, user_id: me.user_id })
  }
  const held = troubleOf(world).held.get(me)
  if (held) held.push(send)
  else send()
}

export function keepScore(world: World, me: Person, matchId: string, score: number) {
  const table = tablesOf(world).get(matchId)
  if (table?.members.has(me)) table.running.set(me, score)
}

export function finish(world: World, me: Person, matchId: string, score: number) {
  const table = tablesOf(world).get(matchId)
  const match = matchesOf(world).get(matchId)
  if (!table?.members.has(me) || !match || table.settled) return
  if (!table.finals.has(me)) table.finals.set(me, score)
  if (match.players.every(player => table.finals.has(player))) settle(world, match, table)
}

export function leave(world: World, me: Person, matchId: string, connection: string, intentional: boolean) {
  const table = tablesOf(world).get(matchId)
  // The page that was left can speak after the one that took its place.
  if (table?.members.get(me) !== connection) return
  table.members.delete(me)
  for (const other of others(table, me))
    tell(world, other, 'match_peer_left', { match_id: matchId, user_id: me.user_id })
  const match = matchesOf(world).get(matchId)
  if (!match || table.settled) return
  if (intentional) settle(world, match, table, me)
  else awaitReturn(world, match, table, me)
}

/** A connection is gone, and with it that person's place in their matches. */
export function lose(world: World, me: Person, connection: string) {
  for (const [matchId, table] of tablesOf(world)) {
    if (table.members.get(me) !== connection) continue
    table.members.delete(me)
    for (const other of others(table, me))
      tell(world, other, 'match_peer_disconnected', { match_id: matchId, user_id: me.user_id })
    const match = matchesOf(world).get(matchId)
    if (match && !table.settled) awaitReturn(world, match, table, me)
  }
}

function awaitReturn(world: World, match: Match, table: Table, me: Person) {
  table.awaited.get(me)?.()
  // Who has finished may go; the other one plays on, or has their own time to come back.
  const end = () => {
    const isLast = !table.members.size && table.awaited.size === 1
    if (!table.settled && (!table.finals.has(me) || isLast)) settle(world, match, table, me)
  }
  table.awaited.set(me, world.after(GRACE_MS, end))
}

function settle(world: World, match: Match, table: Table, gone?: Person) {
  table.settled = true
  for (const callOff of table.awaited.values()) callOff()
  const [one, other] = match.players
  const scores = match.players.map(player => table.finals.get(player) ?? null) as [
    number | null,
    number | null,
  ]
  const both = scores[0] !== null && scores[1] !== null
  // Who has finished may have gone before.
  const stayed =
    gone &&
    match.players.find(player => player !== gone && (table.members.has(player) || table.finals.has(player)))
  const better = both && scores[0] !== scores[1] ? (scores[0]! > scores[1]! ? one : other) : undefined
  playedOf(world).push({
    match_id: match.id,
    game: match.game,
    at: world.now(),
    players: [one.user_id, other.user_id],
    // What somebody had reached who gave up counts no more.
    scores: both
      ? scores
      : (match.players.map((player, n) =>
          player === stayed ? (scores[n] ?? table.running.get(player) ?? null) : null,
        ) as typeof scores),
    winner: (both ? better : stayed)?.user_id ?? null,
    abandoned: !both && !stayed,
  })
  for (const player of match.players) tell(world, player, 'match_ended', { match_id: match.id })
}
