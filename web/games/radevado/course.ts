import { clamp } from '../kit/numbers.ts'
import { makeRng } from '../kit/random.ts'

// Both axes are measured in heights of the screen: `d` runs from the start to the right, `y` from the top down.

/** Between the middles of neighbouring pipes. */
export const PIPE_SPACING = 0.4
export const PIPE_W = 0.085
export const FIRST_PIPE_X = 1.4
export const GROUND_H = 0.085
const PIPES = 1000
export const GAP_START = 0.24
const GAP_SHRINK = 0.001
const GAP_MIN = 0.22
export const GAP_C_MIN = 0.22
const GAP_C_MAX = 0.78
const GAP_STEP_MAX = 0.16

/** The heights of all openings' middles. */
export type Course = readonly number[]

/** Equal seeds give equal courses on every phone: one draw for each pipe. */
export function layCourse(seed: string): Course {
  const random = makeRng(seed)
  let last = 0.5
  return Array.from({ length: PIPES }, () => {
    const middle = GAP_C_MIN + random() * (GAP_C_MAX - GAP_C_MIN)
    last = clamp(middle, last - GAP_STEP_MAX, last + GAP_STEP_MAX)
    return last
  })
}

export const gapFor = (course: Course, pipe: number) => course[clamp(pipe, 0, PIPES - 1)]!
export const gapSize = (pipe: number) => Math.max(GAP_MIN, GAP_START - GAP_SHRINK * pipe)
export const pipeX = (pipe: number) => FIRST_PIPE_X + pipe * PIPE_SPACING
