import type { ZerevizLocation } from '#core/globals/games.ts'
import { pick, type Random, shuffleArr } from './chance.ts'
import { questionIds } from './words/ids.ts'

export const DUEL_ROUNDS = 3
/** Rounds that win a match. */
export const DUEL_WINS = 2
/** Questions in a round, and cards in the seeker's tray. */
export const DUEL_BUDGET = 5
/** Places in a round. */
export const GRID_SIZE = 12

export type Role = 'insider' | 'seeker'
export const answers = ['yes', 'sortof', 'no'] as const
export type Answer = (typeof answers)[number]

/** How a round ended, as the insider's page tells it. */
export interface Reveal {
  round: number
  locId: string
  insiderRole: string
  correct: boolean
  scoreInsider: number
  scoreSeeker: number
}

/** A round that hasn't begun: without a deck. Places and questions are named by their ids. */
const newRound = () => ({
  deck: [] as string[],
  secretLocId: '',
  /** Who the insider is there, by the place in the list of roles. */
  secretRole: 0,
  /** Questions that are left: to be asked by the seeker, to be answered by the insider. */
  budget: DUEL_BUDGET,
  /** What was asked and answered, the oldest first. */
  qaLog: [] as { cardId: string; answer: Answer }[],
  /** Of the seeker. */
  tray: [] as string[],
  asked: [] as string[],
  seekerGuessingMode: false,
  seekerGuessLocId: '',
  hasGuessed: false,
  /** Of the insider: questions that wait for an answer, the oldest first. */
  waiting: [] as string[],
  reveal: undefined as Reveal | undefined,
})

export const newDuel = () => ({
  ...newRound(),
  /** 0 before the first. */
  duelRound: 0,
  scoreMe: 0,
  scoreOpp: 0,
  matchEnded: false,
  myRole: 'seeker' as Role,
  /** Who drew the higher number hides first. Until that is known, one counts as the lower. */
  higherIsMe: false,
})
export type Duel = ReturnType<typeof newDuel>

/** The roles change with every round. */
export const getMyRoleForRound = ({ higherIsMe }: Pick<Duel, 'higherIsMe'>, round: number): Role =>
  (round % 2 === 1) === higherIsMe ? 'insider' : 'seeker'

export const isDecided = ({ scoreMe, scoreOpp }: Duel) => Math.max(scoreMe, scoreOpp) >= DUEL_WINS

/** Goes on to a round, which begins with its deck. */
export function layRound(duel: Duel, round: number, myRole = getMyRoleForRound(duel, round)) {
  Object.assign(duel, newRound(), { duelRound: round, myRole })
}

/** The insider, or the bot in their place, hides in one of twelve places. */
export function hide(duel: Duel, locations: readonly ZerevizLocation[], random: Random = Math.random) {
  const deck = shuffleArr([...locations], random).slice(0, GRID_SIZE)
  const secret = pick(deck, random)
  duel.deck = deck.map(({ id }) => id)
  duel.secretLocId = secret.id
  duel.secretRole = secret.roles.indexOf(pick(secret.roles, random))
}

/** Goes on to the next round, and hides when it is this side's turn; false after the last one. */
export function nextRound(
  duel: Duel,
  locations: readonly ZerevizLocation[],
  random: Random = Math.random,
): boolean {
  if (duel.duelRound >= DUEL_ROUNDS) return false
  layRound(duel, duel.duelRound + 1)
  if (duel.myRole === 'insider') hide(duel, locations, random)
  return true
}

/** Five cards of the twelve. */
export const drawTray = (random: Random = Math.random): string[] =>
  shuffleArr([...questionIds], random).slice(0, DUEL_BUDGET)

// The seeker

export function ask(duel: Duel, cardId: string): boolean {
  const { budget, tray, asked, hasGuessed } = duel
  if (!budget || hasGuessed || !tray.includes(cardId) || asked.includes(cardId)) return false
  asked.push(cardId)
  duel.budget--
  return true
}

/** Questions whose answer hasn't come. */
export const unansweredCards = ({ asked, qaLog }: Duel) =>
  asked.filter(id => !qaLog.some(({ cardId }) => cardId === id))

export function hearAnswer(duel: Duel, cardId: string, answer: Answer): boolean {
  if (!unansweredCards(duel).includes(cardId)) return false
  duel.qaLog.push({ cardId, answer })
  return true
}

/** All that could be asked has been answered. */
export const hasToGuess = (duel: Duel) => !duel.budget && !unansweredCards(duel).length

/** A place is named once. */
export function guess(duel: Duel): boolean {
  if (!duel.seekerGuessLocId || duel.hasGuessed) return false
  duel.hasGuessed = true
  return true
}

// The insider

/** A question waits behind those that came before it: none that was paid for is lost. */
export function hearQuestion(duel: Duel, cardId: string): boolean {
  if (duel.waiting.length >= duel.budget || duel.waiting.includes(cardId)) return false
  duel.waiting.push(cardId)
  return true
}

/** Answers the oldest question and returns its id. */
export function answer(duel: Duel, value: Answer): string | undefined {
  const cardId = duel.waiting.shift()
  if (!cardId) return
  duel.budget--
  duel.qaLog.push({ cardId, answer: value })
  return cardId
}

// The end of a round

/** Scores the place that the seeker has named. */
export function judge(duel: Duel, correct: boolean, insiderRole: string): Reveal {
  const isWon = (duel.myRole === 'seeker') === correct
  duel[isWon ? 'scoreMe' : 'scoreOpp']++
  const { duelRound: round, secretLocId: locId, scoreMe, scoreOpp } = duel
  const [scoreInsider, scoreSeeker] = duel.myRole === 'insider' ? [scoreMe, scoreOpp] : [scoreOpp, scoreMe]
  duel.reveal = { round, locId, insiderRole, correct, scoreInsider, scoreSeeker }
  return duel.reveal
}

/** The seeker learns of it. */
export function hearReveal(duel: Duel, reveal: Reveal) {
  duel.reveal = reveal
  duel.scoreMe = reveal.scoreSeeker
  duel.scoreOpp = reveal.scoreInsider
}

export const hasWonRound = ({ myRole, reveal }: Duel) => (myRole === 'seeker') === reveal?.correct
