import { whenParsed } from '../kit/dom.ts'
import { readScore } from '../kit/numbers.ts'
import { tellPlaying } from '../kit/playing.ts'
import { drawTotems } from './totems.ts'
import type { Visit } from './visit.ts'

/**
 * The one-to-one match: while both play, levels are compared. Whoever leaves has finished, and from then on catches
 * count, on both sides.
 */
export function versus(visit: Visit) {
  let theirs: number | undefined
  const overlay = () => (window.MultiplayerOverlay?.isActive() ? window.MultiplayerOverlay : undefined)
  const compare = () => {
    if (theirs !== undefined) overlay()?.showScores(visit.pokedTotal, theirs)
  }
  whenParsed(() => {
    overlay()?.dress({ unit: 'LEVEL', drawScores: drawTotems })
    overlay()
      ?.getLink()
      ?.onPeerFinish(event => {
        theirs = readScore(event.final_score)
        overlay()?.dress({ unit: 'CATCHES', drawScores: drawTotems })
        compare()
      })
  })
  return {
    /** From now on, leaving the page counts as the end of the run. */
    begin() {
      tellPlaying(true)
      // Before the link leaves the match, which it does at the same event: afterwards nothing is sent.
      addEventListener('pagehide', () => overlay()?.finish(visit.pokedTotal), { capture: true, once: true })
    },
    poked: compare,
    levelUp() {
      overlay()?.update(visit.level)
      compare()
    },
  }
}
