/*
 * Tests how messages from a rival become a ghost, how its place is guessed between them and when
 * it counts as out. `say` feeds `hear` as peer 5 at a chosen clock time, and the ghosts it makes
 * live in one shared map. That map and the `flown` spy are emptied before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { MatchInputEvent } from '#core/records/games.ts'
import { peerNames } from './relay.ts'
import { endSilent, type Ghosts, guess, hear, hearFinish, lose } from './rivals.ts'

const ghosts: Ghosts = new Map()
const flown = vi.fn()
const say = (
  action: string,
  payload?: MatchInputEvent['payload'],
  now = 1000,
  user_id: number | undefined = 5,
) => hear({ match_id: 'm', user_id, action, payload }, { ghosts, now, nameOf: () => 'Ben', flown })
const bird = (given: object = {}) => ({ d: 1, y: 0.5, vy: 0, p: 2, a: true, ...given })
/**
 * Looked up anew at each call, since the map is cleared between tests; it needs a 'bird' message
 * first.
 */
const ben = () => ghosts.get(5)!

beforeEach(() => {
  ghosts.clear()
  flown.mockReset()
})

test('nobody appears by anything but a bird with a place', () => {
  say('flap')
  say('dead', { p: 3 })
  say('room_start', { seed: 'a' })
  say('bird')
  say('bird', bird({ d: 'far' }))
  say('bird', bird({ y: null }))
  expect(ghosts.size).toBe(0)
})

test.each([
  [
    { d: 900, y: -4, vy: 99 },
    { d: 700, y: 0, vy: 2 },
  ],
  [{ p: 5000 }, { score: 999 }],
  [{ p: 7.9 }, { score: 7 }],
  [{ p: 'many' }, { score: 0 }],
])('%j is kept within bounds', (given, kept) => {
  say('bird', bird(given))
  expect(ben()).toMatchObject(kept)
})

test('a rival’s end is told once; their next flight brings them back', () => {
  say('bird', bird())
  say('dead', { p: 2 })
  say('dead', { p: 2 })
  // The ghost is already out, so `flown` isn't called again, and the lower score 1 leaves the 2 in
  // place.
  hearFinish(ben(), 1, flown)
  expect([ben().alive, ben().score, flown.mock.calls.length]).toEqual([false, 2, 1])
  hearFinish(ben(), 4, flown)
  expect(ben().score).toBe(4)
  say('bird', bird({ d: 0.03, p: 0 }))
  expect([ben().alive, ben().score]).toEqual([true, 0])
})

test('between two words a rival flies on for 0.6 s; a flap lifts them at once', () => {
  say('bird', bird(), 1000)
  // 0.1 s of free fall from rest: 0.5 + 3.5 * 0.01 / 2 = 0.5175.
  expect(guess(ben(), 1100).y).toBeCloseTo(0.5 + (3.5 * 0.1 ** 2) / 2)
  expect(guess(ben(), 9000)).toEqual(guess(ben(), 1600))
  say('flap', null, 1100)
  expect(guess(ben(), 1200).y).toBeLessThan(0.46)
  say('dead')
  expect(guess(ben(), 9000)).toEqual({ d: 1, y: 0.5 })
})

test('who is silent for 25 s is out, after a lost connection for 20 s; a page asleep repeats itself in vain', () => {
  say('bird', bird())
  endSilent(ghosts, 24_000, flown)
  say('bird', bird({ d: 1.1 }))
  endSilent(ghosts, 24_000, flown)
  expect(flown).not.toHaveBeenCalled()
  // The same `d` as before is ignored, so the silence stays at 24,000 ms; 2000 more pass the limit
  // of 25,000.
  say('bird', bird({ d: 1.1 }))
  endSilent(ghosts, 2000, flown)
  expect(ben().alive).toBe(false)
  say('bird', bird({ d: 1.1 }))
  expect(ben().alive).toBe(false)

  say('bird', bird({ d: 1.2 }))
  // Raises the silence from 0 to 5000 ms: 19,000 more make 24,000, still in, and the next 2000 end
  // it.
  lose(ghosts, 5)
  endSilent(ghosts, 19_000, flown)
  expect(ben().alive).toBe(true)
  endSilent(ghosts, 2000, flown)
  expect(ben().alive).toBe(false)
})

test('rivals have the names that the relay told, the only opponent’s, or a number', () => {
  const names = peerNames()
  expect(names.of(12345)).toBe('P345')
  expect(names.of(12345, 'Ben')).toBe('Ben')
  names.learn(7, 'A name that is much longer than any tag')
  // `names` is no longer empty, so the opponent's name offered for 99 is not taken.
  expect([names.of(7), names.of(12345), names.of(99, 'Ben')]).toEqual([
    'A name that is much long',
    'Ben',
    'P99',
  ])
})
