import { clamp } from '../kit/numbers.ts'
import { inMouth, PADDLE_R, type Place, PUCK_R, TABLE_H, TABLE_W } from './table.ts'

/** Milliseconds that speeds are counted in: a speed of 1 is 60 units a second. `f` is a frame's length in them. */
export const DT_REF = 1000 / 60

const FRICTION = 0.997
export const MAX_PUCK_SPEED = 22
const PADDLE_TRANSFER = 0.6
const MAX_TRANSFER = 14
const HIT_SPEED_BOOST = 1.04
const CONTACT = PADDLE_R + PUCK_R
/** The longest way between two looks at what touches: neither a fast puck nor a fast paddle gets through the other. */
const LONGEST_WAY = 16
/** With which a puck slips out of a corner. */
const SLIP_SPEED = 4

export interface Puck extends Place {
  vx: number
  vy: number
}

export interface Paddle extends Place {
  /** Its place one frame earlier: the difference is its speed. */
  prevX: number
  prevY: number
  /** It was put down here, like a finger: it touched nothing on the way. */
  isLifted?: boolean
}

export const speedOf = ({ vx, vy }: Puck) => Math.hypot(vx, vy)

/** Between a paddle and a wall there is no room for it: the puck slides out along the wall. */
function squeezeOut(puck: Puck, paddle: Place) {
  const x = clamp(puck.x, PUCK_R, TABLE_W - PUCK_R)
  const y = inMouth(puck.x) ? puck.y : clamp(puck.y, PUCK_R, TABLE_H - PUCK_R)
  if (x === puck.x && y === puck.y) return
  const along = (across: number) => Math.sqrt(Math.max(0, CONTACT ** 2 - across ** 2))
  if (x === puck.x) {
    const slid = paddle.x + (Math.sign(x - paddle.x) || 1) * along(y - paddle.y)
    if (slid >= PUCK_R && slid <= TABLE_W - PUCK_R) return void Object.assign(puck, { x: slid, y })
  }
  const wall = x < TABLE_W / 2 ? PUCK_R : TABLE_W - PUCK_R
  const away = Math.sign(puck.y - paddle.y) || 1
  const slid = paddle.y + away * along(wall - paddle.x)
  if (slid >= PUCK_R && slid <= TABLE_H - PUCK_R) return void Object.assign(puck, { x: wall, y: slid })
  // Out of a corner it goes along the side, never past the paddle into the goal beside it.
  const vy = -away * Math.max(SLIP_SPEED, Math.abs(puck.vy))
  Object.assign(puck, { x: wall, y: 2 * paddle.y - slid, vx: 0, vy })
}

/** Moves the puck out of a paddle and turns it round where it came towards it. */
function bounceOff(puck: Puck, paddle: Place): boolean {
  const [dx, dy] = [puck.x - paddle.x, puck.y - paddle.y]
  const distance = Math.hypot(dx, dy)
  if (distance >= CONTACT || distance <= 0.001) return false
  const [nx, ny] = [dx / distance, dy / distance]
  puck.x = paddle.x + CONTACT * nx
  puck.y = paddle.y + CONTACT * ny
  const towards = puck.vx * nx + puck.vy * ny
  if (towards < 0) {
    puck.vx -= 2 * towards * nx
    puck.vy -= 2 * towards * ny
  }
  return true
}

/** Gives the puck its share of the paddle's speed. */
function strike(puck: Puck, paddle: Paddle, f: number) {
  const share = (way: number) => PADDLE_TRANSFER * clamp(way / Math.max(0.25, f), -MAX_TRANSFER, MAX_TRANSFER)
  puck.vx = (puck.vx + share(paddle.x - paddle.prevX)) * HIT_SPEED_BOOST
  puck.vy = (puck.vy + share(paddle.y - paddle.prevY)) * HIT_SPEED_BOOST
}

/** One contact with a paddle where it stands now; tells whether they touched. */
export function collidePuckPaddle(puck: Puck, paddle: Paddle, f: number): boolean {
  if (!bounceOff(puck, paddle)) return false
  strike(puck, paddle, f)
  squeezeOut(puck, paddle)
  return true
}

/** Turns the puck round at the walls. Inside a goal's mouth there is none: says through which end it went. */
export function bounceOffWalls(puck: Puck, restitution: number, wall?: (puck: Puck) => void) {
  const turn = (axis: 'x' | 'y', length: number) => {
    const isLow = puck[axis] < PUCK_R
    if (!isLow && puck[axis] <= length - PUCK_R) return
    const v = `v${axis}` as const
    puck[axis] = isLow ? PUCK_R : length - PUCK_R
    puck[v] = (isLow ? 1 : -1) * Math.abs(puck[v]) * restitution
    wall?.(puck)
  }
  turn('x', TABLE_W)
  if (!inMouth(puck.x)) return void turn('y', TABLE_H)
  if (puck.y < PUCK_R) return 'top'
  if (puck.y > TABLE_H - PUCK_R) return 'bottom'
}

interface Frame {
  /** Those that the puck can touch here. */
  paddles: Paddle[]
  /** What the edges of the table do with the puck; `false` ends its frame. */
  edges: () => boolean
  hit: (paddle: Paddle) => void
  /** After contacts. */
  settle?: () => void
}

/** Moves the puck through one frame, between paddles that move at the same time. Each strikes once a frame. */
export function movePuck(puck: Puck, f: number, { paddles, edges, hit, settle }: Frame) {
  const wayOf = ({ x, y, prevX, prevY, isLifted }: Paddle) =>
    isLifted ? 0 : Math.hypot(x - prevX, y - prevY)
  const longest = Math.max(speedOf(puck) * f, ...paddles.map(wayOf))
  const steps = Math.max(1, Math.ceil(longest / LONGEST_WAY))
  const kept = FRICTION ** (f / steps)
  const struck = new Set<Paddle>()
  for (let n = 1; n <= steps; n++) {
    puck.x += (puck.vx * f) / steps
    puck.y += (puck.vy * f) / steps
    puck.vx *= kept
    puck.vy *= kept
    if (!edges()) return
    for (const paddle of paddles) {
      const left = paddle.isLifted ? 0 : 1 - n / steps
      const place = {
        x: paddle.x - left * (paddle.x - paddle.prevX),
        y: paddle.y - left * (paddle.y - paddle.prevY),
      }
      if (!bounceOff(puck, place)) continue
      if (!struck.has(paddle)) {
        struck.add(paddle)
        strike(puck, paddle, f)
        hit(paddle)
      }
      squeezeOut(puck, place)
    }
    settle?.()
  }
}
