import { type Ghost, makeGhosts } from './ghosts.ts'
import { buildGrid, countFood, type Grid, GUEST_SPAWN, PLAYER_SPAWN, type Spot } from './maze.ts'
import type { Direction } from './move.ts'
import { makePlayer, type Player } from './player.ts'
import type { Treat } from './treats.ts'

export type Mode = 'lobby' | 'ready' | 'play' | 'dying' | 'levelclear' | 'over'

/** What happens in a run, for sounds, pulses, pictures and the opponent. */
export interface Happenings {
  /** Two seconds until play; `fresh` with a new run or level, not after a lost life. */
  ready: (fresh: boolean) => void
  started: () => void
  ate: (player: Player, tile: Spot, isPower: boolean) => void
  frightOver: () => void
  treatShown: () => void
  treatEaten: (player: Player, treat: Treat) => void
  /** `chain` counts from 0, up to 3. */
  ghostEaten: (player: Player, ghost: Ghost, chain: number, points: number) => void
  extraLife: (player: Player) => void
  /** A life is lost. Alone, everything stands still now. */
  hit: (player: Player) => void
  cleared: () => void
  /** The card between two levels. */
  nextLevel: (level: number) => void
  over: () => void
}

export interface Game {
  mode: Mode
  /** Seconds in the present mode, as far as it ends by itself. */
  modeTimer: number
  /** Seconds since the page was opened; swings and ripples follow it. */
  simTime: number
  /** From 1; a match stays there. */
  level: number
  grid: Grid
  /** Of this level; a lost life changes nothing in them. */
  pelletsTotal: number
  pelletsLeft: number
  pelletsEaten: number
  players: Player[]
  /** Whose figures, sounds and pulses are this page's. */
  localIdx: number
  ghosts: Ghost[]
  phase: { idx: number; t: number }
  /** Seconds for which ghosts can still be eaten. */
  fright: number
  /** Which treat this level offers. */
  treatIdx: number
  treat: { kind: Treat; t: number } | null
  extraLifeGiven: boolean
  /** Two players share the maze; each has this name above them, the own player of this page none. */
  duel: { names: [string, string] } | null
  readonly happens: Partial<Happenings>
  readonly random: () => number
}

const freshMaze = () => {
  const grid = buildGrid()
  const pellets = countFood(grid)
  return { grid, pelletsTotal: pellets, pelletsLeft: pellets, pelletsEaten: 0 }
}
const freshHunt = () => ({ ghosts: makeGhosts(), phase: { idx: 0, t: 0 }, fright: 0, treat: null })

export const makeGame = (happens: Partial<Happenings> = {}, random = Math.random): Game => ({
  mode: 'lobby',
  modeTimer: 0,
  simTime: 0,
  level: 1,
  ...freshMaze(),
  players: [makePlayer(PLAYER_SPAWN)],
  localIdx: 0,
  ...freshHunt(),
  treatIdx: 0,
  extraLifeGiven: false,
  duel: null,
  happens,
  random,
})

export const localPlayer = (game: Game): Player => game.players[game.localIdx] ?? game.players[0]!

/** Full of pellets again. */
export const refill = (game: Game) => Object.assign(game, freshMaze())

export function queueDir(game: Game, direction: Direction) {
  localPlayer(game).queuedDir = direction
}

export function enter(game: Game, mode: Mode) {
  game.mode = mode
  game.modeTimer = 0
}

/** Everybody at their places. Without `carried`, scores and lives begin anew. */
export function startReady(game: Game, fresh: boolean, carried?: Player) {
  const { duel } = game
  game.players = duel
    ? [makePlayer(PLAYER_SPAWN, 0, duel.names[0]), makePlayer(GUEST_SPAWN, 1, duel.names[1])]
    : [makePlayer(PLAYER_SPAWN)]
  if (carried) Object.assign(game.players[0]!, { score: carried.score, lives: carried.lives })
  Object.assign(game, freshHunt())
  enter(game, 'ready')
  game.happens.ready?.(fresh)
}

export function resetRun(game: Game) {
  Object.assign(game, { level: 1, treatIdx: 0, extraLifeGiven: false })
  refill(game)
  startReady(game, true)
}
