import type { ZerevizLocation } from '#core/globals/games.ts'
import { pick, type Random, shuffleArr } from './chance.ts'

export const MOST_PLAYERS = 8
const FEWEST_PLAYERS = 3

export interface Player {
  id: string
  name: string
}

/** The number of somebody's seat, as it stands on lists: 01 to 08. */
export const seat = (n: number) => String(n + 1).padStart(2, '0')

export interface VoteResult {
  spyCaught?: boolean
  /** Votes received, by player. */
  tally: Record<string, number>
  maxVotes: number
  mostVoted?: string
  tied?: boolean
  spyRevealedEarly?: boolean
  /** Unknown until the spy has named a place, or passed. */
  spyGuessedCorrect?: boolean
}

/** What one deal holds, beside the squad and its settings. */
const newDeal = () => ({
  /** The secret place, by its id. */
  ppLocation: '',
  spyId: '',
  /** Who the others are there, by the place in the list of roles. */
  roles: {} as Record<string, number>,
  /** Seats: who gets a card, who asks, who votes. */
  distIdx: 0,
  cardRevealed: false,
  firstAskerIdx: 0,
  currentTurnIdx: 0,
  voteIdx: 0,
  voteSelection: '',
  /** Who accuses whom. */
  votes: {} as Record<string, string>,
  spyGuess: '',
  spyRevealedEarly: false,
  pendingVoteResult: undefined as VoteResult | undefined,
})

export const newGroup = () => ({
  ...newDeal(),
  players: ['p1', 'p2', 'p3', 'p4'].map((id): Player => ({ id, name: '' })),
  roundMinutes: 6,
  cardTimeSec: 7,
})
export type Group = ReturnType<typeof newGroup>

export const clearDeal = (group: Group) => void Object.assign(group, newDeal())

/** Hands out a place, a spy and everybody else's roles; nothing when too few have a name. */
export function deal(
  group: Group,
  locations: readonly ZerevizLocation[],
  random: Random = Math.random,
): boolean {
  const squad = group.players.filter(({ name }) => name)
  if (squad.length < FEWEST_PLAYERS) return false
  clearDeal(group)
  group.players = squad
  const { id, roles } = pick(locations, random)
  group.ppLocation = id
  group.spyId = pick(squad, random).id
  const left = shuffleArr([...roles.keys()], random)
  const civilians = squad.filter(player => player.id !== group.spyId)
  group.roles = Object.fromEntries(civilians.map((player, n) => [player.id, left[n]!]))
  group.firstAskerIdx = group.currentTurnIdx = Math.floor(random() * squad.length)
  return true
}

/** Counts the votes. The spy is caught when they alone have the most. */
export function processVotes({ players, votes, spyId }: Group): VoteResult {
  const tally = Object.fromEntries(players.map(({ id }) => [id, 0]))
  for (const accused of Object.values(votes)) tally[accused]!++
  const maxVotes = Math.max(...Object.values(tally))
  const leaders = players.filter(({ id }) => tally[id] === maxVotes)
  const mostVoted = leaders[0]!.id
  const tied = leaders.length > 1
  return { spyCaught: !tied && mostVoted === spyId, tally, maxVotes, mostVoted, tied }
}

/** The caught spy, or one who has come forward, names a place; nothing for one who passes. */
export function settleGuess(group: Group, locId?: string) {
  const spyGuessedCorrect = locId === group.ppLocation
  group.pendingVoteResult = group.spyRevealedEarly
    ? { spyRevealedEarly: true, spyGuessedCorrect, tally: {}, maxVotes: 0 }
    : { ...group.pendingVoteResult!, spyGuessedCorrect }
}
