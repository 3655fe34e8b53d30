/*
 * Makes and ages the short-lived things in the sky, and drifts the clouds. The spawning functions
 * push plain records into the hunt's lists, and `ageMarks` moves them and drops those whose time
 * is up. Random values come from the hunt's own source, so a seeded hunt repeats them. Speeds are
 * in pixels a second, and y grows downwards.
 */
import type { Duck } from './flock.ts'
import { between, type Hunt, side } from './hunt.ts'
import { WIND_DURATION, WIND_INTERVAL } from './tables.ts'

/** Everything that lives for a moment: seconds so far, and seconds in all. */
interface Mark {
  x: number
  y: number
  t: number
  life: number
}
interface Flying extends Mark {
  vx: number
  vy: number
  rot: number
  /** Radians a second. */
  vr: number
  color: string
}
export type Feather = Flying
export interface Leaf extends Flying {
  size: number
}
export interface Sparkle extends Mark {
  r: number
}
export interface Popup extends Mark {
  text: string
  color: string
}
export interface Ring extends Mark {
  color: string
  /** Of a near miss: where the bird was. */
  dirA?: number
}
/** A shot of the opponent, as shares of their screen. */
export interface GhostShot {
  nx: number
  ny: number
  hit: boolean
  t: number
  life: number
}
export interface Cloud {
  x: number
  y: number
  /** Scale, and pixels a second. */
  s: number
  v: number
}

const MOST_GHOSTS = 24
const LEAF_COLORS = ['#4ade80', '#86efac', '#a3e635', '#fbbf24']

export function initClouds(hunt: Hunt) {
  hunt.clouds = Array.from({ length: 6 }, () => ({
    x: between(hunt, 0, hunt.width),
    y: hunt.height * between(hunt, 0.06, 0.36),
    s: between(hunt, 0.6, 1.5),
    v: between(hunt, 6, 16),
  }))
}

export function addPopup({ popups }: Hunt, x: number, y: number, text: string, color: string) {
  popups.push({ x, y, text, color, t: 0, life: 0.9 })
}

/**
 * Feathers burst in all directions from one point. The 60 taken off `vy` lifts the whole burst
 * before `ageMarks` pulls it down.
 */
export function spawnFeathers(hunt: Hunt, x: number, y: number, color: string, count: number) {
  for (let n = 0; n < count; n++) {
    const angle = between(hunt, 0, 2 * Math.PI)
    const speed = between(hunt, 40, 170)
    hunt.feathers.push({
      x,
      y,
      vx: speed * Math.cos(angle),
      vy: speed * Math.sin(angle) - 60,
      rot: between(hunt, 0, 2 * Math.PI),
      vr: between(hunt, -4, 4),
      color,
      t: 0,
      life: between(hunt, 0.7, 1.2),
    })
  }
}

/**
 * Left behind the bird, against its direction: a bird of size 19 flying right sheds it 26.6 pixels
 * to its left.
 */
export function shedSparkle(hunt: Hunt, { x, y, dir, size }: Duck) {
  hunt.sparkles.push({
    x: x - dir * 1.4 * size,
    y: y + between(hunt, -5, 5),
    t: 0,
    life: between(hunt, 0.5, 0.75),
    r: between(hunt, 1.5, 3.5),
  })
}

export function startWindGust(hunt: Hunt) {
  hunt.windT = WIND_DURATION
  hunt.windDir = side(hunt)
  // Set from `worldT` at the start of this gust, so the interval runs from start to start and
  // includes the gust itself.
  hunt.windNextAt = hunt.worldT + between(hunt, ...WIND_INTERVAL)
  hunt.happens.heard?.('windGust')
  for (let n = 0; n < 10; n++) {
    // Leaves start 20 to 80 pixels outside the side the wind comes from, so they enter one by one
    // instead of popping up in view.
    const out = 20 + between(hunt, 0, 60)
    hunt.leaves.push({
      x: hunt.windDir > 0 ? -out : hunt.width + out,
      y: between(hunt, 0, 0.82 * hunt.height),
      vx: hunt.windDir * between(hunt, 90, 160),
      vy: between(hunt, 8, 28),
      rot: between(hunt, 0, 2 * Math.PI),
      vr: between(hunt, -2.5, 2.5),
      size: between(hunt, 3, 7),
      color: LEAF_COLORS[Math.floor(4 * hunt.random())]!,
      t: 0,
      life: between(hunt, 3, 4.5),
    })
  }
}

/** A shot of the opponent appears in this sky; the newest ones are kept. */
export function addGhostShot({ ghostShots }: Hunt, nx: number, ny: number, hit: boolean) {
  ghostShots.push({ nx, ny, hit, t: 0, life: hit ? 0.7 : 0.45 })
  // One shot is added at a time, so dropping one from the front is enough to hold the limit.
  if (ghostShots.length > MOST_GHOSTS) ghostShots.shift()
}

export function driftClouds({ clouds, width }: Hunt, dt: number) {
  for (const cloud of clouds) {
    cloud.x += cloud.v * dt
    // The margin grows with the cloud's scale, so it leaves and enters out of sight: at scale 1.5
    // it goes 135 pixels past the right edge and returns 135 before the left.
    if (cloud.x - 90 * cloud.s > width) cloud.x = -90 * cloud.s
  }
}

export function ageMarks(hunt: Hunt, dt: number) {
  // Builds a new list and changes the marks in place, so the result must be assigned back, while
  // whoever holds a mark still sees it move.
  const age = <M extends { t: number; life: number }>(marks: M[], move?: (mark: M) => void) =>
    marks.filter(mark => {
      mark.t += dt
      // Checked before the move, so a mark that has just run out is dropped unmoved.
      if (mark.t >= mark.life) return false
      move?.(mark)
      return true
    })
  const drift = (mark: Flying) => {
    mark.x += mark.vx * dt
    mark.y += mark.vy * dt
    mark.rot += mark.vr * dt
  }
  const rise = (speed: number) => (mark: Mark) => {
    mark.y -= speed * dt
  }
  hunt.feathers = age(hunt.feathers, feather => {
    feather.vy += 240 * dt
    // Drag by a share of the speed: a step of 1/60 second keeps about 97.3%. Steps must stay below
    // 0.625 seconds, or the factor turns negative and the feather flies backwards.
    feather.vx *= 1 - 1.6 * dt
    drift(feather)
  })
  hunt.rings = age(hunt.rings)
  hunt.ghostShots = age(hunt.ghostShots)
  hunt.sparkles = age(hunt.sparkles, rise(8))
  hunt.popups = age(hunt.popups, rise(36))
  // An orb ends when its time is up or when it is more than 20 pixels below the sky, whichever
  // comes first.
  hunt.powerups = age(hunt.powerups, orb => {
    orb.y += orb.vy * dt
  }).filter(({ y }) => y <= hunt.height + 20)
  // They come from outside: only the side that they blow to ends their way.
  hunt.leaves = age(hunt.leaves, drift).filter(({ x, vx }) => (vx > 0 ? x <= hunt.width + 40 : x >= -40))
}
