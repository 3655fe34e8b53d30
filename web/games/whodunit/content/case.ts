/*
 * Builds a complete case out of two halves: the facts fixed here, and the words that a language
 * supplies. The constants set the ids, the icons and the order, and `CaseWords` takes its keys
 * from them, so a new suspect or clue makes the compiler ask for its words in each language.
 */
import type { WhodunitCase, WhodunitClue } from '#core/globals/whodunit.ts'

/** In the order in which they are shown. */
const SUSPECTS = { linh: '💃', nam: '👨‍🎤', long: '👨‍💼', bao: '👨‍🍳', hai: '👨‍⚕️', mai: '👩‍🏫' }
/**
 * Must be one of the keys of `SUSPECTS`; it goes into both the case and its solution.
 */
const KILLER = 'long'

const CLUES_A = { A1: '👣', A2: '🪟', A3: '📓', A4: '🍷', A5: '🗄️', A6: '🗡️' }
const CLUES_B = { B1: '🍗', B2: '👟', B3: '👔', B4: '🍲', B5: '🎤', B6: '🍵' }

interface ClueWords {
  title: string
  type: string
  desc: string
}
/** What a language says of the case; everything else is the same in all of them. */
export interface CaseWords {
  title: string
  suspects: Record<keyof typeof SUSPECTS, { name: string; role: string; motive: string; alibi: string }>
  clues: Record<keyof typeof CLUES_A | keyof typeof CLUES_B, ClueWords>
  story: string
  /**
   * A tuple, so that a language with a step too few or too many doesn't compile.
   */
  chain: [string, string, string, string, string, string, string]
}

/**
 * The order comes from `icons`, not from `words`. The `!` holds because `CaseWords` requires words
 * for every id of both sets; `words` may hold more, as each call picks only its own half.
 */
const clues = (icons: Record<string, string>, words: Record<string, ClueWords>): WhodunitClue[] =>
  Object.entries(icons).map(([id, icon]) => ({ id, icon, ...words[id]! }))

/**
 * Steps are numbered from their position, so index 0 becomes `'1'`.
 */
export const theCase = (words: CaseWords): WhodunitCase => ({
  id: 'midnight_villa',
  title: words.title,
  killer: KILLER,
  suspects: (Object.keys(SUSPECTS) as (keyof typeof SUSPECTS)[]).map(id => ({
    id,
    emoji: SUSPECTS[id],
    ...words.suspects[id],
  })),
  cluesA: clues(CLUES_A, words.clues),
  cluesB: clues(CLUES_B, words.clues),
  solution: {
    killer: KILLER,
    story: words.story,
    chain: words.chain.map((text, i) => ({ n: String(i + 1), text })),
  },
})
