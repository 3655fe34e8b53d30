import { clamp } from '../kit/numbers.ts'
import { H, type Hole, type Place, type Rect, W } from './course.ts'
import {
  BALL_R,
  type Ball,
  circleRectCollide,
  gateRect,
  resolveCircleRect,
  slipOut,
  speedOf,
  WALL_REST,
  zoneAt,
} from './walls.ts'

export const STEP_MS = 1000 / 60
export const HOLE_R = 12
/** Units in a step, as all speeds. */
export const MAX_POWER = 18
const FRICTION = 0.985
const SAND_FRICTION = 0.92
const ICE_FRICTION = 0.998
/** Below it the ball comes to rest. */
const STOP = 0.08
export const BUMPER_R = 14
const BUMPER_BOOST = 1.15
const [BUMPER_MIN, BUMPER_MAX] = [6, 21]
/** Milliseconds in which a peg or the portals don't act again. */
const BUMPER_COOL = 100
const PORTAL_COOL = 500
export const PORTAL_R = 14
/** The cup draws slow balls near it. */
const WELL_RADIUS = 2.2 * HOLE_R
const WELL_PULL = 0.15
const WELL_MAXSPEED = 3.5
const SINK_SPEED = 2.8
const LIP_DAMPING = 0.65
/** A ball that moved farther at once could come out on the other side of a wall. */
const FARTHEST = 6

/** One ball on one hole. */
export interface Sim {
  ball: Ball
  /** Where it lay before this shot: water sends it back there. */
  preShot: Place
  /** Penalties included. */
  strokes: number
  moving: boolean
  inSand: boolean
  inIce: boolean
  /** When each peg was hit last. */
  bcool: Map<number, number>
  portalCool: number
}

export const makeSim = (x = 0, y = 0): Sim => ({
  ball: { x, y, vx: 0, vy: 0 },
  preShot: { x, y },
  strokes: 0,
  moving: false,
  inSand: false,
  inIce: false,
  bcool: new Map(),
  portalCool: -9999,
})

export type BallEvent =
  | { type: 'sand' | 'ice' | 'bumper' | 'portal' | 'water'; x: number; y: number }
  | { type: 'bounce'; speed: number; x: number; y: number }
  | { type: 'lip' | 'sink' | 'rest' }

/** Putts. The caller has made sure that the ball lies still. */
export function putt(sim: Sim, angle: number, power: number) {
  const { ball } = sim
  sim.preShot = { x: ball.x, y: ball.y }
  ball.vx = Math.cos(angle) * power
  ball.vy = Math.sin(angle) * power
  sim.moving = true
  sim.strokes++
}

function stop(sim: Sim) {
  sim.ball.vx = sim.ball.vy = 0
  sim.moving = false
}

const distance = (a: Place, b: Place) => Math.hypot(a.x - b.x, a.y - b.y)

/** Keeps the ball on the field and out of the walls; returns how hard it struck, 0 without a contact. */
function collide(ball: Ball, { walls = [], gate }: Hole, tHoleMs: number): number {
  let impact = 0
  const x = clamp(ball.x, BALL_R, W - BALL_R)
  if (x !== ball.x) {
    impact = Math.abs(ball.vx)
    // Back onto the field, whichever way it was thrown.
    ball.vx = Math.sign(x - ball.x) * impact * WALL_REST
    ball.x = x
  }
  const y = clamp(ball.y, BALL_R, H - BALL_R)
  if (y !== ball.y) {
    const hard = Math.abs(ball.vy)
    impact = Math.max(impact, hard)
    ball.vy = Math.sign(y - ball.y) * hard * WALL_REST
    ball.y = y
  }
  const meet = (wall: Rect) => {
    if (!circleRectCollide(ball, wall)) return
    impact = Math.max(impact, speedOf(ball))
    resolveCircleRect(ball, wall)
  }
  walls.forEach(meet)
  if (!gate) return impact
  const now = gateRect(gate, tHoleMs)
  meet(now)
  if (walls.some(wall => circleRectCollide(ball, wall, BALL_R - 0.5))) slipOut(ball, now, gate.axis)
  return impact
}

const travel = (ball: Ball, share: number) => {
  ball.x += ball.vx * share
  ball.y += ball.vy * share
}

function hitBumpers({ ball, bcool }: Sim, { bumpers = [] }: Hole, tHoleMs: number): BallEvent[] {
  return bumpers.flatMap((peg, n): BallEvent[] => {
    const far = distance(ball, peg) || 0.0001
    if (far >= BALL_R + BUMPER_R || tHoleMs - (bcool.get(n) ?? -BUMPER_COOL) < BUMPER_COOL) return []
    bcool.set(n, tHoleMs)
    const [nx, ny] = [(ball.x - peg.x) / far, (ball.y - peg.y) / far]
    ball.x = peg.x + nx * (BALL_R + BUMPER_R)
    ball.y = peg.y + ny * (BALL_R + BUMPER_R)
    // A quick ball can be past the peg's middle by now: it isn't thrown back through it.
    const across = Math.min(0, ball.vx * nx + ball.vy * ny)
    ball.vx -= 2 * across * nx
    ball.vy -= 2 * across * ny
    const speed = speedOf(ball) || 1
    const boost = clamp(speed * BUMPER_BOOST, BUMPER_MIN, BUMPER_MAX) / speed
    ball.vx *= boost
    ball.vy *= boost
    return [{ type: 'bumper', x: peg.x, y: peg.y }]
  })
}

/** `from`: where the ball was before this step. What lies in a mouth has come out of it, and may roll away. */
function teleport(sim: Sim, { portals = [] }: Hole, tHoleMs: number, from: Place): BallEvent[] {
  const { ball } = sim
  if (tHoleMs - sim.portalCool <= PORTAL_COOL) return []
  for (const { x1, y1, x2, y2 } of portals) {
    const mouths = [
      { x: x1, y: y1 },
      { x: x2, y: y2 },
    ] as const
    for (const [n, mouth] of mouths.entries()) {
      if (distance(ball, mouth) >= PORTAL_R || distance(from, mouth) < PORTAL_R) continue
      const exit = mouths[1 - n]!
      Object.assign(ball, exit)
      sim.portalCool = tHoleMs
      return [{ type: 'portal', ...exit }]
    }
  }
  return []
}

/** The cup's part of a step: pulls, swallows or throws back. Tells whether the ball has dropped. */
function meetCup(sim: Sim, cup: Place, events: BallEvent[]): boolean {
  const { ball } = sim
  const far = distance(ball, cup)
  const [nx, ny] = far ? [(ball.x - cup.x) / far, (ball.y - cup.y) / far] : [0, 0]
  if (far < WELL_RADIUS && far > 0.001 && speedOf(ball) < WELL_MAXSPEED) {
    ball.vx -= WELL_PULL * nx
    ball.vy -= WELL_PULL * ny
  }
  const isSlow = speedOf(ball) < SINK_SPEED
  if (far < HOLE_R - 2 && isSlow) {
    stop(sim)
    events.push({ type: 'sink' })
    return true
  }
  const across = ball.vx * nx + ball.vy * ny
  if (far < HOLE_R && !isSlow && across < 0) {
    ball.vx = (ball.vx - 2 * across * nx) * LIP_DAMPING
    ball.vy = (ball.vy - 2 * across * ny) * LIP_DAMPING
    events.push({ type: 'lip' })
  }
  return false
}

/** Moves the ball on by a sixtieth of a second and tells what happened to it, in order. */
export function stepSim(sim: Sim, hole: Hole, tHoleMs: number): BallEvent[] {
  if (!sim.moving) return []
  const events: BallEvent[] = []
  const { ball } = sim
  const from = { x: ball.x, y: ball.y }

  const parts = Math.ceil(speedOf(ball) / FARTHEST) || 1
  let impact = 0
  for (let part = 1; part < parts; part++) {
    travel(ball, 1 / parts)
    impact = Math.max(impact, collide(ball, hole, tHoleMs))
  }
  travel(ball, 1 / parts)

  const inSand = !!zoneAt(hole.sand, ball)
  const inIce = !!zoneAt(hole.ice, ball)
  const friction = inSand ? FRICTION * SAND_FRICTION : inIce ? ICE_FRICTION : FRICTION
  ball.vx *= friction
  ball.vy *= friction
  if (inSand && !sim.inSand) events.push({ type: 'sand', x: ball.x, y: ball.y })
  if (inIce && !sim.inIce) events.push({ type: 'ice', x: ball.x, y: ball.y })
  Object.assign(sim, { inSand, inIce })
  const slope = zoneAt(hole.slopes, ball)
  ball.vx += slope?.ax ?? 0
  ball.vy += slope?.ay ?? 0

  impact = Math.max(impact, collide(ball, hole, tHoleMs))
  if (impact) events.push({ type: 'bounce', speed: impact, x: ball.x, y: ball.y })
  events.push(...hitBumpers(sim, hole, tHoleMs), ...teleport(sim, hole, tHoleMs, from))

  if (zoneAt(hole.water, ball)) {
    events.push({ type: 'water', x: ball.x, y: ball.y }, { type: 'rest' })
    stop(sim)
    Object.assign(ball, sim.preShot)
    Object.assign(sim, { inSand: false, inIce: false, strokes: sim.strokes + 1 })
    return events
  }
  if (meetCup(sim, hole.hole, events)) return events
  if (speedOf(ball) < STOP && !slope) {
    stop(sim)
    events.push({ type: 'rest' })
  }
  return events
}
