import { byId } from '../kit/dom.ts'
import { duelSession } from '../kit/duel.ts'
import { num, wholeNum } from '../kit/numbers.ts'
import { ownUserId } from '../kit/own-id.ts'
import type { Battle, Key } from './battle.ts'
import { drawHills } from './hills.ts'
import { readShot, sayShot } from './relay.ts'
import { keptStanding } from './standing.ts'
import { HP_MAX } from './tank.ts'
import { commitShot, MAX_TURNS_EACH, shotsFired } from './turns.ts'

const NONCES = 1_000_000_000
/** Each side says again and again how far it is: whatever got lost is sent once more. */
const HELLO_MS = 2000
const WAIT_MS = 25_000

interface Options {
  battle: () => Battle
  inLobby: () => boolean
  start: () => void
  /** It is known who begins, and with it who has which side of the ground. */
  elected: (amFirst: boolean) => void
  /** Time passes for a hidden page, too: the opponent waits for its shots. */
  tick: () => void
  /** The opponent stays away. */
  end: () => void
  /** Nobody came. */
  giveUp: (why: string) => void
}

function warn(message: string) {
  const toasts = window.ToastUtils
  ;(toasts?.showToast ?? toasts?.show)?.call(toasts, message, 'warning')
}

/**
 * The one-to-one match. Both pages hold the same battle and tell each other their shots only. The list of all shots so
 * far is the whole state: who lacks one says so, and who reloads the page plays them all again.
 */
export function versus({ battle, inLobby, start, elected, tick, end, giveUp }: Options) {
  /** Numbers of the election: the higher one begins. 0 is none. */
  let [myNonce, peerNonce, peerId] = [0, 0, 0]
  let amFirst: boolean | undefined
  let said: unknown[] = []
  /** So many of them have reached the opponent. */
  let heardByPeer = 0
  let [peerJoined, peerFinished] = [false, false]
  /** Own health, as both pages know it. */
  let agreedHp: number | undefined
  let hellos: ReturnType<typeof setInterval> | undefined
  let waitFallback: ReturnType<typeof setTimeout> | undefined

  const firerOf = (shot: number): Key => ((shot % 2 === 0) === amFirst ? 'host' : 'rival')
  const isAgreed = () => peerFinished || heardByPeer >= said.length || firerOf(said.length - 1) === 'rival'

  function sendHello() {
    myNonce ||= Math.floor(NONCES * Math.random()) + 1
    session.send('hello', { nonce: myNonce, shots: said.length })
  }
  function tryResolveElection() {
    if (amFirst !== undefined || !myNonce || !peerNonce) return
    // Drawing again could go wrong: one of the two old numbers may still be on its way.
    settleElection(myNonce === peerNonce ? ownUserId() < peerId : myNonce > peerNonce)
    sendHello()
  }
  function settleElection(first: boolean) {
    clearTimeout(waitFallback)
    amFirst = first
    keep()
    elected(first)
  }
  function keep() {
    if (session.link && amFirst !== undefined) session.keep({ nonce: myNonce, amFirst, said })
  }

  function armWaitFallback() {
    clearTimeout(waitFallback)
    waitFallback = setTimeout(() => {
      if (peerJoined) return armWaitFallback()
      clearInterval(hellos)
      const why = "Opponent hasn't joined — try again in a moment"
      warn(why)
      giveUp(why)
    }, WAIT_MS)
  }

  function hearHello({ nonce, shots }: Record<string, unknown>, from: unknown) {
    peerNonce = wholeNum(nonce, 0, NONCES)
    peerId = num(from)
    // Who still reads the rules answers with their own start.
    if (inLobby()) return
    tryResolveElection()
    const theirs = wholeNum(shots, 0, 2 * MAX_TURNS_EACH)
    heardByPeer = Math.max(heardByPeer, theirs)
    if (theirs < said.length && firerOf(theirs) === 'host') tellShot(theirs)
    report()
  }
  const tellShot = (n: number) => session.send('art_shot', { ...Object(said[n]), n })
  function hearShot(shot: Record<string, unknown>) {
    const n = wholeNum(shot.n, 0, 2 * MAX_TURNS_EACH, said.length)
    const isNext = n === said.length && n < 2 * MAX_TURNS_EACH && firerOf(n) === 'rival'
    if (inLobby() || amFirst === undefined || !isNext || battle().phase === 'ended') return
    heardByPeer = n
    said.push(shot)
    keep()
    sendHello()
  }

  /** What the opponent can't know of doesn't count yet: after a lost connection both pages see one result. */
  function report() {
    const { hp } = battle().tanks.host
    if (hp === agreedHp || !isAgreed()) return
    agreedHp = hp
    session.update(hp)
  }

  const session = duelSession({
    inLobby,
    start,
    startButton: byId<HTMLButtonElement>('startBtn'),
    dress: { unit: 'HEALTH', drawScores: drawHills },
    walkover: { running: () => !inLobby() && battle().phase !== 'ended', lost: end },
    adopted(link) {
      byId('difficultyRow').classList.add('hidden')
      byId('lobbySub').replaceChildren(byId<HTMLTemplateElement>('duelSub').content)
      link.onPeerJoined(() => {
        peerJoined = true
        if (!inLobby()) sendHello()
      })
      link.onPeerInput(({ action, payload, user_id }) => {
        if (action === 'hello') hearHello(Object(payload), user_id)
        if (action === 'art_shot') hearShot(Object(payload))
      })
      link.onPeerFinish(() => {
        peerFinished = true
        report()
      })
      link.onPeerLeft(() => warn('Opponent left the game'))
      link.onPeerDisconnected(({ reason }) =>
        warn(reason === 'offline' ? 'You lost connection' : 'Opponent disconnected'),
      )
    },
  })

  /** Fires the next of the shots that both know. */
  function playNext() {
    const n = shotsFired(battle())
    if (battle().phase !== 'aiming' || amFirst === undefined || n >= said.length) return false
    const key = firerOf(n)
    commitShot(battle(), key, readShot(battle(), key, said[n]))
    return true
  }

  return {
    session,
    /** Nobody may act before. */
    get mpReady() {
      return !session.active || amFirst !== undefined
    },
    /** The last shot counts on both pages. */
    get isAgreed() {
      return !session.active || isAgreed()
    },
    begin() {
      if (!session.link) return
      const kept = keptStanding(session)
      if (kept && amFirst === undefined) {
        myNonce = wholeNum(kept.nonce, 1, NONCES)
        said = kept.said
        settleElection(kept.amFirst)
      } else if (amFirst !== undefined) elected(amFirst)
      report()
      sendHello()
      tryResolveElection()
      if (amFirst === undefined) armWaitFallback()
      clearInterval(hellos)
      hellos = setInterval(() => {
        sendHello()
        tick()
      }, HELLO_MS)
    },
    fire() {
      said.push(sayShot(battle()))
      keep()
      tellShot(said.length - 1)
      playNext()
    },
    playNext,
    report,
    finish() {
      clearInterval(hellos)
      session.finish(agreedHp ?? HP_MAX)
    },
  }
}
