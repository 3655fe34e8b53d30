import { wholeNum } from '../kit/numbers.ts'
import { HOLES } from './course.ts'
import { type Round, type Standing, strokesHere } from './round.ts'
import { capOf, maxedScore } from './scoring.ts'

const KEY = 'golfMatch'

/** Keeps how a duel stands, for the page that is loaded anew in its middle. */
export function keepStanding(round: Round, match: string) {
  const { holeScores } = round
  try {
    sessionStorage.setItem(KEY, JSON.stringify({ match, holeScores, strokes: strokesHere(round) }))
  } catch {}
}

/** Nothing for a match that begins. */
export function keptStanding(match: string): Standing | undefined {
  try {
    const kept = Object(JSON.parse(sessionStorage.getItem(KEY)!))
    if (kept.match !== match || !Array.isArray(kept.holeScores)) return
    const holeScores = HOLES.slice(0, kept.holeScores.length).map((hole, n) =>
      wholeNum(kept.holeScores[n], 1, maxedScore(hole)),
    )
    const hole = HOLES[holeScores.length]
    // One putt is always left: without one, the hole would never end.
    return hole && { holeScores, strokes: wholeNum(kept.strokes, 0, capOf(hole) - 1) }
  } catch {}
}
