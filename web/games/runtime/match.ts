import { fetchMatchResult } from '#core/games/api.ts'
import type { MatchLink } from '#core/globals/games.ts'
import { onlyOne } from '#core/page/only-one.ts'
import type { MatchBlockedEvent, MatchPeerProfile, MatchScoreMeta } from '#core/records/games.ts'
import { awaitResult, resultIsKnown } from '../awaited-results.ts'
import { tellApp } from '../kit/app.ts'
import { readScore } from '../kit/numbers.ts'
import { keepRun, keptRun, type MatchRun } from './match-run.ts'
import { type Peer, readPeer, unknownPeer } from './versus/peer.ts'
import { type Standing, standing } from './versus/standing.ts'

const AGAIN_MS = 2000
const JOIN_AGAIN_MS = 3000
/** A page that is loaded anew takes this long at most to be rid of the one before. */
const SUCCESSION_MS = 3000
/** The backend holds a match open for 20 s; its own outcome should come first. */
const WALKOVER_MS = 25_000
/** It notices a silence after 45 s only. Whoever is back before it gives them up plays on, and can still win. */
const SILENCE_MS = 45_000 + WALKOVER_MS

const LEFT = 'Opponent left the match'
const SILENT = 'Opponent lost connection'

export type PeerIs = 'coming' | 'declined' | 'ready' | 'playing' | 'left' | 'lost' | 'finished'

interface Shown {
  /** Something of the match is new. */
  changed: () => void
  /** What has just happened, in words that pass after `ms`, or with the next ones. */
  say: (words: string, ms?: number) => void
}

/**
 * A match of two, as one of them knows it. It alone decides who is there, who has won and when it is over; the page's
 * screens show it, and the game is told.
 */
export class Match {
  own = 0
  /** Unknown until they have told one. */
  theirs: number | undefined
  peer: Peer = unknownPeer
  peerIs: PeerIs = 'coming'
  isNamed = false
  /** Why they aren't in the match now. */
  absence = ''
  /** Why this page isn't let in. */
  refusal: MatchBlockedEvent['reason']
  hasFinished = false
  outcome: (Standing & { reason: string }) | undefined

  /** Level, lives and progress, as they tell them. */
  peerMeta: unknown

  /** The run that an earlier page of this match has left behind. */
  private readonly left: MatchRun | undefined
  private run: MatchRun
  /** This page plays the match, and no other tab. */
  private isIn = false
  private isGameThere = false
  private isReady = false
  private isPeerReady = false
  private readonly whenReady: (() => void)[] = []
  private readonly whenOver: ((hasWon: boolean) => void)[] = []
  private walkover: ReturnType<typeof setTimeout> | undefined
  private joining: ReturnType<typeof setTimeout> | undefined
  private readonly repeating = setInterval(() => this.repeat(), AGAIN_MS)

  constructor(
    readonly link: MatchLink,
    private readonly shown: Shown,
  ) {
    this.left = keptRun(link.matchId)
    this.run = this.left ?? { match: link.matchId, score: 0 }
    this.own = this.run.score
    this.hear()
    // Only browsers without locks leave it to chance.
    if (navigator.locks) void this.queue()
    else this.enter()
  }

  /** A second tab would end the run of the first, or play a run of its own for the same person. */
  private async queue() {
    const late = setTimeout(
      () => void this.isRefused({ match_id: '', reason: 'already_in_match' }),
      SUCCESSION_MS,
    )
    await onlyOne(`run ${this.link.matchId}`)
    clearTimeout(late)
    // What the other tab has kept since is read anew.
    if (this.refusal) location.reload()
    else this.enter()
  }
  private enter() {
    this.isIn = true
    this.link.join()
    this.goOn()
  }

  /** This side has no connection. */
  get isCutOff() {
    return !this.link.isUp
  }
  get isPeerJoined() {
    return this.peerIs !== 'coming' && this.peerIs !== 'declined'
  }
  get areBothReady() {
    return this.isReady && this.isPeerReady
  }
  get whatIsAwaited() {
    if (this.isCutOff) return 'You lost connection. Reconnecting…'
    return this.absence
      ? `${this.absence}. Unless they come back, you win.`
      : `Waiting for ${this.peer.name} to finish...`
  }

  // The own run

  /** What the game has kept of this match's run, if a page was loaded anew in its middle. */
  get keptState() {
    return this.left?.state
  }
  keep(changes: Partial<MatchRun>) {
    this.run = { ...this.run, ...changes }
    if (this.isIn) keepRun(this.run)
  }
  /** Once the game is there: a run that it can't go on with ends where it was. */
  takeUp() {
    this.isGameThere = true
    this.shown.changed()
    this.goOn()
  }
  private goOn() {
    if (
      this.isIn &&
      this.isGameThere &&
      this.left &&
      (this.left.hasFinished || this.left.state === undefined)
    )
      this.finish(this.left.score, this.left.meta)
  }

  readyUp() {
    if (this.isReady) return
    this.isReady = true
    this.sayReady()
    this.beginTogether()
  }
  onBothReady(then: () => void) {
    if (this.areBothReady) then()
    else this.whenReady.push(then)
  }
  private hearReady() {
    this.isPeerReady = true
    this.beginTogether()
  }
  private beginTogether() {
    if (this.areBothReady) runAll(this.whenReady)
  }
  private sayReady = () => this.link.sendInput('ready_up', {})

  update(score: number, meta?: MatchScoreMeta | null) {
    if (this.hasFinished) return
    this.own = readScore(score)
    this.keep({ score: this.own, meta })
    this.link.sendScore(score, meta)
    this.shown.changed()
  }
  showScores(own: number, theirs: number) {
    if (this.hasFinished) return
    const [mine, others] = [readScore(own), this.peerIs === 'finished' ? this.theirs : readScore(theirs)]
    if (mine === this.own && others === this.theirs) return
    // The opponent, who knows it otherwise, is away: the backend alone still listens.
    if (this.absence && mine !== this.own) this.link.sendScore(mine)
    if (mine !== this.own) this.keep({ score: mine })
    this.own = mine
    this.theirs = others
    this.shown.changed()
  }
  finish(final?: number | null, meta?: MatchScoreMeta | null) {
    if (this.hasFinished) return
    this.hasFinished = true
    if (final !== undefined && final !== null) this.own = readScore(final)
    this.keep({ score: this.own, meta, hasFinished: true })
    awaitResult(this.link.matchId)
    this.sayFinish()
    tellApp({ type: 'match', is: 'finished' })
    // A score that doesn't reach the backend in time counts for nothing.
    if (this.peerIs === 'finished' && !this.isCutOff) this.compare()
    this.shown.changed()
  }
  private sayFinish = () => this.link.sendFinish(this.own, this.run.meta)

  /** The link drops what it can't send, and the other side would wait for it for ever. */
  private repeat() {
    if (this.outcome) return clearInterval(this.repeating)
    if (this.hasFinished) this.sayFinish()
    else if (this.isReady && !this.isPeerReady) this.sayReady()
  }

  // The opponent

  meet(given: MatchPeerProfile) {
    if (given.display_name) this.isNamed = true
    this.peer = readPeer(this.peer, given)
    this.shown.changed()
  }

  private isHere(now: 'ready' | 'playing' = 'playing') {
    clearTimeout(this.walkover)
    this.absence = ''
    if (this.peerIs !== 'finished') this.peerIs = now
  }
  private isGone(why: string) {
    this.absence = why
    this.peerIs = why === LEFT ? 'left' : 'lost'
    clearTimeout(this.walkover)
    const end = async () => {
      // Whoever is away, too, may be the one who has lost. A dead line takes longer to be noticed than a silence.
      const isSure = !this.isCutOff && (why !== SILENT || (await isReached(this.link.matchId)))
      if (!this.absence) return
      if (isSure) this.win()
      else this.isGone(why)
    }
    this.walkover = setTimeout(end, why === SILENT ? SILENCE_MS : WALKOVER_MS)
    this.shown.changed()
  }

  private hear() {
    const { link, shown } = this
    link.onPeerJoined(event => {
      this.isHere('ready')
      if (event.display_name) this.meet(event)
      else if (event.user_id) this.peer = { ...this.peer, name: `P${String(event.user_id).slice(-3)}` }
      shown.say('Opponent joined!', 1800)
      link.sendScore(this.own)
      // Who lost the connection, or reloads, has missed it: they would wait for it for ever.
      if (this.isReady) this.sayReady()
      if (this.hasFinished) this.sayFinish()
      shown.changed()
    })
    link.onPeerScore(({ score, meta }) => {
      this.peerMeta = meta
      const before = this.peerIs
      this.isHere()
      if (before !== 'finished') {
        this.theirs = readScore(score)
        if (!this.theirs && before === 'ready') this.peerIs = before
      }
      shown.changed()
    })
    link.onPeerPing(() => {
      if (!this.absence) return
      this.isHere()
      shown.changed()
    })
    link.onPeerFinish(({ final_score }) => {
      // It is said again and again, as long as this run lasts.
      const isNews = this.peerIs !== 'finished'
      this.isHere()
      this.peerIs = 'finished'
      if (isNews && final_score !== undefined) this.theirs = readScore(final_score)
      if (this.hasFinished) this.compare()
      else if (isNews)
        shown.say(`${this.peer.name} finished with ${this.theirs ?? 0} — beat it to win!`, 5000)
      // Whoever loads the page anew after that never gets ready again.
      this.hearReady()
      shown.changed()
    })
    link.onPeerLeft(() => {
      shown.say(LEFT, 3000)
      if (!this.outcome && this.peerIs !== 'finished') this.isGone(LEFT)
    })
    link.onPeerDisconnected(({ reason }) => {
      if (this.outcome || this.peerIs === 'finished' || reason === 'offline') return
      const isSilence = reason === 'timeout'
      // Their silence is no news after the backend's word.
      if (isSilence && this.absence) return
      const why = isSilence ? SILENT : 'Opponent disconnected'
      shown.say(`${why} — waiting for them to reconnect…`, 4000)
      this.isGone(why)
    })
    link.onConnection(isUp => {
      // As long as it lasts: boards stand still meanwhile.
      if (!this.outcome && this.isPeerJoined) shown.say(isUp ? '' : 'You lost connection — reconnecting…')
      shown.changed()
    })
    link.onEnded(async () => {
      if (this.hasFinished && this.peerIs === 'finished') this.compare()
      // Who is away may have finished before, unheard. Else they were away for too long, or have given up.
      else if (!(await this.lookForResult()) && this.absence) this.win()
    })
    link.onBlocked(event => void this.isRefused(event))
    link.onDeclined(() => {
      this.peerIs = 'declined'
      shown.changed()
    })
    link.onPeerInput(({ action }) => {
      if (action === 'ready_up') this.hearReady()
    })
  }

  private async isRefused({ reason }: MatchBlockedEvent) {
    // A connection that comes back joins again, also under the result: who reads it stays.
    if (this.outcome) return
    if (reason === 'match_expired') {
      // It ended while this side was away. The app has a screen of its own for that.
      if (window.parent !== window) resultIsKnown(this.link.matchId)
      else if ((this.isPeerJoined || this.left) && (await this.lookForResult())) return
      this.shown.say('This match has ended. Returning to games…', 3000)
    } else if (reason === 'already_in_match') {
      this.shown.say('You already have another match open. Close it to join this one.', 6000)
      // Nobody tells when the other one is closed; every refusal leads to the next try.
      clearTimeout(this.joining)
      if (this.isIn) this.joining = setTimeout(() => this.link.join(), JOIN_AGAIN_MS)
    } else this.shown.say('Could not join match.', 6000)
    this.refusal = reason
    this.shown.changed()
  }

  // The end

  /** Tells the game that the match is over, although its run isn't: it ends there. */
  onOver(then: (hasWon: boolean) => void) {
    this.whenOver.push(then)
  }
  private decide(reason: string, outcome: () => Standing) {
    clearTimeout(this.walkover)
    if (!this.outcome && !this.hasFinished) runAll(this.whenOver, outcome().verdict === 'YOU WIN!')
    if (this.outcome) return
    // The game may have told its last score just now.
    this.outcome = { ...outcome(), reason }
    resultIsKnown(this.link.matchId)
    this.shown.changed()
  }
  private compare() {
    this.decide('Match complete', () => standing(this.own, this.theirs ?? 0))
  }
  /** Whoever leaves a running match has lost it, however far ahead they were. */
  private win() {
    this.decide(this.absence, () => ({ verdict: 'YOU WIN!', own: this.own, theirs: null }))
  }

  /** The backend knows what this page has missed. Tells whether there was a result to show. */
  private async lookForResult(): Promise<boolean> {
    const result = await fetchMatchResult(this.link.matchId).catch(() => null)
    const verdicts = {
      win: 'YOU WIN!',
      tie: 'TIE!',
      loss: 'YOU LOSE',
      abandoned: null,
      pending: null,
    } as const
    const verdict = result && verdicts[result.outcome]
    if (!verdict) return false
    const { your_score: own = null, opponent_score: theirs = null } = result
    const { nick_name: display_name, avatar: avatar_url, profile_secure_id } = result.opponent ?? {}
    // They may have gone: nobody else tells who it was, and whom a rematch is for.
    this.meet({ display_name, avatar_url, profile_secure_id })
    const isWalkover = own === null || theirs === null
    const why = verdict === 'YOU WIN!' ? LEFT : 'You were away for too long'
    this.decide(isWalkover ? why : 'Match complete', () => ({ verdict, own, theirs }))
    return true
  }
}

function runAll<Given extends unknown[]>(callbacks: ((...given: Given) => void)[], ...given: Given) {
  for (const callback of callbacks.splice(0))
    try {
      callback(...given)
    } catch (error) {
      console.error('[Match]', error)
    }
}

/** Whether the backend can be asked at all. */
const isReached = (matchId: string) =>
  fetchMatchResult(matchId).then(
    () => true,
    error => !!error.status,
  )
