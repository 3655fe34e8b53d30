import { clamp } from '../kit/numbers.ts'
import type { Glint, Half, Particle, Popup, Spark, Stain } from './marks.ts'
import { type Fruit, LIVES, type Powerup, RUSH_SECONDS } from './tables.ts'

export type Mode = 'classic' | 'rush'
export type EndReason = 'bomb' | 'miss' | 'time'
export type Sound =
  | 'slice'
  | 'splat'
  | 'golden'
  | 'combo'
  | 'miss'
  | 'boom'
  | 'count'
  | 'go'
  | 'win'
  | 'lose'
  | 'best'
  | 'powerup'
  | 'critical'

/** Whatever flies and can be cut: fruit, a bomb or a power-up. */
export interface Flyer {
  /** Neither bombs nor power-ups are of a kind of fruit. */
  type?: Fruit
  golden: boolean
  isBomb: boolean
  powerType?: Powerup
  /** Page pixels, a second. */
  x: number
  y: number
  vx: number
  vy: number
  r: number
  rot: number
  /** Radians a second. */
  vr: number
  /** Cut or gone. */
  dead: boolean
}
/** A flyer that is still to be thrown up. */
export interface Launch {
  /** Seconds from now. */
  after: number
  isBomb: boolean
  golden: boolean
  powerType?: Powerup
  random: () => number
}
/** Numbers from 0 up to 1 for a launch of a wave; without a launch, for the wave itself. */
export type Dice = (wave: number, launch?: number) => () => number

export interface TrailPoint {
  x: number
  y: number
  /** Milliseconds on the page's clock. */
  t: number
}

/** What happens in a run, for sounds, pulses, figures, the place around it and the opponent. */
export interface Happenings {
  heard: (sound: Sound, count?: number) => void
  scored: () => void
  sliced: (fruit: Flyer, perfect: boolean) => void
  combo: (count: number, juice: string) => void
  bombed: () => void
  missed: () => void
  /** Play has ended; what flies still falls for a moment. */
  ended: () => void
  /** That moment has passed. */
  over: () => void
}

export interface Run {
  /** Of the window, in page pixels. */
  width: number
  height: number
  phase: 'lobby' | 'countdown' | 'playing' | 'ending' | 'over'
  mode: Mode
  score: number
  lives: number
  timeLeft: number
  /** Seconds of play: the longer, the harder. */
  elapsed: number
  /** Seconds to the next wave, and how many there were. */
  spawnTimer: number
  waves: number
  /** Cuts that follow each other closely, and until when the next one belongs to them. */
  comboCount: number
  comboTimer: number
  comboX: number
  comboY: number
  comboJuice: string
  comboMult: number
  comboMultTimer: number
  powerFreeze: number
  powerFrenzy: number
  powerX2: number
  /** Pixels. */
  shake: number
  flash: number
  endTimer: number
  endReason?: EndReason

  launches: Launch[]
  fruits: Flyer[]
  halves: Half[]
  particles: Particle[]
  stains: Stain[]
  popups: Popup[]
  sparks: Spark[]
  glints: Glint[]
  /** The blade. */
  trail: TrailPoint[]

  dice: Dice
  /** For what only looks different each time. */
  random: () => number
  readonly happens: Partial<Happenings>
}

/** Everything that a new run begins with. Stains fade by themselves. */
const fresh = () => ({
  score: 0,
  lives: LIVES,
  timeLeft: RUSH_SECONDS,
  elapsed: 0,
  spawnTimer: 0.7,
  waves: 0,
  comboCount: 0,
  comboTimer: 0,
  comboMult: 1,
  comboMultTimer: 0,
  powerFreeze: 0,
  powerFrenzy: 0,
  powerX2: 0,
  shake: 0,
  flash: 0,
  endTimer: 0,
  endReason: undefined,
  launches: [],
  fruits: [],
  halves: [],
  particles: [],
  popups: [],
  sparks: [],
  glints: [],
})

export const makeRun = (happens: Partial<Happenings> = {}, random = Math.random): Run => ({
  width: 390,
  height: 844,
  phase: 'lobby',
  mode: 'classic',
  comboX: 0,
  comboY: 0,
  comboJuice: '#ffffff',
  stains: [],
  trail: [],
  dice: () => random,
  random,
  happens,
  ...fresh(),
})

export function resetRun(run: Run, mode: Mode) {
  Object.assign(run, fresh(), { mode, phase: 'countdown' })
}

export const difficulty = ({ elapsed }: Pick<Run, 'elapsed'>) => Math.min(1, elapsed / 75)

export const windowFactor = ({ width, height }: Pick<Run, 'width' | 'height'>) =>
  clamp(Math.min(width, height) / 480, 0.8, 1.25)
/** How large things are: later ones are smaller. */
export const fruitScale = (run: Run) => windowFactor(run) * (1 - 0.35 * difficulty(run))

/** Pixels a second, each second. */
export const gravity = (run: Run) => run.height * (1.15 + 0.65 * difficulty(run))

export function setScore(run: Run, value: number) {
  run.score = Math.max(0, value)
  run.happens.scored?.()
}

export function endGame(run: Run, reason: EndReason) {
  if (run.phase !== 'playing') return
  Object.assign(run, { phase: 'ending', endReason: reason, endTimer: reason === 'bomb' ? 0.9 : 0.5 })
  run.launches = []
  run.happens.ended?.()
}

/** Time that has passed without being drawn. */
export function passClock(run: Run, seconds: number) {
  if (run.phase !== 'playing' || seconds <= 0) return
  run.elapsed += seconds
  if (run.mode === 'rush') run.timeLeft = Math.max(0, run.timeLeft - seconds)
}

/** Nothing moves and nothing is going to. */
export const isStill = ({ phase, fruits, halves, particles, stains, popups, sparks }: Run) =>
  (phase === 'lobby' || phase === 'over') &&
  [fruits, halves, particles, stains, popups, sparks].every(marks => !marks.length)

/** The window has another size, a turned phone for instance: whatever flies keeps its place and its height to go. */
export function resizeRun(run: Run, width: number, height: number) {
  // A frame that isn't shown yet has no size.
  if (!width || !height) return
  const [wide, high] = [width / run.width, height / run.height]
  const before = windowFactor(run)
  Object.assign(run, { width, height })
  const size = windowFactor(run) / before
  const { fruits, halves, particles, sparks, stains, popups } = run
  for (const thing of [fruits, halves, particles, sparks, stains, popups].flat()) {
    thing.x *= wide
    thing.y *= high
  }
  for (const thing of [fruits, halves].flat()) {
    thing.vx *= wide
    thing.vy *= high
    thing.r *= size
  }
  run.trail = []
}
