/*
 * Plays whole runs without a page and checks score, lives, combos, power-ups and endings. Before
 * each test a fresh run with seeded chance replaces the shared `run`, and the shared clock `now`
 * goes back to 0. Tests hang flyers in the air with put, swipe through them with cut and let time
 * go by with pass; since cut itself doesn't advance the clock, two cuts without a pass between
 * them begin at the same moment.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { mulberry32 } from '../kit/random.ts'
import { slicer } from './bot.ts'
import { beginSwipe, moveBlade } from './cuts.ts'
import { type Flyer, type Mode, makeRun, type Run, resetRun, resizeRun } from './run.ts'
import { FRUIT_TYPES, GOLDEN, POWERUP_TYPES, type Powerup } from './tables.ts'
import { runOut, STEP, update } from './update.ts'
import { stormOf } from './versus.ts'

let run: Run
let now: number
const over = vi.fn<() => void>()

/** In play, without any fruit of its own. */
function begin(mode: Mode) {
  resetRun(run, mode)
  run.phase = 'playing'
  // Counting down from infinity never reaches zero, so no wave disturbs what a test puts up.
  run.spawnTimer = Number.POSITIVE_INFINITY
}
beforeEach(() => {
  over.mockReset()
  now = 0
  run = makeRun({ over }, mulberry32(3))
  begin('rush')
})

function pass(seconds: number, each = () => {}) {
  // Repeated subtraction leaves a tiny remainder; comparing with 1e-9 instead of 0 avoids one step
  // too many. The clock moves first, so `each` and update see the same new time.
  for (let left = seconds; left > 1e-9; left -= STEP) {
    now += 1000 * STEP
    each()
    update(run, STEP, now)
  }
}
const apple = FRUIT_TYPES.find(({ id }) => id === 'apple')!
const [freeze, frenzy, x2] = POWERUP_TYPES as [Powerup, Powerup, Powerup]

/**
 * The very object that joins the run is returned, so a test can read later where it has got to.
 */
function put(what: Partial<Flyer> = {}) {
  const still = { x: 195, y: 400, vx: 0, vy: 0, r: 20, rot: 0, vr: 0 }
  const flyer = { type: apple, golden: false, isBomb: false, dead: false, ...still, ...what }
  run.fruits.push(flyer)
  return flyer
}
/**
 * An explicit undefined still overrides the apple that put would fill in.
 */
const bomb = { type: undefined, isBomb: true }
/** Across the whole window, `off` pixels below the middle of what hangs there. */
function cut({ off = 10, ms = 50 } = {}) {
  beginSwipe(run, { x: 0, y: 400 + off, t: now })
  moveBlade(run, { x: 390, y: 400 + off, t: now + ms })
}
const texts = () => run.popups.map(({ text }) => text)

test('a whole minute of somebody who plays well: things come and go, and the time ends it', () => {
  resetRun(run, 'rush')
  run.phase = 'playing'
  const play = slicer(run)
  let most = 0
  // 61 seconds leave room for the 60 of a rush and the 0.5 that endGame lets pass before the run
  // is over.
  pass(61, () => {
    play(STEP, now)
    most = Math.max(most, run.particles.length + run.stains.length + run.fruits.length)
    for (const { x } of run.fruits) expect(Math.abs(x - 195)).toBeLessThan(230)
  })
  expect(run).toMatchObject({ phase: 'over', endReason: 'time', timeLeft: 0 })
  expect(run.score).toBeGreaterThan(60)
  expect(most).toBeLessThan(320)
  expect(over).toHaveBeenCalledTimes(1)
})

test.each<[what: string, points: number, text: string, how: () => void]>([
  ['a plain cut', 1, '+1', () => put()],
  ['one through the middle', 3, 'PERFECT! +3', () => put({ y: 407 })],
  ['golden fruit', 5, '+5', () => put({ type: GOLDEN, golden: true })],
  [
    'the middle of golden fruit, with all that helps',
    80,
    'PERFECT! +80',
    () => {
      // The blade passes at 400 + 10, exactly through this middle.
      put({ type: GOLDEN, golden: true, y: 410 })
      Object.assign(run, { comboMult: 4, comboMultTimer: 1, powerX2: x2.lasts })
    },
  ],
])('%s counts %i', (_, points, text, how) => {
  how()
  cut()
  expect(run).toMatchObject({ score: points, fruits: [] })
  expect(texts()).toEqual([text])
})

test('a finger that rests or drags cuts nothing, nor does one that passes by', () => {
  put()
  // 390 pixels in 1.6 seconds are about 244 a second, too slow to cut.
  cut({ ms: 1600 })
  // Fast enough, but 22 pixels from the middle of something with a radius of 20.
  cut({ off: 22 })
  expect(run).toMatchObject({ score: 0, comboCount: 0 })
})

test('cuts that follow each other closely make the next ones worth more, for a while', () => {
  for (let n = 0; n < 5; n++) {
    put()
    cut()
    pass(0.2)
  }
  // 0.2 seconds after the fifth cut the combo is still open, so each cut has counted 1. Another
  // 0.1 closes it, and the next cut counts 4: 5 + 4 = 9.
  expect(run).toMatchObject({ score: 5, comboMult: 1 })
  pass(0.1)
  expect(texts()).toContain('×5 COMBO → ×4')
  put()
  cut()
  expect(run.score).toBe(9)
  // A smaller one takes the place of the great one.
  put({ x: 100 })
  // No time has passed since the single cut above, so these two join it in one combo.
  put({ x: 300 })
  cut()
  pass(0.26)
  expect(run.comboMult).toBe(2)
  pass(3)
  expect(run.comboMult).toBe(1)
})

test('a bomb costs ten points in a rush, but never more than there are', () => {
  // 4 - 10 would be negative; setScore stops at 0.
  run.score = 4
  put(bomb)
  cut()
  expect(run).toMatchObject({ score: 0, phase: 'playing' })
})

test('a bomb ends a classic run: what lies behind it counts no more', () => {
  begin('classic')
  put()
  put(bomb)
  // All three hang in the same place, so their order in the list decides: the first counts, the
  // bomb ends play, the last is worth nothing.
  put()
  cut()
  expect(run).toMatchObject({ score: 1, phase: 'ending', endReason: 'bomb' })
  cut()
  expect(run.score).toBe(1)
  // After a bomb endTimer starts at 0.9: 0.85 seconds are too few, 0.95 are enough.
  pass(0.85)
  expect(over).not.toHaveBeenCalled()
  pass(0.1)
  expect(over).toHaveBeenCalledTimes(1)
})

test('three dropped fruit end a classic run, also when more fall at once; nothing else is missed', () => {
  begin('classic')
  const below = { y: 1000, vy: 1 }
  put({ ...below, ...bomb })
  put({ ...below, type: undefined, powerType: freeze })
  pass(0.1)
  expect(run).toMatchObject({ lives: 3, fruits: [] })
  // Five fall at once with three lives left: play ends at the third, so there are just three
  // popups and lives stay at 0.
  for (let n = 0; n < 5; n++) put(below)
  pass(0.1)
  expect(run).toMatchObject({ lives: 0, phase: 'ending', endReason: 'miss' })
  expect(texts()).toEqual(['MISS', 'MISS', 'MISS'])
})

test('what freezes slows down what can be cut; a second one starts the time anew', () => {
  const power = { type: undefined, powerType: freeze }
  put(power)
  cut()
  pass(2)
  put(power)
  cut()
  // The clock is set back to the full 5 seconds, not lengthened by what was left.
  expect(run).toMatchObject({ powerFreeze: 5, score: 0, comboCount: 0 })
  const slow = put({ vx: 100, vy: -500 })
  pass(1)
  // At 100 pixels a second it moves only 45 in one second of freeze.
  expect(slow.x).toBeCloseTo(195 + 45)
})

test('a phone that is turned drops no fruit, and it still rises as high', () => {
  begin('classic')
  // 633 is 0.75 of 844, and the speed is one height a second upwards. Gravity grows with the
  // height too, so after 0.3 seconds the flyer is at about 0.75 - 0.3 + 0.05 = 0.5 of either
  // window.
  const flyer = put({ y: 633, vx: 39, vy: -844 })
  resizeRun(run, 844, 390)
  expect(flyer.x).toBeCloseTo(422)
  expect(flyer.y / 390).toBeCloseTo(0.75)
  pass(0.3)
  expect(run.lives).toBe(3)
  expect(flyer.y).toBeGreaterThan(0)
  expect(flyer.y).toBeLessThan(0.6 * 390)
})

/** Everything that one of two in a match is thrown in half a minute. */
function storm(width: number, height: number, helped: boolean) {
  // The seed differs with the width, so equal storms show that they hang on the dice alone and not
  // on the run's own chance.
  run = makeRun({}, mulberry32(width))
  run.dice = stormOf('match')
  resizeRun(run, width, height)
  resetRun(run, 'rush')
  run.phase = 'playing'
  const seen = new Map<Flyer, string>()
  pass(30, () => {
    // Wound up again at every step while the count of waves is 3, so the frenzy only starts to run
    // out after the fourth wave comes.
    if (helped && run.waves === 3) run.powerFrenzy = frenzy.lasts
    for (const flyer of run.fruits)
      if (!seen.has(flyer))
        seen.set(flyer, `${flyer.type?.id ?? flyer.powerType?.id ?? 'bomb'} ${(flyer.x / width).toFixed(1)}`)
  })
  return [...seen.values()]
}
test('both sides of a match get the same storm, on other screens and with other power-ups', () => {
  const [phone, desk] = [storm(390, 844, false), storm(1440, 900, false)]
  expect(phone.length).toBeGreaterThan(30)
  expect(desk).toEqual(phone)
  const helped = storm(390, 844, true)
  expect(helped.length).toBeGreaterThan(phone.length)
  // A frenzy has no bombs, and more of the rest.
  const fruit = phone.filter(what => !what.startsWith('bomb')).slice(0, 20)
  expect(helped).toEqual(expect.arrayContaining(fruit))
})

test('a run that nobody sees ends at once, with the combo that was open', () => {
  run.score = 7
  run.phase = 'countdown'
  runOut(run)
  // The second call must change nothing: `over` is still told only once.
  runOut(run)
  expect(run).toMatchObject({ phase: 'over', endReason: 'time', score: 7 })
  expect(over).toHaveBeenCalledTimes(1)
})
