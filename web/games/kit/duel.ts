import type { GameDress, MatchLink, MultiplayerOverlayModule } from '#core/globals/games.ts'
import type { MatchInputEvent, MatchScoreMeta } from '#core/records/games.ts'
import { whenParsed } from './dom.ts'
import { hop, leap } from './motion.ts'
import { waitingButton } from './waiting-button.ts'

/** Time for an opponent to come back: the backend's 20 s and a margin. */
const WALKOVER_MS = 25_000
/** After this the start button comes back when nobody has joined. */
const JOIN_MS = 20_000

export interface DuelOptions {
  /** The start screen shows: a duel begins from nowhere else. */
  inLobby: () => boolean
  /** Begins the run (the countdown first). */
  start: () => void
  startButton: HTMLButtonElement
  waitingText?: string
  /** What the scores count, and how a result looks. */
  dress?: GameDress
  /** Messages that only a playing opponent sends: one of them starts a side that still waits. */
  firstMoves?: string[]
  /**
   * The page is a duel: change the lobby's text, add handlers to the link. Runs once; handlers can't be removed.
   * The overlay's handlers and this session's run before yours.
   */
  adopted?: (link: MatchLink, overlay: MultiplayerOverlayModule) => void
  /** The game ends its own run when the opponent stays away: `lost` runs after 25 s without a sign of life. */
  walkover?: { running: () => boolean; lost: () => void }
}

export interface DuelSession {
  /** The page is a duel. True from the moment in which the page was parsed. */
  readonly active: boolean
  readonly link: MatchLink | null
  /** For the start button: begins alone at once, in a duel when both sides are ready. */
  pressStart(): void
  /** Ends the waiting for the opponent and gives the button back. */
  stopWaiting(): void
  /** These do nothing outside a duel. */
  send(action: string, payload?: unknown): void
  update(score: number, meta?: MatchScoreMeta): void
  /** Where each page knows both scores: shows them at once and sends nothing. */
  showScores(own: number, theirs: number): void
  finish(score: number): void
  /** A great moment: the own score leaps in the strip. */
  leap(): void
  /** Something of ours has reached the opponent: their face hops. */
  hopPeer(): void
}

const inStrip = (part: string) => document.querySelector(`.mp-strip-row${part}`)

/** Everything of a one-to-one match that is the same in every game. */
export function duelSession(options: DuelOptions): DuelSession {
  let overlay: MultiplayerOverlayModule | undefined
  let link: MatchLink | null = null
  let walkover: ReturnType<typeof setTimeout> | undefined
  let peerFinished = false
  const waiting = waitingButton(options.startButton, options.waitingText ?? 'WAITING FOR OPPONENT…')

  const cancelWalkover = () => {
    clearTimeout(walkover)
    walkover = undefined
  }
  const begin = () => {
    if (!options.inLobby()) return
    waiting.end()
    options.start()
  }

  function adopt() {
    if (overlay || !window.MultiplayerOverlay?.isActive()) return
    overlay = window.MultiplayerOverlay
    link = overlay.getLink()
    if (options.dress) overlay.dress(options.dress)
    if (!link) return
    link.onPeerPing(cancelWalkover)
    link.onPeerScore(cancelWalkover)
    // Who has finished may go: the own run counts to its end.
    link.onPeerFinish(() => {
      peerFinished = true
      cancelWalkover()
    })
    link.onPeerInput((event: MatchInputEvent) => {
      cancelWalkover()
      // Their word that they are ready got lost on the way, but they play already.
      if (waiting.on && options.firstMoves?.includes(event.action ?? '')) begin()
    })
    link.onPeerLeft(() => {
      cancelWalkover()
      waiting.end()
    })
    link.onPeerDisconnected(() => {
      waiting.end()
      const rule = options.walkover
      if (!rule?.running() || walkover || peerFinished) return
      walkover = setTimeout(() => {
        walkover = undefined
        if (rule.running()) rule.lost()
      }, WALKOVER_MS)
    })
    options.adopted?.(link, overlay)
  }
  whenParsed(adopt)

  return {
    get active() {
      return !!overlay
    },
    get link() {
      return link
    },
    pressStart() {
      adopt()
      if (!overlay || overlay.isBothReady()) return options.start()
      waiting.begin(JOIN_MS, () => !overlay?.isPeerJoined())
      overlay.readyUp()
      // Not bound to the waiting: who got the button back still starts together with the other side.
      overlay.onBothReady(begin)
    },
    stopWaiting: () => waiting.end(),
    send: (action, payload) => link?.sendInput(action, payload),
    update: (score, meta) => overlay?.update(score, meta),
    showScores: (own, theirs) => overlay?.showScores(own, theirs),
    finish: score => overlay?.finish(score),
    leap() {
      const score = inStrip('.own .mp-score')
      if (score) leap(score)
    },
    hopPeer() {
      const face = inStrip('.peer .game-face')
      if (face) hop(face)
    },
  }
}
