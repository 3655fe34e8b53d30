import type { WhodunitCase, WhodunitClue } from '#core/globals/whodunit.ts'

/** Detective A is player 1, Detective B player 2. */
export type Player = 1 | 2
export type Votes = Record<Player, string | null>

export interface WhodunitState {
  /** Whose private turn it is. */
  currentPlayer: Player
  /** The suspects that each detective has pinned, by clue. */
  pins: Record<Player, Map<string, Set<string>>>
  /** Seconds of the board's countdown. */
  timeLeft: number
  accusation: Votes
  /** Highlighted, but not yet confirmed. */
  accuseSelected: string | null
  accuseVoter: Player
  /** The suspect that both accused, null when the time ran out, absent until there is a verdict. */
  lastVerdict?: string | null
}

export const BOARD_SECONDS = 20 * 60
const WARNING_SECONDS = 300
const URGENT_SECONDS = 120

export const newState = (): WhodunitState => ({
  currentPlayer: 1,
  pins: { 1: new Map(), 2: new Map() },
  timeLeft: BOARD_SECONDS,
  accusation: { 1: null, 2: null },
  accuseSelected: null,
  accuseVoter: 1,
})

export const cluesOf = ({ cluesA, cluesB }: WhodunitCase, player: Player): WhodunitClue[] =>
  player === 1 ? cluesA : cluesB

/** Tells whether the suspect is pinned now. */
export function togglePin({ currentPlayer, pins }: WhodunitState, clue: string, suspect: string): boolean {
  const mine = pins[currentPlayer]
  const pinned = mine.get(clue) ?? new Set()
  mine.set(clue, pinned)
  if (pinned.delete(suspect)) return false
  pinned.add(suspect)
  return true
}

export const isPinned = ({ currentPlayer, pins }: WhodunitState, clue: string, suspect: string) =>
  !!pins[currentPlayer].get(clue)?.has(suspect)

/** On how many clues of a detective's the suspect is pinned. */
export const countPins = ({ pins }: WhodunitState, player: Player, suspect: string) =>
  [...pins[player].values()].filter(pinned => pinned.has(suspect)).length

export const totalPins = ({ pins }: WhodunitState, player: Player) =>
  [...pins[player].values()].reduce((sum, pinned) => sum + pinned.size, 0)

/** Forgets the votes: every accusation begins with Detective A. */
export function clearVotes(state: WhodunitState) {
  state.accusation = { 1: null, 2: null }
  state.accuseSelected = null
  state.accuseVoter = 1
}

/** Turns the selection into the voter's vote; gives both votes once they are there. */
export function vote(state: WhodunitState): Votes | undefined {
  state.accusation[state.accuseVoter] = state.accuseSelected
  state.accuseSelected = null
  if (state.accuseVoter === 2) return state.accusation
  state.accuseVoter = 2
}

export type Outcome = 'timeUp' | 'solved' | 'escaped'
export const outcomeOf = ({ killer }: Pick<WhodunitCase, 'killer'>, accused: string | null): Outcome =>
  accused === null ? 'timeUp' : accused === killer ? 'solved' : 'escaped'

/** What a second of the countdown brings besides a new time. */
export function secondPassed(state: WhodunitState): 'timeUp' | 'sting' | 'heartbeat' | undefined {
  const left = --state.timeLeft
  if (left <= 0) return 'timeUp'
  if (left === URGENT_SECONDS) return 'sting'
  if (left < URGENT_SECONDS && left % 2 === 0) return 'heartbeat'
}

export const timerLook = (left: number) =>
  left <= URGENT_SECONDS ? 'urgent' : left <= WARNING_SECONDS ? 'warning' : ''

export const clock = (seconds: number) =>
  [Math.floor(seconds / 60), seconds % 60].map(part => String(part).padStart(2, '0')).join(':')
