import { byId } from '../kit/dom.ts'
import { type DuelOptions, duelSession } from '../kit/duel.ts'
import { wholeNum } from '../kit/numbers.ts'
import { drawPile } from './buttons.ts'
import { TOTAL_ROUNDS } from './run.ts'

/** Each runs alone; how often each was right decides. */
export function versus(game: Required<Pick<DuelOptions, 'inLobby' | 'start' | 'walkover'>>) {
  /** Also from before the own run: the two don't begin together. */
  let theirs = 0
  const session = duelSession({
    ...game,
    startButton: byId<HTMLButtonElement>('startBtn'),
    dress: { unit: 'HITS', drawScores: drawPile },
    adopted(link) {
      link.onPeerScore(({ score }) => {
        theirs = wholeNum(score, 0, TOTAL_ROUNDS)
      })
      link.onPeerFinish(({ final_score }) => {
        theirs = wholeNum(final_score, 0, TOTAL_ROUNDS) || theirs
      })
    },
  })
  return {
    session,
    get theirs() {
      return theirs
    },
  }
}
