/*
 * Plays battles without a page and checks the rules by their results: damage, driving, weapons,
 * crates, bots, the final words and the ground. `level` gives windless ground of a known shape, so
 * that positions can be worked out by hand, and `fire` sends one volley through the real steps
 * until it is over. Tests that need hills or wind take a battle from a seed instead, which makes
 * the same one each time.
 */
import { expect, test } from 'vitest'
import { makeRng } from '../kit/random.ts'
import { type Battle, type Key, makeBattle } from './battle.ts'
import { explode } from './blast.ts'
import { type BotMemory, botPlay, type Difficulty } from './bot.ts'
import { resolveDropPickups } from './drops.ts'
import { computeFlight } from './flight.ts'
import { leadOf, resultWords } from './outcome.ts'
import { driveTank, FUEL_PER_TURN, HP_MAX, settleTank, shotStart } from './tank.ts'
import { H, topOfColumn, W } from './terrain.ts'
import { commitShot, prepareShot, RATE, shotsFired, step } from './turns.ts'
import { fireVolley } from './volley.ts'
import type { WeaponId } from './weapons.ts'

const battleOf = (seed: string) => makeBattle(makeRng(seed))
/** Flat ground from this row down; tanks stand on it. */
function level(row = 400, shape: (x: number) => number = () => 0): Battle {
  const battle = battleOf('flat')
  battle.wind = 0
  const { mask } = battle.terrain
  // Rows count downwards, so a negative `shape` raises the ground and a positive one lowers it.
  for (let x = 0; x < W; x++) for (let y = 0; y < H; y++) mask[y * W + x] = y >= row + shape(x) ? 1 : 0
  // The tanks still stand at the height of the hills that were just overwritten.
  for (const tank of Object.values(battle.tanks)) settleTank(battle.terrain, tank)
  return battle
}
function fire(battle: Battle, key: Key, weapon: WeaponId, angle: number, power: number) {
  // Craters pile up over a battle; the count taken before lets the slice return those of this
  // volley alone.
  const before = battle.terrain.craters.length
  fireVolley(battle, key, weapon, angle, power, 0)
  // The volley is fired directly, without `commitShot`, so the phase that the loop waits on is set
  // by hand.
  battle.phase = 'flying'
  while (battle.phase === 'flying') step(battle)
  return battle.terrain.craters.slice(before)
}

test('bots of every skill play whole matches; the better they are, the sooner they hit', () => {
  const damage: number[] = []
  for (const skill of ['easy', 'normal', 'hard'] as Difficulty[]) {
    let [sum, shots] = [0, 0]
    for (const seed of ['a', 'b', 'c', 'd', 'e', 'f']) {
      const battle = battleOf(seed)
      // The bots draw from a generator of their own, apart from the one that made the battle.
      const hand = makeRng(`${seed} hand`)
      const memory: Record<Key, BotMemory> = {
        host: { powAdj: 0, angAdj: 0 },
        rival: { powAdj: 0, angAdj: 0 },
      }
      while (battle.phase !== 'ended') {
        if (battle.phase === 'aiming' && battle.steps > 0.8 * RATE) {
          botPlay(battle, battle.shooter, skill, memory[battle.shooter], hand)
          commitShot(battle, battle.shooter, prepareShot(battle, battle.tanks[battle.shooter]))
        }
        step(battle)
        // No crate may be about before the second shot, and never more than three after it.
        expect(battle.drops.length).toBeLessThanOrEqual(shotsFired(battle) < 2 ? 0 : 3)
      }
      const { host, rival } = battle.tanks
      // The driving limit is 0.6 * 44 = 26.4 from either side, so 26 and 974 are just out of
      // reach.
      for (const { hp, x } of [host, rival]) expect(hp >= 0 && hp <= HP_MAX && x > 26 && x < 974).toBe(true)
      expect(shotsFired(battle)).toBeLessThanOrEqual(24)
      sum += host.dmgDealt + rival.dmgDealt
      shots += shotsFired(battle)
    }
    damage.push(sum / shots)
  }
  // The averages of damage per shot stand in the order easy, normal, hard and must already be
  // ascending; equal ones would pass.
  expect(damage).toEqual(damage.toSorted((a, b) => a - b))
})

test.each([
  // Units from the tank's middle, with a shield: what a shell costs.
  [0, false, 60],
  [24, false, 34],
  [30, false, 21],
  [56, false, 0],
  [0, true, 24],
])('a shell %d away, shield %s, costs %d', (away, shield, cost) => {
  const battle = level()
  const { rival, host } = battle.tanks
  rival.shield = shield
  // The blast comes from the rival's left, at the height of its middle. The host is hundreds of
  // units away, so its own health plays no part.
  explode(battle, { x: rival.x - away, y: rival.y }, 34, 46, 'host')
  // A full hit costs 60, or 24 through a shield, and the shield is gone afterwards. What the rival
  // loses must be booked to the host as damage dealt.
  expect([HP_MAX - rival.hp, host.dmgDealt, rival.shield]).toEqual([cost, cost, false])
})

test('a tank drives as far as fuel, edges, the other tank and walls let it', () => {
  // The rise is 27 high, one more than a tank can climb in a step.
  const battle = level(400, x => (x > 300 && x < 320 ? -27 : 0))
  const { terrain, tanks } = battle
  const { host, rival } = tanks
  const drive = (direction: 1 | -1) => {
    // The loop needs no body: each call drives one step, and false ends it.
    while (driveTank(terrain, host, rival, direction));
    return host.x
  }
  // From 130 it is 103.6 to the edge, less than the 110 of fuel. After 34 steps of 3 the tank is
  // at 28, and the last step is cut to 1.6.
  expect(drive(-1)).toBe(26.4)
  Object.assign(host, { x: 130, fuel: FUEL_PER_TURN })
  expect(drive(1)).toBe(130 + FUEL_PER_TURN)
  Object.assign(host, { x: 280, fuel: FUEL_PER_TURN })
  // Steps of 3 lead from 280 to 298; the next would be 301, where the rise begins. 18 units are
  // spent, so 92 are left.
  expect(drive(1)).toBeLessThan(302)
  expect(host.fuel).toBeGreaterThan(80)
  Object.assign(host, { x: 500, fuel: FUEL_PER_TURN })
  rival.x = 600
  // Tanks keep 1.3 * 44 = 57.2 between their middles.
  expect(drive(1)).toBeCloseTo(600 - 57.2)
})

test('a cluster comes apart at its top, a flat one does not', () => {
  const battle = level()
  expect(fire(battle, 'host', 'cluster', Math.PI / 4, 10.5)).toHaveLength(5)
  expect(fire(battle, 'host', 'cluster', 0.05, 6).map(({ r }) => r)).toEqual([22])
})

test('a roller goes downhill to the tank there, and rests between two rises', () => {
  // The ground falls by one row in four columns from x 500 on, until it is 70 lower at 780.
  const slope = level(400, x => Math.floor(Math.min(70, Math.max(0, (x - 500) / 4))))
  Object.assign(slope.tanks.rival, { x: 700 })
  settleTank(slope.terrain, slope.tanks.rival)
  const [hit] = fire(slope, 'host', 'roller', Math.PI / 4, 10)
  // Half a tank is 22 wide, so 24 means that it went off at the tank and not on the way.
  expect(Math.abs(hit!.x - 700)).toBeLessThan(24)

  // A pit three columns wide, 499 to 501, and 30 deep.
  const pit = level(400, x => (Math.abs(x - 500) < 2 ? 0 : -30))
  const { points } = computeFlight(pit, shotStart(pit.tanks.host, 1, 9), { wind: 0, ignored: 'host' })
  // A trial flight tells where the shell lands; the tank then moves by whole units so that the
  // same shot ends in column 500.
  pit.tanks.host.x += 500 - Math.trunc(points.at(-1)!.x)
  // `fire` returns only when the flight is over, so a roller going to and fro without end would
  // hang here.
  expect(fire(pit, 'host', 'roller', 1, 9)).toHaveLength(1)
})

test('a crate between both tanks goes to the left one on either page of a duel; one in the air to nobody', () => {
  for (const mirrored of [false, true]) {
    const battle = makeBattle(makeRng('crate'), mirrored)
    const { host, rival } = battle.tanks
    const [left, right] = mirrored ? [rival, host] : [host, rival]
    Object.assign(left, { x: 470, hp: 50 })
    Object.assign(right, { x: 530, hp: 50 })
    // The crate is 30 from both tanks, so distance alone can't decide.
    battle.drops = [{ x: 500, y: 300, vy: 1, kind: 'health', landed: false }]
    resolveDropPickups(battle)
    expect([left.hp, right.hp]).toEqual([50, 50])
    battle.drops[0]!.landed = true
    resolveDropPickups(battle)
    // The choice must go by place and not by key: the two pages of a duel swap host and rival, and
    // would otherwise give the crate to different tanks.
    expect([left.hp, right.hp, battle.drops.length]).toEqual([86, 50, 0])
  }
})

test('who has fired the last of a kind aims on with shells', () => {
  const battle = level()
  const { host } = battle.tanks
  host.weapon = 'bigbomb'
  host.ammo.bigbomb = 1
  for (const key of ['host', 'rival'] as const) {
    commitShot(battle, key, prepareShot(battle, battle.tanks[key]))
    // Both tanks shoot once, so that it is the host's turn again when the weapon is looked at.
    while (battle.phase !== 'aiming') step(battle)
  }
  expect([battle.shooter, host.weapon, host.ammo.bigbomb]).toEqual(['host', 'shell', 0])
})

test('a bot that has shot too far puts less behind the next one', () => {
  const battle = battleOf('walk')
  const memory = { powAdj: 0, angAdj: 0 }
  // The highest draws: no special weapon, and the error at its largest.
  botPlay(battle, 'rival', 'normal', memory, () => 0.999)
  // The bot's shot is flown again with the battle's own wind to see where it lands.
  const { hit } = computeFlight(
    battle,
    shotStart(battle.tanks.rival, battle.tanks.rival.angle, battle.tanks.rival.power),
    { wind: battle.wind, ignored: 'rival' },
  )
  // The rival shoots to the left, so too far means a smaller x than the host's.
  expect(hit.x).toBeLessThan(battle.tanks.host.x - 40)
  expect(memory.powAdj).toBeLessThan(0)
})

test.each([
  [100, 80, 0, 0, 'VICTORY!', 'You out-gunned the rival.'],
  [100, 0, 0, 0, 'VICTORY!', 'Enemy tank obliterated.'],
  [0, 0, 130, 120, 'VICTORY!', 'Enemy tank obliterated.'],
  [120, 120, 0, 0, 'STALEMATE', 'Both tanks crippled — dead even.'],
  [80, 100, 0, 0, 'DEFEATED', 'The rival had more left in the tank.'],
  [0, 10, 0, 0, 'DEFEATED', 'Your tank is a smoking wreck.'],
])('%d health against %d, damage %d against %d: %s', (own, theirs, done, taken, ...words) => {
  const battle = battleOf('end')
  Object.assign(battle.tanks.host, { hp: own, dmgDealt: done })
  Object.assign(battle.tanks.rival, { hp: theirs, dmgDealt: taken })
  expect(resultWords(battle)).toEqual(words)
  // The sign of the lead must agree with the title. With both at 0 health, the third row shows
  // that damage dealt decides: 130 against 120 wins.
  expect(Math.sign(leadOf(battle))).toBe({ 'VICTORY!': 1, STALEMATE: 0, DEFEATED: -1 }[words[0]])
})

test('the ground is the same for the same seed, and hills all the way', () => {
  const [one, other] = [battleOf('5:mp'), battleOf('5:mp')]
  expect(one.terrain.mask).toEqual(other.terrain.mask)
  expect(one.wind).toBe(other.wind)
  const tops = Array.from({ length: W }, (_, x) => topOfColumn(one.terrain, x))
  // The three waves add up to 64 + 30 + 12 = 106 at most around 0.68 * 600 = 408, so the tops lie
  // between 302 and 514.
  expect(Math.min(...tops)).toBeGreaterThanOrEqual(301)
  expect(Math.max(...tops)).toBeLessThanOrEqual(514)
})
