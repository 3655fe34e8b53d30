/*
 * Tests the rules a frame at a time: `play` sets up a running match, `simulatePuck` moves its
 * puck, and the tests read off score, place and speed. Times are plain numbers and each game is
 * given a fixed or seeded source of chance, so nothing waits for a clock. `match` adds whole games
 * between two bots at several frame rates, for what single frames don't show.
 */
import { expect, test, vi } from 'vitest'
import { mulberry32 } from '../kit/random.ts'
import { botUpdate, moveBot } from './bot.ts'
import { beginMatch, checkWin, type Game, makeGame, simulatePuck } from './game.ts'
import { mirrored } from './guest.ts'
import { collidePuckPaddle, DT_REF, type Paddle, type Puck, speedOf } from './puck.ts'
import { TABLE_H, TABLE_W } from './table.ts'

/**
 * Without an earlier place the paddle stands still and passes on no speed.
 */
const paddleAt = (x: number, y: number, prevX = x, prevY = y): Paddle => ({ x, y, prevX, prevY })

/** A running match without its first pause; the paddles stand out of the way. */
function play(puck: Partial<Puck>, more: Partial<Game> = {}, happens = {}) {
  const game = makeGame(happens, () => 0.5)
  beginMatch(game, 0)
  // Comes after `beginMatch`, so that what a test asks for has the last word.
  Object.assign(game, { paused: false, hostPaddle: paddleAt(562, 862), rivalPaddle: paddleAt(38, 412) }, more)
  Object.assign(game.puck, { vx: 0, vy: 0 }, puck)
  return game
}

test.each([
  ['on the post', 200, '0:0', 20],
  ['beside it', 201, '1:0', 450],
  ['on the other post', 400, '0:0', 20],
  ['beside that one', 399, '1:0', 450],
])('a puck at the end wall, %s', (_, x, score, y) => {
  // One frame takes it from 25 to 15, past the 20 where a wall turns it. The mouth is open only
  // between 200 and 400, both excluded: on a post it is put back to 20, one unit further in it is
  // a goal and the puck returns to the middle at 450.
  const game = play({ x, y: 25, vy: -10 })
  simulatePuck(game, 1, 5000)
  expect(`${game.scoreHost}:${game.scoreRival}`).toBe(score)
  expect(game.puck.y).toBe(y)
})

test('after a goal the puck waits in the middle and then goes to who let it in; the seventh ends it', () => {
  const goal = vi.fn()
  const game = play({ x: 300, y: 875, vy: 10 }, { scoreRival: 5 }, { goal })
  simulatePuck(game, 1, 5000)
  expect(goal.mock.calls).toEqual([['rival']])
  // The pause lasts 700 ms from the goal at 5000: at 5699 the puck still waits with its speed set,
  // at 5700 it moves by 4.
  simulatePuck(game, 1, 5699)
  expect(game.puck).toMatchObject({ x: 300, y: 450, vy: 4 })
  simulatePuck(game, 1, 5700)
  expect(game.puck.y).toBe(454)
  Object.assign(game.puck, { y: 875, vy: 10 })
  simulatePuck(game, 1, 6000)
  expect(checkWin(game)).toBe(true)
  // After the last goal it stays where it went in and isn't put back to the middle.
  expect(game.puck.y).toBeGreaterThan(875)
})

test('a paddle turns the puck round and gives it a share of its own speed, up to a limit', () => {
  const coming = { x: 300, y: 650, vx: 0, vy: 5 }
  expect(collidePuckPaddle(coming, paddleAt(300, 700), 1)).toBe(true)
  // Contact is at 38 + 20 = 58, so the puck is pushed out to 700 - 58.
  expect(coming.y).toBe(642)
  expect(coming.vy).toBeCloseTo(-5 * 1.04)
  const resting = { x: 300, y: 650, vx: 0, vy: 0 }
  collidePuckPaddle(resting, paddleAt(300, 700, 300, 860), 1)
  // The paddle came 160 units in one frame, which is cut to 14; 0.6 of that is passed on.
  expect(resting.vy).toBeCloseTo(-14 * 0.6 * 1.04)
  // The puck now lies at 642, 59 from this paddle and so just out of reach.
  expect(collidePuckPaddle({ ...resting }, paddleAt(300, 701), 1)).toBe(false)
})

test.each([
  ['a paddle that is swept across the table', { x: 300, y: 650 }, paddleAt(500, 650, 80, 650)],
  ['a puck in a slow frame', { x: 300, y: 570, vy: 22 }, paddleAt(300, 640)],
])('nothing gets through: %s', (_, puck, hostPaddle) => {
  const hit = vi.fn()
  const game = play(puck, { hostPaddle }, { hit })
  // Three frames' length at once: the paddle sweeps 420 units, the puck flies 66. In steps of at
  // most 16 that makes 27 and 5.
  simulatePuck(game, 3, 5000)
  expect(hit).toHaveBeenCalledOnce()
  const { x, y } = game.puck
  if (hostPaddle.x === 500) expect(x).toBeGreaterThan(500)
  else expect(y).toBeLessThan(640)
})

test.each([
  ['its own corner', paddleAt(38, 862, 90, 810), { x: 30, y: 870 }],
  ['a side wall', paddleAt(50, 650, 90, 650), { x: 22, y: 652 }],
  ['the end wall', paddleAt(120, 860, 120, 820), { x: 122, y: 878 }],
])('a puck that is pressed into %s slides out along the wall', (_, hostPaddle, at) => {
  const game = play(at, { hostPaddle })
  simulatePuck(game, 1, 5000)
  const { x, y } = game.puck
  expect(x).toBeGreaterThanOrEqual(20)
  expect(y).toBeLessThanOrEqual(880)
  // Clear of the paddle means 58 apart; the hundredth less allows for rounding.
  expect(Math.hypot(x - hostPaddle.x, y - hostPaddle.y)).toBeGreaterThan(57.99)
})

/** Two bots play a whole match; the one below is quicker. */
function match(seed: number, hertz: number) {
  const game = makeGame({}, mulberry32(seed))
  beginMatch(game, 0)
  const { hostPaddle, puck } = game
  const below = paddleAt(300, 120)
  // A frame's length in sixtieths of a second: 2 at 30 pictures a second, about 0.42 at 144.
  const f = 60 / hertz
  let [still, longest, fastest, outside] = [0, 0, 0, 0]
  for (let frame = 0; frame < 90 * hertz && !checkWin(game); frame++) {
    botUpdate(game, f)
    // The lower paddle is moved as if it were the upper one, in a mirrored table, and turned back
    // below. Its frame counts 1.4 times, which makes it the quicker one.
    moveBot(below, { x: puck.x, y: mirrored(puck.y) }, -3, 1.4 * f)
    Object.assign(hostPaddle, { x: below.x, y: mirrored(below.y) })
    simulatePuck(game, f, frame * f * DT_REF)
    // Only after the puck has moved: the way from the earlier place is the paddle's speed in that
    // frame.
    Object.assign(hostPaddle, { prevX: hostPaddle.x, prevY: hostPaddle.y })
    fastest = Math.max(fastest, speedOf(puck))
    // At the sides the puck's rim counts, at the ends its middle, because in a goal's mouth it may
    // cross the line.
    outside = Math.max(outside, 20 - puck.x, puck.x - TABLE_W + 20, -puck.y, puck.y - TABLE_H)
    still = speedOf(puck) < 0.5 ? still + 1 / hertz : 0
    longest = Math.max(longest, still)
  }
  return { lead: game.scoreHost - game.scoreRival, longest, fastest, outside }
}

test.each([30, 60, 144])('at %i pictures a second the puck never sticks, and the quicker one wins', hertz => {
  const matches = Array.from({ length: 8 }, (_, n) => match(77 * n + 1, hertz))
  const most = (of: keyof (typeof matches)[0]) => Math.max(...matches.map(each => each[of]))
  expect(most('longest')).toBeLessThan(2)
  expect(most('fastest')).toBeCloseTo(22)
  expect(most('outside')).toBeLessThan(1)
  // More than a goal's lead per match on average, over eight matches.
  expect(matches.reduce((sum, { lead }) => sum + lead, 0)).toBeGreaterThan(8)
})

// The bot's goals come first: with a lead of three it moves 6, with two 8, and three behind it
// moves 9.
test.each([
  [5, 2, 6],
  [2, 5, 9],
  [4, 2, 8],
])('at %i : %i for the bot it moves %i', (scoreRival, scoreHost, way) => {
  const game = play({ x: 100, y: 700 }, { scoreHost, scoreRival, rivalPaddle: paddleAt(500, 157.5) })
  botUpdate(game, 1)
  expect(500 - game.rivalPaddle.x).toBeCloseTo(way)
})
