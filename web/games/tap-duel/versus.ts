import { byId } from '../kit/dom.ts'
import { type DuelOptions, duelSession } from '../kit/duel.ts'
import { wholeNum } from '../kit/numbers.ts'
import { drawTowers } from './towers.ts'

interface Options extends Required<Pick<DuelOptions, 'inLobby' | 'start' | 'walkover'>> {
  /** How many rounds the opponent has won. */
  heard: (score: number) => void
}

const MOST = 99

/** Each phone runs rounds of its own; only what was won is told. */
export function versus({ heard, ...game }: Options) {
  /** Also from before the own first round: the two don't begin together. */
  let theirs = 0
  const session = duelSession({
    ...game,
    startButton: byId<HTMLButtonElement>('beginBtn'),
    dress: { unit: 'ROUNDS', drawScores: drawTowers },
    adopted(link) {
      link.onPeerScore(({ score }) => {
        theirs = wholeNum(score, 0, MOST)
        heard(theirs)
      })
      // In case that their last score got lost. It is said again and again.
      link.onPeerFinish(({ final_score }) => {
        const final = wholeNum(final_score, 0, MOST)
        if (final === theirs) return
        theirs = final
        heard(theirs)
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
