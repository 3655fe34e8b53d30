export interface Standing {
  verdict: 'YOU WIN!' | 'TIE!' | 'YOU LOSE'
  /** Null for who gave the match up: what they had reached counts no more. */
  own: number | null
  theirs: number | null
}
/** More is better in every game. */
export const standing = (own: number, theirs: number): Standing => ({
  verdict: own > theirs ? 'YOU WIN!' : own === theirs ? 'TIE!' : 'YOU LOSE',
  own,
  theirs,
})
