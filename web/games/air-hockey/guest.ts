import { clampNum } from '../kit/numbers.ts'
import { endPause, type Game, MATCH_DURATION_SEC } from './game.ts'
import { bounceOffWalls, MAX_PUCK_SPEED, movePuck } from './puck.ts'
import { HALF_Y, TABLE_H, TABLE_W } from './table.ts'

/** The host's pictures from before an own hit would undo it: they are left out for so long. */
const GRACE_MS = 160
/** Further off than this, the puck jumps to where the host has it. */
const SNAP_DISTANCE = 140
/** A clock that is set anew for less than this would only tremble with the network. */
const CLOCK_SLACK_MS = 500

/** What a guest knows of the host's puck, beside its own copy of it. */
interface Mirror {
  /** The way to where the host has it, blended in over the next frames. */
  errX: number
  errY: number
  predictGraceUntil: number
}
export const freshMirror = (): Mirror => ({ errX: 0, errY: 0, predictGraceUntil: 0 })

/** Each side sees itself at the bottom. */
export const mirrored = (y: number) => TABLE_H - y

/** The host's puck, as it comes from there. */
export function takeSnapshot(game: Game, mirror: Mirror, payload: unknown, now: number) {
  const sent = Object(payload) as Record<string, unknown>
  const { puck } = game
  const paused = !!sent.paused
  const x = clampNum(sent.x, 0, TABLE_W, TABLE_W / 2)
  // Inside a goal it is a little outside the table.
  const y = mirrored(clampNum(sent.y, -50, TABLE_H + 50, HALF_Y))
  const isFar = Math.hypot(x - puck.x, y - puck.y) > SNAP_DISTANCE
  if (now < mirror.predictGraceUntil && !paused && !isFar) return

  puck.vx = clampNum(sent.vx, -MAX_PUCK_SPEED, MAX_PUCK_SPEED, 0)
  puck.vy = -clampNum(sent.vy, -MAX_PUCK_SPEED, MAX_PUCK_SPEED, 0)
  if (paused || isFar) Object.assign(puck, { x, y })
  mirror.errX = x - puck.x
  mirror.errY = y - puck.y
  if (paused && !game.paused) game.trail = []
  if (!paused && game.paused) endPause(game)
  game.paused = paused
  const t = clampNum(sent.t, 0, MATCH_DURATION_SEC, Number.NaN)
  if (Number.isNaN(t)) return
  const startedAt = now - (MATCH_DURATION_SEC - t) * 1000
  // The quickest of the pictures are right.
  if (startedAt < game.startedAt || startedAt > game.startedAt + CLOCK_SLACK_MS) game.startedAt = startedAt
}

/** One frame of the guest's own copy: its hits answer at once, goals are the host's word. */
export function guestPuckAdvance(game: Game, mirror: Mirror, f: number, now: number) {
  if (game.paused) return
  const { puck, happens } = game
  movePuck(puck, f, {
    paddles: [game.hostPaddle],
    edges() {
      bounceOffWalls(puck, 1, happens.wall)
      return true
    },
    hit(paddle) {
      mirror.predictGraceUntil = now + GRACE_MS
      happens.hit?.(paddle, puck)
    },
  })
  const share = Math.min(1, 0.35 * f)
  puck.x += share * mirror.errX
  puck.y += share * mirror.errY
  mirror.errX *= 1 - share
  mirror.errY *= 1 - share
}
