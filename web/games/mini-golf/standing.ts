import { wholeNum } from '../kit/numbers.ts'
import { HOLES } from './course.ts'
import { type Round, type Standing, strokesHere } from './round.ts'
import { capOf, maxedScore } from './scoring.ts'

/** How a duel stands, for the page that is loaded anew in its middle. Nothing is left to play after the last hole. */
export const standingOf = (round: Round) =>
  round.holeScores.length < HOLES.length
    ? { holeScores: round.holeScores, strokes: strokesHere(round) }
    : undefined

/** Nothing for a match that begins. */
export function readStanding(given: unknown): Standing | undefined {
  const kept = Object(given) as Partial<Standing>
  if (!Array.isArray(kept.holeScores)) return
  const holeScores = HOLES.slice(0, kept.holeScores.length).map((hole, n) =>
    wholeNum(kept.holeScores![n], 1, maxedScore(hole)),
  )
  const hole = HOLES[holeScores.length]
  // One putt is always left: without one, the hole would never end.
  return hole && { holeScores, strokes: wholeNum(kept.strokes, 0, capOf(hole) - 1) }
}
