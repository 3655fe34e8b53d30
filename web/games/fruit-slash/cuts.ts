/*
 * Turns the movement of the blade into cuts. beginSwipe starts a trail; moveBlade lengthens it and
 * passes the newest stretch to cutAlong, which sends whatever it touches to the effect of a fruit,
 * a powerup or a bomb. These change the one Run that is handed in, and report through its optional
 * callbacks in happens. Cut fruit also counts towards a combo, which pays out when flushCombo
 * closes it.
 */
import { addPopup, burstPower, explode, splitFruit } from './marks.ts'
import { endGame, type Flyer, type Run, setScore, type TrailPoint } from './run.ts'
import type { Fruit, Powerup } from './tables.ts'

/** Pixels a millisecond: a slower blade cuts nothing. */
const SLOWEST_CUT = 0.25
const TRAIL_POINTS = 14
const COMBO_GAP = 0.25
const BOMB_COSTS = 10
/** A cut so near to the middle, in radii, is a perfect one. */
const PERFECT = 0.25

interface Point {
  x: number
  y: number
}

/** From a point to the nearest one of a stretch. */
export function segCircleDist(p1: Point, p2: Point, cx: number, cy: number): number {
  const [dx, dy] = [p2.x - p1.x, p2.y - p1.y]
  const long = dx * dx + dy * dy
  // Share of the stretch at which it comes nearest, held between its two ends. A stretch without
  // length would divide by zero, so its first point is taken.
  const at = long ? Math.min(1, Math.max(0, ((cx - p1.x) * dx + (cy - p1.y) * dy) / long)) : 0
  return Math.hypot(p1.x + at * dx - cx, p1.y + at * dy - cy)
}

function sliceFruit(run: Run, fruit: Flyer & { type: Fruit }, angle: number, speed: number, dist: number) {
  const { happens } = run
  const { x, y, type, golden } = fruit
  const perfect = dist < PERFECT * fruit.r
  happens.heard?.('slice')
  happens.heard?.('splat')
  splitFruit(run, fruit, angle, speed, perfect)

  // A perfect cut replaces the fruit's own score. A golden one at a combo of ×3 with powerX2
  // running brings 10 × 3 × 2 = 60.
  const base = perfect ? (golden ? 10 : 3) : type.score
  const multiplier = run.comboMult * (run.powerX2 > 0 ? 2 : 1)
  const gain = base * multiplier
  setScore(run, run.score + gain)
  if (perfect) {
    const look = { vy: -65, life: 1, color: '#fbbf24', size: 22, glow: true }
    addPopup(run, x, y - 28, { text: `PERFECT! +${gain}`, ...look })
    happens.heard?.('critical')
  } else {
    const color = multiplier > 1 ? '#c084fc' : golden ? '#fde047' : '#ffffff'
    const size = golden || multiplier > 1 ? 26 : 18
    addPopup(run, x, y, { text: `+${gain}`, vy: -55, life: 0.8, color, size, glow: false })
  }
  if (golden) happens.heard?.('golden')

  run.comboCount++
  // Each cut starts the wait anew, so a combo lasts as long as its cuts follow closely enough.
  run.comboTimer = COMBO_GAP
  Object.assign(run, { comboX: x, comboY: y, comboJuice: type.juice })
  happens.sliced?.(fruit, perfect)
}

/** No further cut has followed: three or more in a row make the next ones worth more. */
export function flushCombo(run: Run) {
  const count = run.comboCount
  run.comboCount = 0
  if (count < 3) return
  // Three cuts give ×2 for 3 seconds, four give ×3 for 3.5, and five or more give ×4 for 4.
  run.comboMult = Math.min(4, count - 1)
  run.comboMultTimer = 3 + 0.5 * (run.comboMult - 2)
  run.happens.heard?.('combo', count)
  addPopup(run, run.comboX, run.comboY - 36, {
    text: `×${count} COMBO → ×${run.comboMult}`,
    vy: -40,
    life: 1.2,
    color: '#ec1380',
    size: 24,
    glow: true,
  })
  run.happens.combo?.(count, run.comboJuice)
}

function hitBomb(run: Run, { x, y }: Flyer) {
  run.happens.heard?.('boom')
  run.flash = 1
  explode(run, x, y)
  run.happens.bombed?.()
  if (run.mode === 'classic') {
    run.shake = 26
    endGame(run, 'bomb')
    return
  }
  run.shake = 16
  setScore(run, run.score - BOMB_COSTS)
  const look = { vy: -45, life: 1, color: '#ef4444', size: 26, glow: true }
  addPopup(run, x, y, { text: `-${BOMB_COSTS}`, ...look })
}

function activatePowerup(run: Run, { x, y }: Flyer, power: Powerup) {
  run.happens.heard?.('powerup')
  burstPower(run, x, y, power)
  // Set, not added: a second powerup of the same kind only fills the clock again.
  run[power.clock] = power.lasts
  const look = { vy: -50, life: 1.2, color: power.glow, size: 26, glow: true }
  addPopup(run, x, y - 20, { text: power.text, ...look })
}

/** Cuts everything on the way from one point of the blade to the next. */
function cutAlong(run: Run, from: TrailPoint, to: TrailPoint) {
  // Two points may bear the same time, so at least one millisecond is counted.
  const speed = Math.hypot(to.x - from.x, to.y - from.y) / Math.max(1, to.t - from.t)
  if (speed < SLOWEST_CUT) return
  const angle = Math.atan2(to.y - from.y, to.x - from.x)
  for (const flyer of run.fruits) {
    const dist = segCircleDist(from, to, flyer.x, flyer.y)
    if (dist > 1.06 * flyer.r) continue
    // Only marked here, because the loop still walks this list; the dead ones are taken out after
    // it.
    flyer.dead = true
    const { type, powerType } = flyer
    if (flyer.isBomb) hitBomb(run, flyer)
    else if (powerType) activatePowerup(run, flyer, powerType)
    else if (type) sliceFruit(run, { ...flyer, type }, angle, speed, dist)
    // A bomb may have ended the run: what lies behind it counts no more.
    if (run.phase !== 'playing') break
  }
  run.fruits = run.fruits.filter(({ dead }) => !dead)
}

export function beginSwipe(run: Run, point: TrailPoint) {
  run.trail = [point]
}

/**
 * The trail grows in every phase, but it cuts only while the run is being played. The first point
 * of a swipe has no stretch behind it.
 */
export function moveBlade(run: Run, point: TrailPoint) {
  const last = run.trail.at(-1)
  run.trail = [...run.trail, point].slice(-TRAIL_POINTS)
  if (last && run.phase === 'playing') cutAlong(run, last, point)
}
