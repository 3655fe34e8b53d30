/*
 * Makes and ages what a cut or blast leaves behind: halves, drops, sparks, stains, glints and
 * popups. The makers push marks onto the lists of the run, and `ageMarks` moves them and drops
 * those whose life is over. Chance is taken from the run's own `random`, so the order of calls
 * decides what each mark gets. Nothing here touches score or lives.
 */
import { gravity, type Run } from './run.ts'
import type { Fruit, Powerup } from './tables.ts'

// What is left in the air for a moment. Places and speeds are page pixels, `life` is seconds to go.
interface Mark {
  x: number
  y: number
  life: number
}
interface Moving extends Mark {
  vx: number
  vy: number
  r: number
}
export interface Half extends Moving {
  type: Fruit
  rot: number
  vr: number
  /** The half on the other side of the cut. */
  flip: boolean
}
export interface Particle extends Moving {
  color: string
}
export type Spark = Moving
export interface Stain extends Mark {
  r: number
  color: string
  max: number
  /** Gives the blot its shape. */
  seed: number
}
/** A flash of the blade through something. */
export interface Glint extends Mark {
  r: number
  rot: number
}
export interface Popup extends Mark {
  vy: number
  text: string
  color: string
  size: number
  glow: boolean
}

const MOST_PARTICLES = 260
const MOST_STAINS = 26
const STAIN_LIFE = 5
export const GLINT_LIFE = 0.16
/** Out of sight below the window. */
const GONE = 120

interface Burst {
  count: number
  /** Without it, in all directions by chance. */
  evenly?: boolean
  /**
   * The second number is added on top, not an upper bound: [80, 420] gives 80 to 500.
   */
  speed: [least: number, more: number]
  r: [least: number, more: number]
  life: [least: number, more: number]
  color: (n: number) => string
}

function burst(run: Run, x: number, y: number, { count, evenly, speed, r, life, color }: Burst) {
  const { random } = run
  const some = ([least, more]: [number, number]) => least + more * random()
  for (let n = 0; n < count; n++) {
    const angle = 2 * Math.PI * (evenly ? n / count : random())
    const fast = some(speed)
    run.particles.push({
      x,
      y,
      vx: fast * Math.cos(angle),
      vy: fast * Math.sin(angle),
      r: some(r),
      life: some(life),
      color: color(n),
    })
  }
}

/** Great news stands above what is written there already. */
export function addPopup({ popups }: Run, x: number, y: number, look: Omit<Popup, 'x' | 'y'>) {
  // Close means within 110 pixels across and 22 up or down. Only a glowing popup gives way: with
  // one at 300 already, it tries 288, still too near, and settles at 276.
  const isTaken = (at: number) =>
    popups.some(popup => Math.abs(popup.x - x) < 110 && Math.abs(popup.y - at) < 22)
  let free = y
  while (look.glow && free > 0 && isTaken(free)) free -= 12
  popups.push({ x, y: free, ...look })
}

interface Cut {
  type: Fruit
  x: number
  y: number
  vx: number
  vy: number
  r: number
}

/** `angle` is the way of the blade, `speed` its pixels a millisecond. */
export function splitFruit(run: Run, fruit: Cut, angle: number, speed: number, perfect: boolean) {
  const { random, halves, particles, stains } = run
  const { type, x, y, vx, vy, r } = fruit
  run.glints.push({ x, y, r, rot: angle, life: GLINT_LIFE })
  // A slow blade parts the halves with 90 pixels a second, one of 1 pixel a millisecond with 250,
  // and from 1.375 on it stays at 310.
  const apart = 90 + Math.min(220, 160 * speed)
  const across = angle + Math.PI / 2
  // The halves fly off at right angles to the cut, on top of the fruit's own speed, of which they
  // keep just 0.55 vertically. Their spin leans opposite ways: between -5 and 1 for one, -1 and 5
  // for the other.
  for (const side of [-1, 1])
    halves.push({
      type,
      x,
      y,
      vx: vx + side * apart * Math.cos(across),
      vy: 0.55 * vy + side * apart * Math.sin(across),
      r,
      rot: angle,
      vr: (random() - 0.5) * 6 + 2 * side,
      flip: side > 0,
      life: 2.2,
    })

  // 20 to 29 drops for a perfect cut, otherwise 10 to 17.
  const drops = perfect ? 20 + Math.floor(10 * random()) : 10 + Math.floor(8 * random())
  for (let n = 0; n < drops; n++) {
    // Juice sprays to either side of the cut, up to 0.7 radians off the right angle.
    const way = angle + (random() < 0.5 ? -1 : 1) * (Math.PI / 2) + (random() - 0.5) * 1.4
    const fast = 60 + (perfect ? 450 : 320) * random()
    particles.push({
      x,
      y,
      vx: fast * Math.cos(way) + 0.3 * vx,
      vy: fast * Math.sin(way) + 0.3 * vy,
      r: 1.5 + 3.5 * random(),
      life: 0.5 + 0.5 * random(),
      color: perfect ? '#fbbf24' : type.juice,
    })
  }
  const blot = { r: r * (1.3 + 0.8 * random()), color: type.juice, seed: 7 * random() }
  stains.push({ x, y, ...blot, life: STAIN_LIFE, max: STAIN_LIFE })
  // One stain comes at a time, so taking away the oldest one is enough to keep the limit.
  if (stains.length > MOST_STAINS) stains.shift()
  if (perfect)
    burst(run, x, y, {
      count: 12,
      evenly: true,
      speed: [160, 140],
      r: [2, 2.5],
      life: [0.3, 0.2],
      color: () => '#ffffff',
    })
}

export const explode = (run: Run, x: number, y: number) =>
  burst(run, x, y, {
    count: 26,
    speed: [80, 420],
    r: [1.5, 3],
    life: [0.4, 0.5],
    // Every third is yellow, the others orange.
    color: n => (n % 3 ? '#fb923c' : '#fde047'),
  })

export const burstPower = (run: Run, x: number, y: number, { glow }: Powerup) =>
  burst(run, x, y, {
    count: 16,
    evenly: true,
    speed: [120, 200],
    r: [2, 3],
    life: [0.5, 0.3],
    color: () => glow,
  })

/** From the tip of a bomb's fuse. */
export function shedSpark({ sparks, random }: Run, bomb: { x: number; y: number; r: number; rot: number }) {
  // With no turn the fuse points straight up, which is minus a quarter turn on a canvas. Its tip
  // lies 1.25 radii from the middle and goes round with the bomb.
  const up = bomb.rot - Math.PI / 2
  sparks.push({
    x: bomb.x + 1.25 * bomb.r * Math.cos(up),
    y: bomb.y + 1.25 * bomb.r * Math.sin(up),
    vx: (random() - 0.5) * 40,
    vy: (random() - 0.5) * 40 - 20,
    r: 1 + 1.6 * random(),
    life: 0.25 + 0.2 * random(),
  })
}

/** Marks fall at full weight, also while time is slowed for what can be cut. */
export function ageMarks(run: Run, dt: number) {
  const g = gravity(run)
  // Speed changes before place, so a mark already falls faster within the same step. Halves fall
  // at weight 1, drops at 0.65, and sparks at 0 fly straight on.
  const move = (mark: Moving, weight: number) => {
    mark.vy += weight * g * dt
    mark.x += mark.vx * dt
    mark.y += mark.vy * dt
  }
  for (const half of run.halves) {
    move(half, 1)
    half.rot += half.vr * dt
  }
  for (const particle of run.particles) move(particle, 0.65)
  for (const spark of run.sparks) move(spark, 0)
  for (const popup of run.popups) popup.y += popup.vy * dt

  // Gives back a new array, so the lists on the run are replaced at every step. Whoever keeps an
  // old one would push marks that are never drawn.
  const older = <T extends Mark>(marks: T[]) => {
    for (const mark of marks) mark.life -= dt
    return marks.filter(({ life }) => life > 0)
  }
  // Halves also go once they are 120 pixels below the window, even with life left.
  run.halves = older(run.halves).filter(({ y }) => y < run.height + GONE)
  // The newest 260 stay. Between two calls a burst may push the list beyond that.
  run.particles = older(run.particles).slice(-MOST_PARTICLES)
  run.sparks = older(run.sparks)
  run.stains = older(run.stains)
  run.popups = older(run.popups)
  run.glints = older(run.glints)
}
