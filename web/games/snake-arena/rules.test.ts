/*
 * Plays the rules through on a real arena, with a seeded random source and a clock moved by hand,
 * so each run goes the same way. `start` lays out a match and begins it; `alone` then strips it
 * down to the own snake, so that a test can place food, bodies and bots exactly. `play` drives
 * simStep in fixed steps and keeps the clock in time with them. The cases cover a whole match,
 * boosting, turning, eating, dying, survival and the orbs shared between boards.
 */
import { beforeEach, expect, test } from 'vitest'
import { mulberry32 } from '../kit/random.ts'
import { type Arena, type Food, makeArena, STEP } from './arena.ts'
import { botTick } from './bot.ts'
import { dropPellet, handleFoodEat } from './food.ts'
import { beginPlay, isDecided, layOutMatch, ranked, startDemo, timeLeft } from './match.ts'
import { makeSnake, type Snake, snakeRadius } from './snake.ts'
import { simStep } from './step.ts'

let clock: number
let arena: Arena
/**
 * Taken from the arena again at each start, so that it is the host of the present match.
 */
let own: Snake

/** Lets so many seconds of play pass. */
function play(seconds: number, each = () => {}) {
  for (let n = 0; n < Math.round(seconds / STEP); n++) {
    // The clock counts milliseconds, STEP seconds; it moves first, so the step sees the new time.
    clock += 1000 * STEP
    simStep(arena)
    each()
  }
}
function start(plan: Partial<Parameters<typeof layOutMatch>[1]> = {}) {
  layOutMatch(arena, { mode: 'rush', seed: 'm1', ...plan })
  own = arena.host!
  beginPlay(arena)
}
/** Only the own snake, with nothing to eat and the grace of the start behind it. */
function alone(plan: Partial<Parameters<typeof layOutMatch>[1]> = {}) {
  start(plan)
  arena.snakes = [own]
  arena.food = []
  arena.foodRng = () => 0.01
  // Nobody dies in the first 1.5 s, so a test for crashes has to begin after them.
  clock += 2000
}
const put = (item: Partial<Food>) =>
  arena.food.push({ x: 0, y: 0, r: 5, v: 1, color: '#ec1380', phase: 0, ...item })
/** A body through these places, as long as given. */
function lay(snake: Snake, length: number, ...body: [number, number][]) {
  snake.length = length
  snake.segments = body.map(([x, y]) => ({ x, y }))
}

beforeEach(() => {
  clock = 1_000_000
  arena = makeArena({}, mulberry32(5), () => clock)
})

test('a whole match against bots plays itself: everybody eats, some crash and come back', () => {
  const events: string[] = []
  arena.happens = {
    ate: () => events.push('ate'),
    crashed: () => events.push('crashed'),
    respawned: () => events.push('respawned'),
  }
  start()
  expect(arena.food).toHaveLength(90)
  let longest = 0
  play(59.5, () => {
    // The player steers as a bot does, without looking after bodies.
    arena.input.angle = own.targetAngle
    botTick(arena, own, STEP)
    // The next step takes the target from the input, so what the bot chose is lost unless it is
    // copied there.
    arena.input.angle = own.targetAngle
    longest = Math.max(longest, ...arena.snakes.map(({ length }) => length))
    expect(isDecided(arena)).toBe(false)
  })
  // Half a second is left of the 60, and it is shown rounded up.
  expect(timeLeft(arena)).toBe(1)
  expect(longest).toBeGreaterThan(40)
  expect(Math.min(...arena.snakes.map(({ score }) => score))).toBeGreaterThan(5)
  expect(arena.food.length).toBeGreaterThanOrEqual(90)
  expect(new Set(events)).toContain('ate')
  // Somebody is shorter than they once were, by a crash or by boosting.
  expect(arena.snakes.some(snake => snake.maxLength > snake.length)).toBe(true)
  play(0.6)
  expect(isDecided(arena)).toBe(true)
  const scores = ranked(arena).map(({ score }) => score)
  expect(scores).toEqual([...scores].sort((a, b) => b - a))
})

test('boosting is faster, costs a unit of length in 0.45 s, and ends at 13', () => {
  alone()
  lay(own, 14, [900, 1020], [900, 1025])
  arena.input.boost = true
  play(0.2)
  // 0.2 s at 275 units a second make 55, upwards, where y gets smaller.
  expect(own.head.y).toBeCloseTo(1020 - 55)
  play(0.3)
  // After 0.45 s one unit is gone and lies there as a pellet; 13 is no longer more than the least
  // length, so the boost ends although the key is still held.
  expect([own.length, own.boosting, arena.food.length]).toEqual([13, false, 1])
  const { y } = own.head
  play(1)
  expect(y - own.head.y).toBeCloseTo(150)
})

test('a snake turns at most 4.4 rad/s, by the shorter way; held keys go before the finger', () => {
  alone()
  arena.input.angle = Math.PI
  play(0.1)
  // From -π/2 to π the shorter way is backwards, and 0.1 s allows 4.4 * 0.1 = 0.44.
  expect(own.angle).toBeCloseTo(-Math.PI / 2 - 0.44)
  arena.input.turn = 1
  play(0.1)
  // The angle of the finger is still set, but the key turns the snake back by the same 0.44.
  expect(own.angle).toBeCloseTo(-Math.PI / 2)
})

test('eating: points, length, streaks of 1300 ms and a magnet for the own snake', () => {
  alone()
  const eaten: number[] = []
  arena.happens.ate = (_, streak) => eaten.push(streak)
  for (let n = 0; n < 5; n++) put({ x: 900, y: 1000 - 20 * n })
  // Lies 30 units beside the way, for the magnet to draw in.
  put({ x: 930, y: 800, r: 9.5, v: 3 })
  play(1.4)
  expect(eaten).toEqual([1, 2, 3, 4, 5, 6])
  // Five orbs of 1 and one of 3 make 8 points, and as many units on top of the 10 at the start.
  expect([own.score, own.length, own.maxLength]).toEqual([8, 18, 18])
  expect(arena.texts.map(({ txt }) => txt)).toEqual(['x5', '+3'])
  // With the step that follows, more than 1300 ms have passed since the last bite, and the streak
  // starts over.
  clock += 1300
  put({ ...own.head })
  play(STEP)
  expect(eaten.at(-1)).toBe(1)
})

test('what kills: the border by a radius, a body, the own one from length 20 on', () => {
  const dies = (after = STEP) => {
    play(after)
    return !own.alive
  }
  const r = snakeRadius({ length: 10 })
  // The arrangements run only after `alone`, so they see the fresh snake and the present clock. In
  // its one step the head rises by more than 2 units but less than 3: from r + 2 it gets too near
  // the border, from r + 3 it doesn't.
  const cases: [string, boolean, () => void][] = [
    ['near the border', true, () => (own.head = { x: 900, y: r + 2 })],
    ['just clear of it', false, () => (own.head = { x: 900, y: r + 3 })],
    ['short, over itself', false, () => lay(own, 19, ...Array(30).fill([900, 1020]))],
    ['long, over itself', true, () => lay(own, 20, ...Array(30).fill([900, 1020]))],
    [
      'protected',
      false,
      () => Object.assign(own, { invulnerableUntil: clock + 1000, head: { x: 900, y: 0 } }),
    ],
  ]
  for (const [name, deadly, arrange] of cases) {
    // A new match for each case, as the one before may have killed the snake.
    alone()
    arrange()
    expect([name, dies()]).toEqual([name, deadly])
  }
  // Head on, the first in the list dies; nobody does in the first 1.5 s.
  alone()
  // Stands 20 units ahead of the own head, and second in the list.
  const bot = makeSnake({ id: 'bot0', name: 'B', colorA: '#ffffff', at: { x: 900, y: 1000 }, kind: 'isBot' })
  arena.snakes.push(bot)
  arena.startedAt = clock - 1000
  expect(dies()).toBe(false)
  arena.startedAt = clock - 1500
  // 30 points 20 units apart reach down to y 1600, a long body whose remains are found by their
  // colour below.
  lay(own, 15, ...Array.from({ length: 30 }, (_, n): [number, number] => [900, 1020 + 20 * n]))
  expect(dies()).toBe(true)
  expect(bot.alive).toBe(true)
  const corpse = arena.food.filter(({ color }) => color === own.colorA).map(({ v }) => v)
  expect(new Set(corpse)).toEqual(new Set([1, 2]))
  // Back after 2 s, with its points, safe for a moment and heading for the middle.
  own.score = 7
  play(2.1)
  expect([own.alive, own.length, own.score, arena.input.angle]).toEqual([true, 10, 7, null])
  expect(own.invulnerableUntil).toBeGreaterThan(clock)
})

test('survival: who is out stays out, the zone closes over the food, the last one wins', () => {
  start({ mode: 'survival' })
  play(9)
  expect(arena.zoneHalf).toBe(900)
  const bots = arena.snakes.slice(1)
  // The corner is deadly, and as the first one out the snake gets rank 1, which is the last place.
  own.head = { x: 0, y: 0 }
  play(STEP)
  expect([own.alive, own.deathRank, arena.texts.at(-1)?.txt]).toEqual([false, 1, 'YOU OUT'])
  // Otherwise the jump to 150 s could kill bots, and the test would no longer know who is left.
  for (const bot of bots) bot.invulnerableUntil = Number.POSITIVE_INFINITY
  clock = arena.startedAt + 150_000
  for (const bot of bots) bot.head = { x: 900, y: 900 }
  play(STEP)
  expect(arena.zoneHalf).toBe(288)
  // The zone spans 900 ± 288, from 612 to 1188; the food has to lie at least 10 units inside it.
  expect(arena.food.every(({ x, y }) => Math.min(x, y) > 622 && Math.max(x, y) < 1178)).toBe(true)
  expect([isDecided(arena), own.alive]).toEqual([false, false])
  // Bots 1 to 4 get the ranks 2 to 5, which leaves bot0 as the winner; the later the death, the
  // better the place.
  for (const [n, bot] of bots.slice(1).entries()) Object.assign(bot, { alive: false, deathRank: 2 + n })
  expect(isDecided(arena)).toBe(true)
  expect(ranked(arena).map(({ id }) => id)).toEqual(['bot0', 'bot4', 'bot3', 'bot2', 'bot1', 'host'])
  // The scene behind the start screen stays in the closed zone, and nothing dies there.
  startDemo(arena)
  play(20)
  expect([arena.zoneHalf, arena.snakes.length]).toEqual([288, 4])
  expect(arena.snakes.every(({ alive }) => alive)).toBe(true)
})

test('two boards of a match keep the same orbs, whoever eats', () => {
  // Each board has its own random source; only the seed of the match is the same, and the orbs
  // must depend on that alone.
  const boards = [0, 1].map(n => {
    const board = makeArena({}, mulberry32(n), () => clock)
    layOutMatch(board, { mode: 'rush', seed: 'm1', isMp: true })
    beginPlay(board)
    return board
  }) as [Arena, Arena]
  // Pellets have no `seq` and are left out, and `phase` may differ from board to board.
  const orbs = ({ food }: Arena) =>
    food.filter(({ seq }) => seq !== undefined).map(({ phase, ...orb }) => orb)
  expect(orbs(boards[0])).toEqual(orbs(boards[1]))
  expect(boards[0].snakes).toHaveLength(1)
  const told: [Arena, number][] = []
  // Collects the news for the other board and delivers it only after both have stepped, as a
  // network would.
  for (const [n, board] of boards.entries()) board.happens.ateShared = seq => told.push([boards[1 - n]!, seq])
  // Both eat number 17 at the same time; one eats number 3.
  const serve = (board: Arena, seq: number) =>
    Object.assign(board.food.find(item => item.seq === seq)!, board.host!.head)
  for (const board of boards) serve(board, 17)
  serve(boards[0], 3)
  clock += STEP
  for (const board of boards) simStep(board)
  // Number 17 is told by both boards, number 3 by one. Hearing of 17 when it is already eaten must
  // not bring a second replacement.
  expect(told).toHaveLength(3)
  for (const [board, seq] of told) handleFoodEat(board, seq)
  const seqs = (board: Arena) => orbs(board).map(({ seq }) => seq)
  expect(seqs(boards[0])).toEqual(seqs(boards[1]))
  expect(seqs(boards[0])).toHaveLength(90)
  // The two that were eaten have been replaced under new numbers, so the count stays at 90.
  expect(seqs(boards[0])).toContain(91)
  // A long trail pushes out pellets, never what the others still have.
  for (let n = 0; n < 300; n++) dropPellet(boards[0], { x: 5, y: 5 }, '#ffffff')
  // Of the 198 pieces 108 are pellets; the 90 shared orbs are all still there.
  expect([boards[0].food.length, orbs(boards[0]).length]).toEqual([198, 90])
})
