/*
 * Sets up the duel session for the arena, with countdown and play both counting as a running
 * match. Once a link is adopted, the lobby changes its look and the opponent's face and board
 * messages are led to the tags and the arena.
 */
import { byId } from '../kit/dom.ts'
import { duelSession } from '../kit/duel.ts'
import type { Arena } from './arena.ts'
import { coils } from './coils.ts'
import { readColor } from './peers.ts'
import { hearBoard } from './relay.ts'
import { showFace } from './tags.ts'

interface Options {
  arena: Arena
  inLobby: () => boolean
  start: () => void
  end: () => void
}

/** The one-to-one match: both snakes in one arena. */
export const versus = ({ arena, inLobby, start, end }: Options) =>
  duelSession({
    inLobby,
    start,
    startButton: byId<HTMLButtonElement>('startBtn'),
    dress: { unit: 'ORBS', drawScores: coils() },
    firstMoves: ['snake_state', 'food_eat'],
    walkover: { running: () => ['countdown', 'playing'].includes(arena.phase), lost: end },
    adopted(link, overlay) {
      // This moves the template's content out and leaves it empty, so it works once for each page.
      byId('lobbySub').replaceChildren(byId<HTMLTemplateElement>('duelSub').content)
      byId('survivalBtn').classList.add('hidden')
      link.onPeerJoined(() => showFace(overlay.getPeerProfile().avatar_url))
      hearBoard(link, arena, (_, color) => ({ name: 'OPPONENT', colorA: readColor(color) }))
    },
  })
