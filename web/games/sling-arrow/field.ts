import type { Arrow } from './arrows.ts'
import { lcfg } from './levels.ts'
import type { Player } from './players.ts'
import { repositionSlings } from './sling.ts'
import type { FloatingText, Particle } from './sparks.ts'
import { spawnTargets, type Target } from './targets.ts'
import type { ThemeKey } from './themes.ts'

/** What page, sound and relay do when something happens in the rules. */
export interface Happens {
  /** The first player points somewhere else. */
  aimed: (x: number, y: number) => void
  /** The first player's pull became long enough for a shot: its share of the longest. */
  locked: (share: number) => void
  /** `angle` and `speed` as the arrow leaves. */
  fired: (player: number, pull: number, angle: number, speed: number) => void
  hit: (hit: { player: number; points: number; streak: number }) => void
  /** The level is over: its goal was reached, or time or arrows ran out. */
  ended: (outcome: Outcome) => void
}
export type Outcome = 'won' | 'late' | 'spent'

/** All that the rules know; lengths are the page's pixels, times are steps unless a name says otherwise. */
export interface Field {
  width: number
  height: number
  /** Above it lie figures and buttons: nothing flies there. */
  top: number
  gameState: 'menu' | 'playing' | 'roundend'
  theme: ThemeKey
  level: number
  players: Player[]
  targets: Target[]
  projectiles: Arrow[]
  /** The opponent's, for the eye only. */
  ghostArrows: Arrow[]
  particles: Particle[]
  floats: FloatingText[]
  /** Targets that all players hit in this level. */
  consHits: number
  endPending: boolean
  /** The clock of the place, which runs in the menu, too. */
  bgT: number
  /** Seconds. */
  levelTimer: number
  levelScoreTarget: number
  /** How many targets are there at a time. */
  targetCount: number
  random: () => number
  happens: Happens
}

export const makeField = (happens: Happens, random = Math.random): Field => ({
  width: 0,
  height: 0,
  top: 0,
  gameState: 'menu',
  theme: 'birds',
  level: 1,
  players: [],
  targets: [],
  projectiles: [],
  ghostArrows: [],
  particles: [],
  floats: [],
  consHits: 0,
  endPending: false,
  bgT: 0,
  levelTimer: 0,
  levelScoreTarget: 0,
  targetCount: 0,
  random,
  happens,
})

export function startGame(field: Field, players: Player[], level: number) {
  const { time, scoreTarget } = lcfg(level)
  Object.assign(field, {
    level,
    players,
    gameState: 'playing',
    consHits: 0,
    endPending: false,
    projectiles: [],
    particles: [],
    floats: [],
    targetCount: Math.min(players.length, 2),
    levelTimer: time,
    levelScoreTarget: scoreTarget,
  })
  repositionSlings(players, field.width, field.height)
  spawnTargets(field)
}

/** Points of all players together. */
export const teamScore = ({ players }: Field) => players.reduce((sum, { score }) => sum + score, 0)
