/*
 * Checks the rules without a screen or a real clock: each test passes its own times in
 * milliseconds to the run and looks at the phase, rounds and cues that result. Chance is replaced
 * by fixed draws or a seeded generator where the outcome depends on it. The later tests build
 * rounds by hand to check ranking, titles and ratings.
 */
import { expect, test } from 'vitest'
import { mulberry32 } from '../kit/random.ts'
import { advance } from '../taps/clock.ts'
import { build, type ChallengeType, drawKind, TYPES } from './challenges.ts'
import { OPPOSITES } from './colours.ts'
import { closeCard, hold, newRun, type Round, resume, tapCard, touch } from './run.ts'
import { awardsOf, ranked, ratingOf, resultOf } from './standings.ts'

/** A run whose first challenge is of that kind, after the shortest wait. */
function begin(type: ChallengeType) {
  // The first draw sets the wait, the second the kind. Half a place is added to hit the middle of
  // its share: emoji has index 1, so 1.5 / 10 = 0.15, which leads back to index 1. After these two
  // the seeded generator takes over.
  const draws = [0, (TYPES.indexOf(type) + 0.5) / TYPES.length]
  const random = mulberry32(7)
  const run = newRun(0, () => draws.shift() ?? random())
  // The shortest wait is over now, so the challenge starts at 1200.
  advance(run, 1200)
  return run
}

test.each([
  ['a right answer', 'color', 'target', { correct: true, timeMs: 620 }],
  ['a wrong answer', 'math', { answer: '-1' }, { correct: false, timeMs: 2120 }],
  ['the bare stage', 'emoji', 'stage', { correct: false, timeMs: 2120 }],
  ['the instruction', 'number', 'words', undefined],
  ['the stage around the zones', 'direction', 'stage', undefined],
  ['the large words', 'anywhere', 'words', { correct: true, timeMs: 620 }],
  ['a trap', 'donttap', 'words', { correct: false, timeMs: 2120 }],
] as const)('a tap on %s', (_, type, what, round) => {
  const run = begin(type)
  expect(run.currentPrompt?.type).toBe(type)
  // The right answer is known only once the challenge is drawn, so the table just says target. A
  // tap at 1820 is 620 ms after the start, and a wrong one costs 1500 more: 2120.
  touch(run, 1820, what === 'target' ? { answer: run.currentPrompt!.target } : what)
  // Undefined in the table means that the tap is ignored and no round is written.
  expect(run.rounds).toEqual(round ? [{ type, faul: false, ...round }] : [])
  // A second tap right after must not add another round.
  touch(run, 1900, 'stage')
  if (round) expect(run.rounds).toHaveLength(1)
})

test('whoever leaves the trap alone is right after 2.5 s', () => {
  const run = begin('donttap')
  advance(run, 3699)
  expect(run.rounds).toEqual([])
  // Shown at 1200, so 2500 ms are over at 3700 and not a moment before.
  advance(run, 3700)
  expect(run.rounds).toEqual([{ type: 'donttap', correct: true, timeMs: 2500, faul: false }])
})

test('ten taps that come too early: no challenge is ever seen, and the run ends once', () => {
  const run = newRun(0)
  for (let now = 0; run.phase !== 'over'; now += 1000) {
    touch(run, now, 'stage')
    closeCard(run, now)
    // Closing a card that is already closed must do nothing, or a round would be skipped or the
    // end told twice.
    closeCard(run, now)
  }
  // Nobody takes the cues out here, so those of the whole run are still in the list.
  expect(run.cues).toEqual([...Array(10).fill('faul'), 'over'])
  const result = resultOf('Ana', run.rounds)
  expect(result).toMatchObject({ total: 20_000, correctCount: 0, mistakes: 10, best: undefined })
  expect(awardsOf([result])).toMatchObject([{ title: 'Impatient Legend', line: 'Ana — 10 faul starts' }])
})

test('a card goes by itself after 1.8 s; a challenge that was covered comes anew', () => {
  const run = begin('color')
  // A wrong tap, which puts up the card; 1800 ms later, at 3300, it goes.
  touch(run, 1500, 'stage')
  // A double tap doesn't skip it.
  tapCard(run, 1650)
  advance(run, 3299)
  expect(run.phase).toBe('card')
  advance(run, 3300)
  expect([run.phase, run.currentRound]).toEqual(['waiting', 1])
  // This tap still meant the card.
  touch(run, 3600, 'stage')
  expect(run.phase).toBe('waiting')
  hold(run)
  touch(run, 9000, 'stage')
  // While held, the run awaits nothing and a tap adds no round: the one is from the wrong tap
  // before.
  expect([run.next, run.rounds.length]).toEqual([undefined, 1])
  resume(run, 60_000)
  advance(run, 64_000)
  // The challenge is timed from when it is shown, so the time spent hidden costs the racer
  // nothing.
  expect([run.phase, run.promptStartTime]).toEqual(['challenge', 64_000])
})

test('no kind comes three times in a row; a faul start is no kind', () => {
  const first = (...before: string[]) => {
    // As draws these mean color and then emoji, so emoji comes out only if color was refused.
    const draws = [0, 0.15]
    return drawKind(() => draws.shift()!, before)
  }
  expect([first('color', 'color'), first('color', 'faul', 'color'), first('color')]).toEqual([
    'emoji',
    'color',
    'color',
  ])
})

test('every challenge has exactly one right answer among different ones', () => {
  const random = mulberry32(1)
  // 300 challenges of each of the ten kinds, the same ones in every test run because of the seed.
  for (let n = 0; n < 3000; n++) {
    const type = TYPES[n % TYPES.length]!
    const { target, answers, ask, large } = build(type, random)
    // The trap and the tap anywhere have no answers to compare.
    if (!answers.length) continue
    const values = answers.map(({ value }) => value)
    expect(values.filter(value => value === target)).toHaveLength(1)
    if (type !== 'oddone') expect(new Set(values).size).toBe(values.length)
    // Its wrong answers share a value on purpose, so what is counted here is the emojis: the
    // common one and the odd one.
    if (type === 'oddone') expect(new Set(answers.map(({ text }) => text)).size).toBe(2)
    // The opposite of the target is the colour that was asked about, and it has to be offered as
    // well.
    if (type === 'opposite') expect(values).toContain(OPPOSITES[target])
    if (type === 'stroop') expect(large![0]!.text.toLowerCase()).not.toBe(target)
    if (type !== 'math') continue
    // An instruction such as 7 + 5 = ? falls apart at the spaces into number, sign and number.
    const [a, sign, b] = ask[0]![0]!.text.split(' ')
    expect(Number(target)).toBe(sign === '+' ? Number(a) + Number(b) : Number(a) - Number(b))
    expect(Number(target)).toBeGreaterThanOrEqual(2)
    for (const value of values) {
      expect(Number(value)).toBeGreaterThan(0)
      expect(Math.abs(Number(value) - Number(target))).toBeLessThanOrEqual(3)
    }
  }
})

/**
 * Right rounds with the given times, followed by so many wrong ones of 2000 ms each.
 */
const rounds = (right: number[], wrong = 0): Round[] => [
  ...right.map(timeMs => ({ type: 'color' as const, correct: true, timeMs, faul: false })),
  ...Array(wrong).fill({ type: 'math', correct: false, timeMs: 2000, faul: false }),
]

test('ranking and titles', () => {
  // The times add up to 8 * 500 + 2 * 2000 = 8000 for Ana and 7 * 400 + 1700 + 2 * 2000 = 8500 for
  // Ben.
  const ana = resultOf('Ana', rounds(Array(8).fill(500), 2))
  const ben = resultOf('Ben', rounds([...Array(7).fill(400), 1700], 2))
  const cem = resultOf('Cem', rounds(Array(5).fill(400), 3))
  // Cem is given Ana's total to test a tie: she has more right answers and stays ahead of him.
  expect(ranked([ana, ben, { ...cem, total: ana.total }], false).map(({ playerName }) => playerName)).toEqual(
    ['Ana', 'Cem', 'Ben'],
  )
  // One racer can win two titles: Ben has both a tap of 400 ms and the slowest one. Cem also has
  // 400, yet the title goes to Ben.
  expect(awardsOf([ana, ben, cem]).map(({ title, line }) => `${title}: ${line}`)).toEqual([
    'Lightning Reflexes: Ben — 0.40s',
    'Mr. Molasses: Ben — 1.70s tap',
    'Sharp Shooter: Ana — 8/10 correct',
    'Chaos Agent: Cem — 3 wrong taps',
  ])
  // With no right answer and nobody to compare with, a single title of consolation is left.
  expect(awardsOf([resultOf('Ana', rounds([], 2))])).toMatchObject([{ title: 'Well Played' }])
  // Nobody knows how long the other phone took.
  const other = { playerName: 'OPPONENT', rounds: [], correctCount: 9, mistakes: 0 }
  // In a duel the right answers decide, 9 against 8, and the missing total does no harm.
  expect(ranked([ana, other], true)[0]).toBe(other)
  // Each pair lies on both sides of a limit: 350 and 1500 already belong to the slower rating.
  expect([349, 350, 1499, 1500].map(ms => ratingOf(ms).text)).toEqual([
    'LIGHTNING',
    'BLAZING',
    'SLOW',
    'MOLASSES',
  ])
})
