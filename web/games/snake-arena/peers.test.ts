/*
 * Checks how snakes of other people enter the arena, glide, kill and drop out of a match. Messages
 * go straight into handleSnakeState, without a network, and time is a plain number that the tests
 * push forward by hand. Each test begins in a rush match that is six seconds old; those about
 * survival lay out a new one over it.
 */
import { beforeEach, expect, test } from 'vitest'
import { mulberry32 } from '../kit/random.ts'
import { type Arena, makeArena } from './arena.ts'
import { beginPlay, inMatch, isDecided, layOutMatch, ranked } from './match.ts'
import { findPeer, handleSnakeState, lerpPeers, markPeerDown, ownState, readColor } from './peers.ts'
import { broadcaster } from './relay.ts'
import { simStep } from './step.ts'

let clock: number
let arena: Arena

const look = (_: unknown, color: unknown) => ({ name: 'Ben', colorA: readColor(color) })
/**
 * The cast lets malformed messages past the compiler, since what comes over the network has no
 * type either.
 */
const say = (message: unknown, id = 2) => handleSnakeState(arena, id, message as never, look)
/**
 * Points 3 units apart, straight down: 30 of them reach from y 500 to 587.
 */
const body = (length: number, x = 500, y = 500) => Array.from({ length }, (_, n) => [x, y + 3 * n])
const state = (more = {}) => ({
  head: [500, 500],
  angle: 1,
  segments: body(30),
  length: 10,
  score: 4,
  alive: true,
  ...more,
})

function start(mode: 'rush' | 'survival' = 'rush') {
  layOutMatch(arena, { mode, seed: 'room-1:x', isMp: true, slot: 0 })
  beginPlay(arena)
  clock += 6000
}

beforeEach(() => {
  clock = 1_000_000
  arena = makeArena({}, mulberry32(5), () => clock)
  start()
})

test.each([
  ['nothing', null],
  ['a head of one number', state({ head: [5] })],
  ['a head that is no place', state({ head: ['x', {}] })],
  ['no heading', state({ angle: 'left' })],
  ['no body', state({ segments: 'long' })],
  ['a body of 2001 points', state({ segments: body(2001) })],
])('%s is no snake', (_, message) => {
  say(message)
  // Only the own snake is there: a message that can't be read must not even create its sender.
  expect(arena.snakes).toHaveLength(1)
})

test('whatever numbers come, the arena can draw and rank them', () => {
  say(
    state({
      head: [1e308, '-7'],
      segments: [[500, 500], [null, 3], 'x', [9e9, 9e9]],
      length: 1e9,
      score: 'Infinity',
      color: 'url(x)',
    }),
  )
  const ben = findPeer(arena, 2)!
  expect(ben.head).toEqual({ x: 1800, y: 0 })
  // Points without two numbers are dropped, those outside the arena are moved to its edge.
  expect(ben.netTarget!.segments).toEqual([
    { x: 500, y: 500 },
    { x: 1800, y: 1800 },
  ])
  expect([ben.length, ben.score, ben.colorA]).toEqual([2000, 0, '#a78bfa'])
})

test('what goes out comes in as the same snake, in whole numbers', () => {
  const own = arena.host!
  // Halves round up, so 300.5 goes out as 301; the angle keeps two decimals.
  own.head = { x: 700.4, y: 300.5 }
  own.angle = 7.12345
  const sent = JSON.parse(JSON.stringify(ownState(own)))
  expect(sent).toMatchObject({ head: [700, 301], angle: 7.12, length: 10, alive: true, color: '#4ade80' })
  say(sent)
  expect(findPeer(arena, 2)).toMatchObject({ head: { x: 700, y: 301 }, colorA: '#4ade80' })
})

test('a snake glides between messages; who is far off is there at once', () => {
  say(state())
  say(state({ head: [510, 500], segments: body(33, 510) }))
  // The share is 14 / 60, about 0.23 of the 10 units, so the head has to be still short of 504.
  lerpPeers(arena, 1 / 60)
  const ben = findPeer(arena, 2)!
  expect(ben.head.x).toBeGreaterThan(500)
  expect(ben.head.x).toBeLessThan(504)
  expect(ben.segments).toHaveLength(33)
  // Some 1400 units away, far beyond JUMP, so the share is 1 and nothing sweeps across the arena.
  say(state({ head: [1500, 1500], segments: body(10, 1500, 1500) }))
  lerpPeers(arena, 1 / 60)
  expect([ben.head, ben.segments[9]]).toEqual([
    { x: 1500, y: 1500 },
    { x: 1500, y: 1527 },
  ])
})

test('bodies of others kill from their third point on', () => {
  const own = arena.host!
  const { x, y } = own.head
  // Puts `from` harmless points far away, then one 8 units beside the own head: beside(1) makes it
  // the second point, beside(2) the third.
  const beside = (from: number) => [...body(from, 100, 100), ...body(1, x - 8, y)]
  say(state({ segments: beside(1) }))
  lerpPeers(arena, 1)
  simStep(arena)
  expect(own.alive).toBe(true)
  say(state({ segments: beside(2) }))
  lerpPeers(arena, 1)
  simStep(arena)
  expect(own.alive).toBe(false)
})

test('a hole in the network hides a snake but decides nothing; a death, a farewell and 20 s do', () => {
  start('survival')
  say(state())
  say(state(), 3)
  const [ben, cleo] = [findPeer(arena, 2)!, findPeer(arena, 3)!]
  // Whatever the own snake runs into in the step, only the two others can change the outcome.
  arena.host!.invulnerableUntil = Number.POSITIVE_INFINITY
  clock += 3100
  say(state(), 3)
  simStep(arena)
  // Ben was silent for 3.1 s, more than SILENCE_MS, yet far less than AWAY_MS: hidden, but one of
  // three still in the match.
  expect([ben.alive, cleo.alive, inMatch(arena).length]).toEqual([false, true, 3])
  say(state({ alive: false }), 3)
  expect([cleo.deathRank, isDecided(arena)]).toEqual([1, false])
  say(state())
  expect(ben.alive).toBe(true)
  markPeerDown(arena, 2)
  clock += 19_000
  expect(isDecided(arena)).toBe(false)
  // Makes 20.1 s since Ben's last message; losing the connection did not start that time anew.
  clock += 1100
  expect(isDecided(arena)).toBe(true)
  expect(ranked(arena).map(({ id }) => id)).toEqual(['host', 'peer-3', 'peer-2'])

  say(state())
  expect(isDecided(arena)).toBe(false)
  // A farewell counts at once, without the 20 s.
  markPeerDown(arena, 2, true)
  expect(isDecided(arena)).toBe(true)
})

test('members of a room who load slowly are waited for', () => {
  start('survival')
  // The second argument is how many are expected: with three, two have not been heard of yet.
  expect([isDecided(arena, 1), isDecided(arena, 3)]).toEqual([true, false])
  // Who is out already has not won against somebody who is still to come.
  arena.host!.alive = false
  expect(isDecided(arena, 2)).toBe(false)
  clock += 20_000
  expect(isDecided(arena, 3)).toBe(true)
})

test('who is out before a late one has started stays out', () => {
  start('survival')
  arena.phase = 'countdown'
  // Creates the snake and gives it its rank during the countdown; beginPlay must not bring it
  // back.
  say(state({ alive: false }))
  beginPlay(arena)
  clock += 6000
  expect([isDecided(arena, 2), ranked(arena)[0]]).toEqual([true, arena.host])
})

test('a crash that ends the match is still told, once', () => {
  start('survival')
  const told: unknown[] = []
  const broadcast = broadcaster(arena, ({ alive }) => told.push(alive))
  broadcast.start()
  arena.host!.alive = false
  // No 80 ms have passed, so the only word told comes from this call; the second finds no timer
  // and says nothing.
  broadcast.stop()
  broadcast.stop()
  expect(told).toEqual([false])
})
