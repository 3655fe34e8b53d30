/*
 * Adds sparks, rising texts and flowers to the arena's lists and lets them age. What is added
 * carries its remaining life in seconds; `stepEffects` moves sparks and texts, drops whatever has
 * run out and calms the shake. The lists are bounded: when one is full, its oldest entry makes
 * room.
 */
import type { Point } from '../kit/effects.ts'
import { type Arena, distance } from './arena.ts'

const MOST_PARTICLES = 320
const MOST_TEXTS = 24
const TEXT_SECONDS = 0.9

interface Burst {
  count: number
  /** Units a second. */
  speed?: number
  life?: number
}

/** Sparks that fly apart. */
export function burst(
  { particles, random }: Arena,
  { x, y }: Point,
  color: string,
  { count, speed = 90, life = 0.6 }: Burst,
) {
  for (let n = 0; n < count; n++) {
    if (particles.length > MOST_PARTICLES) particles.shift()
    const angle = 2 * Math.PI * random()
    // Between 30 and 100 percent of the speed, so 90 gives 27 to 90 and the sparks fill a disc,
    // not a ring.
    const fast = (0.3 + 0.7 * random()) * speed
    const [vx, vy] = [Math.cos(angle) * fast, Math.sin(angle) * fast]
    particles.push({ x, y, vx, vy, life, maxLife: life, r: 1.5 + 2.5 * random(), color })
  }
}

export function floatText({ texts }: Arena, { x, y }: Point, txt: string, color: string, size = 15) {
  if (texts.length > MOST_TEXTS) texts.shift()
  texts.push({ x, y, txt, color, size, life: TEXT_SECONDS, maxLife: TEXT_SECONDS })
}

export const FLOWER_SECONDS = 7
const MOST_FLOWERS = 40

/** A flower beside the way, on one side and then on the other. */
export function bloom({ flowers, random }: Arena, { x, y }: Point, heading: number, color: string) {
  // An even number of flowers puts the next one a quarter turn to one side of the heading, an odd
  // number to the other.
  const side = heading + (flowers.length % 2 ? 0.5 : -0.5) * Math.PI
  const far = 28 + 10 * random()
  const at = { x: x + far * Math.cos(side), y: y + far * Math.sin(side) }
  // This comes before the shift, so a flower that is refused costs no older one its place.
  if (flowers.some(flower => distance(flower, at) < 24)) return
  if (flowers.length >= MOST_FLOWERS) flowers.shift()
  flowers.push({ ...at, color, size: 9 + 7 * random(), life: FLOWER_SECONDS })
}

/** Once a drawn frame; `dt` in seconds. */
export function stepEffects(arena: Arena, dt: number) {
  for (const particle of arena.particles) {
    particle.life -= dt
    particle.x += particle.vx * dt
    particle.y += particle.vy * dt
    particle.vx *= 0.92
    particle.vy *= 0.92
  }
  for (const text of arena.texts) {
    text.life -= dt
    text.y -= 34 * dt
  }
  for (const flower of arena.flowers) flower.life -= dt
  // The lists are replaced, not emptied in place: a reference taken before this call goes stale.
  arena.flowers = arena.flowers.filter(({ life }) => life > 0)
  arena.particles = arena.particles.filter(({ life }) => life > 0)
  arena.texts = arena.texts.filter(({ life }) => life > 0)
  arena.shake = Math.max(0, arena.shake - 3 * dt)
}
