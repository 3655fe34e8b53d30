/*
 * Plays whole runs without a page and checks the rules by the state they leave and the events they
 * report. Time moves only when play() or a test moves the clock, so a minute of racing needs no
 * waiting and ends the same each time. start() begins a run on a fixed road, alone() empties that
 * road, and meet() puts a single car on it. Between steps the tests overwrite player, cars and
 * bots to bring about the case they need.
 */
import { beforeEach, expect, test } from 'vitest'
import { mulberry32 } from '../kit/random.ts'
import { simBots } from './bots.ts'
import { simStep } from './drive.ts'
import { beginPlay, endPlay, isOver, layOut, type Mode, makeRace, type Race, timeLeft } from './race.ts'
import { MAX_SPEED, STEP } from './tuning.ts'

let clock: number
let race: Race
let events: string[]

/** Lets so many seconds of play pass. */
function play(seconds: number, each = () => {}) {
  // Rounded, because a division such as 0.3 / STEP may land just beside a whole number and cost or
  // add a step.
  for (let n = 0; n < Math.round(seconds / STEP); n++) {
    clock += 1000 * STEP
    // Runs before the step, so what it sets is what the step works with.
    each()
    simStep(race)
    if (!race.inDuel) simBots(race, STEP)
  }
}
function start(mode: Mode = 'sprint') {
  layOut(race, 'm1', mode)
  beginPlay(race)
}
/** At full speed on the level straight of the start, with nobody else on the road. */
function alone(mode?: Mode) {
  start(mode)
  race.cars = []
  race.bots = []
  race.player.speed = MAX_SPEED
}
/** Somebody slower, so many units ahead in a place across the road. */
function meet(offset: number, ahead = 500, speed = 0.5 * MAX_SPEED) {
  const car = { z: race.player.pos + ahead, offset, speed, color: '#22d3ee' }
  race.cars = [car]
  return car
}

beforeEach(() => {
  clock = 1_000_000
  events = []
  race = makeRace(
    {
      boosted: () => events.push('boosted'),
      crashed: () => events.push('crashed'),
      skimmed: multiplier => events.push(`x${multiplier}`),
      passedBest: () => events.push('best'),
    },
    { random: mulberry32(5), now: () => clock },
  )
})

test('a seed is a world: the same road, traffic and mountains for both players', () => {
  // This race has its own clock and random source, so what is equal can come from the seed alone.
  const other = makeRace()
  for (const each of [race, other]) layOut(each, 'match-7', 'sprint')
  expect(other.track).toEqual(race.track)
  expect(other.cars).toEqual(race.cars)
  expect(other.mountains).toEqual(race.mountains)
  layOut(other, 'match-8', 'sprint')
  expect(other.cars).not.toEqual(race.cars)
})

test('every road is a loop without a step, and begins level and straight', () => {
  for (let n = 0; n < 40; n++) {
    layOut(race, `road ${n}`, 'sprint')
    const { segments, trackLength } = race.track
    expect(segments.length).toBeGreaterThanOrEqual(5500)
    expect(segments.length).toBeLessThanOrEqual(5945)
    for (const { p1y, p2y, curve } of segments.slice(0, 120)) expect([p1y, p2y, curve]).toEqual([0, 0, 0])
    // For the first segment, at(-1) is the last one, so the seam of the loop is checked, too.
    const steps = segments.map(({ p1y }, at) => Math.abs(p1y - segments.at(at - 1)!.p2y))
    expect(Math.max(...steps)).toBeLessThan(1e-6)
    // Steeper than this, the road ahead would hide behind the car.
    expect(Math.max(...segments.map(({ p1y, p2y }) => Math.abs(p2y - p1y)))).toBeLessThan(200)
    expect(Math.max(...race.cars.map(({ z }) => z))).toBeLessThan(trackLength)
  }
})

test('a sprint takes 60 s by the clock, also while the page draws nothing', () => {
  start()
  expect(timeLeft(race)).toBe(60)
  // 59.01 s are left, rounded up to 60. After 59.99 s the remaining 0.01 still shows as 1, and 10
  // ms later it is 0 and over.
  clock += 990
  expect(timeLeft(race)).toBe(60)
  clock += 59_000
  expect([timeLeft(race), isOver(race)]).toEqual([1, false])
  clock += 10
  expect([timeLeft(race), isOver(race)]).toEqual([0, true])
})

test('close past traffic at speed counts, and more each time until the chain breaks', () => {
  alone()
  const skim = (gap = 0.4, pause = 1) => {
    const before = race.player.bonusPoints
    // Where the road is straight.
    Object.assign(race.player, { x: 0, pos: 0 })
    meet(gap)
    // Held in the middle before each step, so that the gap stays the one asked for.
    play(0.3, () => {
      race.player.x = 0
    })
    race.cars = []
    play(pause, () => {
      race.player.x = 0
    })
    return race.player.bonusPoints - before
  }
  // Each pass pays 25 times its place in the chain, up to five times: the sixth brings 125 again.
  // Its pause of 3 s lets the chain run out, so the next pass starts at 25.
  expect([skim(), skim(-0.4), skim(), skim(), skim(), skim(0.4, 3)]).toEqual([25, 50, 75, 100, 125, 125])
  expect(skim()).toBe(25)
  // Both gaps are already too wide to count.
  expect([skim(0.62), skim(0.63)]).toEqual([0, 0])
  // Too slow: at this speed the same gap earns nothing.
  race.player.speed = 0.6 * MAX_SPEED
  expect(skim()).toBe(0)
  expect(events).toEqual(['x1', 'x2', 'x3', 'x4', 'x5', 'x5', 'x1'])
})

test('what was gained in the last step is in the final score', () => {
  alone()
  meet(0.4)
  // Stops right after the step that brought the bonus, before another one could count it.
  while (!race.player.bonusPoints) play(STEP)
  endPlay(race)
  // 55 units make a meter, and one first pass is worth 25.
  expect(race.player.score).toBe(Math.floor(race.player.distance / 55) + 25)
})

test('who drives into somebody spins, is spared for a moment and breaks the chain', () => {
  alone()
  // Gives the crash a chain to break.
  race.player.missCombo = 3
  // 0.1 across the road is a hit, where 0.4 was a close pass.
  meet(0.1)
  play(0.2)
  const { player } = race
  expect(events).toEqual(['crashed'])
  expect([player.missCombo, player.crashes]).toEqual([0, 1])
  expect(player.speed).toBeLessThan(0.18 * MAX_SPEED)
  // No hands can help while it spins.
  const { x } = player
  race.input.steer = 1
  play(0.3)
  expect(player.x).toBe(x)
  play(0.5)
  // The next one can't hurt yet.
  race.input.steer = 0
  player.x = 0
  player.speed = MAX_SPEED
  meet(0, 300)
  play(0.3)
  expect(player.crashes).toBe(1)
  // The harmless meeting began 1.0 s into the run. This pause moves the next one to 1.9 s, when
  // the protection has ended.
  play(0.6)
  meet(0, 300)
  play(0.3)
  expect(player.crashes).toBe(2)
})

test.each(['traffic', 'a bot'])('nobody pays for %s that comes from behind', who => {
  // Endless, so that a crash would cost one of the three lives.
  start('endless')
  const [bot] = race.bots
  race.bots = who === 'a bot' ? [bot!] : []
  race.cars = []
  race.player.speed = 0.15 * MAX_SPEED
  // The player is at 0, so the bot has to wait 400 units before the end of the loop to be behind.
  // Both are faster than the player's 0.15 of full speed.
  if (who === 'traffic') meet(0, -400)
  else Object.assign(bot!, { pos: race.track.trackLength - 400, x: 0, speed: MAX_SPEED })
  play(0.5)
  expect([race.player.crashes, race.player.lives]).toEqual([0, 3])
})

test('a rammed bot is slower for the rest of the run, by three hits at most', () => {
  start()
  race.cars = []
  const bot = race.bots[0]!
  race.bots = [bot]
  // The hits expected after each ram: the fourth adds none.
  for (const hits of [1, 2, 3, 3]) {
    // Spin and protection from the ram before are cleared, or the next one might not count.
    Object.assign(race.player, { speed: MAX_SPEED, x: 0, spin: 0, crashedUntil: 0 })
    Object.assign(bot, { pos: race.player.pos + 150, x: 0.1, stun: 0, speed: 0.5 * MAX_SPEED })
    play(STEP)
    expect(bot.hits).toBe(hits)
    expect(bot.stun).toBeGreaterThan(1.7)
    expect(race.texts.at(-1)!.txt).toBe(`HIT SWIFT! -${10 * hits}% SPD`)
  }
  // Far away from the player, so that no further ram disturbs the recovery.
  bot.pos += 200_000
  play(2)
  expect(bot.stun).toBe(0)
  play(4)
  // Three hits of 10% leave the factor 0.7. The precision of -2 allows a difference of up to 50
  // units a second.
  expect(bot.speed).toBeCloseTo(0.93 * 0.7 * MAX_SPEED, -2)
})

test('endless ends when the third crash has been seen to its end', () => {
  alone('endless')
  const hearts: number[] = []
  for (let n = 0; n < 3; n++) {
    // Time for the crash before to wear off, so that each meeting takes a life.
    play(2)
    Object.assign(race.player, { speed: MAX_SPEED, x: 0 })
    meet(0, 300)
    play(0.2)
    hearts.push(race.player.lives)
    // Holds after the third crash as well: no lives are left, but the car still spins.
    expect(isOver(race)).toBe(false)
  }
  expect(hearts).toEqual([2, 1, 0])
  expect(race.texts.map(({ txt }) => txt).slice(-2)).toEqual(['WRECKED!', 'CRASH!'])
  play(0.9)
  expect(isOver(race)).toBe(true)
})

test('the road fills in an endless run, to twice the traffic', () => {
  start('endless')
  const count = () => {
    // Renewed before each step: no crash can slow the drive or end it during these 150 s.
    race.player.crashedUntil = Number.POSITIVE_INFINITY
    race.player.x = 0
  }
  play(30, count)
  const { length } = race.cars
  // 28 cars at first and one more every 700 m: after 2100 m there are 31.
  expect(length).toBe(28 + Math.floor(race.player.distance / 55 / 700))
  play(120, count)
  // Twice 28, where the filling stops.
  expect(race.cars).toHaveLength(56)
})

test('nitro that is held on an empty meter comes back in bursts, not in a stutter', () => {
  alone()
  race.input.nitro = true
  play(2.5)
  expect(race.player.speed).toBeGreaterThan(1.3 * MAX_SPEED)
  play(10)
  // The road is empty and there is no best to pass, so these are all boosts: three to six in 12.5
  // s.
  expect(events.length).toBeGreaterThan(2)
  expect(events.length).toBeLessThan(7)
  // A new press takes what there is.
  while (race.player.nitroActive) play(STEP)
  // Gives the meter something back while the button is still held.
  play(0.5)
  race.input.nitro = false
  // One step has to see the button up, or holding it again would be no new press.
  play(STEP)
  race.input.nitro = true
  play(STEP)
  expect(race.player.nitroActive).toBe(true)
})

test('beside the road the car slows down to 98 km/h', () => {
  alone()
  play(2, () => {
    // Set before each step, since the edge of the road is at 1.
    race.player.x = 1.4
  })
  // Full speed shows as 280 km/h, and 0.35 of it is 98.
  expect(race.player.speed).toBe(0.35 * MAX_SPEED)
})

test('the personal best is passed once, and only where there is one', () => {
  alone()
  play(2)
  // The best is still 0 here, which counts as none.
  expect(events).toEqual([])
  race.bestScore = race.player.score + 100
  // Long enough to pass the mark and drive on, which must not report it again.
  play(3)
  expect(events).toEqual(['best'])
})

test('the demo drive stays on the road most of the time and never crashes', () => {
  let beside = 0
  for (let n = 0; n < 10; n++) {
    // The new race takes over the same callbacks, so a crash in any of the ten drives would show
    // in events. It stays in the lobby phase, as the demo does.
    race = makeRace(race.happens, { seed: `demo ${n}`, random: mulberry32(5), now: () => clock })
    play(60, () => {
      if (Math.abs(race.player.x) > 1) beside++
    })
  }
  // Ten drives of 60 s at 60 steps a second make 36,000 steps, of which fewer than 3,600 may be
  // beside the road.
  expect(beside / 36_000).toBeLessThan(0.1)
  expect(events).toEqual([])
})
