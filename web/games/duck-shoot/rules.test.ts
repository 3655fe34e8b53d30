/*
 * Checks the rules of a hunt without drawing anything: timing, scoring, orbs, wind, leaving the
 * page and turning the phone. Each test begins a hunt with a chosen source of random numbers, sets
 * the few fields it needs, then fires shots or steps time by hand. Birds are hung at exact places,
 * so distances and points can be worked out beforehand.
 */
import { expect, test } from 'vitest'
import { mulberry32 } from '../kit/random.ts'
import { type Duck, spawnDuck, spawnFormation } from './flock.ts'
import {
  beginHunt,
  type Happenings,
  type Hunt,
  type Hunter,
  makeHunt,
  resetHunt,
  resizeHunt,
} from './hunt.ts'
import { startWindGust } from './marks.ts'
import { hunts } from './marksman.ts'
import { spawnPowerup } from './powerups.ts'
import { shoot } from './shots.ts'
import type { DuckType } from './tables.ts'
import { update } from './update.ts'

const STEP = 1 / 60
const hunter = (kind: Hunter['kind'], rate?: number): Hunter => ({
  name: '',
  color: '',
  kind,
  score: 0,
  state: { rate },
})

/**
 * The seeded source makes each run the same; a test passes its own when it needs one fixed
 * outcome.
 */
function begin({
  seconds = 90,
  happens = {} as Partial<Happenings>,
  bots = [] as Hunter[],
  random = mulberry32(1),
}) {
  const hunt = makeHunt(happens, random)
  resetHunt(hunt, [hunter('host'), ...bots], seconds)
  beginHunt(hunt)
  return hunt
}

test.each([60, 90, 120])('a hunt of %i seconds has its hours, its hawk and one end', seconds => {
  const told: [what: string, left: number][] = []
  // Reads `hunt`, which is assigned only once `begin` has returned, so nothing may be told while
  // the hunt is being set up.
  const tell = (what: string) => void told.push([what, Math.round(10 * hunt.timeLeft) / 10])
  const bot = hunter('bot', 105)
  const hunt = begin({
    seconds,
    bots: [bot],
    happens: { heard: tell, golden: on => tell(on ? 'on' : 'off'), over: () => tell('over') },
  })
  const at = (what: string) => told.filter(([each]) => each === what).map(([, left]) => left)
  const sight = { x: 200, y: 300 }
  let most = 0
  // `now` counts milliseconds, while `update` and `hunts` take their step in seconds.
  for (let now = 0; hunt.running; now += 1000 * STEP) {
    update(hunt, STEP)
    hunts(hunt, sight, STEP, now)
    most = Math.max(most, hunt.ducks.filter(({ state }) => state === 'fly').length)
  }
  // Five more seconds after the end, to show that the end is told once and not again.
  for (let n = 0; n < 300; n++) update(hunt, STEP)

  const half = seconds / 2
  // For 90 seconds the golden hour is heard and switched on with 45 left, and switched off with 35
  // left.
  expect([at('goldenHour'), at('on'), at('off')]).toEqual([[half], [half], [half - 10]])
  // The hawk comes with 33% of the time left: 29.7 seconds of 90.
  expect(at('hawkScreech')).toEqual([Math.round(3.3 * seconds) / 10])
  expect(at('over')).toEqual([0])
  // The start counts as a gust, so the wait for the first one is measured too. The last gust must
  // leave less than one longest wait.
  const gusts = [seconds, ...at('windGust')]
  expect(gusts.at(-1)).toBeLessThan(22.1)
  for (let n = 1; n < gusts.length; n++) {
    expect(gusts[n - 1]! - gusts[n]!).toBeGreaterThan(14.9)
    expect(gusts[n - 1]! - gusts[n]!).toBeLessThan(22.1)
  }
  expect(most).toBeGreaterThan(4)
  // A whole V can come for the seventh bird.
  expect(most).toBeLessThanOrEqual(12)
  expect(hunt.players[0]!.score).toBeGreaterThan(10_000)
  // The bot's rate of 105 is in points a second, and its result may stray by ten either way.
  expect(bot.score / seconds).toBeGreaterThan(95)
  expect(bot.score / seconds).toBeLessThan(115)
})

/** A bird of size 19 that hangs in the sky; others come only when a test lets them. */
function hang(hunt: Hunt, type: DuckType, x = 200, y = 400): Duck {
  // Position and size are set after spawning, so the distances in the tests do not depend on the
  // random numbers.
  return Object.assign(spawnDuck(hunt, false, type), { x, y, size: 19 })
}
/** Nothing ever drops from a bird. */
const quiet = () => begin({ random: () => 0.9 })
/**
 * Shared by all the tests and only growing, so a shot through `fire` is never too soon after an
 * earlier one.
 */
let now = 0
/** Each a second after the last one. */
function fire(hunt: Hunt, ...at: [x: number, y: number][]) {
  for (const [x, y] of at) {
    now += 1000
    shoot(hunt, x, y, now)
  }
  return hunt.players[0]!.score
}

test('a shot takes the nearest bird in reach; a near miss shows where it was and frightens it', () => {
  const hunt = quiet()
  const duck = hang(hunt, 'mallard')
  // 47 pixels from the bird is a miss, but near enough for the coloured ring; `dirA` is π because
  // the bird lies to the left.
  expect(fire(hunt, [247, 400])).toBe(0)
  expect(hunt.rings).toMatchObject([{ color: '#fbbf24', dirA: Math.PI }])
  expect(duck.flutter).toBe(0.9)
  // At 85 pixels the ring is plain white: too far off to count as near.
  fire(hunt, [285, 400])
  expect(hunt.rings[1]).toMatchObject({ color: '#ffffff' })
  hang(hunt, 'teal', 170)
  // The mallard is 40 pixels away and the teal 70, so the mallard falls, for 100 points.
  expect(fire(hunt, [240, 400])).toBe(100)
  expect(duck.state).toBe('fall')
  // Too soon after the last one: nothing at all happens.
  shoot(hunt, 170, 400, now + 129)
  expect([hunt.rings.length, hunt.streak]).toEqual([3, 1])
  // An ambient bird is no target: a shot right on the teal counts as a miss and ends the streak.
  hunt.ducks[1]!.ambient = true
  fire(hunt, [170, 400])
  expect(hunt.streak).toBe(0)
})

test.each([
  ['the third in a row', 2, {}, 'mallard', 200],
  ['the sixth', 5, {}, 'mallard', 300],
  ['the ninth, and later ones', 20, {}, 'teal', 600],
  ['a golden one at the best moment', 8, { goldenHourT: 3, frenzyT: 2 }, 'golden', 9600],
] as const)('%s pays more', (_, streak, state, type, points) => {
  // `streak` is the count before the shot, so 2 makes this hit the third in a row and doubles the
  // mallard's 100.
  const hunt = Object.assign(quiet(), { streak, ...state })
  hang(hunt, type)
  expect(fire(hunt, [200, 400])).toBe(points)
  expect(hunt.popups.at(-1)!.text).toBe(`+${points} ×${streak > 7 ? 4 : streak > 4 ? 3 : 2}`)
})

test('a lovebird costs points, but none that nobody has; the hawk takes three hits', () => {
  const hunt = quiet()
  hunt.players[0]!.score = 150
  hunt.streak = 5
  hang(hunt, 'lovebird')
  // 150 less 200 stops at 0, though the popup still names the full 200.
  expect(fire(hunt, [200, 400])).toBe(0)
  expect(hunt.streak).toBe(0)
  hunt.streak = 2
  hang(hunt, 'hawk', 200, 200)
  // The first two hits pay nothing and leave the streak at 2; the third brings it to three, so
  // 1000 is doubled.
  expect(fire(hunt, [200, 200], [200, 200])).toBe(0)
  expect(hunt.streak).toBe(2)
  expect(fire(hunt, [200, 200])).toBe(2000)
  expect(hunt.popups.map(({ text }) => text)).toEqual(['-200', 'HIT 2/3', 'HIT 1/3', '+2000 ×2'])
})

test('a whole V pays a bonus, one of which a bird got away pays none', () => {
  const hunt = quiet()
  // Puts each flying bird in turn under the same shot. The streak starts from 0, so a V pays the
  // same whatever was hit before.
  const down = () => {
    hunt.streak = 0
    for (const duck of hunt.ducks.filter(({ state }) => state === 'fly')) {
      Object.assign(duck, { x: 200, y: 400 })
      fire(hunt, [200, 400])
    }
    return hunt.players[0]!.score
  }
  hunt.frenzyT = 1
  spawnFormation(hunt)
  // Five birds at 100 each, doubled from the third on, then a bonus of 500; the frenzy triples all
  // of it, the bonus too. No time is stepped here, so the frenzy cannot run out.
  expect(down()).toBe(3 * (100 + 100 + 200 + 200 + 200 + 500))
  hunt.players[0]!.score = hunt.frenzyT = 0
  const formation = spawnFormation(hunt)
  // Far beyond the side it flies to, so the next update counts it as got away. The four left pay
  // 100 + 100 + 200 + 200.
  hunt.ducks.find(duck => duck.formation === formation)!.x = 5000 * hunt.ducks.at(-1)!.dir
  update(hunt, STEP)
  expect(formation.broken).toBe(true)
  expect(down()).toBe(600)
})

test('a tap takes an orb and shoots all the same; a scatter shot spares lovebirds', () => {
  const hunt = quiet()
  hunt.scatterShots = 1
  // The random numbers make it a frenzy, then a scatter shot.
  spawnPowerup(hunt, 300, 300)
  hang(hunt, 'mallard')
  hang(hunt, 'lovebird', 100, 100)
  // The orb is taken before the shot is scored, so the frenzy already triples the mallard's 100.
  // The last scatter shot reaches the mallard 144 pixels away.
  expect(fire(hunt, [320, 320])).toBe(300)
  expect([hunt.scatterShots, hunt.frenzyT, hunt.powerups.length, hunt.streak]).toEqual([0, 8, 0, 1])
  hunt.scatterShots = 2
  hunt.random = () => 0
  spawnPowerup(hunt, 300, 300)
  expect(fire(hunt, [300, 300])).toBe(300)
  // The fresh load replaces the 2 shots left instead of adding to them, and this shot uses one of
  // it. Only the lovebird still flies, so nothing is hit and the streak ends.
  expect([hunt.scatterShots, hunt.streak, hunt.ducks[1]!.state]).toEqual([2, 0, 'fly'])
})

test('slow motion begins and ends without a jump', () => {
  const hunt = quiet()
  // Late in a long hunt, and with the widest waves.
  hunt.worldT = 100
  const duck = spawnDuck(hunt, false, 'golden')
  update(hunt, STEP)
  let last = duck.y
  // Normal speed, slow, then normal again: at both changes the bird may move less than 5 pixels in
  // a step.
  for (const slowmoT of [0, 6, 0]) {
    hunt.slowmoT = slowmoT
    for (let n = 0; n < 5; n++) {
      update(hunt, STEP)
      expect(Math.abs(duck.y - last)).toBeLessThan(5)
      last = duck.y
    }
  }
})

test('after a hunt, effects fade and birds cross the sky again', () => {
  const hunt = begin({ random: mulberry32(4) })
  startWindGust(hunt)
  Object.assign(hunt, { slowmoT: 6, frenzyT: 8, running: false, ducks: [] })
  const crossed = new Set<Duck>()
  // One minute of steps.
  for (let n = 0; n < 60 * 60; n++) {
    update(hunt, STEP)
    for (const duck of hunt.ducks) crossed.add(duck)
    expect(hunt.ducks.length).toBeLessThanOrEqual(3)
  }
  expect([hunt.windT, hunt.slowmoT, hunt.frenzyT]).toEqual([0, 0, 0])
  expect(crossed.size).toBeGreaterThan(8)
})

test('all leaves of a gust blow across the sky', () => {
  const hunt = begin({})
  for (let gusts = 0; gusts < 3; gusts++) {
    startWindGust(hunt)
    const blown = new Set(hunt.leaves)
    // After one second even the slowest leaf, at 90 pixels a second, has come in from the farthest
    // start, 80 pixels outside.
    for (let n = 0; n < 60; n++) update(hunt, STEP)
    expect(hunt.leaves.filter(leaf => blown.has(leaf) && leaf.x > 0 && leaf.x < hunt.width)).toHaveLength(10)
    hunt.leaves = []
  }
})

test('who looks away in a match loses that time, and finds the golden hour where it was', () => {
  const hunt = begin({})
  // The third argument is the time that really passed: 50 of 90 seconds leave 40. The golden hour
  // began at 45, so 5 of its 10 seconds are gone.
  update(hunt, STEP, 50)
  expect(hunt.timeLeft).toBe(40)
  expect(hunt.goldenHourT).toBe(5)
  update(hunt, STEP, 20)
  // With 20 seconds left, the golden hour is over and the hawk's moment at 29.7 was passed in one
  // leap, yet it has still come.
  expect([hunt.goldenHourT, hunt.hawkSpawned]).toEqual([0, true])
  update(hunt, STEP, 20)
  expect(hunt.running).toBe(false)
})

test('birds stay in the sky when the phone is turned, and below the figures at its top', () => {
  const hunt = begin({ random: () => 0 })
  hunt.top = 170
  const duck = spawnDuck(hunt)
  expect(duck.baseY).toBeGreaterThan(180)
  Object.assign(duck, { baseY: 500, x: 195 })
  resizeHunt(hunt, 844, 390)
  update(hunt, STEP)
  expect(duck.y).toBeLessThan(0.62 * 390)
  // The bird keeps its share of the width: 195 of 390 becomes 422 of 844. The -1 allows a
  // difference of up to 5 pixels.
  expect(duck.x).toBeCloseTo(422, -1)
})
