import { num, wholeNum } from '../kit/numbers.ts'
import type { Random } from './chance.ts'
import {
  type Answer,
  answers,
  DUEL_BUDGET,
  DUEL_ROUNDS,
  drawTray,
  GRID_SIZE,
  getMyRoleForRound,
  hearAnswer,
  hearQuestion,
  hearReveal,
  judge,
  layRound,
  newDuel,
  type Reveal,
  unansweredCards,
} from './duel.ts'
import { emojis, questionIds } from './words/ids.ts'

const HIGHEST_NONCE = 1_000_000_000
const HIGHEST_SCORE = 99
const ROLE_LENGTH = 40

/** A duel against another phone. */
export const newMatch = () => ({
  ...newDuel(),
  /** Both draw a number, and the higher one hides first; 0 means none. */
  myNonce: 0,
  peerNonce: 0,
  /** The number that both had drawn. */
  tiedNonce: 0,
  electionDone: false,
  /** The last reveal that this page told the other. */
  told: undefined as Reveal | undefined,
})
export type Match = ReturnType<typeof newMatch>

export type Said = [action: string, payload: object]
type News = 'elected' | 'stranger' | 'begun' | 'asked' | 'answered' | 'revealed'
export interface Heard {
  news?: News
  reply?: Said[]
}

const draw = (random: Random) => Math.floor(random() * HIGHEST_NONCE) + 1

/** `heard` tells whose number is still on its way. */
export const hello = ({ myNonce: nonce, peerNonce: heard }: Match): Said => ['hello', { nonce, heard }]

export function drawNonce(match: Match, random: Random = Math.random) {
  match.myNonce ||= draw(random)
}

/**
 * What the other side hasn't answered yet. Any message can get lost on its way: these are said again and again, and
 * heard twice they change nothing.
 */
export function unanswered(match: Match): Said[] {
  const { electionDone, matchEnded, duelRound: round, deck, reveal, myRole } = match
  if (matchEnded) return []
  if (!electionDone) return match.myNonce ? [hello(match)] : []
  if (!deck.length || reveal) return []
  if (myRole === 'insider') {
    const isHeard = match.waiting.length || match.qaLog.length
    return isHeard ? [] : [['round_start', { round, deck, budget: DUEL_BUDGET }]]
  }
  const asks = unansweredCards(match).map((cardId): Said => ['ask', { round, cardId }])
  return match.hasGuessed ? [...asks, ['guess', { round, locId: match.seekerGuessLocId }]] : asks
}

const isPlace = (id: unknown) => typeof id === 'string' && Object.hasOwn(emojis, id)
const isQuestion = (id: unknown) => questionIds.some(known => known === id)
const isAnswer = (value: unknown): value is Answer => answers.some(known => known === value)
const score = (value: unknown) => wholeNum(value, 0, HIGHEST_SCORE)

type Payload = Record<string, unknown>

function hearHello(match: Match, { nonce: given, heard }: Payload, random: Random): Heard {
  const nonce = wholeNum(given, 1, HIGHEST_NONCE, 0)
  // Said before both drew anew; unless they know the new number, and stand by theirs.
  if (!nonce || (nonce === match.tiedNonce && heard !== match.myNonce)) return {}
  const reply = heard === match.myNonce ? [] : [hello({ ...match, peerNonce: nonce })]
  if (match.electionDone) {
    match.peerNonce ||= nonce
    // Another number is another page, which knows nothing of this match.
    return match.peerNonce === nonce ? { reply } : { news: 'stranger' }
  }
  if (nonce === match.myNonce) {
    match.tiedNonce = nonce
    while (match.myNonce === nonce) match.myNonce = draw(random)
    return { reply: [hello(match)] }
  }
  Object.assign(match, { peerNonce: nonce, electionDone: true, higherIsMe: match.myNonce > nonce })
  return { news: 'elected', reply }
}

function hearStart(match: Match, payload: Payload, random: Random): Heard {
  const round = wholeNum(payload.round, 1, DUEL_ROUNDS, 0)
  const isNext = round === match.duelRound + 1 || (round === match.duelRound && !match.deck.length)
  if (!isNext || !Array.isArray(payload.deck)) return {}
  const deck = [...new Set(payload.deck.filter(isPlace))].slice(0, GRID_SIZE)
  if (!deck.length || (match.electionDone && getMyRoleForRound(match, round) === 'insider')) return {}
  // Who hides first has the higher number: theirs can still be on its way.
  match.electionDone = true
  layRound(match, round, 'seeker')
  Object.assign(match, { deck, tray: drawTray(random) })
  match.budget = wholeNum(payload.budget, 0, DUEL_BUDGET) || DUEL_BUDGET
  return { news: 'begun' }
}

function hearAsk(match: Match, cardId: unknown): Heard {
  if (!isQuestion(cardId)) return {}
  const known = match.qaLog.find(entry => entry.cardId === cardId)
  if (known) return { reply: [answerTo(match, known.cardId, known.answer)] }
  return hearQuestion(match, String(cardId)) ? { news: 'asked' } : {}
}

export const answerTo = ({ duelRound: round }: Match, cardId: string, value: Answer): Said => [
  'answer',
  { round, cardId, value },
]

function hearGuess(match: Match, locId: unknown, insiderRole: string): Heard {
  if (!isPlace(locId)) return {}
  match.told = judge(match, locId === match.secretLocId, insiderRole)
  return { news: 'revealed', reply: [['round_reveal', match.told]] }
}

function readReveal(payload: Payload): Reveal {
  const { locId, insiderRole, correct } = payload
  return {
    round: wholeNum(payload.round, 1, DUEL_ROUNDS),
    locId: isPlace(locId) ? String(locId) : '',
    insiderRole: typeof insiderRole === 'string' ? [...insiderRole].slice(0, ROLE_LENGTH).join('') : '',
    correct: correct === true,
    scoreInsider: score(payload.scoreInsider),
    scoreSeeker: score(payload.scoreSeeker),
  }
}

/**
 * Takes in what the other page says. `insiderRole` is what it is told of this side's role when a round ends. The match
 * changes here; `news` says what there is to show, `reply` what there is to say.
 */
export function hearPeer(
  match: Match,
  action: unknown,
  given: unknown,
  insiderRole: () => string,
  random: Random = Math.random,
): Heard {
  if (!given || typeof given !== 'object') return {}
  const payload = given as Payload
  const round = num(payload.round, Number.NaN)
  // Their last reveal got lost: also after the end of the match, which they can't know of without it.
  if (action === 'guess' && match.told?.round === round) return { reply: [['round_reveal', match.told]] }
  if (match.matchEnded) return {}
  if (action === 'hello') return hearHello(match, payload, random)
  if (action === 'round_start') return hearStart(match, payload, random)

  // The rest belongs to a round: what comes late means another one.
  if (round !== match.duelRound || !match.deck.length || match.reveal) return {}
  if (match.myRole === 'insider') {
    if (action === 'ask') return hearAsk(match, payload.cardId)
    if (action === 'guess') return hearGuess(match, payload.locId, insiderRole())
    return {}
  }
  if (action === 'answer' && isAnswer(payload.value))
    return hearAnswer(match, String(payload.cardId), payload.value) ? { news: 'answered' } : {}
  if (action !== 'round_reveal') return {}
  hearReveal(match, readReveal(payload))
  return { news: 'revealed' }
}
