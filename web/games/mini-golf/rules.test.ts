/*
 * Checks the physics of the ball, the aiming line and the bots by stepping them directly, without
 * a round around them. Most tests lay a single piece on an empty `field`, send a ball at it with
 * `rolling`, and compare the events and the speed after one step or, with `roll`, after the whole
 * way. The real holes serve for the long random test, the aim and the bots. Speeds are in course
 * units per step, and y grows downwards.
 */
import { expect, test } from 'vitest'
import { clamp } from '../kit/numbers.ts'
import { mulberry32 } from '../kit/random.ts'
import { castGuide } from './aim.ts'
import { type BallEvent, makeSim, putt, type Sim, STEP_MS, stepSim } from './ball.ts'
import { type BotKey, botTotal, makeBot, stepBot } from './bot.ts'
import { H, HOLES, type Hole, type Place, type Rect, W } from './course.ts'
import { totalPar } from './scoring.ts'
import { BALL_R, circleRectCollide, gateRect, speedOf } from './walls.ts'

/** A hole with nothing on it but what a test needs; the cup is out of the way. */
const field = (pieces: Partial<Hole> = {}): Hole => ({
  par: 3,
  start: { x: 200, y: 540 },
  hole: { x: 30, y: 30 },
  botPath: [],
  ...pieces,
})
/**
 * Goes through `putt`, which takes an angle and a power, so the sim has one stroke on it from the
 * start.
 */
function rolling(x: number, y: number, vx: number, vy: number): Sim {
  const sim = makeSim(x, y)
  putt(sim, Math.atan2(vy, vx), Math.hypot(vx, vy))
  return sim
}
/**
 * From the centre of the ball to the nearest point of the box, 0 inside it: a ball at x 150 beside
 * a box that ends at 140 is 10 away.
 */
const farFrom = ({ x, y, w, h }: Rect, ball: Place) =>
  Math.hypot(ball.x - clamp(ball.x, x, x + w), ball.y - clamp(ball.y, y, y + h))
const types = (events: BallEvent[]) => events.map(({ type }) => type)
/** Until it rests or has dropped, at the latest after so many steps. */
function roll(sim: Sim, hole: Hole, from = 0, most = 6000): BallEvent[] {
  const events: BallEvent[] = []
  for (let n = 0; sim.moving && n < most; n++) events.push(...stepSim(sim, hole, from + n * STEP_MS))
  return events
}

test('however it is hit, a ball stays on the field and out of the walls, and comes to rest', () => {
  // Seeded, so that a failure comes back with the same putts.
  const random = mulberry32(7)
  const wrong: string[] = []
  for (const [n, hole] of HOLES.entries())
    for (let shot = 0; shot < 16; shot++) {
      const sim = makeSim(hole.start.x, hole.start.y)
      let now = 9000 * random()
      // From wherever the last ones have led to.
      for (let putts = 0; putts < 4; putts++) {
        // 7 is a little more than a full turn (6.28), so no direction is left out. Every second
        // shot goes at 18, where a step is longest and a wall most easily jumped.
        putt(sim, 7 * random(), shot % 2 ? 18 : 18 * random())
        const end = now + 90_000
        while (sim.moving && now < end) {
          now += STEP_MS
          stepSim(sim, hole, now)
          const { x, y } = sim.ball
          // Written as a negation so that NaN, which fails every comparison, counts as out too.
          const isOut = !(x >= BALL_R && x <= W - BALL_R && y >= BALL_R && y <= H - BALL_R)
          // A ball may touch a wall; the 0.01 allows for rounding when it has been pushed out.
          const isInWall = hole.walls?.some(wall => farFrom(wall, sim.ball) < BALL_R - 0.01)
          if (isOut || isInWall) wrong.push(`hole ${n + 1}: ${x}, ${y}`)
        }
        if (sim.moving) wrong.push(`hole ${n + 1} never rests`)
      }
    }
  expect(wrong.slice(0, 5)).toEqual([])
})

test('the cup takes what is slow enough, draws it near, and throws the rest back', () => {
  const hole = field({ hole: { x: 200, y: 300 } })
  const over = (speed: number) => {
    // The start is set back by one step's way, so at either speed the ball gets to about 9 from
    // the middle of the cup, and speed alone decides.
    const sim = rolling(209 + speed, 300, -speed, 0)
    return { events: types(stepSim(sim, hole, 0)), sim }
  }
  expect(over(2.5)).toMatchObject({ events: ['sink'], sim: { moving: false, ball: { vx: 0, vy: 0 } } })
  const thrown = over(4)
  expect(thrown.events).toEqual(['lip'])
  // Positive, as the ball came from the right and is thrown back there: 4 becomes about 2.56.
  expect(thrown.sim.ball.vx).toBeCloseTo(4 * 0.985 * 0.65)
  // It would stop short of the cup.
  expect(types(roll(rolling(200, 345, 0, -0.4), hole))).toEqual(['sink'])
})

test('each piece does to a ball what it is there for', () => {
  const box = { x: 100, y: 100, w: 200, h: 200 }
  const wet = rolling(200, 320, 0, -6)
  expect(types(roll(wet, field({ water: [box] })))).toEqual(['water', 'rest'])
  // Back where it was putted from, with one stroke for the putt and one for the water.
  expect(wet).toMatchObject({ ball: { x: 200, y: 320 }, strokes: 2, moving: false })

  // Sand beats ice where both lie.
  const slow = rolling(200, 310, 0, -10)
  expect(types(stepSim(slow, field({ sand: [box], ice: [box] }), 0))).toEqual(['sand', 'ice'])
  // About 9.06: the ice reports its event but must not change the speed.
  expect(speedOf(slow.ball)).toBeCloseTo(10 * 0.985 * 0.92)

  const peg = field({ bumpers: [{ x: 200, y: 200 }] })
  // A slow ball leaves with at least 6, where the factors alone would give 1.13. A fast one may go
  // beyond the 18 it came with.
  for (const [speed, after] of [
    [1, 6],
    [8, 8 * 0.985 * 1.15],
    [18, 18 * 0.985 * 1.15],
  ] as const) {
    const ball = rolling(200, 221 + speed, 0, -speed)
    expect(types(stepSim(ball, peg, 0))).toEqual(['bumper'])
    expect(ball.ball.vy).toBeCloseTo(after)
  }

  // On a slope it can't lie.
  const uphill = rolling(200, 290, 0, -3)
  // The slope adds 0.12 downwards in each step, so the ball turns round and can rest only below
  // the box, which ends at y 300.
  roll(uphill, field({ slopes: [{ ...box, ax: 0, ay: 0.12 }] }))
  expect(uphill.ball.y).toBeGreaterThan(300)

  // Both edges are hit in one step, but a single bounce is told. The cup is moved, as its usual
  // place is close to this corner.
  const corner = rolling(10, 10, -5, -5)
  expect(stepSim(corner, field({ hole: { x: 200, y: 300 } }), 0)).toMatchObject([{ type: 'bounce' }])
  expect(Math.min(corner.ball.vx, corner.ball.vy)).toBeGreaterThan(0)
})

test('who comes out of a portal isn’t sent back, not even by the next putt', () => {
  const hole = field({ portals: [{ x1: 100, y1: 300, x2: 300, y2: 300 }] })
  const sim = rolling(100, 320, 0, -0.3)
  expect(types(roll(sim, hole))).toEqual(['portal', 'rest'])
  // It rests within the mouth of the other portal, which is the case where it could be sent back
  // at once.
  expect(Math.hypot(sim.ball.x - 300, sim.ball.y - 300)).toBeLessThan(14)
  putt(sim, 0, 1)
  // A minute later on the clock: waiting alone must not open the portal again. Only rolling out of
  // the mouth does, as the last putt shows.
  expect(types(roll(sim, hole, 60_000))).toEqual(['rest'])
  expect(sim.ball.x).toBeGreaterThan(340)
  putt(sim, Math.PI, 1.2)
  expect(types(roll(sim, hole, 90_000))[0]).toBe('portal')
})

test('a gate that moves over a ball pushes it out, and the aim shows it where it stands', () => {
  const gate = { x: 140, y: 260, w: 120, h: 16, axis: 'x', amp: 60, period: 2 } as const
  const hole = field({ gate })
  expect(gateRect(gate, 500).x).toBeCloseTo(200)
  const sim = rolling(230, 270, 0, -1)
  stepSim(sim, hole, 0)
  expect(circleRectCollide(sim.ball, gateRect(gate, 0))).toBe(false)
  // At 0 the gate covers x 140 to 260 and bends the line at 150: start, bend, end. A quarter of
  // its period later it begins at 200 and the line passes.
  const length = (tHoleMs: number) => castGuide(hole, { x: 150, y: 350 }, -Math.PI / 2, 18, tHoleMs).length
  expect([length(0), length(500)]).toEqual([3, 2])
})

test('the aim bends at the first wall and ends at the second', () => {
  const [first] = HOLES
  const up = castGuide(first!, { x: 200, y: 540 }, -Math.PI / 2, 18, 0)
  expect(up).toHaveLength(2)
  expect(up[1]!.y).toBeCloseTo(260)
  const bent = castGuide(first!, { x: 200, y: 440 }, -Math.PI / 4, 18, 0)
  expect(bent).toHaveLength(3)
  expect(bent[1]!.x).toBeGreaterThan(234)
  expect(bent[2]!.x).toBeLessThan(166)
  // A ball that touches a wall can be aimed along it, and away.
  for (const angle of [-Math.PI / 2, -Math.PI])
    expect(castGuide(first!, { x: 236, y: 400 }, angle, 2, 0)).toHaveLength(2)
})

test('every bot gets round; the better ones need less, and no hole often beats them', () => {
  expect(totalPar).toBe(71)
  const rounds = 6
  const play = (key: BotKey) => {
    // For each hole, how often the bot had to give it up.
    const given = new Array(18).fill(0)
    let total = 0
    for (let seed = 0; seed < rounds; seed++) {
      const bot = makeBot(key, 0, seed)
      // An hour of game time is the limit, so a bot that is stuck fails the next check and doesn't
      // hang the test.
      for (let now = 0; !bot.finished && now < 3_600_000; now += STEP_MS)
        for (const news of stepBot(bot, now)) if (news.type === 'maxed') given[news.hole]++
      expect(bot.finished).toBe(true)
      total += botTotal(bot) / rounds
    }
    return { total, given }
  }
  const [bogey, birdie, eagle] = [play('bogey'), play('birdie'), play('eagle')]
  expect(eagle.total).toBeLessThan(birdie.total)
  expect(birdie.total).toBeLessThan(bogey.total)
  // Less than 2: in six rounds, a hole may beat each of these two bots once. The weakest bot is
  // exempt.
  for (const { given } of [birdie, eagle]) expect(Math.max(...given)).toBeLessThan(rounds / 3)
})
