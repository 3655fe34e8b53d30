import type { GameDress, MatchLink, MultiplayerOverlayModule } from '#core/globals/games.ts'
import type { MatchInputEvent, MatchScoreMeta } from '#core/records/games.ts'
import { whenParsed } from './dom.ts'
import { hop, leap } from './motion.ts'
import { waitingButton } from './waiting-button.ts'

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
  /** The match is over, since the opponent stayed away: `lost` ends a run that is still on. */
  walkover?: { running: () => boolean; lost: () => void }
}

export interface DuelSession {
  /** The page is a duel. True from the moment in which the page was parsed. */
  readonly active: boolean
  readonly link: MatchLink | null
  /**
   * This page has no connection. What it moves for both players stands still meanwhile: nobody wins by cutting the line.
   */
  readonly isCutOff: boolean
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
  /**
   * What the game needs to go on where it is, should its page be loaded anew: said with every step that counts. Without
   * it the run ends there.
   */
  keep(state: unknown): void
  /** What an earlier page of this match has kept. Check it: it comes from storage. */
  kept(): unknown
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
  const waiting = waitingButton(options.startButton, options.waitingText ?? 'WAITING FOR OPPONENT…')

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
    link.onPeerInput(({ action = '' }: MatchInputEvent) => {
      // Their word that they are ready got lost on the way, but they play already.
      if (waiting.on && options.firstMoves?.includes(action)) begin()
    })
    link.onPeerLeft(waiting.end)
    link.onPeerDisconnected(waiting.end)
    const { running, lost } = options.walkover ?? {}
    overlay.onOver(() => running?.() && lost?.())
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
    get isCutOff() {
      return !!overlay?.isCutOff()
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
    keep: state => overlay?.keep(state),
    kept: () => overlay?.kept(),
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
