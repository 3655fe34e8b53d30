/*
 * Plays whole matches against the relay and checks which events each side gets and which result is
 * recorded. Before each test ana and ben sit in a fresh match under the connections "a" and "b",
 * with the event log emptied. Tests then join, leave or finish and move the world's clock to let
 * waiting times run out. Reading the log through told() also empties it, so each check covers only
 * what happened since the last one.
 */
import { beforeEach, expect, test } from 'vitest'
import { newWorld } from '../testing.ts'
import type { Person } from '../world.ts'
import { openMatch } from './matches.ts'
import { finish, hold, join, leave, lose, loseMessage, pass } from './relay.ts'
import { outcomeFor, playedOf } from './results.ts'

let world: ReturnType<typeof newWorld>
let ana: Person
let ben: Person
let cleo: Person
const id = 'm1'
/**
 * Takes the events of everybody out of the log, not just this person's: after told(ben), what ana
 * got before is gone as well.
 */
const told = (to: Person) =>
  world.sent
    .splice(0)
    .filter(each => each.to === to.user_id)
    .map(each => each.event)
/**
 * The last entry is the one just settled, as results are added at the end, behind the sample
 * matches a world may start with.
 */
const outcome = (of: Person) => outcomeFor(playedOf(world).at(-1)!, of.user_id)

beforeEach(() => {
  world = newWorld()
  ;[ana, ben, cleo] = ['ana', 'ben', 'cleo'].map(nickname => world.find({ nickname })!) as [
    Person,
    Person,
    Person,
  ]
  openMatch(world, 'lines', [ana, ben], id)
  join(world, ana, id, 'a')
  join(world, ben, id, 'b')
  world.sent.length = 0
})

test('who leaves may come back for 20 s; then the match goes to who stayed', () => {
  leave(world, ana, id, 'a', false)
  world.moveClock(19_000)
  // Back after 19 s, within the 20 s, and under a new connection. This calls off the pending end,
  // so the next 30 s bring no result.
  join(world, ana, id, 'a2')
  world.moveClock(30_000)
  expect(told(ben)).toEqual(['match_peer_left', 'match_peer_joined'])
  // The page that was left speaks late: its word counts no more.
  leave(world, ana, id, 'a', true)
  lose(world, ana, 'a')
  expect(told(ben)).toEqual([])
  lose(world, ana, 'a2')
  world.moveClock(21_000)
  expect(told(ben)).toEqual(['match_peer_disconnected', 'match_ended'])
  expect([outcome(ana), outcome(ben)]).toEqual(['loss', 'win'])
  join(world, ana, id, 'a3')
  expect(world.sent.at(-1)).toMatchObject({ event: 'match_blocked', payload: { reason: 'match_expired' } })
})

test('the better final score wins, and who has finished may go', () => {
  finish(world, ana, id, 7)
  leave(world, ana, id, 'a', false)
  // Three times the waiting time passes without an end, because ana's score is in and ben is still
  // at the table.
  world.moveClock(60_000)
  expect(told(ben)).toEqual(['match_peer_left'])
  finish(world, ben, id, 4)
  // The match was settled 7 to 4 by the line before, so this 99 changes nothing.
  finish(world, ben, id, 99)
  expect(told(ana)).toEqual(['match_ended'])
  expect([outcome(ana), outcome(ben)]).toEqual(['win', 'loss'])
})

test('who leaves a running match loses it, also to somebody who has finished and gone', () => {
  finish(world, ana, id, 7)
  leave(world, ana, id, 'a', false)
  leave(world, ben, id, 'b', true)
  expect([outcome(ana), outcome(ben)]).toEqual(['win', 'loss'])
  expect(playedOf(world).at(-1)!.scores).toEqual([7, null])
})

test('nobody sits in two matches at once, and strangers stay out', () => {
  openMatch(world, 'lines', [ana, cleo], 'm2')
  join(world, ana, 'm2', 'another window')
  expect(world.sent.at(-1)?.payload).toEqual({ match_id: 'm2', reason: 'already_in_match' })
  join(world, cleo, id, 'c')
  expect(world.sent.at(-1)?.payload).toEqual({ match_id: id, reason: 'not_a_player' })
  world.sent.length = 0
  pass(world, cleo, 'match_ping', { match_id: id })
  expect(world.sent).toEqual([])
})

test('a bad network can be played: one message lost, others kept back', () => {
  const hop = (n: number) =>
    pass(world, ana, 'match_input', { match_id: id, action: 'hop', payload: n } as never)
  const heard = () => world.sent.splice(0).map(each => (each.payload as { payload: number }).payload)
  // The count drops with each hop: 2 to 1 on the first, 1 to 0 on the second, which is lost. The
  // rule is then used up and the third arrives.
  loseMessage(world, ana, 'hop', 2)
  for (const n of [1, 2, 3]) hop(n)
  expect(heard()).toEqual([1, 3])
  hold(world, ana, true)
  hop(4)
  hop(5)
  expect(heard()).toEqual([])
  hold(world, ana, false)
  expect(heard()).toEqual([4, 5])
})
