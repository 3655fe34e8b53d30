/*
 * Turns rounds into figures, a ranking, a rating for a single time and the awards at the end.
 * resultOf sums up one player; ranked and awardsOf then work on the list of such results. awardsOf
 * needs that list non-empty and in playing order, because ties go to whoever comes first.
 */
import { type Award, seconds } from '../taps/awards.ts'
import { type Round, TOTAL_ROUNDS } from './run.ts'

export interface PlayerResult {
  playerName: string
  rounds: Round[]
  /** Sum of all rounds, in ms. Nobody knows that of an opponent on another phone. */
  total?: number
  correctCount: number
  mistakes: number
  /** The quickest correct round. */
  best?: number
}

const correct = (rounds: Round[]) => rounds.filter(round => round.correct).map(({ timeMs }) => timeMs)

/**
 * The total counts penalties too: a wrong tap after 600 ms adds 2100, a faul 2000. `best` looks at
 * correct rounds alone.
 */
export function resultOf(playerName: string, rounds: Round[]): PlayerResult {
  const times = correct(rounds)
  return {
    playerName,
    rounds,
    total: rounds.reduce((sum, { timeMs }) => sum + timeMs, 0),
    correctCount: times.length,
    mistakes: rounds.length - times.length,
    best: times.length ? Math.min(...times) : undefined,
  }
}

/**
 * Without a total a player sorts last by time. Two such players give Infinity minus Infinity,
 * which is NaN, and sorting treats that as equal.
 */
const totalOf = ({ total = Number.POSITIVE_INFINITY }: PlayerResult) => total

/** Equal ones keep their playing order. */
export const ranked = (results: PlayerResult[], byHits: boolean) =>
  results.toSorted((a, b) => (byHits ? b.correctCount - a.correctCount : totalOf(a) - totalOf(b)))

const RATINGS = [
  [350, '⚡', 'LIGHTNING'],
  [500, '🔥', 'BLAZING'],
  [700, '✨', 'QUICK'],
  [1000, '👍', 'GOOD'],
  [1500, '🐢', 'SLOW'],
  [Number.POSITIVE_INFINITY, '😴', 'MOLASSES'],
] as const
/**
 * The limits are exclusive: 349 ms is LIGHTNING, 350 is BLAZING.
 */
export function ratingOf(ms: number) {
  const [, emoji, text] = RATINGS.find(([below]) => ms < below) ?? RATINGS[5]
  return { emoji, text }
}

/** Who has most of something; equal ones: the earlier player. */
function most(results: PlayerResult[], value: (result: PlayerResult) => number) {
  // The first result leads whatever its value, even minus infinity, so callers check the value
  // before they give an award.
  let leader: { result: PlayerResult; value: number } | undefined
  for (const result of results) {
    const own = value(result)
    if (!leader || own > leader.value) leader = { result, value: own }
  }
  return leader!
}

/** In playing order. */
export function awardsOf(results: PlayerResult[]): Award[] {
  const awards: Award[] = []
  const add = (emoji: string, title: string, line: string) => awards.push({ emoji, title, line })
  const none = Number.NEGATIVE_INFINITY

  // `most` looks for the highest value, so times are negated: 320 and 410 become -320 and -410,
  // and -320 wins.
  const quickest = most(results, ({ best }) => (best === undefined ? none : -best))
  if (quickest.value > none)
    add('⚡', 'Lightning Reflexes', `${quickest.result.playerName} — ${seconds(-quickest.value, 2)}s`)
  // Without a correct round, Math.max of nothing is minus infinity, which fails the test below.
  const slowest = most(results, ({ rounds }) => Math.max(...correct(rounds)))
  if (slowest.value > 1200)
    add('🐢', 'Mr. Molasses', `${slowest.result.playerName} — ${seconds(slowest.value, 2)}s tap`)
  const early = most(results, ({ rounds }) => rounds.filter(({ faul }) => faul).length)
  if (early.value)
    add(
      '🚨',
      'Impatient Legend',
      `${early.result.playerName} — ${early.value} faul start${early.value > 1 ? 's' : ''}`,
    )
  const hits = Math.max(...results.map(({ correctCount }) => correctCount))
  // Those level on the most hits compete, and the smallest total wins among them; somebody faster
  // with fewer hits is out.
  if (hits >= 8) {
    const sharp = most(
      results.filter(({ correctCount }) => correctCount === hits),
      result => -totalOf(result),
    )
    add('🎯', 'Sharp Shooter', `${sharp.result.playerName} — ${hits}/${TOTAL_ROUNDS} correct`)
  }
  // Fauls are left out, as they have an award of their own; falling for a `donttap` counts.
  const wild = most(results, ({ rounds }) => rounds.filter(round => !round.correct && !round.faul).length)
  if (wild.value >= 3) add('🤡', 'Chaos Agent', `${wild.result.playerName} — ${wild.value} wrong taps`)
  if (!awards.length) add('🎮', 'Well Played', 'Everyone did great!')
  return awards
}
