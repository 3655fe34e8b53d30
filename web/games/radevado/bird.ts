import { clamp } from '../kit/numbers.ts'
import {
  type Course,
  FIRST_PIPE_X,
  GROUND_H,
  gapFor,
  gapSize,
  PIPE_SPACING,
  PIPE_W,
  pipeX,
} from './course.ts'

export const STEP = 1 / 60
export const GRAVITY = 3.5
/** A flap replaces the speed, it doesn't add to it. */
export const FLAP_VY = -0.94
const TERMINAL_VY = 1.2
export const BIRD_R = 0.022
/** Below this, a dead bird is out of sight. */
export const GONE_Y = 1.2
const CEILING = 0.02

const BASE_SCROLL = 0.24
const SPEED_RAMP = 0.003
const SPEED_CAP = 0.18

/** A bird on the course: the player's, a bot's or a rival's. Speeds are heights of the screen a second. */
export interface Bird {
  /** Distance flown. */
  d: number
  y: number
  vy: number
  alive: boolean
  /** Pipes passed. */
  score: number
  /** Radians. */
  rot: number
  /** Milliseconds on the page's clock; the wings start anew. */
  flapAt: number
}

export const newBird = (y = 0.45): Bird => ({ d: 0, y, vy: 0, alive: true, score: 0, rot: 0, flapAt: 0 })

export const scrollSpeed = (score: number) => BASE_SCROLL * (1 + Math.min(SPEED_CAP, SPEED_RAMP * score))

export function flap(bird: Bird, now: number) {
  if (!bird.alive) return
  bird.vy = FLAP_VY
  bird.flapAt = now
}

/** Up right after a flap, straight down in full fall. */
export function tilt(vy: number): number {
  const share = clamp((vy - FLAP_VY) / (TERMINAL_VY - FLAP_VY), 0, 1)
  return ((-25 + share * 115) * Math.PI) / 180
}

function fall(bird: Bird, dt: number) {
  bird.vy = Math.min(TERMINAL_VY, bird.vy + GRAVITY * dt)
  bird.y += bird.vy * dt
}

/** One step of a bird's flight, or of its fall once it is dead. Who hits something is still alive after it. */
export function fly(bird: Bird, dt: number, passed?: () => void) {
  if (!bird.alive) return fall(bird, dt)
  bird.d += scrollSpeed(bird.score) * dt
  fall(bird, dt)
  if (bird.y < CEILING) Object.assign(bird, { y: CEILING, vy: 0 })
  bird.rot = tilt(bird.vy)
  while (bird.d >= pipeX(bird.score)) {
    bird.score++
    passed?.()
  }
}

/** Whether the bird touches the ground or a pipe. */
export function collides(course: Course, { d, y }: Bird): boolean {
  if (y + BIRD_R >= 1 - GROUND_H) return true
  const pipe = Math.round((d - FIRST_PIPE_X) / PIPE_SPACING)
  if (pipe < 0 || Math.abs(d - pipeX(pipe)) > PIPE_W / 2 + BIRD_R) return false
  const [middle, half] = [gapFor(course, pipe), gapSize(pipe) / 2]
  return y - BIRD_R < middle - half || y + BIRD_R > middle + half
}

const MEDALS = [
  [100, 'PLATINUM'],
  [50, 'GOLD'],
  [25, 'SILVER'],
  [10, 'BRONZE'],
] as const
export type Medal = (typeof MEDALS)[number][1]

export const medalFor = (score: number): Medal | undefined => MEDALS.find(([least]) => score >= least)?.[1]
