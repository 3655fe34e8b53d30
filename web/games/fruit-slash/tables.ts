/** Radii are pixels of a middle-sized window. */
export interface Fruit {
  id: string
  /**
   * The shorter side of such a window is 480 pixels, where windowFactor is 1.
   */
  r: number
  score: number
  /** Of a hundred plain fruit, so many are of this kind. */
  weight: number
  skin: string
  skinDeep: string
  flesh: string
  fleshDeep: string
  /**
   * Also the key under which drops and blots are kept, so kinds with the same colour share them.
   */
  juice: string
}

const fruit = (
  id: string,
  [r, score, weight]: [number, number, number],
  [skin, skinDeep, flesh, fleshDeep, juice]: [string, string, string, string, string],
): Fruit => ({ id, r, score, weight, skin, skinDeep, flesh, fleshDeep, juice })

/**
 * The weights add up to 100 and should go on doing so when a kind is added. The order counts as
 * well: the pictures of the rules pick their fruit by position.
 */
export const FRUIT_TYPES = [
  fruit('watermelon', [36, 1, 14], ['#16a34a', '#14532d', '#fb4d6d', '#e11d48', '#fb7185']),
  fruit('orange', [27, 1, 20], ['#fb923c', '#c2570c', '#fdba74', '#f97316', '#fdba74']),
  fruit('apple', [25, 1, 20], ['#ef4444', '#991b1b', '#fef3c7', '#fde68a', '#fca5a5']),
  fruit('lemon', [23, 1, 16], ['#facc15', '#a16207', '#fef08a', '#fde047', '#fde047']),
  fruit('kiwi', [22, 1, 16], ['#854d0e', '#57340a', '#a3e635', '#65a30d', '#a3e635']),
  fruit('plum', [22, 1, 14], ['#7c3aed', '#4c1d95', '#fbbf24', '#d97706', '#c4b5fd']),
]
/**
 * Kept out of FRUIT_TYPES and with a weight of 0, so it has no share among the plain kinds.
 */
export const GOLDEN = fruit('golden', [24, 5, 0], ['#fbbf24', '#b45309', '#fef3c7', '#fde68a', '#fde047'])
export const BOMB_R = 24
export const POWERUP_R = 26

/** Which of the run's clocks a power-up winds up. */
export type PowerClock = 'powerFreeze' | 'powerFrenzy' | 'powerX2'
export interface Powerup {
  id: 'freeze' | 'frenzy' | 'x2'
  /**
   * Names a numeric field of Run, which holds the seconds left.
   */
  clock: PowerClock
  /** Seconds. */
  lasts: number
  text: string
  color: string
  colorDeep: string
  glow: string
}
export const POWERUP_TYPES: readonly Powerup[] = [
  {
    id: 'freeze',
    clock: 'powerFreeze',
    lasts: 5,
    text: 'FREEZE!',
    color: '#38bdf8',
    colorDeep: '#0369a1',
    glow: '#7dd3fc',
  },
  {
    id: 'frenzy',
    clock: 'powerFrenzy',
    lasts: 4,
    text: 'FRENZY!',
    color: '#f97316',
    colorDeep: '#c2410c',
    glow: '#fdba74',
  },
  {
    id: 'x2',
    clock: 'powerX2',
    lasts: 6,
    text: '×2 SCORE!',
    color: '#a855f7',
    colorDeep: '#6b21a8',
    glow: '#c084fc',
  },
]

/**
 * The sun has six segments, so each stands for 10 seconds.
 */
export const RUSH_SECONDS = 60
/**
 * Each life is two of the sun's six segments.
 */
export const LIVES = 3
