/*
 * Adds the sparks and rising texts of a hit to the field's lists and moves them on, one call of
 * `moveSparks` a step. Both kinds start with a life of 1 and leave the list once it is used up.
 */
import type { Point } from '../kit/effects.ts'
import type { Field } from './field.ts'

export interface Particle extends Point {
  vx: number
  vy: number
  /** From 1 down to 0, by `dc` a step. */
  life: number
  dc: number
  r: number
  /** A white streak in place of a golden dot. */
  ft: boolean
}
export interface FloatingText extends Point {
  txt: string
  life: number
  vy: number
  isName: boolean
}

/** Something was hit here. */
export function boom({ particles, random }: Field, { x, y }: Point) {
  const spark = (speed: number, up: number, dc: number, r: number, ft: boolean) => {
    const angle = 2 * Math.PI * random()
    particles.push({
      x,
      y,
      vx: speed * Math.cos(angle),
      vy: speed * Math.sin(angle) - up,
      life: 1,
      dc,
      r,
      ft,
    })
  }
  // With `dc` between 0.028 and 0.058, a golden dot lasts 18 to 36 steps.
  for (let n = 0; n < 14; n++) spark(2 + 5 * random(), 3, 0.028 + 0.03 * random(), 3 + 4 * random(), false)
  for (let n = 0; n < 4; n++) spark(1 + 3 * random(), 2, 0.018 + 0.02 * random(), 1.2, true)
}

export function addFloat({ floats }: Field, x: number, y: number, txt: string, isName: boolean) {
  // Life falls by 0.022 a step, so a text lasts 46 steps and rises about 60 pixels.
  floats.push({ x, y, txt, life: 1, vy: -1.3, isName })
}

export function moveSparks(field: Field) {
  // Filtering comes before moving: what runs out in this step stays listed until the next.
  field.particles = field.particles.filter(({ life }) => life > 0)
  for (const spark of field.particles) {
    spark.x += spark.vx
    spark.y += spark.vy
    // Gravity: y grows downwards, so the first upward push turns into a fall.
    spark.vy += 0.13
    spark.life -= spark.dc
  }
  field.floats = field.floats.filter(({ life }) => life > 0)
  for (const float of field.floats) {
    float.y += float.vy
    float.life -= 0.022
  }
}
