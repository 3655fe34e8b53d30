import { clampNum, wholeNum } from '../kit/numbers.ts'
import { H, HOLES, type Place, W } from './course.ts'

const LAST = HOLES.length
/** Strokes that a message can tell of one hole. */
const MOST_STROKES = 12

export const GHOST_TINT = '#c084fc'

/** The opponent's ball, as far as it is known. */
export interface Ghost extends Place {
  /** Index of the hole it is on. */
  h: number
  /** Where it was last; the drawn place follows. */
  tx: number
  ty: number
}

/** A round as one number, where more is better: a hundred for each hole that is over, less all strokes. */
export const overlayScore = (holesDone: number, strokes: number) => Math.max(0, 100 * holesDone - strokes)

/** The opponent of a duel, known by what their page tells. */
export function makeRival() {
  const rival = {
    strokes: 0,
    holesDone: 0,
    finished: false,
    /** Their last score. */
    points: 0,
    ghost: undefined as Ghost | undefined,
    /** "12 · H4" */
    get pill() {
      return `${rival.strokes} · H${(rival.ghost?.h ?? Math.min(rival.holesDone, LAST - 1)) + 1}`
    },

    /**
     * Each hundred of the score is a hole that is over, less the strokes. Those can be more than a hundred, too: but
     * they never get fewer.
     */
    hearScore(value: unknown) {
      if (rival.finished) return
      const points = wholeNum(value, 0, 100 * LAST)
      // Their page has begun anew: a round never loses as much by strokes.
      if (points < rival.points - 50) rival.strokes = 0
      rival.points = points
      if (!points) return
      rival.holesDone = Math.min(LAST, Math.ceil((points + rival.strokes) / 100))
      rival.strokes = 100 * rival.holesDone - points
    },
    /** The final score is read by the length of the round. */
    hearFinish(value: unknown) {
      rival.points = wholeNum(value, 0, 100 * LAST)
      rival.strokes = wholeNum(100 * LAST - rival.points, LAST, 9 * LAST)
      rival.holesDone = LAST
      rival.finished = true
    },
    hearGolf(payload: unknown) {
      const { h, s, x, y } = readMessage(payload)
      // On another hole it doesn't glide there.
      if (rival.ghost?.h !== h) rival.ghost = { h, x, y, tx: x, ty: y }
      Object.assign(rival.ghost!, { tx: x, ty: y })
      // A score can't fall below 0: it says nothing of the first hole.
      if (!rival.points && !h) rival.strokes = s
    },
  }
  return rival
}
export type Rival = ReturnType<typeof makeRival>

/** What the other page says of its ball or its hole, inside the bounds of the game. */
export function readMessage(payload: unknown) {
  const { h, s, x, y } = Object(payload) as Record<string, unknown>
  return {
    h: Math.round(clampNum(h, 0, LAST - 1)),
    s: Math.round(clampNum(s, 0, MOST_STROKES)),
    x: Math.round(clampNum(x, 0, W)),
    y: Math.round(clampNum(y, 0, H)),
  }
}
