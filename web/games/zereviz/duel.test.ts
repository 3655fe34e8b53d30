/*
 * Tests the duel's rules, the messages between two pages and the bot's odds. The largest test
 * plays whole matches between two states that know each other only through queues of copied
 * messages. The others feed single messages to a match, or call the rules directly, and compare
 * what changed. Chance comes from fixed seeds or a constant, so a failure can be repeated.
 */
import { expect, test } from 'vitest'
import { mulberry32 } from '../kit/random.ts'
import { botGuess, botInsiderAnswer } from './bot.ts'
import { pick } from './chance.ts'
import {
  answer,
  answers,
  ask,
  DUEL_BUDGET,
  drawTray,
  guess,
  hasToGuess,
  hide,
  isDecided,
  newDuel,
  nextRound,
  unansweredCards,
} from './duel.ts'
import { answerTo, drawNonce, hearPeer, type Match, newMatch, type Said, unanswered } from './messages.ts'
import { emojis } from './words/ids.ts'

const locations = Object.entries(emojis).map(([id, emoji]) => ({
  id,
  emoji,
  name: id,
  roles: ['Guest', 'Cook'],
}))

/** Two pages play over a network that loses messages, doubles them and brings them late. */
function playMatch(seed: number, lost: number) {
  // Network and players draw from the same numbers, so a seed and a loss rate replay the same
  // match.
  const random = mulberry32(seed)
  const sides = [newMatch(), newMatch()] as const
  // What waits to be heard by each side, oldest first.
  const wires: Said[][] = [[], []]
  const send = (from: number, messages: Said[] = []) => {
    for (const said of messages) {
      // The copies have chances of their own. With 0 lost exactly one arrives; with 0.6 the first
      // comes in 40 of 100 cases and a second in 30. Cloning keeps the pages from sharing objects.
      if (random() >= lost) wires[1 - from]!.push(structuredClone(said))
      if (random() < lost / 2) wires[1 - from]!.push(structuredClone(said))
    }
  }
  // Says again all that is still unanswered, which is how a lost message gets through in the end.
  const speak = (n: number) => send(n, unanswered(sides[n]!))
  const goOn = (n: number) => void (nextRound(sides[n]!, locations, random) && speak(n))

  function hear(n: number) {
    // One message a turn, so the others wait and grow old.
    const said = wires[n]!.shift()
    if (!said) return
    const { news, reply } = hearPeer(sides[n]!, ...said, () => 'Guest', random)
    send(n, reply)
    if (news === 'elected') goOn(n)
    expect(news).not.toBe('stranger')
  }
  function act(n: number, side: Match) {
    // Once a round is revealed, the side tries to begin the next, unless the match is decided.
    if (side.reveal) return void (isDecided(side) || goOn(n))
    if (side.myRole === 'insider') {
      const value = pick(answers, random)
      const cardId = answer(side, value)
      if (cardId) send(n, [answerTo(side, cardId, value)])
      return
    }
    // The seeker can do nothing before the deck has come, or after the guess.
    if (!side.deck.length || side.hasGuessed) return
    // The card is picked blindly. If it is refused, the side tries another in a later turn, until
    // it has to guess.
    if (ask(side, pick(side.tray, random))) return speak(n)
    if (!hasToGuess(side)) return
    side.seekerGuessLocId = pick(side.deck, random)
    guess(side)
    speak(n)
  }

  for (const side of sides) drawNonce(side, random)
  let steps = 0
  // Goes on until both sides know the end: one that is done still hears and repeats for the other.
  // The limit stops a match that hangs.
  for (; !sides.every(isDecided) && steps < 5000; steps++) {
    const n = steps % 2
    hear(n)
    if (random() < 0.3) act(n, sides[n]!)
    // The drawn numbers first go out this way too.
    if (random() < 0.1) speak(n)
  }
  return { sides, steps }
}

test('a match comes to the same end on both pages, whatever the network loses', () => {
  for (let seed = 1; seed <= 150; seed++)
    for (const lost of [0, 0.3, 0.6]) {
      const { sides, steps } = playMatch(seed, lost)
      const [one, other] = sides
      expect(steps, `seed ${seed}, ${lost} lost`).toBeLessThan(5000)
      // Crosswise, for my score is the other's opponent score.
      expect([one.scoreMe, one.scoreOpp]).toEqual([other.scoreOpp, other.scoreMe])
      expect(Math.max(one.scoreMe, one.scoreOpp)).toBe(2)
      expect(one.reveal!.locId).toBe(other.reveal!.locId)
      // Every question that was paid for has its answer, the same on both sides.
      expect(one.qaLog).toHaveLength(DUEL_BUDGET)
      // The order may differ between the pages, so only the entries are compared.
      expect(one.qaLog).toEqual(expect.arrayContaining(other.qaLog))
    }
})

test('both draw the same number: the next pair decides', () => {
  const [one, other] = [newMatch(), newMatch()]
  // A constant source, so both sides are bound to draw alike.
  const five = () => 5e-9
  for (const side of [one, other]) drawNonce(side, five)
  const [[said], [echo]] = [unanswered(one), unanswered(other)]
  // On hearing its own number each side draws again, now from different seeds.
  hearPeer(other, ...said!, () => '', mulberry32(1))
  hearPeer(one, ...echo!, () => '', mulberry32(2))
  // A late copy of the old number changes nothing.
  expect(hearPeer(one, ...echo!, () => '')).toEqual({})
  expect(hearPeer(one, ...unanswered(other)[0]!, () => '').news).toBe('elected')
  // `one` is already elected by now, so a copy that isn't yields its number once more.
  expect(hearPeer(other, ...unanswered({ ...one, electionDone: false })[0]!, () => '').news).toBe('elected')
  expect(one.higherIsMe).toBe(!other.higherIsMe)
})

/** A seeker in the first round, as the other page has begun it. */
function seeker(start: object = {}) {
  const match = newMatch()
  const deck = Object.keys(emojis).slice(0, 12)
  // Fields in `start` replace the usual ones. No election is needed to hear a round begin.
  hearPeer(match, 'round_start', { round: 1, deck, budget: 5, ...start }, () => '')
  return match
}

test.each([
  ['no payload', 'round_reveal', null],
  ['a round that is no number', 'round_reveal', { round: 'x' }],
  ['the end of another round', 'round_reveal', { round: 2, correct: true, scoreSeeker: 2 }],
  ['an answer to nothing', 'answer', { round: 1, cardId: 'q1', value: 'yes' }],
  ['a round that comes too early', 'round_start', { round: 3, deck: ['zoo'] }],
  ['the same round again', 'round_start', { round: 1, deck: ['zoo'] }],
  ['a question to the seeker', 'ask', { round: 1, cardId: 'q1' }],
])('%s changes nothing', (_, action, payload) => {
  const match = seeker()
  // A deep copy, or changes inside the match would show in both.
  const before = structuredClone(match)
  expect(hearPeer(match, action, payload, () => '')).toEqual({})
  expect(match).toEqual(before)
})

test("what the other page says is read within the game's bounds", () => {
  const match = seeker({ deck: ['zoo', 'zoo', 'toString', 7, 'beach'], budget: 1e9 })
  // The double, the number and the name that every object inherits fall out.
  expect(match.deck).toEqual(['zoo', 'beach'])
  expect(match.budget).toBe(DUEL_BUDGET)
  const reveal = { round: 1, locId: 'constructor', insiderRole: 'x'.repeat(999) }
  hearPeer(match, 'round_reveal', { ...reveal, scoreInsider: 1e6, scoreSeeker: 'many' }, () => '')
  // The seeker's score is no number and becomes 0; the insider's million is held at 99.
  expect([match.scoreMe, match.scoreOpp]).toEqual([0, 99])
  expect(match.reveal).toMatchObject({ locId: '', correct: false })
  expect(match.reveal!.insiderRole).toHaveLength(40)
})

test('the bot answers mostly true, and finds the place in 45 of 100 rounds', () => {
  const random = mulberry32(3)
  const told = Array.from({ length: 4000 }, () => botInsiderAnswer('q1', 'casino', random))
  const share = (value: string) => told.filter(each => each === value).length / told.length
  // A bluff comes in 30 of 100 answers and is split between the two untrue ones, 15 each. One
  // digit allows a deviation of less than 0.05.
  expect(share('yes')).toBeCloseTo(0.7, 1)
  expect(share('no')).toBeCloseTo(0.15, 1)
  const duel = newDuel()
  hide(duel, locations, random)
  const found = Array.from({ length: 4000 }, () => botGuess(duel, random) === duel.secretLocId)
  expect(found.filter(Boolean).length / 4000).toBeCloseTo(0.45, 1)
})

test('five different cards can be asked, each once, and none after the guess', () => {
  const duel = Object.assign(newDuel(), { tray: drawTray(mulberry32(4)), deck: ['zoo'] })
  const [first, second] = duel.tray as [string, string]
  // The same card a second time and a card that isn't in the tray are both refused.
  expect([ask(duel, first), ask(duel, first), ask(duel, 'q99')]).toEqual([true, false, false])
  expect(unansweredCards(duel)).toEqual([first])
  // Without a chosen place there is no guess, and the duel stays open.
  expect(guess(duel)).toBe(false)
  duel.seekerGuessLocId = 'zoo'
  expect([guess(duel), guess(duel), ask(duel, second)]).toEqual([true, false, false])
})
