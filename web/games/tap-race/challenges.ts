/*
 * Makes up the challenges of a race, drawing everything by chance from the random function that is
 * passed in, so a seeded one gives the same challenges again. drawKind chooses a kind with a look
 * at the rounds before, and build hands it to the builder of that kind and adds the type. A
 * builder returns the instruction, the answers in the order they are shown, and the target that
 * tells which answer is right.
 */
import { COLORS, type Colour, colourOf, OPPOSITES } from './colours.ts'

/**
 * ChallengeType is derived from this list, and the record of builders must have an entry for each
 * kind, or it doesn't compile.
 */
export const TYPES = [
  'color',
  'emoji',
  'number',
  'direction',
  'donttap',
  'anywhere',
  'math',
  'opposite',
  'oddone',
  'stroop',
] as const
export type ChallengeType = (typeof TYPES)[number]

/** A piece of an instruction. */
export interface Words {
  text: string
  colour?: string
  glows?: boolean
}
export interface Answer {
  /**
   * Compared with the target, never shown by itself. Wrong answers may share one value, as those
   * of the odd one out do.
   */
  value: string
  text?: string
  fill?: string
}
export interface Challenge {
  type: ChallengeType
  /**
   * Equals the value of exactly one answer; kinds without answers have a mere marker here.
   */
  target: string
  /** Lines of the instruction. */
  ask: Words[][]
  /** Large words in the middle of the stage. */
  large?: Words[]
  answers: Answer[]
  columns: number
}
type Random = () => number

/**
 * Spreading splits by code point, so each emoji stays whole; split('') would cut it in two.
 */
const EMOJIS = [...'🦊🐼🦄🐲🐙🦁🐸🦩🐻🐯🦖🐧🦜🐵🐰🐱🐶🦝🐨🐷']
const DIGITS = [...'0123456789']
const DIRECTIONS = [
  ['tl', 'TOP-LEFT', '↖'],
  ['tr', 'TOP-RIGHT', '↗'],
  ['bl', 'BOTTOM-LEFT', '↙'],
  ['br', 'BOTTOM-RIGHT', '↘'],
] as const
const GOLD = '#ffd34d'

/** Both ends included. */
const whole = (random: Random, low: number, high: number) => low + Math.floor((high - low + 1) * random())
/**
 * The list must not be empty: the exclamation mark hides an undefined from the compiler.
 */
const oneOf = <T>(random: Random, list: readonly T[]) => list[Math.floor(list.length * random())]!

/** So many different ones, in random order. */
export function pickN<T>(random: Random, list: readonly T[], count: number): T[] {
  // Shuffled as a copy, since callers pass shared lists such as COLORS.
  const all = [...list]
  // Fisher-Yates from the end: each place swaps with itself or one before it. A count above the
  // length gives the whole list.
  for (let n = all.length - 1; n > 0; n--) {
    const other = whole(random, 0, n)
    ;[all[n], all[other]] = [all[other]!, all[n]!]
  }
  return all.slice(0, count)
}
/** One of the list, but not this one. */
function another<T>(random: Random, list: readonly T[], not: T): T {
  // Needs a list with something else in it, or the loop never ends.
  let drawn: T
  do drawn = oneOf(random, list)
  while (drawn === not)
  return drawn
}

const filled = ({ id, fill }: Colour): Answer => ({ value: id, fill })
/** Two colours that must be there and two others, in random order. */
function fourColours(random: Random, ...must: [Colour, Colour]) {
  // The two that must be there have to differ from each other. The inner draw chooses the company,
  // the outer one only mixes the four.
  const others = COLORS.filter(colour => !must.includes(colour))
  return pickN(random, [...must, ...pickN(random, others, 2)], 4).map(filled)
}

function buildColorChallenge(random: Random): Omit<Challenge, 'type'> {
  const colours = pickN(random, COLORS, 4)
  const target = oneOf(random, colours)
  return {
    target: target.id,
    ask: [[{ text: 'TAP ' }, { text: target.name, colour: target.text }, { text: '!' }]],
    answers: colours.map(filled),
    columns: 2,
  }
}

/** One of six things that are shown as they are. */
function sixOf(random: Random, list: readonly string[], colour?: string): Omit<Challenge, 'type'> {
  const shown = pickN(random, list, 6)
  // Drawn from the six that are shown, so the right answer is there.
  const target = oneOf(random, shown)
  return {
    target,
    ask: [[{ text: 'TAP ' }, { text: target, colour }]],
    answers: shown.map(text => ({ value: text, text })),
    columns: 3,
  }
}
const buildEmojiChallenge = (random: Random) => sixOf(random, EMOJIS)
const buildNumberChallenge = (random: Random) => sixOf(random, DIGITS, GOLD)

function buildDirectionChallenge(random: Random): Omit<Challenge, 'type'> {
  const [target, label, arrow] = oneOf(random, DIRECTIONS)
  return {
    target,
    ask: [[{ text: `TAP ${arrow}` }], [{ text: label }]],
    answers: DIRECTIONS.map(([value, , text]) => ({ value, text })),
    columns: 2,
  }
}

/**
 * Without answers a tap can only be on the stage or its words. Here any tap loses, and the round
 * is won by waiting.
 */
const buildDontTapChallenge = (): Omit<Challenge, 'type'> => ({
  target: 'DONT_TAP',
  ask: [],
  large: [{ text: "DON'T" }, { text: 'TAP!' }],
  answers: [],
  columns: 1,
})
const buildAnywhereChallenge = (): Omit<Challenge, 'type'> => ({
  target: 'ANYWHERE',
  ask: [],
  large: [{ text: 'TAP' }, { text: 'NOW!' }],
  answers: [],
  columns: 1,
})

function buildMathChallenge(random: Random): Omit<Challenge, 'type'> {
  const adds = random() < 0.5
  const first = adds ? whole(random, 2, 13) : whole(random, 6, 20)
  // At most two less than the first number, so the result is 2 or more: from 6 at most 4 is taken
  // away.
  const second = adds ? whole(random, 2, 13) : whole(random, 1, first - 2)
  const result = adds ? first + second : first - second
  // A set, so that a candidate drawn twice doesn't count as another answer.
  const options = new Set([result])
  while (options.size < 4) {
    // A drawn 0 becomes 2, so the right result is never its own neighbour. Even for a result of 2
    // the loop ends: -1 and 0 are refused, but 1, 3, 4 and 5 remain.
    const candidate = result + (whole(random, -3, 3) || 2)
    if (candidate > 0) options.add(candidate)
  }
  return {
    target: String(result),
    ask: [[{ text: `${first} ${adds ? '+' : '-'} ${second} = ?` }]],
    answers: pickN(random, [...options].map(String), 4).map(text => ({ value: text, text })),
    columns: 2,
  }
}

function buildOppositeChallenge(random: Random): Omit<Challenge, 'type'> {
  const shown = oneOf(random, COLORS)
  // The shown colour is among the answers too, as the tempting mistake.
  const target = colourOf(OPPOSITES[shown.id]!)
  const colour = shown.text
  return {
    target: target.id,
    ask: [
      [
        { text: 'TAP the ' },
        { text: 'OPPOSITE', colour, glows: true },
        { text: ' of ' },
        { text: shown.name, colour },
      ],
    ],
    answers: fourColours(random, target, shown),
    columns: 2,
  }
}

function buildOddOneChallenge(random: Random): Omit<Challenge, 'type'> {
  const common = oneOf(random, EMOJIS)
  const odd = another(random, EMOJIS, common)
  // Place 3 gives the target ODD_3; the other seven share ODD_NO, so none of them can match.
  const at = whole(random, 0, 7)
  return {
    target: `ODD_${at}`,
    ask: [[{ text: 'FIND THE ODD ONE OUT!' }]],
    answers: Array.from({ length: 8 }, (_, n) =>
      n === at ? { value: `ODD_${n}`, text: odd } : { value: 'ODD_NO', text: common },
    ),
    columns: 4,
  }
}

function buildStroopChallenge(random: Random): Omit<Challenge, 'type'> {
  const word = oneOf(random, COLORS)
  // Never the colour that the word names: otherwise reading the word would be enough, and
  // fourColours would get the same colour twice.
  const ink = another(random, COLORS, word)
  return {
    target: ink.id,
    ask: [[{ text: 'TAP THE ' }, { text: 'INK COLOR', colour: GOLD }, { text: ' (not the word!)' }]],
    large: [{ text: word.name, colour: ink.text }],
    answers: fourColours(random, ink, word),
    columns: 2,
  }
}

const builders: Record<ChallengeType, (random: Random) => Omit<Challenge, 'type'>> = {
  color: buildColorChallenge,
  emoji: buildEmojiChallenge,
  number: buildNumberChallenge,
  direction: buildDirectionChallenge,
  donttap: buildDontTapChallenge,
  anywhere: buildAnywhereChallenge,
  math: buildMathChallenge,
  opposite: buildOppositeChallenge,
  oddone: buildOddOneChallenge,
  stroop: buildStroopChallenge,
}
export const build = (type: ChallengeType, random: Random): Challenge => ({ type, ...builders[type](random) })

/** No kind comes three times in a row. `before` are the kinds of the rounds so far. */
export function drawKind(random: Random, before: readonly string[]): ChallengeType {
  // Before the third round one of these is undefined, which equals no kind, so nothing is refused.
  // After color, color a drawn color is drawn again; after color, faul it stands.
  const [last, earlier] = [before.at(-1), before.at(-2)]
  let drawn: ChallengeType
  do drawn = oneOf(random, TYPES)
  while (drawn === last && drawn === earlier)
  return drawn
}
