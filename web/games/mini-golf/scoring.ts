import { HOLES, type Hole } from './course.ts'

/** So many strokes above par can be played; then the hole is given up for one more. */
const CAP_OVER = 3
export const capOf = ({ par }: Hole) => par + CAP_OVER
export const maxedScore = ({ par }: Hole) => par + CAP_OVER + 1

export const sum = (scores: readonly (number | undefined)[]) =>
  scores.reduce<number>((total, score) => total + (score ?? 0), 0)
export const totalPar = sum(HOLES.map(({ par }) => par))

export const inStrokes = (count: number) => `${count} stroke${count === 1 ? '' : 's'}`

/** How a score looks on the card; empty before the hole is over. */
export function cardClass(holeIdx: number, score: number | undefined): string {
  if (score === undefined) return ''
  const over = score - HOLES[holeIdx]!.par
  return over < -1 ? 'eagle' : over > 1 ? 'double' : ['birdie', 'par', 'bogey'][over + 1]!
}

/** What is said of a hole that is over. */
export function verdict(par: number, score: number, maxed: boolean) {
  const over = score - par
  if (maxed) return { title: 'MAXED', tone: 'bad', cue: 'maxed' } as const
  if (score === 1) return { title: 'ACE!', tone: 'ace', cue: 'ace' } as const
  if (over <= -2) return { title: 'EAGLE!', tone: 'ace', cue: 'jingleGreat' } as const
  if (over === -1) return { title: 'BIRDIE!', tone: 'good', cue: 'jingleGood' } as const
  if (!over) return { title: 'PAR', tone: 'good', cue: 'jingleGood' } as const
  return { title: over === 1 ? 'BOGEY' : `+${over}`, tone: 'bad', cue: 'flat' } as const
}

/** A whole round against par. */
export function againstPar(total: number): string {
  const over = total - totalPar
  if (!over) return `Even par (${totalPar})`
  return over > 0 ? `+${over} over par` : `${over} under par`
}
