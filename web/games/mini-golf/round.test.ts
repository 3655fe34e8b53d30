/*
 * Plays rounds without a page or a timer: time passes because the tests step the round, or move
 * its clock by hand. `begin` makes a round that reports to the shared mocks, `playedTo` starts one
 * further along the course, and `putt` and `run` step on until the ball has done its work. Checked
 * are the phase, the calls that the mocks got, and what scoring, standing and records make of the
 * numbers.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { STEP_MS } from './ball.ts'
import { HOLES } from './course.ts'
import { offerBest, readBest } from './records.ts'
import {
  makeRound,
  type Plan,
  type Round,
  shoot,
  skipBanner,
  startRound,
  stepRound,
  totalStrokes,
} from './round.ts'
import { againstPar, cardClass, verdict } from './scoring.ts'
import { readStanding, standingOf } from './standing.ts'

/**
 * Two rounds within one test report to the same mocks, so their calls add up: the later round is
 * checked by its last call.
 */
const happens = {
  rolled: vi.fn(),
  holed: vi.fn(),
  counted: vi.fn(),
  holeBegan: vi.fn(),
  bot: vi.fn(),
  finished: vi.fn(),
}
beforeEach(() => {
  for (const each of Object.values(happens)) each.mockReset()
})

function begin(plan: Plan = {}): Round {
  const round = makeRound(happens)
  startRound(round, plan)
  return round
}
/**
 * A part of a step counts as a whole one, so at least `ms` go by.
 */
const run = (round: Round, ms: number) => {
  for (let n = 0; n < ms / STEP_MS; n++) stepRound(round)
}
/** A ball that lies at the cup, or far from it. */
function putt(round: Round, drops: boolean) {
  const { x, y } = HOLES[round.holeIdx]!.hole
  if (drops) Object.assign(round.sim.ball, { x, y: y + 14 })
  // Minus a quarter turn is up the field, as y grows downwards. A power of 0 is raised to
  // MIN_POWER by `shoot`, so it still costs a stroke.
  const taken = shoot(round, -Math.PI / 2, drops ? 1 : 0)
  // The weakest putt rolls for two seconds.
  run(round, drops ? 1000 : 2100)
  return taken
}
const playedTo = (holes: number) =>
  begin({ standing: { holeScores: HOLES.slice(0, holes).map(({ par }) => par), strokes: 0 } })

test('par + 3 strokes can be played; what isn’t in by then is picked up for one more', () => {
  const round = playedTo(2)
  for (let n = 1; n <= 5; n++) expect(putt(round, false)).toBe(true)
  expect(happens.holed).not.toHaveBeenCalled()
  // The sixth stroke reaches the cap of this par 3 (3 + 3). When the ball rests outside the cup,
  // the hole is scored 3 + 4 = 7.
  putt(round, false)
  expect(happens.holed.mock.calls).toEqual([[7, true]])
  expect(shoot(round, 0, 5)).toBe(false)
  expect(totalStrokes(round)).toBe(5 + 7)

  // The last one may drop.
  const lucky = playedTo(2)
  for (let n = 0; n < 5; n++) putt(lucky, false)
  // Only a rest asks for the cap, not a sink: six strokes that end in the cup count as 6.
  putt(lucky, true)
  expect(happens.holed.mock.lastCall).toEqual([6, false])
})

test('water on a late stroke ends the hole at once', () => {
  const round = playedTo(5)
  // The weak putt makes it 6 and the next one 7, the cap of this par 4. Water adds a stroke, but
  // the score is the fixed 4 + 4.
  round.sim.strokes = 5
  Object.assign(round.sim.ball, { x: 100, y: 380 })
  putt(round, false)
  expect(happens.holed).not.toHaveBeenCalled()
  shoot(round, -Math.PI / 2, 3)
  run(round, 500)
  expect(happens.holed.mock.calls).toEqual([[8, true]])
})

test('from hole to hole, with a banner that can be skipped, into the clubhouse', () => {
  const round = playedTo(16)
  putt(round, true)
  expect(happens.holed.mock.lastCall).toEqual([1, false])
  expect(round.phase).toBe('banner')
  run(round, 1000)
  expect(round.holeIdx).toBe(16)
  skipBanner(round)
  stepRound(round)
  expect(round).toMatchObject({ phase: 'play', holeIdx: 17, sim: { strokes: 0, ball: HOLES[17]!.start } })
  putt(round, true)
  run(round, 2000)
  expect(round.phase).toBe('clubhouse')
  expect(happens.finished).toHaveBeenCalledOnce()
  // The last two holes, with pars of 10 together, took one stroke each: 63 in all.
  expect(totalStrokes(round)).toBe(71 - 10 + 2)
})

test('a duel begins after 3, 2, 1, GO, and nobody putts before', () => {
  const round = begin({ counts: true })
  run(round, 2700)
  // A step lasts 700 ms, so the four are told at about 0, 700, 1400 and 2100; play opens at 2800.
  expect(happens.counted.mock.calls.flat()).toEqual([0, 1, 2, 3])
  expect(shoot(round, 0, 5)).toBe(false)
  run(round, 200)
  expect(round.phase).toBe('play')
  // The hole is loaded again when play opens, which restarts its clock. Counted from the first
  // load it would be about 2900.
  expect(round.now - round.holeStartMs).toBeLessThan(150)
})

test('a duel whose page is loaded anew goes on where it stood, with a putt left at least', () => {
  const round = playedTo(3)
  putt(round, false)
  putt(round, false)
  const kept = standingOf(round)
  expect(readStanding(kept)).toEqual({ holeScores: [2, 3, 3], strokes: 2 })
  const again = begin({ counts: true, standing: readStanding(kept) })
  run(again, 3000)
  expect(again).toMatchObject({ phase: 'play', holeIdx: 3, sim: { strokes: 2 } })
  // Kept values are bounded: 99 becomes 7, the most for a par 3, and 40 strokes become 5, which
  // leaves a putt.
  for (const [kept, standing] of [
    [
      { holeScores: [2, 99, 'x'], strokes: 40 },
      { holeScores: [2, 7, 1], strokes: 5 },
    ],
    [{ holeScores: 5 }, undefined],
    [undefined, undefined],
  ] as const) {
    expect(readStanding(kept)).toEqual(standing)
  }
  // While the last score is read out, there is no way back to the first hole.
  round.holeScores = HOLES.map(({ par }) => par)
  expect(standingOf(round)).toBeUndefined()
})

test('a hidden page catches up no play, and a late frame ends the countdown all the same', () => {
  const round = begin({ counts: true })
  stepRound(round)
  // The countdown is now at step 85. Any step from 4 on opens play, so those missed in between are
  // never told.
  round.now += 60_000
  stepRound(round)
  expect(round.phase).toBe('play')
})

test.each([
  [2, 1, false, 'ACE!', 'birdie'],
  [4, 2, false, 'EAGLE!', 'eagle'],
  [4, 3, false, 'BIRDIE!', 'birdie'],
  [4, 4, false, 'PAR', 'par'],
  [4, 5, false, 'BOGEY', 'bogey'],
  [4, 7, false, '+3', 'double'],
  [4, 8, true, 'MAXED', 'double'],
])('a par %i with %i strokes (maxed: %s) is said to be %s', (par, score, maxed, title, card) => {
  expect(verdict(par, score, maxed).title).toBe(title)
  // `cardClass` wants the index of a hole, so the first one with this par is looked up.
  expect(
    cardClass(
      HOLES.findIndex(hole => hole.par === par),
      score,
    ),
  ).toBe(card)
})

test('a round is told against par, and the best one is the one with the fewest strokes', () => {
  expect([71, 75, 68].map(againstPar)).toEqual(['Even par (71)', '+4 over par', '-3 under par'])
  for (const [stored, total, isBest, best] of [
    ['', 90, true, 90],
    ['0', 90, true, 90],
    ['x', 90, true, 90],
    ['90', 90, false, 90],
    ['90', 89, true, 89],
  ] as const) {
    localStorage.setItem('golfBest18', stored)
    expect([offerBest(total), readBest()]).toEqual([isBest, best])
  }
})
