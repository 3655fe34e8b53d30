import type { GameLobby } from '#core/globals/games.ts'
import type { ToastType } from '#core/globals/interface.ts'
import type { MatchBlockedEvent } from '#core/records/games.ts'
import { face, fillFace } from '../kit/faces.ts'
import { Match } from '../runtime/match.ts'
import { goToGames } from '../runtime/versus/ways-out.ts'
import { cloneCells, emptyCells, maxTile } from './board.ts'
import { readCells } from './peer-board.ts'
import { type Player, rate, spawnPlayer } from './players.ts'

const SYNC_MS = 1500
/** Time to read why one has to go. */
const REFUSED_MS = 2500

interface Options {
  you: () => Player | undefined
  running: () => boolean
  /** Ends the own run. */
  end: () => void
  /** Something about the opponent has changed. */
  changed: (peer: Player) => void
}

function toast(message: string, type: ToastType = 'info') {
  const toasts = window.ToastUtils
  ;(toasts?.showToast ?? toasts?.show)?.call(toasts, message, type)
}

const whyRefused = (reason: MatchBlockedEvent['reason']) =>
  reason === 'match_expired'
    ? 'This match has already ended.'
    : reason === 'already_in_match'
      ? 'You already have another match open.'
      : 'Could not join the match.'

/** The one-to-one match: both play boards of their own and see the other's. Null on a page without one. */
export function versus({ you, running, end, changed }: Options) {
  const link = window.MultiplayerLink?.fromUrl()
  if (!link) return null
  /** Beside their board, and in the results. */
  const faces = [face('O'), face('O')] as const
  let peer: Player | undefined
  let sync: ReturnType<typeof setInterval> | undefined
  let isSentAway = false

  const match = new Match(link, { changed: follow, say() {} })
  match.onOver(() => running() && end())

  function sendAway(why: string, type: ToastType) {
    if (isSentAway) return
    isSentAway = true
    toast(`${why} Returning to games…`, type)
    setTimeout(goToGames, REFUSED_MS)
  }

  /** The boards say what the match says. */
  function follow() {
    const me = you()
    if (match.refusal) sendAway(whyRefused(match.refusal), 'error')
    if (match.peerIs === 'declined') sendAway('Your opponent declined.', 'info')
    if (!peer || !me) return
    const { state } = peer
    peer.score = match.theirs ?? 0
    const { cells, gameOver, won } = (match.peerMeta ?? {}) as Record<string, unknown>
    state.cells = readCells(cells, state.cells) ?? state.cells
    state.gameOver = gameOver === true
    state.won = won === true
    if (match.outcome) {
      state.hasLeft = match.outcome.theirs === null
      me.state.hasLeft = match.outcome.own === null
    }
    for (const circle of faces) fillFace(circle, 'O', match.peer.avatarUrl)
    changed(peer)
    settle()
  }
  /** A won board has nothing left to do: it waits for the other one only as long as that can still win. */
  function settle() {
    const isOver = match.peerIs === 'finished' || peer!.state.gameOver || peer!.state.won
    const { won, gameOver } = you()!.state
    const isDone = gameOver || (won && (isOver || !match.isPeerJoined))
    if (running() && (match.hasFinished || isDone)) end()
  }

  function sendScore() {
    const { score, state } = you()!
    const { gameOver, won } = state
    const cells = cloneCells(state.cells)
    match.keep({ state: cells })
    match.update(score, { maxTile: maxTile(cells), cells, gameOver, won })
  }

  const isAwaited = () => !match.outcome && match.peerIs !== 'finished'
  link.onPeerJoined(() => {
    toast('Opponent joined the match')
    if (running()) sendScore()
  })
  link.onPeerLeft(() => isAwaited() && toast('Opponent left — waiting to see if they return…', 'warning'))
  link.onPeerDisconnected(({ reason }) => {
    if (!isAwaited()) return
    if (reason === 'offline') toast('You lost connection — reconnecting…', 'warning')
    else toast('Opponent lost connection — waiting for them to reconnect…', 'warning')
  })

  return {
    faces,
    match,
    /** Seats the opponent: an empty board until theirs arrives. */
    start(roster: GameLobby): Player {
      const me = you()!
      // Whoever loads the page anew goes on with the same board.
      const cells = readCells(match.keptState, emptyCells())
      if (cells) {
        me.score = match.own
        me.state.cells = cells
        rate(me)
      }
      peer = spawnPlayer(roster.addRemote('peer', 'OPPONENT'))
      peer.state.cells = emptyCells()
      sync = setInterval(sendScore, SYNC_MS)
      // The run begins first.
      setTimeout(() => match.takeUp())
      return peer
    },
    /** After every move of one's own. */
    moved() {
      if (running()) sendScore()
      settle()
    },
    finish() {
      clearInterval(sync)
      // The board as it ends.
      sendScore()
      const { score, state } = you()!
      match.finish(score, { maxTile: maxTile(state.cells) })
    },
  }
}
