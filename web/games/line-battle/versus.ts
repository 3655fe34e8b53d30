import { haptic } from '../kit/app.ts'
import { byId } from '../kit/dom.ts'
import { duelSession } from '../kit/duel.ts'
import { clampNum } from '../kit/numbers.ts'
import { pace } from '../kit/pace.ts'
import { decodeBoard, emptyBoard, encodeBoard } from './board.ts'
import type { Player } from './player.ts'

const BOARD_SYNC_MS = 500
/** Rows that one message can bring. */
const MAX_GARBAGE = 8

/** A count of rows that the opponent's phone sent: whole, and short enough for its place. */
const rows = (value: unknown, most = 9999) => Math.floor(clampNum(value, 0, most))

interface Options {
  player: Player
  playing: () => boolean
  inLobby: () => boolean
  start: () => void
  /** Ends the run; the results show after so many milliseconds. */
  stop: (resultsAfterMs: number) => void
}

/** The one-to-one match: each side plays its own board and shows a small copy of the other's. */
export function versus({ player, playing, inLobby, start, stop }: Options) {
  const peer = { board: emptyBoard(), lines: 0 }
  const syncDue = pace(BOARD_SYNC_MS)
  let peerFinished = false
  /** The opponent is gone: the run counts as it stands, and who comes back can play against it. */
  const endAlone = () => {
    stop(300)
    session.finish(player.lines)
  }
  const session = duelSession({
    inLobby,
    start,
    startButton: byId<HTMLButtonElement>('startBtn'),
    firstMoves: ['send_garbage', 'board_sync'],
    walkover: { running: playing, lost: endAlone },
    adopted(link) {
      byId('peerCell').classList.remove('hidden')
      byId('lobbySub').replaceChildren(byId<HTMLTemplateElement>('duelSub').content)
      player.happens.attack = lines => session.send('send_garbage', { lines })

      link.onPeerInput(({ action, payload }) => {
        if (action === 'send_garbage') {
          const lines = rows(payload?.lines, MAX_GARBAGE)
          if (!lines) return
          player.pendingGarbage.push({ lines, at: player.now() })
          haptic('medium')
        }
        if (action === 'board_sync') peer.board = decodeBoard(payload?.g) ?? peer.board
      })
      link.onPeerScore(({ score }) => {
        peer.lines = rows(score)
      })
      link.onPeerFinish(({ final_score }) => {
        session.cancelWalkover()
        peer.lines = rows(final_score) || peer.lines
        // It is repeated at every return. Who heard it before their run plays to the end.
        const heardBefore = peerFinished
        peerFinished = true
        if (heardBefore || !playing()) return
        player.alive = false
        stop(600)
        session.finish(player.lines)
      })
      link.onPeerLeft(() => {
        if (playing()) endAlone()
      })
    },
  })

  return {
    peer,
    session,
    reset() {
      peer.board = emptyBoard()
      peer.lines = 0
      syncDue.reset()
    },
    /** Sends the settled blocks, twice a second. */
    sync() {
      if (session.active && syncDue()) session.send('board_sync', { g: encodeBoard(player.board) })
    },
  }
}
