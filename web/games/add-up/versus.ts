import type { GameLobby } from '#core/globals/games.ts'
import type { ToastType } from '#core/globals/interface.ts'
import type { MatchBlockedEvent } from '#core/records/games.ts'
import { face, fillFace } from '../kit/faces.ts'
import { readScore } from '../kit/numbers.ts'
import { keepRun, keptRun } from '../runtime/match-run.ts'
import { readPeer, unknownPeer } from '../runtime/versus/peer.ts'
import { goToGames } from '../runtime/versus/ways-out.ts'
import { cloneCells, emptyCells, maxTile } from './board.ts'
import { readCells } from './peer-board.ts'
import { type Player, spawnPlayer } from './players.ts'

/** How long an opponent who left or lost the connection may stay away. */
const PEER_WALKOVER_MS = 25_000
const SYNC_MS = 1500
const FINISH_AGAIN_MS = 2000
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

const whyRefused = ({ reason }: MatchBlockedEvent) =>
  reason === 'match_expired'
    ? 'This match has already ended.'
    : reason === 'already_in_match'
      ? 'You already have another match open.'
      : 'Could not join the match.'

/**
 * The one-to-one match: both play boards of their own and see the other's. Null on a page without one. The first run of
 * each counts; a rematch is played beside it.
 */
export function versus({ you, running, end, changed }: Options) {
  const link = window.MultiplayerLink?.fromUrl()
  if (!link) return null
  /** Beside their board, and in the results. */
  const faces = [face('O'), face('O')] as const
  let peer: Player | undefined
  let hasJoined = false
  /** The run that counts is over. */
  let hasEnded = false
  let hasFinished = false
  /** Their finish is known: what they play after it doesn't count here. */
  let isFinal = false
  let wasHeard = false
  // These three stay as they are when a rematch begins.
  let isOver = false
  let isGivenUp = false
  /** The backend says that they are away: it may close the match any moment. */
  let isAway = false
  /** This side has no connection: whether they are there can't be told. */
  let isCutOff = false
  let walkover: ReturnType<typeof setTimeout> | undefined
  let sync: ReturnType<typeof setInterval> | undefined
  let finishAgain: ReturnType<typeof setInterval> | undefined

  /** Whoever loads the page anew goes on with the same board. */
  function resume(me: Player) {
    const kept = keptRun(link!.matchId)
    const cells = kept && readCells(kept.state, emptyCells())
    if (!cells) return
    me.score = readScore(kept.score)
    me.state.cells = cells
    // It was over, or has no move left.
    if (kept.hasFinished) setTimeout(() => running() && end())
  }
  function keep(hasFinished = false) {
    const { score, state } = you()!
    keepRun({ match: link!.matchId, score, hasFinished, state: cloneCells(state.cells) })
  }

  function sendScore() {
    const me = you()
    if (!me) return
    const { cells, gameOver, won } = me.state
    link!.sendScore(me.score, { maxTile: maxTile(cells), cells: cloneCells(cells), gameOver, won })
  }
  const sendFinish = () => {
    const me = you()!
    link.sendFinish(me.score, { maxTile: maxTile(me.state.cells) })
  }
  /** A won board has nothing left to do: it waits for the other one only as long as that can still win. */
  function settle() {
    if (running() && you()?.state.won && (isOver || isGivenUp)) end()
  }

  /** Without a `reason`, for somebody who has never come, nothing is said. */
  function giveUpPeer(reason?: string) {
    clearTimeout(walkover)
    if (!peer || isOver || isGivenUp) return
    isGivenUp = true
    peer.state.hasLeft = !!reason
    changed(peer)
    settle()
    if (reason && running())
      toast(`${reason} — they didn't come back. Finish your run to claim the win!`, 'warning')
  }
  function schedulePeerWalkover(reason?: string) {
    clearTimeout(walkover)
    walkover = setTimeout(
      () => (isCutOff ? schedulePeerWalkover(reason) : giveUpPeer(reason)),
      PEER_WALKOVER_MS,
    )
  }
  function peerRecovered() {
    clearTimeout(walkover)
    wasHeard = true
    isGivenUp = isAway = false
    if (peer) peer.state.hasLeft = false
  }

  link.onPeerJoined(profile => {
    peerRecovered()
    for (const circle of faces) fillFace(circle, 'O', readPeer(unknownPeer, profile).avatarUrl)
    toast('Opponent joined the match')
    sendScore()
    // Who lost the connection has missed it.
    if (hasFinished) sendFinish()
  })
  link.onPeerScore(({ score, meta }) => {
    if (!peer) return
    peerRecovered()
    const points = readScore(score)
    if (isFinal && points !== peer.score) return
    peer.score = points
    if (meta && typeof meta === 'object') {
      const { cells, gameOver, won } = meta as Record<string, unknown>
      const { state } = peer
      state.cells = readCells(cells, state.cells) ?? state.cells
      if (typeof gameOver === 'boolean') state.gameOver = gameOver
      if (typeof won === 'boolean') state.won = won
      isOver = isFinal || state.gameOver || state.won
    }
    changed(peer)
    settle()
  })
  link.onPeerFinish(({ final_score }) => {
    clearInterval(finishAgain)
    if (!peer) return
    if (!isFinal) peer.score = readScore(final_score) || peer.score
    isFinal = isOver = true
    changed(peer)
    settle()
  })
  link.onPeerLeft(() => {
    isAway = true
    if (!peer || isOver) return
    toast('Opponent left — waiting to see if they return…', 'warning')
    schedulePeerWalkover('Opponent left')
  })
  link.onPeerDisconnected(({ reason }) => {
    // This side's own silence looks the same, but says nothing about them.
    isAway ||= reason !== 'timeout' && reason !== 'offline'
    if (!peer || isOver || isGivenUp) return
    if (reason === 'offline') return toast('You lost connection — reconnecting…', 'warning')
    toast('Opponent lost connection — waiting for them to reconnect…', 'warning')
    schedulePeerWalkover('Opponent lost connection')
  })
  link.onEnded(() => isAway && giveUpPeer('Opponent left'))
  link.onConnection(isUp => {
    isCutOff = !isUp
  })
  link.onDeclined(() => {
    toast('Your opponent declined. Returning to games…')
    setTimeout(goToGames, REFUSED_MS)
  })
  link.onBlocked(event => {
    // Every return of the connection joins again. A match that the other side has closed is still played to its end.
    if (event.reason === 'match_expired' && (isOver || isAway)) return
    toast(`${whyRefused(event)} Returning to games…`, 'error')
    setTimeout(goToGames, REFUSED_MS)
  })

  return {
    faces,
    /** They still play. */
    get isOpen() {
      return !isOver && !isGivenUp
    },
    /** Seats the opponent for a new run: an empty board until theirs arrives. */
    start(roster: GameLobby): Player {
      if (!hasJoined) {
        link.join()
        resume(you()!)
      }
      hasJoined = true
      hasFinished = isFinal = false
      clearInterval(finishAgain)
      clearInterval(sync)
      sync = setInterval(() => running() && sendScore(), SYNC_MS)
      if (!wasHeard) schedulePeerWalkover()
      peer = spawnPlayer(roster.addRemote('peer', 'OPPONENT'))
      peer.state.cells = emptyCells()
      return peer
    },
    /** After every move of one's own. */
    moved() {
      // Only the first run counts.
      if (!hasEnded) keep()
      sendScore()
      settle()
    },
    finish() {
      clearInterval(sync)
      hasFinished = true
      if (!hasEnded) keep(true)
      hasEnded = true
      sendFinish()
      // The link drops what it can't send.
      if (!isFinal) finishAgain = setInterval(sendFinish, FINISH_AGAIN_MS)
    },
  }
}
