import { byId } from '../kit/dom.ts'
import { type DuelOptions, duelSession } from '../kit/duel.ts'
import { drawMirrors } from './mirrors.ts'

/**
 * In a match each pair plays a game of its own, whenever it is ready; the overlay shows who is more alike. Only when the
 * other side stays away, the own game ends early: its result is all that they can still be told.
 */
export const versus = (game: Pick<DuelOptions, 'inLobby' | 'start' | 'walkover'>) =>
  duelSession({
    ...game,
    startButton: byId<HTMLButtonElement>('startBtn'),
    dress: { unit: '% MATCH', drawScores: drawMirrors },
  })
