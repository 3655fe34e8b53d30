import { haptic } from '../kit/app.ts'
import { byId } from '../kit/dom.ts'
import { duelSession } from '../kit/duel.ts'
import { wholeNum } from '../kit/numbers.ts'
import { pace } from '../kit/pace.ts'
import { decodeBoard, emptyBoard, encodeBoard } from './board.ts'
import { opponent } from './opponent.ts'
import type { Player } from './player.ts'
import { show } from './show.ts'
import { drawTowers } from './tower.ts'

const BOARD_SYNC_MS = 500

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
  const peer = { board: emptyBoard(), run: opponent(player.now) }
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
    dress: { unit: 'LINES', drawScores: drawTowers },
    firstMoves: ['send_garbage', 'board_sync'],
    walkover: { running: playing, lost: endAlone },
    adopted(link) {
      byId('peerCell').classList.remove('hidden')
      byId('lobbySub').replaceChildren(byId<HTMLTemplateElement>('duelSub').content)
      player.happens.attack = lines => {
        session.send('send_garbage', { lines })
        const { x, y, width, height } = byId('peerCanvas').getBoundingClientRect()
        show.sent(lines, { x: x + width / 2, y: y + height / 2 }, session.hopPeer)
      }

      link.onPeerInput(({ action, payload }) => {
        if (action === 'send_garbage') {
          const lines = peer.run.attack(payload?.lines)
          if (!lines) return
          player.pendingGarbage.push({ lines, at: player.now() })
          haptic('medium')
        }
        if (action === 'board_sync') peer.board = decodeBoard(payload?.g) ?? peer.board
      })
      link.onPeerScore(({ score }) => peer.run.report(score))
      link.onPeerFinish(({ final_score }) => {
        if (final_score) peer.run.report(final_score)
        // It is repeated at every return. Who heard it before their run plays to the end.
        const heardBefore = peerFinished
        peerFinished = true
        if (heardBefore || !playing()) return
        player.alive = false
        stop(600)
        session.finish(player.lines)
      })
    },
  })

  /** For the page that is loaded anew in the middle of the run. */
  function keep() {
    const { board, lines, level, sent, pendingGarbage } = player
    const garbage = pendingGarbage.reduce((sum, each) => sum + each.lines, 0)
    session.keep({ board: encodeBoard(board), lines, level, sent, garbage })
  }
  function resume() {
    const kept = session.kept() as Record<string, unknown> | undefined
    if (!kept) return
    player.board = decodeBoard(kept.board) ?? player.board
    player.lines = wholeNum(kept.lines, 0, 9999)
    player.level = wholeNum(kept.level, 1, 999)
    player.sent = wholeNum(kept.sent, 0, 9999)
    const lines = wholeNum(kept.garbage, 0, 99)
    if (lines) player.pendingGarbage.push({ lines, at: player.now() })
  }

  return {
    peer,
    session,
    /** A new run, or the one that an earlier page of this match has begun. */
    reset() {
      peer.board = emptyBoard()
      syncDue.reset()
      resume()
    },
    /** Sends the settled blocks, twice a second. */
    sync() {
      if (!session.active || !syncDue()) return
      session.send('board_sync', { g: encodeBoard(player.board) })
      keep()
    },
  }
}
