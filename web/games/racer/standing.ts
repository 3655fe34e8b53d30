import type { DuelSession } from '../kit/duel.ts'
import { readScore } from '../kit/numbers.ts'

/** Milliseconds: who isn't back by then stays away, and the match is about to end. */
const SETTLE_MS = 24_000

/**
 * Both scores, as both pages know them. A connection that doesn't come back ends the match on both sides: then they
 * compare what stood when they last heard of each other, or each would have driven on alone and won.
 */
export function standing(session: Pick<DuelSession, 'update' | 'showScores' | 'finish'>) {
  let [sent, known, theirs] = [0, 0, 0]
  let isSilent = false
  let settling: ReturnType<typeof setTimeout> | undefined
  // Then nothing more is to be heard, and the own run counts to its end.
  let [hasFinished, hasLeft] = [false, false]
  let final: number | undefined

  function heard() {
    known = sent
    if (!isSilent) return
    isSilent = false
    clearTimeout(settling)
    if (final !== undefined) session.finish(final)
  }
  return {
    update(score: number) {
      if (!isSilent) {
        sent = score
        session.update(score)
      } else if (settling) session.showScores(score, theirs)
    },
    /** While they hear nothing, the score waits for them. */
    finish(score: number) {
      if (isSilent) final = score
      else session.finish(score)
    },
    heard,
    heardScore(score: unknown) {
      theirs = readScore(score)
      heard()
    },
    finished() {
      hasFinished = true
      heard()
    },
    left() {
      hasLeft = true
      heard()
    },
    joined() {
      hasLeft = false
      heard()
    },
    silent() {
      if (isSilent || hasFinished || hasLeft) return
      isSilent = true
      settling = setTimeout(() => {
        settling = undefined
        session.showScores(known, theirs)
      }, SETTLE_MS)
    },
  }
}
