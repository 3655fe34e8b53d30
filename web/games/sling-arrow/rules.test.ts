/*
 * Plays the game's rules without drawing anything. A test starts a level with begin, may swap the
 * targets for a single one with hang, pulls through the same drag functions in shoot and advances
 * the world with run. Results are read from the field and from the mocked callbacks. Those mocks
 * are shared by all tests, so they are emptied before each one, and loops that count calls empty
 * them again after each round.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { makeRng } from '../kit/random.ts'
import { applyDrag, beginDrag, dropAim, findHumanSling, releasePlayer } from './aim.ts'
import { type Field, type Happens, makeField, startGame, teamScore } from './field.ts'
import { lcfg, levelLabel, starsFor } from './levels.ts'
import { type Kind, makePlayer, renewPlayers } from './players.ts'
import { getSling, repositionSlings } from './sling.ts'
import { stepWorld } from './step.ts'
import { spawnTargets, type Target } from './targets.ts'
import { THEMES, type ThemeKey } from './themes.ts'

const happens = {
  aimed: vi.fn<Happens['aimed']>(),
  locked: vi.fn<Happens['locked']>(),
  fired: vi.fn<Happens['fired']>(),
  hit: vi.fn<Happens['hit']>(),
  ended: vi.fn<Happens['ended']>(),
}
beforeEach(() => {
  for (const each of Object.values(happens)) each.mockReset()
})

/** A level on a phone; `kinds` by slot. */
function begin(kinds: (Kind | 'empty')[], level = 1, more: Partial<Field> = {}) {
  const field = makeField(happens, makeRng('sling'))
  Object.assign(field, { width: 390, height: 844, ...more })
  // An empty slot adds no player but still uses up its number, so a player's index in the field
  // can be lower than the slot. Name and colour follow the slot.
  const players = kinds.flatMap((kind, slot) =>
    kind === 'empty' ? [] : [makePlayer(kind, slot, lcfg(level), field.random)],
  )
  startGame(field, players, level)
  return field
}
const run = (field: Field, steps: number) => {
  for (let n = 0; n < steps; n++) stepWorld(field)
}
/** One target that hangs still, in place of all others. */
function hang(field: Field, x: number, y: number, key = 'owl'): Target {
  // The key has to be one of the birds theme, whatever theme the field has.
  const type = THEMES.birds.tgts.find(({ e }) => e === key)!
  const target = { x, y, vx: 0, r: type.r, type, alive: true, t: 0, wobble: 0 }
  field.targets = [target]
  field.targetCount = 1
  return target
}
/** Pulls the first sling by so many pixels and lets go. */
function shoot(field: Field, dx: number, dy: number, n = 0) {
  // The offsets count from the sling's peak, and the shot flies towards the point they give: a
  // negative dy shoots upwards.
  const { peak } = getSling(field.players[n]!)
  beginDrag(field, n)
  applyDrag(field, n, peak.x + dx, peak.y + dy)
  releasePlayer(field, n)
}

// Speed doubles every ten levels until it is held at 8, and wobble grows by half in the same span
// until 0.9. The time rises by 20 a level up to 300, while the goal gains 500 a level without a
// limit.
test.each([
  [1, 1, 0.3, 120, 1000, '1k'],
  [2, 1.0718, 0.3124, 140, 1500, '1.5k'],
  [10, 1.8661, 0.4321, 300, 5500, '5.5k'],
  [11, 2, 0.45, 300, 6000, 'x2'],
  [21, 4, 0.675, 300, 11_000, 'x4'],
  [29, 6.9644, 0.9, 300, 15_000, 'x7'],
  [31, 8, 0.9, 300, 16_000, 'MAX'],
  [100, 8, 0.9, 300, 50_500, 'MAX'],
])('level %i', (level, spd, wob, time, scoreTarget, label) => {
  const made = lcfg(level)
  expect(made).toMatchObject({ time, scoreTarget, ammo: 99 })
  expect([made.spd, made.wob].map(value => Number(value.toFixed(4)))).toEqual([spd, wob])
  expect(levelLabel(level).text).toBe(label)
})

test('four bots play until the goal is reached, and three stars want half the time', () => {
  for (const theme of Object.keys(THEMES) as ThemeKey[]) {
    const field = begin(['bot', 'bot', 'bot', 'bot'], 12, { theme })
    // Sixty steps make a second, so this covers a clock of 300 seconds in full. A level that ends
    // early must not report a second time in the steps that remain.
    run(field, 60 * 300)
    expect(happens.ended.mock.calls, theme).toEqual([['won']])
    expect(teamScore(field)).toBeGreaterThanOrEqual(6500)
    happens.ended.mockReset()
  }
  // Exactly half is not enough for the third star.
  expect([0.51, 0.5, 0.2].map(starsFor)).toEqual([3, 2, 1])
})

test('points grow with distance, with small targets, and by half from the third hit on', () => {
  const field = begin(['human'], 2)
  // The three hits add up to 1799, more than the 1500 that level 2 asks for, so the goal is moved
  // out of reach.
  field.levelScoreTarget = 1e9
  // An owl 313 px above the sling's base: 130 × 2 × (1 + 313 / 929.7) × (1 + 24 / 50).
  for (let n = 0; n < 3; n++) {
    hang(field, 195, 400)
    shoot(field, 0, -200)
    run(field, 12)
  }
  // Each hit is worth 514 by itself, and the third one 514 × 1.5 = 771. The 929.7 above is the
  // diagonal of a field of 390 by 844.
  const [first, , third] = happens.hit.mock.calls.map(([{ points }]) => points)
  expect([first, third]).toEqual([514, 771])
  expect(field.players[0]).toMatchObject({ hits: 3, score: 514 + 514 + 771, ammoLeft: 96 })
  expect(field.floats.slice(-2).map(({ txt }) => txt)).toEqual(['Owl', '+771'])
})

test('the fastest arrow never slips through a small bird', () => {
  // The 22 heights are spread over 66 px, the same figure that the longest pull fires with in the
  // table below. The bird is thus tried at many offsets along the arrow's path, not just at one
  // lucky height.
  for (let y = 300; y < 366; y += 3) {
    const field = begin(['human'])
    hang(field, 195, y, 'hummingbird')
    shoot(field, 0, -200)
    run(field, 12)
    expect(happens.hit, `at ${y}`).toHaveBeenCalledOnce()
    happens.hit.mockReset()
  }
})

// Expected are the length of the pull, its angle and the force of the shot. The force is 0.39 per
// pixel, so 80 gives 31.2 and 100 gives 39, but it stops at 66. A pull of 300 by 400 is 500 long
// and is cut to 200 with its direction kept. Below the sling only the sideways part of 80 is left.
test.each([
  ['a tap', 0, 0, undefined],
  ['hardly a pull', 0, -12, undefined],
  ['a short one', 0, -100, [100, -Math.PI / 2, 39]],
  ['one that is longer than the longest', 300, -400, [200, Math.atan2(-4, 3), 66]],
  ['one below the sling: flat at the lowest', -80, 90, [80, -Math.PI, 31.2]],
])('a pull: %s', (_, dx, dy, expected) => {
  const field = begin(['human'])
  shoot(field, dx, dy)
  const [, ...shot] = happens.fired.mock.lastCall ?? []
  if (!expected) return expect(happens.fired).not.toHaveBeenCalled()
  shot.forEach((value, n) => {
    // Straight left can be written as π or as -π, so only the sizes are compared.
    expect(Math.abs(value!)).toBeCloseTo(Math.abs(expected[n]!))
  })
  expect(happens.locked).toHaveBeenCalledOnce()
})

test('an aim that ends without a shot is over for the opponent, too', () => {
  const field = begin(['human'])
  // The two ends need different pulls. At y 500 the pull is long enough for a shot, which dropAim
  // must discard, while at 680 it is only 6 px long and releasePlayer itself must refuse it.
  // Either way the last report is a pull of 0 for player 0.
  for (const end of [dropAim, releasePlayer]) {
    beginDrag(field, 0)
    applyDrag(field, 0, 195, end === dropAim ? 500 : 680)
    end(field, 0)
    expect(happens.aimed.mock.lastCall).toEqual([0, 0])
  }
  expect(happens.fired).not.toHaveBeenCalled()
})

test('several people at one screen: each finger has the sling that it is nearest to', () => {
  const field = begin(['human', 'bot', 'human', 'human'])
  const [, , third, fourth] = field.players.map(({ slingX }) => slingX)
  // 62 px apart on a phone, nearer than a finger reaches.
  expect(findHumanSling(field, fourth! - 4, 713)).toBe(3)
  expect(findHumanSling(field, third! + 4, 713)).toBe(2)
  expect(findHumanSling(field, 195, 300)).toBe(-1)
  // A sling that is already being pulled is not given to a second finger, and that finger isn't
  // passed on to the neighbour 62 px away either.
  beginDrag(field, 3)
  expect(findHumanSling(field, fourth!, 713)).toBe(-1)

  const alone = begin(['human', 'bot'])
  // With a single human the finger may go down anywhere, even in a far corner, as long as that
  // player has arrows left.
  expect(findHumanSling(alone, 20, 100)).toBe(0)
  alone.players[0]!.ammoLeft = 0
  expect(findHumanSling(alone, 195, 713)).toBe(-1)
})

test('a phone that is turned while somebody aims leaves the aim as it was', () => {
  const field = begin(['human'])
  beginDrag(field, 0)
  // The peak lies at 195, 686 before the turn, so this pull is about 94.9 px long. Turning moves
  // the sling, and the aimed point has to move with it, or the shot would get another length.
  applyDrag(field, 0, 195 + 30, 686 - 90)
  Object.assign(field, { width: 844, height: 390 })
  repositionSlings(field.players, 844, 390)
  releasePlayer(field, 0)
  expect(happens.fired.mock.lastCall![1]).toBeCloseTo(Math.hypot(30, 90), 0)
})

test('targets keep to their part of the field, also a whale in shallow water', () => {
  for (const [width, height, top] of [
    [390, 844, 137],
    [844, 390, 90],
  ] as const)
    for (const [theme, { wl }] of Object.entries(THEMES)) {
      // Level 31 is the first with the top speed of 8, and its wobble is at the limit, too.
      const field = begin(['human', 'human'], 31, { width, height, top, theme: theme as ThemeKey })
      for (let n = 0; n < 30; n++) {
        spawnTargets(field)
        for (let step = 0; step < 60; step++) {
          const before = field.targets.map(({ y }) => y)
          stepWorld(field)
          field.targets.forEach(({ x, y, r }, k) => {
            // A limit for one step catches targets that are pushed back into their range with a
            // visible jump.
            expect(Math.abs(y - before[k]!), theme).toBeLessThan(12)
            // Themes with a water line give it as a share of the height, and it replaces the top
            // edge as the upper bound. The tiny allowance is for rounding.
            expect(y - r, theme).toBeGreaterThanOrEqual((wl ? wl * height : top) - 1e-6)
            expect(x >= r && x <= width - r, theme).toBe(true)
          })
        }
      }
    }
})

test('a level ends once: by its goal before the clock, by the clock, or when no arrow is left', () => {
  const won = begin(['human'])
  // The clock is down to one step while the score already equals the goal of level 1, so both
  // endings fall due together and the win must take precedence.
  won.levelTimer = 1 / 60
  won.players[0]!.score = 1000
  run(won, 5)
  const late = begin(['human'])
  late.levelTimer = 1 / 60
  run(late, 5)
  const spent = begin(['human'])
  // The target hangs far from the flat shot to the right, so the last arrow is sure to miss.
  hang(spent, 20, 60)
  spent.players[0]!.ammoLeft = 1
  shoot(spent, 150, 0)
  // Three steps are too few: an arrow still in flight could score, so the level must not be over
  // yet.
  run(spent, 3)
  expect(happens.ended.mock.calls).toEqual([['won'], ['late']])
  run(spent, 60)
  expect(happens.ended.mock.lastCall).toEqual(['spent'])
  expect(spent.gameState).toBe('roundend')
})

test('players keep name and colour in the next level, whatever slots are empty', () => {
  const { players } = begin(['empty', 'human', 'bot'])
  players[0]!.score = 300
  const next = renewPlayers(players, lcfg(2))
  expect(next.map(({ name, color, score }) => [name, color, score])).toEqual([
    ['P2', '#fb7185', 0],
    ['P3', '#22d3ee', 0],
  ])
})
