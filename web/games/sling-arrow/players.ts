import type { Point } from '../kit/effects.ts'
import type { Level } from './levels.ts'
import type { Target } from './targets.ts'

export type Kind = 'human' | 'bot'
export type Slot = Kind | 'empty'

/** By slot: gold, coral, cyan, slate. */
export const PCOLS = ['#ffc933', '#fb7185', '#22d3ee', '#94a3b8'] as const
export const PNAMES = ['P1', 'P2', 'P3', 'P4'] as const

export interface Drag {
  active: boolean
  /** Where the player points: the shot flies towards it. */
  pullPos: Point | null
  /** The pull is long enough to be a shot. */
  locked: boolean
}
export interface BotState {
  /** Steps until the next move. */
  timer: number
  phase: 'wait' | 'pull'
  target: Target | null
}
export interface Player {
  /** 0 to 3; name and colour follow from it. */
  slot: number
  name: string
  color: string
  isBot: boolean
  /** The opponent of a duel, who plays on another phone. */
  isRemote: boolean
  /** Both are those of the level. */
  score: number
  hits: number
  ammoLeft: number
  slingX: number
  slingY: number
  drag: Drag
  bot: BotState | null
}

/** A player as a level begins. */
export const makePlayer = (kind: Kind, slot: number, { ammo }: Level, random = Math.random): Player => ({
  slot,
  name: PNAMES[slot]!,
  color: PCOLS[slot]!,
  isBot: kind === 'bot',
  isRemote: false,
  score: 0,
  hits: 0,
  ammoLeft: ammo,
  slingX: 0,
  slingY: 0,
  drag: { active: false, pullPos: null, locked: false },
  bot: kind === 'bot' ? { timer: 50 + 30 * slot + 20 * random(), phase: 'wait', target: null } : null,
})

export const makeOpponent = (level: Level): Player => ({
  ...makePlayer('bot', 1, level),
  isRemote: true,
  name: 'OPPONENT',
})

/** The same players for the next level, with everything that counts set back. */
export const renewPlayers = (players: Player[], level: Level, random?: () => number) =>
  players.map(({ isRemote, isBot, slot }) =>
    isRemote ? makeOpponent(level) : makePlayer(isBot ? 'bot' : 'human', slot, level, random),
  )

/** A player whose sling belongs to this screen's fingers. */
export const isHuman = ({ isBot }: Player) => !isBot

export const endDrag = ({ drag }: Player) =>
  Object.assign(drag, { active: false, pullPos: null, locked: false })
