import { pick, type Random } from './chance.ts'
import { type Answer, answers, type Duel } from './duel.ts'
import { emojis, type PlaceId, type QuestionId, questionIds } from './words/ids.ts'

const BLUFFS = 0.3
const GUESSES_RIGHT = 0.45

const places = (list: string) => new Set(list.split(' ') as PlaceId[])

/** Where the true answer is yes, in every language; everywhere else it is no. */
const truths: Record<QuestionId, Set<PlaceId>> = {
  // Indoors.
  q1: places(
    'casino hospital airplane spacestation circus school restaurant bank theatre submarine library office gym museum castle police',
  ),
  // A uniform.
  q2: places('hospital airplane school police'),
  // Crowded.
  q3: places('casino hospital airplane circus wedding school restaurant zoo theatre concert carnival'),
  // A small child.
  q4: places('school zoo carnival beach circus farm'),
  // Loud.
  q5: places('casino circus concert carnival gym wedding'),
  // To be paid for.
  q6: places('casino hospital airplane museum concert ski carnival zoo'),
  // Outdoors.
  q7: places('beach mountain farm graveyard zoo pirateship ski concert haunted carnival amazon'),
  // In a small town.
  q8: places('school restaurant bank library office gym police'),
  // Food.
  q9: places('restaurant casino wedding circus carnival airplane beach'),
  // Work.
  q10: places('hospital office bank school restaurant police'),
  // Open at night.
  q11: places('casino concert carnival haunted'),
  // Fun.
  q12: places('beach casino circus wedding zoo carnival concert ski'),
}

export const truth = (cardId: QuestionId, locId: PlaceId): Answer =>
  truths[cardId].has(locId) ? 'yes' : 'no'

/** The bot hides: it tells the truth, but for a bluff now and then. */
export function botInsiderAnswer(cardId: string, locId: string, random: Random = Math.random): Answer {
  const card = questionIds.find(id => id === cardId)
  if (!card || !Object.hasOwn(emojis, locId)) return 'sortof'
  const honest = truth(card, locId as PlaceId)
  if (random() >= BLUFFS) return honest
  return pick(
    answers.filter(answer => answer !== honest),
    random,
  )
}

/** The bot seeks: its luck doesn't depend on what it was told. */
export const botGuess = ({ deck, secretLocId }: Duel, random: Random = Math.random): string =>
  random() < GUESSES_RIGHT
    ? secretLocId
    : pick(
        deck.filter(id => id !== secretLocId),
        random,
      )
