/*
 * Shows a two-player match around a game and gives the game its hold on it through
 * window.MultiplayerOverlay. With a match in the address, start() builds the strip and the waiting
 * screen and makes a Match on the link. From then on Match reports its changes, and draw() brings
 * the screens in line with its state, from waiting to the result. Without one `match` stays
 * undefined: the calls do nothing or give neutral values, and onReady calls back at once, so a
 * game can play alone.
 */
import type { GameDress } from '#core/globals/games.ts'
import { element, whenParsed } from '#web/frame/dom.ts'
import { tellPlaying } from '../kit/playing.ts'
import { Match, type PeerIs } from './match.ts'
import styles from './versus/overlay.css?inline'
import { unknownPeer } from './versus/peer.ts'
import { endScreen, resultCard } from './versus/result.ts'
import { statusLine } from './versus/status.ts'
import { type PeerState, versusStrip } from './versus/strip.ts'
import { waitingScreen } from './versus/waiting.ts'
import { goToGames } from './versus/ways-out.ts'

/** In which one can read that there is nothing to play here. */
const READ_MS = 2000

let match: Match | undefined
let dress: GameDress = {}
const whenReady: (() => void)[] = []

const root = element('div', 'mp-root dark')
const strip = versusStrip()
const status = statusLine()
let waiting: ReturnType<typeof waitingScreen> | undefined
let end: ReturnType<typeof endScreen> | undefined
let hasResult = false

const rows: Record<PeerIs, [state: PeerState, label: string]> = {
  coming: ['waiting', 'WAITING'],
  declined: ['waiting', 'WAITING'],
  ready: ['playing', 'READY'],
  playing: ['playing', 'PLAYING'],
  left: ['waiting', 'LEFT'],
  lost: ['reconnecting', 'RECONNECTING…'],
  finished: ['finished', 'FINISHED'],
}

/** The screens say what the match says. */
function draw(now: Match) {
  // Runs on every change with the whole state, so each step has to bear repetition.
  const { peer, peerIs, theirs } = now
  strip.showOwnScore(now.own)
  strip.showPeer(peer, now.isNamed)
  if (theirs !== undefined) strip.showPeerScore(theirs)
  strip.showMeta(now.peerMeta)
  const [state, label] = rows[peerIs]
  // A finish without a known score reads FINISHED — 0.
  strip.showPeerState(state, peerIs === 'finished' ? `${label} — ${theirs ?? 0}` : label)
  if (peerIs === 'declined') waiting?.showDeclined()
  if (now.isPeerJoined || now.hasFinished || now.refusal) dismissWaiting()
  if (now.hasFinished || now.outcome) tellPlaying(false)
  // The outcome goes first: a match_expired that comes after the result doesn't replace it.
  if (now.outcome) showResult(now)
  else if (now.refusal === 'match_expired') {
    strip.showPeerState('finished', 'EXPIRED')
    setTimeout(goToGames, READ_MS)
  } else if (now.hasFinished && !end) {
    end = endScreen(now.own, now.whatIsAwaited)
    end.lay(root)
  } else end?.say(now.whatIsAwaited)
}

function showResult({ outcome, peer }: Match) {
  if (hasResult) return
  hasResult = true
  const result = { ...outcome!, peer, draw: dress.drawScores }
  // Whoever finished before the decision has the end screen up already, which takes the result; a
  // match decided in mid-run has none.
  if (end) end.showResult(result)
  else resultCard(result).lay(root)
}

function dismissWaiting() {
  if (!waiting) return
  waiting.lift()
  // Before the callbacks, so that an onReady from within one of them calls back at once and isn't
  // left in the queue.
  waiting = undefined
  // A run that is over already isn't begun anew.
  if (match?.hasFinished) return
  // Emptied as it is read: when the player has started alone, a late opponent calls nobody a
  // second time.
  for (const callback of whenReady.splice(0))
    try {
      callback()
    } catch {}
}

function start() {
  if (!new URLSearchParams(location.search).get('match')) return
  const link = window.MultiplayerLink?.fromUrl()
  if (!link) return console.warn('[MultiplayerOverlay] MultiplayerLink not loaded — skipping')
  document.head.append(element('style', '', styles))
  // Panels of the game leave this much room at their top.
  document.documentElement.style.setProperty('--versus-space', '132px')
  document.documentElement.classList.add('is-versus')
  root.append(strip.root, status.root)
  document.body.append(root)
  waiting = waitingScreen(dismissWaiting)
  waiting.lay(root)
  // `mine` can be read when the constructor has returned, so `changed` must not be called from
  // inside it.
  const mine = new Match(link, {
    changed: () => draw(mine),
    say: status.show,
  })
  match = mine
  link.onPeerPing(strip.pulse)
  // The game's script comes after this one.
  setTimeout(() => mine.takeUp())
}

window.MultiplayerOverlay = {
  isActive: () => !!match,
  matchId: () => match?.link.matchId ?? null,
  getLink: () => match?.link ?? null,
  update: (score, meta) => match?.update(score, meta),
  showScores: (own, theirs) => match?.showScores(own, theirs),
  finish: (score, meta) => match?.finish(score, meta),
  keep: state => match?.keep({ state }),
  kept: () => match?.keptState,
  dress(given) {
    // drawScores is read when the result is shown, while the unit is put up at once.
    dress = given
    if (given.unit) strip.showUnit(given.unit)
  },
  setPeerName: name => name && match?.meet({ display_name: name }),
  setPeerProfile: profile => match?.meet(profile),
  getPeerProfile() {
    const { name, avatarUrl, secureId, userId } = match?.peer ?? unknownPeer
    return { name, avatar_url: avatarUrl, secure_id: secureId, user_id: userId }
  },
  onReady(then) {
    // No waiting screen means nothing to wait for: there is no match, or the screen has been
    // lifted.
    if (!waiting || match?.isPeerJoined) then()
    else whenReady.push(then)
  },
  isPeerJoined: () => !!match?.isPeerJoined,
  readyUp: () => match?.readyUp(),
  onBothReady: then => match?.onBothReady(then),
  isBothReady: () => !!match?.areBothReady,
  isCutOff: () => !!match?.isCutOff,
  onOver: then => match?.onOver(then),
}

// start() appends to document.body, so the body has to exist by then.
whenParsed(start)
