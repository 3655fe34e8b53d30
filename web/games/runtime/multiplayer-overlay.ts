import type { GameDress, MatchLink } from '#core/globals/games.ts'
import type { MatchPeerProfile, MatchScoreMeta } from '#core/records/games.ts'
import { element, whenParsed } from '#web/frame/dom.ts'
import { fetchMatchResult } from '../api.ts'
import { readScore } from '../kit/numbers.ts'
import styles from './versus/overlay.css?inline'
import { type Peer, readPeer, unknownPeer } from './versus/peer.ts'
import { endScreen, resultCard, type Standing, standing } from './versus/result.ts'
import { statusLine } from './versus/status.ts'
import { versusStrip } from './versus/strip.ts'
import { waitingScreen } from './versus/waiting.ts'
import { goToGames } from './versus/ways-out.ts'

const NO_SHOW_MS = 15_000
const READY_RESEND_MS = 2000
const FINISH_RESEND_MS = 2000
const JOIN_AGAIN_MS = 3000
/** The backend holds a match open for 20 s; its own outcome should come first. */
const WALKOVER_MS = 25_000

type Timer = ReturnType<typeof setTimeout> | undefined
type Callbacks = (() => void)[]

let link: MatchLink | null = null
let matchId: string | null = null
let myScore = 0
let peerScore = 0
let peer: Peer = unknownPeer
let peerNamed = false
let peerJoined = false
let finished = false
let finalMeta: MatchScoreMeta | null | undefined
let peerFinished = false
let finalAnnounced = false
/** Why the opponent isn't in the match now. */
let absence = ''
/** This side has no connection. */
let isCutOff = false
let iAmReady = false
let peerIsReady = false
let noShow: Timer
let walkover: Timer
let joinAgain: Timer
let readyResend: ReturnType<typeof setInterval> | undefined
let finishResend: ReturnType<typeof setInterval> | undefined
let dress: GameDress = {}
const whenReady: Callbacks = []
const whenBothReady: Callbacks = []

const root = element('div', 'mp-root dark')
const strip = versusStrip()
const status = statusLine()
let waiting: ReturnType<typeof waitingScreen> | undefined
let end: ReturnType<typeof endScreen> | undefined

function runAll(callbacks: Callbacks) {
  for (const callback of callbacks.splice(0))
    try {
      callback()
    } catch {}
}

// The start

function armNoShow() {
  clearTimeout(noShow)
  noShow = setTimeout(() => {
    if (!peerJoined) waiting?.askWhetherToWait()
  }, NO_SHOW_MS)
}
function dismissWaiting() {
  clearTimeout(noShow)
  if (!waiting) return
  waiting.lift()
  waiting = undefined
  runAll(whenReady)
}

const bothReady = () => iAmReady && peerIsReady
function sendReady() {
  link?.sendInput('ready_up', {})
}
function readyUp() {
  if (!link || iAmReady) return
  iAmReady = true
  sendReady()
  clearInterval(readyResend)
  // The link drops what it can't send: say it again until the other side answers.
  readyResend = setInterval(() => {
    if (peerIsReady || finished) clearInterval(readyResend)
    else sendReady()
  }, READY_RESEND_MS)
  if (peerIsReady) runAll(whenBothReady)
}

// The opponent

function applyProfile(given: MatchPeerProfile) {
  if (given.display_name) peerNamed = true
  peer = readPeer(peer, given)
  strip.showPeer(peer, peerNamed)
}

const LEFT = 'Opponent left the match'
const SILENT = 'Opponent lost connection'

const whatIsAwaited = () => {
  if (isCutOff) return 'You lost connection. Reconnecting…'
  return absence ? `${absence}. Unless they come back, you win.` : `Waiting for ${peer.name} to finish...`
}
function peerIsGone(why: string) {
  absence = why
  end?.say(whatIsAwaited())
  clearTimeout(walkover)
  walkover = setTimeout(async () => {
    // Whoever is away, too, may be the one who has lost. A dead line takes longer to be noticed than a silence.
    const isSure = !isCutOff && (why !== SILENT || (await isReached()))
    if (!absence) return
    if (isSure) announceWalkover()
    else peerIsGone(why)
  }, WALKOVER_MS)
}
function peerIsHere() {
  clearTimeout(walkover)
  if (!absence) return
  absence = ''
  end?.say(whatIsAwaited())
}

function hearPeer(link: MatchLink) {
  link.onPeerJoined(event => {
    peerJoined = true
    peerIsHere()
    dismissWaiting()
    if (event.display_name) applyProfile(event)
    else if (event.user_id) {
      peer = { ...peer, name: `P${String(event.user_id).slice(-3)}` }
      strip.showPeerName(peer.name)
    }
    if (!peerFinished) strip.showPeerState('playing', 'READY')
    status.show('Opponent joined!', 1800)
    link.sendScore(myScore)
    if (iAmReady) sendReady()
    // Who lost the connection, or reloads, has missed it: they would wait for it for ever.
    if (finished) link.sendFinish(myScore, finalMeta)
  })
  link.onPeerScore(event => {
    peerIsHere()
    if (!peerFinished) {
      peerScore = readScore(event.score)
      if (peerScore > 0) strip.showPeerState('playing', 'PLAYING')
      strip.showPeerScore(peerScore)
    }
    strip.showMeta(event.meta)
  })
  link.onPeerPing(() => {
    peerIsHere()
    if (peerFinished) return
    if (strip.peerState === 'reconnecting') strip.showPeerState('playing', 'PLAYING')
    strip.pulse()
  })
  link.onPeerFinish(event => {
    // It is said again and again, as long as this run lasts.
    const isNews = !peerFinished
    if (event.final_score !== undefined && isNews) peerScore = readScore(event.final_score)
    peerFinished = true
    peerIsHere()
    strip.showPeerScore(peerScore)
    strip.showPeerState('finished', `FINISHED — ${peerScore}`)
    if (finished) announce('Match complete')
    else if (isNews) status.show(`${peer.name} finished with ${peerScore} — beat it to win!`, 5000)
  })
  link.onPeerLeft(() => {
    status.show(LEFT, 3000)
    if (finalAnnounced || peerFinished) return
    strip.showPeerState('waiting', 'LEFT')
    peerIsGone(LEFT)
  })
  link.onPeerDisconnected(event => {
    if (finalAnnounced || peerFinished || event.reason === 'offline') return
    const isSilence = event.reason === 'timeout'
    // Their silence is no news after the backend's word.
    if (isSilence && absence) return
    strip.showPeerState('reconnecting', 'RECONNECTING…')
    const reason = isSilence ? SILENT : 'Opponent disconnected'
    status.show(`${reason} — waiting for them to reconnect…`, 4000)
    peerIsGone(reason)
  })
  link.onConnection(isUp => {
    isCutOff = !isUp
    if (finalAnnounced) return
    if (isCutOff && peerJoined) status.show('You lost connection — reconnecting…', 4000)
    end?.say(whatIsAwaited())
  })
  link.onEnded(() => {
    // They were away for too long, or have given up.
    if (absence && !peerFinished) announceWalkover()
    else if (!finished || !peerFinished) void lookForResult()
  })
  link.onBlocked(event => {
    // A connection that comes back joins again, also under the result: who reads it stays.
    if (finalAnnounced) return
    dismissWaiting()
    if (event.reason === 'match_expired') {
      status.show('This match has ended. Returning to games…', 3000)
      strip.showPeerState('finished', 'EXPIRED')
      const leaving = setTimeout(goToGames, 2000)
      // It ended while this side was away.
      if (peerJoined) void lookForResult().then(isShown => isShown && clearTimeout(leaving))
    } else if (event.reason === 'already_in_match') {
      status.show('You already have another match open. Close it to join this one.', 6000)
      // Nobody tells when the other one is closed; every refusal leads to the next try.
      clearTimeout(joinAgain)
      joinAgain = setTimeout(() => link.join(), JOIN_AGAIN_MS)
    } else status.show('Could not join match.', 6000)
  })
  link.onDeclined(() => {
    clearTimeout(noShow)
    waiting?.showDeclined()
  })
  link.onPeerInput(event => {
    if (event.action !== 'ready_up') return
    peerIsReady = true
    if (iAmReady) runAll(whenBothReady)
  })
}

// The end

function announce(reason: string, given: Standing = standing(myScore, peerScore)) {
  clearInterval(finishResend)
  clearTimeout(walkover)
  if (finalAnnounced) return
  finalAnnounced = true
  const outcome = { ...given, peer, draw: dress.drawScores }
  if (end) end.showResult(outcome, reason)
  else resultCard(outcome, reason).lay(root)
}
/** Whoever leaves a running match has lost it, however far ahead they were. */
const announceWalkover = () => announce(absence, { verdict: 'YOU WIN!', own: myScore, theirs: null })

/** Whether the backend can be asked at all. */
const isReached = () =>
  fetchMatchResult(matchId!).then(
    () => true,
    error => !!error.status,
  )

/** The backend knows what this page has missed. Tells whether there was a result to show; the app has its own screen. */
async function lookForResult(): Promise<boolean> {
  if (window.parent !== window) return false
  const result = await fetchMatchResult(matchId!).catch(() => null)
  const verdicts = { win: 'YOU WIN!', tie: 'TIE!', loss: 'YOU LOSE', abandoned: null, pending: null } as const
  const verdict = result && verdicts[result.outcome]
  if (!verdict) return false
  const { your_score: own = null, opponent_score: theirs = null } = result
  const reason = verdict === 'YOU WIN!' ? LEFT : 'You were away for too long'
  announce(own === null || theirs === null ? reason : 'Match complete', { verdict, own, theirs })
  return true
}

function finish(final?: number | null, meta?: MatchScoreMeta | null) {
  if (!link || finished) return
  if (final !== undefined && final !== null) {
    myScore = readScore(final)
    strip.showOwnScore(myScore)
  }
  finished = true
  finalMeta = meta
  const tell = () => link?.sendFinish(myScore, meta)
  tell()
  if (peerFinished) return announce('Match complete')
  // The link drops what it can't send; the other side would wait for it for ever.
  finishResend = setInterval(tell, FINISH_RESEND_MS)
  // After a walkover the result stands already.
  if (finalAnnounced) return
  end = endScreen(myScore, whatIsAwaited())
  end.lay(root)
}

function start() {
  const id = new URLSearchParams(location.search).get('match')
  if (!id) return
  if (!window.MultiplayerLink) {
    console.warn('[MultiplayerOverlay] MultiplayerLink not loaded — skipping')
    return
  }
  matchId = id
  document.head.append(element('style', '', styles))
  // Panels of the game leave this much room at their top.
  document.documentElement.style.setProperty('--versus-space', '132px')
  document.documentElement.classList.add('is-versus')
  root.append(strip.root, status.root)
  document.body.append(root)
  waiting = waitingScreen(dismissWaiting, armNoShow)
  waiting.lay(root)
  link = window.MultiplayerLink.fromUrl()
  armNoShow()
  hearPeer(link!)
  link!.join()
}

window.MultiplayerOverlay = {
  isActive: () => !!link,
  matchId: () => matchId,
  getLink: () => link,
  update(value, meta) {
    if (!link || finished) return
    myScore = readScore(value)
    strip.showOwnScore(myScore)
    link.sendScore(value, meta)
  },
  showScores(own, theirs) {
    if (!link || finished) return
    // The opponent, who knows it otherwise, is away: the backend alone still listens.
    if (absence && readScore(own) !== myScore) link.sendScore(readScore(own))
    myScore = readScore(own)
    strip.showOwnScore(myScore)
    if (peerFinished) return
    peerScore = readScore(theirs)
    strip.showPeerScore(peerScore)
  },
  finish,
  dress(given) {
    dress = given
    if (given.unit) strip.showUnit(given.unit)
  },
  setPeerName: name => name && applyProfile({ display_name: name }),
  setPeerProfile: applyProfile,
  getPeerProfile: () => ({
    name: peer.name,
    avatar_url: peer.avatarUrl,
    secure_id: peer.secureId,
    user_id: peer.userId,
  }),
  onReady(then) {
    if (!waiting || peerJoined) then()
    else whenReady.push(then)
  },
  isPeerJoined: () => peerJoined,
  readyUp,
  onBothReady(then) {
    if (bothReady()) then()
    else whenBothReady.push(then)
  },
  isBothReady: bothReady,
}

whenParsed(start)
