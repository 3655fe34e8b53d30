/*
 * Sends a duel's own car back to it as the opponent's and checks where the ghost is then shown.
 * The race runs on a clock that stands still unless a test moves it, and begins in play on an
 * empty road. sideBySide simulates the line: it queues states, delivers those that are due, moves
 * the ghost and reports the lead.
 */
import { beforeEach, expect, test } from 'vitest'
import { simStep } from './drive.ts'
import { hearGhost, leadOf, lerpGhost, ownState } from './ghost.ts'
import { beginPlay, layOut, makeRace, type Race } from './race.ts'
import { STEP } from './tuning.ts'

let clock: number
let race: Race

beforeEach(() => {
  clock = 5000
  race = makeRace({}, { now: () => clock })
  layOut(race, 'm1', 'sprint')
  race.inDuel = true
  race.cars = []
  beginPlay(race)
})
/** Both drive alike; each hears of the other eight times a second, over a slow line and now and then later still. */
function sideBySide(seconds: number, each: (lead: number) => void) {
  const waiting: { at: number; state: unknown }[] = []
  for (let n = 0; n < seconds / STEP; n++) {
    clock += 1000 * STEP
    simStep(race)
    // Each fifth message, where n divides by 35, takes 260 ms instead of 200.
    if (n % 7 === 0) waiting.push({ at: clock + (n % 35 ? 200 : 260), state: ownState(race) })
    while (waiting[0] && waiting[0].at <= clock) hearGhost(race, waiting.shift()!.state)
    lerpGhost(race, STEP)
    if (race.ghost) each(leadOf(race)!)
  }
}

test('who drives level is seen level, not behind', () => {
  const leads: number[] = []
  sideBySide(20, lead => leads.push(lead))
  // The first 180 leads don't count: both start from a standstill, and the ghost has no speed
  // before its second word.
  const settled = leads.slice(180).map(Math.abs)
  expect(Math.max(...settled)).toBeLessThan(15)
  expect(settled.reduce((sum, lead) => sum + lead) / settled.length).toBeLessThan(4)
})

test('over the seam of the loop the other car goes on', () => {
  race.player.pos = race.track.trackLength - 8000
  let farthest = 0
  sideBySide(6, lead => {
    farthest = Math.max(farthest, Math.abs(lead))
  })
  // A small position proves that the seam was crossed.
  expect(race.player.pos).toBeLessThan(100_000)
  expect(farthest).toBeLessThan(80)
})

test.each([
  null,
  'text',
  {},
  { z: 100 },
  { z: 'far', x: 0 },
  { z: Number.NaN, x: 0 },
  { z: null, x: null },
  { z: Number.POSITIVE_INFINITY, x: 1 },
])('%j says nothing of a car', payload => {
  // A missing or unusable z or x becomes NaN, and so does their sum, at which hearGhost gives up.
  hearGhost(race, payload)
  expect(race.ghost).toBeUndefined()
})

test('wild numbers stay on the road', () => {
  for (const z of [1e308, -1e308, 1e308]) {
    // 120 ms is more than the 30 ms from which a speed is worked out, so the wild places reach
    // that sum, too.
    clock += 120
    hearGhost(race, { z, x: -1e9 })
    lerpGhost(race, STEP)
  }
  expect(race.ghost!.x).toBe(-2.2)
  expect(race.ghost!.z).toBeGreaterThanOrEqual(0)
  expect(race.ghost!.z).toBeLessThan(race.track.trackLength)
})

test('a car that nobody hears of any more is gone after 5 s and comes back with the next word', () => {
  hearGhost(race, { z: 900, x: 0.2 })
  clock += 4900
  // 4900 ms of silence are within the limit of 5000; the 200 ms that follow make 5100.
  lerpGhost(race, STEP)
  expect(race.ghost).toBeDefined()
  clock += 200
  lerpGhost(race, STEP)
  expect(race.ghost).toBeUndefined()
  hearGhost(race, { z: 900, x: 0.2 })
  expect(race.ghost).toBeDefined()
})
