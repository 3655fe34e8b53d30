/**
 * Turns a score into words and a sign, once for a single round and once for the average of a whole
 * game. Both lists go through the same search, which takes the first entry whose lower bound the
 * score reaches.
 */
interface Verdict {
  from: number
  emoji: string
  /** Drawn in place of the emoji, which stays as its text. */
  icon: string
  text: string
}

const ROUND: Verdict[] = [
  { from: 90, emoji: '💎', icon: 'diamond', text: 'Literal twins!' },
  { from: 80, emoji: '✨', icon: 'auto_awesome', text: 'Almost identical!' },
  { from: 70, emoji: '🔥', icon: 'local_fire_department', text: 'Great sync!' },
  { from: 55, emoji: '😊', icon: 'sentiment_satisfied', text: 'Pretty close!' },
  { from: 40, emoji: '🙂', icon: 'sentiment_neutral', text: 'Not bad, try again!' },
  { from: 25, emoji: '😅', icon: 'sentiment_stressed', text: 'Totally different energy' },
  { from: 0, emoji: '💀', icon: 'skull', text: 'Were you even playing the same game?' },
]

/**
 * These bounds are not those of a round: 65 is 'Mirror Masters!' here, but 'Pretty close!' there.
 */
const GAME: (Verdict & { line: string })[] = [
  {
    from: 80,
    emoji: '💎',
    icon: 'diamond',
    text: 'SOULMATES!',
    line: "Science can't explain this level of sync. Are you two sharing a brain?",
  },
  {
    from: 65,
    emoji: '🏆',
    icon: 'trophy',
    text: 'Mirror Masters!',
    line: 'You two are unreasonably in tune with each other.',
  },
  {
    from: 50,
    emoji: '✨',
    icon: 'auto_awesome',
    text: 'Good Chemistry!',
    line: 'Solid vibes. You get each other — most of the time.',
  },
  {
    from: 35,
    emoji: '🎭',
    icon: 'theater_comedy',
    text: 'Opposites Attract?',
    line: 'You two have VERY different faces. Keep practicing!',
  },
  {
    from: 0,
    emoji: '🤡',
    icon: 'comedy_mask',
    text: 'Unhinged Duo',
    line: 'Were you even looking at the same prompts? Legendary chaos.',
  },
]

/**
 * Lists must run from the highest bound to the lowest, or an early low one would hide those after
 * it. In a round, 89 fails at 90 and stops at 80. What reaches no bound, such as a negative score,
 * gets the last entry.
 */
const reached = <V extends Verdict>(verdicts: V[], score: number): V =>
  verdicts.find(({ from }) => score >= from) ?? verdicts.at(-1)!

export const verdictOf = (total: number) => reached(ROUND, total)
export const titleOf = (average: number) => reached(GAME, average)
