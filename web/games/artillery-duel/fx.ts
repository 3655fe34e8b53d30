/*
 * Keeps the short-lived effects of a battle: particles, floating words, shaking and the recoil of
 * barrels. The spawning functions add to one Fx object, and updateFx moves all of it on by one
 * step and drops what has outlived its time. Nothing is drawn here; the painters read the same
 * object. Callers hand over places as the player sees them, except for muzzleFlash, which takes a
 * tank and mirrors its place itself.
 */
import { isCalm } from '../kit/motion.ts'
import { type Battle, type Key, seenAngle, seenX } from './battle.ts'
import type { Point } from './flight.ts'
import { shotStart, type Tank } from './tank.ts'

/** Lengths in the field's units, times in steps of 1/60 s. Places are what the player sees. */
interface Particle {
  x: number
  y: number
  vx: number
  vy: number
  life: number
  maxLife: number
  /**
   * What it measures depends on the kind: the side of a spark or an image, the radius of a flash,
   * or a measure of smoke that grows with each step.
   */
  size: number
  /** Added to `vy` in every step; negative rises. */
  grav: number
  /** Of a spark or a piece of dirt. */
  colour?: string
  /** It stays and flares up; `size` is the blast's radius. */
  flash?: boolean
  /**
   * Smoke swells by 0.18 in every step.
   */
  smoke?: boolean
  /** Something that lay in the ground. */
  image?: HTMLCanvasElement
}
interface Floater {
  x: number
  y: number
  vy: number
  life: number
  text: string
  colour: string
  big: boolean
}
const FLOATER_LIFE = 64

export interface Fx {
  particles: Particle[]
  floaters: Floater[]
  shake: { mag: number; x: number; y: number }
  /** How far each barrel is pushed back, 0 to 1. */
  recoil: Record<Key, number>
}
export const makeFx = (): Fx => ({
  particles: [],
  floaters: [],
  shake: { mag: 0, x: 0, y: 0 },
  recoil: { host: 0, rival: 0 },
})

const between = (low: number, high: number) => low + (high - low) * Math.random()
const oneOf = (...colours: string[]) => colours[Math.floor(colours.length * Math.random())]!

/**
 * The defaults come first so that whatever is given replaces them.
 */
function add(fx: Fx, given: Partial<Particle> & Pick<Particle, 'x' | 'y' | 'maxLife' | 'size'>) {
  fx.particles.push({ vx: 0, vy: 0, life: 0, grav: 0, ...given })
}

/** A stronger one takes the place of a weaker one. */
export function addShake({ shake }: Fx, mag: number) {
  if (!isCalm()) shake.mag = Math.max(shake.mag, mag)
}

/**
 * The words rise ever more slowly. Starting at 0.7 a step and losing 3 percent each time, they
 * climb about 20 units in their 64 steps.
 */
export function spawnFloater(fx: Fx, x: number, y: number, text: string, colour: string, big = false) {
  fx.floaters.push({ x, y, vy: -0.7, life: 0, text, colour, big })
}

function puff(fx: Fx, x: number, y: number, size: number) {
  add(fx, { x, y, vy: -between(0.6, 1.4), maxLife: between(50, 80), size, grav: -0.01, smoke: true })
}

/**
 * All amounts grow with the blast. A radius of 40 gives a flash of 22 steps, 36 pieces with speeds
 * from 1 to 8.2, and six puffs of smoke spread over its width.
 */
export function spawnExplosionFx(fx: Fx, { x, y }: Point, blastR: number) {
  add(fx, { x, y, maxLife: Math.round(0.55 * blastR), size: blastR, flash: true })
  for (let n = 0; n < Math.round(0.9 * blastR); n++) {
    // Directions are spread over the full circle; the 1.5 taken from vy below throws the whole
    // cloud upwards a little.
    const [angle, speed] = [between(0, 2 * Math.PI), between(1, 1 + 0.18 * blastR)]
    const isDirt = Math.random() < 0.7
    add(fx, {
      x,
      y,
      vx: Math.cos(angle) * speed,
      vy: Math.sin(angle) * speed - 1.5,
      maxLife: between(30, 56),
      size: between(1, 4),
      colour: isDirt ? oneOf('#5a3a1f', '#3a2410') : oneOf('#ffd27a', '#ff8a3c'),
      grav: isDirt ? 0.16 : 0.05,
    })
  }
  for (let n = 0; n < 6; n++) puff(fx, x + between(-blastR, blastR), y, between(4, 9))
}

export function muzzleFlash(fx: Fx, battle: Battle, tank: Tank) {
  // Only the muzzle's place is wanted, so the power is zero.
  const { x, y } = shotStart(tank, tank.angle, 0)
  for (let n = 0; n < 9; n++) {
    const [angle, speed] = [seenAngle(battle, tank.angle) + between(-0.3, 0.3), between(1.5, 4)]
    add(fx, {
      x: seenX(battle, x),
      y,
      vx: Math.cos(angle) * speed,
      vy: -Math.sin(angle) * speed,
      maxLife: between(12, 20),
      size: between(1.5, 3.5),
      colour: oneOf('#fff3c4', '#ffae42'),
      grav: 0.02,
    })
  }
  // The tank is recognised by identity: it must be the battle's own object, as a copy of the
  // host's would push back the rival's barrel.
  fx.recoil[tank === battle.tanks.host ? 'host' : 'rival'] = 1
  addShake(fx, 5)
}

export function spawnPickupFx(fx: Fx, { x, y }: Point, colour: string) {
  for (let n = 0; n < 10; n++)
    add(fx, {
      x,
      y,
      vx: between(-1.5, 1.5),
      vy: -between(1, 4),
      maxLife: 28,
      size: between(2, 4),
      colour,
      grav: 0.08,
    })
}

/** It is thrown up and falls back. */
export function throwUp(fx: Fx, { x, y }: Point, image: HTMLCanvasElement) {
  add(fx, { x, y, vx: between(-1.2, 1.2), vy: -between(4.5, 6), maxLife: 90, size: 40, grav: 0.11, image })
}

/** Half a wreck smokes. */
function smoulder(fx: Fx, battle: Battle) {
  // Smoke comes at every thirteenth step of the battle, so it depends on battle.steps moving on
  // between updates.
  if (battle.steps % 13) return
  for (const { x, y, hp } of Object.values(battle.tanks))
    if (hp <= 40) puff(fx, seenX(battle, x) + between(-8, 8), y - 12, hp ? 3 : 5)
}

function updateParticles(fx: Fx) {
  for (const one of fx.particles) {
    one.life++
    // A flash stays where it is and only ages; drawing makes it grow from its age.
    if (one.flash) continue
    one.vy += one.grav
    one.x += one.vx
    one.y += one.vy
    if (one.smoke) one.size += 0.18
  }
  // The list is replaced, not changed in place, so no one should hold on to the old array.
  fx.particles = fx.particles.filter(({ life, maxLife }) => life < maxLife)
}
function updateFloaters(fx: Fx) {
  for (const one of fx.floaters) {
    one.life++
    one.y += one.vy
    one.vy *= 0.97
  }
  fx.floaters = fx.floaters.filter(({ life }) => life < FLOATER_LIFE)
}
function updateShake({ shake }: Fx) {
  // Below this the shaking ends, and the offsets must go to zero too, or the picture would stay
  // shifted. A shake of 5 lasts 22 steps.
  if (shake.mag <= 0.2) return void Object.assign(shake, { mag: 0, x: 0, y: 0 })
  // Offsets reach at most half of mag to either side, which is 2.5 units for a shake of 5.
  shake.x = (Math.random() - 0.5) * shake.mag
  shake.y = (Math.random() - 0.5) * shake.mag
  shake.mag *= 0.86
}

export function updateFx(fx: Fx, battle: Battle) {
  smoulder(fx, battle)
  updateParticles(fx)
  updateFloaters(fx)
  updateShake(fx)
  // A recoil of 1 falls to about a tenth in 18 steps.
  for (const key of ['host', 'rival'] as const) fx.recoil[key] *= 0.88
}

/**
 * Squaring keeps the words readable for long: at half their life the opacity is still 0.75.
 */
export const floaterFade = ({ life }: Floater) => 1 - (life / FLOATER_LIFE) ** 2
