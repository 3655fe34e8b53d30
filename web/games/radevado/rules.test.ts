/*
 * Tests the rules of flight without a screen: course, speed, collisions, medals, bots and the
 * phases of a run. Most run tests lay a course through `begin` and then call `stepRun` until
 * something happens, so time passes in steps of `STEP` and not by a real clock. The spies in
 * `happens` record what the run reports; they are reset, and a new run is made, before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { type Bird, collides, flap, fly, medalFor, newBird, STEP, scrollSpeed } from './bird.ts'
import { lineUp, think } from './bot.ts'
import { gapFor, gapSize, layCourse, pipeX } from './course.ts'
import { camera, flapOwn, layRun, makeRun, type Run, standings, stepRun } from './run.ts'

const happens = {
  passed: vi.fn<() => void>(),
  medal: vi.fn<(medal: string) => void>(),
  died: vi.fn<() => void>(),
  botOut: vi.fn<() => void>(),
  over: vi.fn<(ms: number) => void>(),
}
let run: Run

beforeEach(() => {
  for (const each of Object.values(happens)) each.mockReset()
  run = makeRun(happens)
})
function begin(bots: number, seed = 'solo-1') {
  layRun(run, seed, bots)
  // `stepRun` does nothing in the lobby or the countdown, so the phase is set by hand.
  run.phase = 'playing'
}

test('a seed is a course: the same on every phone, and always to be flown', () => {
  const course = layCourse('abc')
  expect(course.slice(0, 4).map(middle => Number(middle.toFixed(4)))).toEqual([
    0.4197, 0.2597, 0.2239, 0.3839,
  ])
  expect(course).toHaveLength(1000)
  expect(Math.min(...course)).toBeGreaterThanOrEqual(0.22)
  expect(Math.max(...course)).toBeLessThanOrEqual(0.78)
  course.forEach((middle, pipe) => {
    // The first pipe is measured from mid-height, 0.5. The 1e-9 leaves room for rounding in the
    // subtraction.
    expect(Math.abs(middle - (pipe ? course[pipe - 1]! : 0.5))).toBeLessThanOrEqual(0.16 + 1e-9)
  })
  expect([0, 10, 20, 500].map(pipe => gapSize(pipe).toFixed(3))).toEqual(['0.240', '0.230', '0.220', '0.220'])
  // Pipe numbers outside the course give its first or last opening.
  expect([gapFor(course, -1), gapFor(course, 5000)]).toEqual([course[0], course[999]])
})

test('the flight gets faster up to the sixtieth pipe, and medals have their thresholds', () => {
  expect([0, 10, 60, 900].map(score => Number(scrollSpeed(score).toFixed(4)))).toEqual([
    0.24, 0.2472, 0.2832, 0.2832,
  ])
  expect([9, 10, 25, 50, 100].map(medalFor)).toEqual([undefined, 'BRONZE', 'SILVER', 'GOLD', 'PLATINUM'])
})

/**
 * With each opening at 0.5, the hits expected below don't depend on the seed.
 */
const flat = layCourse('abc').map(() => 0.5)
// `gapSize(0)` is 0.240, so the opening around 0.5 starts at 0.38. Contact already comes between
// 0.403 and 0.401, because the bird's own size counts.
test.each<[where: string, d: number, y: number, hit: boolean]>([
  ['before the first pipe', pipeX(0) - 0.065, 0.1, false],
  ['at its edge', pipeX(0) - 0.064, 0.1, true],
  ['in its opening', pipeX(0), 0.5, false],
  ['at the opening’s rim', pipeX(0), 0.403, false],
  ['above the rim', pipeX(0), 0.401, true],
  ['between two pipes', pipeX(0) + 0.2, 0.1, false],
  ['just above the ground', 1, 0.892, false],
  ['on the ground', 1, 0.893, true],
])('a bird %s', (_, d, y, hit) => {
  expect(collides(flat, { ...newBird(y), d })).toBe(hit)
})

test('a flap rises an eighth of the screen; the sky ends at its top', () => {
  const bird = newBird(0.5)
  flap(bird, 0)
  // 17 steps are about 0.28 s, near the top of the rise.
  for (let n = 0; n < 17; n++) fly(bird, STEP)
  expect(bird.y).toBeCloseTo(0.5 - 0.1262, 1)
  for (let n = 0; n < 200; n++) {
    flap(bird, 0)
    fly(bird, STEP)
  }
  expect([bird.y, bird.vy, bird.alive]).toEqual([0.02, 0, true])
})

test('who falls at once watches the bots to their ends, then the best stands first', () => {
  begin(3)
  const steps = (until: () => boolean) => {
    // The limit of 60,000 steps ends the loop even if the condition never comes true.
    for (let n = 0; n < 60_000 && !until(); n++) stepRun(run)
  }
  steps(() => !run.bird.alive)
  // The bots still fly, so the crash leads to 'spectate' and not to 'over'.
  expect([run.phase, happens.died.mock.calls.length, run.bird.score]).toEqual(['spectate', 1, 0])
  // Must have no effect: `flapOwn` returns in any phase but 'playing'.
  flapOwn(run)
  steps(() => run.bots[0]!.score > 0)
  expect(camera(run, 0)).toBeGreaterThan(run.bird.d + 1)

  steps(() => run.phase === 'over')
  // 500 comes from `settle`, when the last bot is out; a player who ends the run by landing gives
  // 700.
  expect(happens.over.mock.calls).toEqual([[500]])
  expect(happens.botOut).toHaveBeenCalledTimes(3)
  const ranks = standings(run)
  expect(ranks.at(-1)).toMatchObject({ name: 'YOU', score: 0, alive: false })
  expect(ranks[0]!.score).toBeGreaterThan(3)
})

test('a good flight counts each pipe and gives each medal once; alone, it ends the run', () => {
  // No bots in the run itself, so the end of the player's bird is the end of the run.
  begin(0, 'flight-12')
  // A bot flies the player's bird.
  const bird = Object.assign(lineUp(3, 'flight-12')[2]!, run.bird)
  // `think` needs a bot's own fields. The copy keeps those and takes the fresh flight values of
  // `run.bird`, then replaces it so that `stepRun` moves the same object.
  run.bird = bird
  for (let n = 0; n < 10_000 && run.phase === 'playing'; n++) {
    // From 26 points on nobody flaps, so the bird falls and crashes: past the thresholds of 10 and
    // 25, short of 50.
    if (bird.score < 26) think(bird, run.course, run.clock)
    stepRun(run)
  }
  expect(happens.passed).toHaveBeenCalledTimes(26)
  expect(happens.medal.mock.calls).toEqual([['BRONZE'], ['SILVER']])
  expect(happens.over.mock.calls).toEqual([[700]])
})

test('lineups: one bot is Swift; equal scores keep the player first', () => {
  expect(
    [0, 1, 2, 3].map(bots =>
      lineUp(bots, 'a')
        .map(({ name }) => name)
        .join(),
    ),
  ).toEqual(['', 'Swift', 'Dovey,Swift', 'Dovey,Swift,Ace'])
  begin(2)
  // All scores are 0 here, so the order is that of the list before sorting.
  expect(standings(run).map(({ name }) => name)).toEqual(['YOU', 'Dovey', 'Swift'])
})

test('a bot never flaps while it rises, nor twice within its reaction time', () => {
  const course = layCourse('abc')
  const [, , ace] = lineUp(3, 'abc')
  const flaps: number[] = []
  for (let clock = 0; clock < 20_000 && ace!.alive; clock += 1000 * STEP) {
    // Read before `think`, since a flap changes both values.
    const { vy, flapAt } = ace as Bird
    think(ace!, course, clock)
    // A changed `flapAt` is the sign of a flap. The speed before it must be downward, which is
    // positive here.
    if (ace!.flapAt !== flapAt) {
      expect(vy).toBeGreaterThan(0)
      flaps.push(clock)
    }
    fly(ace!, STEP)
    if (collides(course, ace!)) ace!.alive = false
  }
  expect(flaps.length).toBeGreaterThan(20)
  // A step is about 16.7 ms, so flaps in neighbouring steps would fail. The first flap has none
  // before it to compare with.
  for (const [n, at] of flaps.entries()) if (n) expect(at - flaps[n - 1]!).toBeGreaterThan(32)
})
