/*
 * Tells who won a match and which awards it earned, without changing the match. The winner's award
 * comes first; the others follow in a fixed order if the numbers bear them out.
 */
import { type Award, seconds } from '../taps/awards.ts'
import type { Match, Side } from './match.ts'

const SIDES = ['p1', 'p2'] as const
const STEADY_MS = 450

export const winnerOf = ({ scoreP1, scoreP2 }: Match): Side => (scoreP1 > scoreP2 ? 'p1' : 'p2')

/** `names` in capitals. */
export function awardsOf(match: Match, names: Record<Side, string>): Award[] {
  const { scoreP1, scoreP2, targetWins, reactionTimes, fakeoutsDodged, faulStarts } = match
  const high = Math.max(scoreP1, scoreP2)
  const low = Math.min(scoreP1, scoreP2)
  const winner = names[winnerOf(match)]
  const awards: Award[] = []
  const add = (emoji: string, title: string, line: string) => awards.push({ emoji, title, line })

  add('🏆', 'Match Winner', `${winner} — ${high} rounds won`)
  // Without a single time the minimum is infinite and the award is left out. If both share the
  // fastest time, it goes to p1.
  const fastest = Math.min(...reactionTimes.p1, ...reactionTimes.p2)
  if (Number.isFinite(fastest)) {
    const by = reactionTimes.p1.includes(fastest) ? 'p1' : 'p2'
    add('⚡', 'Lightning Reflexes', `${names[by]} — ${seconds(fastest, 3)}s fastest tap`)
  }
  /** Who has more of something, at least two. */
  const most = (counts: Record<Side, number>, emoji: string, title: string, what: string) => {
    // A tie goes to p1.
    const side = counts.p2 > counts.p1 ? 'p2' : 'p1'
    if (counts[side] >= 2) add(emoji, title, `${names[side]} — ${counts[side]} ${what}`)
  }
  most(fakeoutsDodged, '🧠', 'Mind Reader', 'fake-outs dodged')
  most(faulStarts, '🚨', 'Trigger Happy', 'faul starts')
  for (const side of SIDES) {
    const times = reactionTimes[side]
    // An empty list gives NaN here, which the check of the length below keeps out.
    const mean = times.reduce((sum, time) => sum + time, 0) / times.length
    if (times.length >= 2 && mean < STEADY_MS)
      add('🎯', 'Consistent Speed', `${names[side]} — avg ${seconds(mean, 3)}s`)
  }
  // With a target of 4 the lead must be at least 3 and the loser may have one round at most: 4-1
  // counts, 4-2 does not.
  if (high - low >= targetWins - 1 && low <= 1)
    add('💀', 'Dominator', `${winner} — ${scoreP1}-${scoreP2} landslide`)
  return awards
}
