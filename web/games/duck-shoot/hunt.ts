import type { GamePlayer } from '#core/globals/games.ts'
import type { Duck, Formation } from './flock.ts'
import type { Cloud, Feather, GhostShot, Leaf, Popup, Ring, Sparkle } from './marks.ts'
import type { Powerup } from './powerups.ts'
import { WIND_INTERVAL } from './tables.ts'

export type Sound =
  | 'shot'
  | 'hit'
  | 'golden'
  | 'combo'
  | 'penalty'
  | 'fall'
  | 'squawk'
  | 'goldenHour'
  | 'formation'
  | 'hawkScreech'
  | 'hawkDown'
  | 'hawkHit'
  | 'powerup'
  | 'scatter'
  | 'windGust'

/** What happens in a hunt, for sounds, pulses, figures and the opponent. */
export interface Happenings {
  heard: (sound: Sound) => void
  /** A shot that counted: where, and whether it hit anything. `scored` ones may have changed the score. */
  shot: (x: number, y: number, hit: boolean, scored: boolean) => void
  downed: (duck: Duck) => void
  /** A whole V is down. */
  downedAll: (formation: Formation) => void
  /** A downed bird has reached the reeds. */
  landed: (x: number) => void
  /** The golden hour begins or ends. */
  golden: (on: boolean) => void
  /** Once a second of play. */
  second: () => void
  over: () => void
}

export type Hunter = Pick<GamePlayer, 'name' | 'color' | 'kind' | 'score' | 'state'>

export interface Hunt {
  /** Of the sky, in pixels. */
  width: number
  height: number
  /** Down to here the sky is covered by figures: birds keep below. */
  top: number
  random: () => number

  /** Seconds since the page began. */
  worldT: number
  running: boolean
  timeLeft: number
  matchDuration: number

  /** The player comes first. */
  players: Hunter[]
  /** Hits in a row. */
  streak: number
  /** Milliseconds. */
  lastShotAt: number
  spawnIn: number
  botAccum: number
  lastFormationAt: number
  goldenHourT: number
  goldenHourDone: boolean
  hawkSpawned: boolean
  scatterShots: number
  slowmoT: number
  frenzyT: number
  shakeT: number
  windT: number
  windDir: 1 | -1
  windNextAt: number

  ducks: Duck[]
  feathers: Feather[]
  rings: Ring[]
  popups: Popup[]
  sparkles: Sparkle[]
  ghostShots: GhostShot[]
  powerups: Powerup[]
  leaves: Leaf[]
  clouds: Cloud[]

  readonly happens: Partial<Happenings>
}

/** From `low` up to, but not including, `high`. */
export const between = ({ random }: Pick<Hunt, 'random'>, low: number, high: number) =>
  low + (high - low) * random()
export const side = ({ random }: Pick<Hunt, 'random'>): 1 | -1 => (random() < 0.5 ? 1 : -1)

/** Everything that a new hunt begins without. */
const fresh = () => ({
  ducks: [],
  feathers: [],
  rings: [],
  popups: [],
  sparkles: [],
  ghostShots: [],
  powerups: [],
  leaves: [],
  running: false,
  streak: 0,
  spawnIn: 0.3,
  botAccum: 0,
  lastFormationAt: Number.NEGATIVE_INFINITY,
  goldenHourT: 0,
  goldenHourDone: false,
  hawkSpawned: false,
  scatterShots: 0,
  slowmoT: 0,
  frenzyT: 0,
  shakeT: 0,
  windT: 0,
})

export const makeHunt = (happens: Partial<Happenings> = {}, random = Math.random): Hunt => ({
  width: 390,
  height: 844,
  top: 0,
  random,
  worldT: 0,
  timeLeft: 0,
  matchDuration: 90,
  players: [],
  lastShotAt: Number.NEGATIVE_INFINITY,
  windDir: 1,
  windNextAt: 0,
  clouds: [],
  happens,
  ...fresh(),
})

/** An empty sky with the whole time before it. Play begins with `beginHunt`. */
export function resetHunt(hunt: Hunt, players: Hunter[], seconds: number) {
  Object.assign(hunt, fresh(), { players, matchDuration: seconds, timeLeft: seconds })
  hunt.windNextAt = hunt.worldT + between(hunt, ...WIND_INTERVAL)
}

/** Whatever has flown in during the countdown can be shot from now on. */
export function beginHunt(hunt: Hunt) {
  for (const duck of hunt.ducks) duck.ambient = false
  hunt.running = true
}

export function endHunt(hunt: Hunt) {
  if (!hunt.running) return
  Object.assign(hunt, { running: false, timeLeft: 0, goldenHourT: 0 })
  hunt.happens.over?.()
}

/** Of the match: 0 at its start, 1 at its end. */
export const progress = ({ timeLeft, matchDuration }: Hunt) => 1 - Math.max(0, timeLeft) / matchDuration

/** Of the time of day: without a match it is noon. */
export const daylight = (hunt: Hunt) => (hunt.running ? progress(hunt) : 0)

export const multiplier = ({ streak }: Pick<Hunt, 'streak'>) =>
  streak >= 9 ? 4 : streak >= 6 ? 3 : streak >= 3 ? 2 : 1

/** The window has another size, a turned phone for instance: whatever flies keeps its place in the picture. */
export function resizeHunt(hunt: Hunt, width: number, height: number) {
  const [wide, high] = [width / hunt.width, height / hunt.height]
  const { ducks, feathers, rings, popups, sparkles, powerups, leaves, clouds } = hunt
  for (const thing of [ducks, feathers, rings, popups, sparkles, powerups, leaves, clouds].flat()) {
    thing.x *= wide
    thing.y *= high
  }
  for (const duck of ducks) duck.baseY *= high
  Object.assign(hunt, { width, height })
}
