import { byId } from '../kit/dom.ts'
import { duelSession } from '../kit/duel.ts'
import { ease, num, wholeNum } from '../kit/numbers.ts'
import { ownUserId } from '../kit/own-id.ts'
import { pace } from '../kit/pace.ts'
import { CYAN, colourSides, MAGENTA } from './colours.ts'
import type { WaitsFor } from './draw.ts'
import { checkWin, type Game, simulatePuck, WIN_GOALS } from './game.ts'
import { freshMirror, guestPuckAdvance, mirrored, takeSnapshot } from './guest.ts'
import { drawStacks } from './stacks.ts'
import { keepStanding, resumeStanding } from './standing.ts'
import { inRivalHalf, type Place } from './table.ts'

const PADDLE_MS = 25
const PUCK_MS = 33
/** Every message can get lost: the score is said again and again. */
const SCORE_MS = 1000
/** A puck that nobody reports for so long stands still: the host's page is hidden, or its connection is gone. */
const AWAY_MS = 1500
/** Longer than between two signs of life of a hidden page. */
const SILENT_MS = 3000
/** A guest whose time is up waits so long for the host's last score. */
const LAST_WORD_MS = 2500

interface Options {
  game: Game
  inLobby: () => boolean
  start: () => void
  end: () => void
  /** The sides have other colours now. */
  recoloured: () => void
  /** A guest learns of a goal. */
  scored: (isOwn: boolean) => void
}

/** The one-to-one match. The host's page moves the puck for both; each side moves its own paddle and reports it. */
export function versus({ game, inLobby, start, end, recoloured, scored }: Options) {
  let isPuckHost = true
  /** By both ids: nobody can be wrong about who the host is. */
  let isElected = false
  let mirror = freshMirror()
  /** Where the opponent's paddle should be; nothing until they report it. */
  let rivalNet: Place | undefined
  /** When a message of their game came last, and when anything of theirs. */
  let lastPeerPktAt: number | undefined
  let heardAt = 0
  let lastPuckAt = 0
  /** Goals count once the opponent has been heard after them: after a lost connection both sides see one result. */
  let agreed = { scoreHost: 0, scoreRival: 0 }
  let peerFinished = false
  let lastScores: ReturnType<typeof setInterval> | undefined
  let endsSoon = false
  const [paddleDue, puckDue, scoreDue] = [pace(PADDLE_MS), pace(PUCK_MS), pace(SCORE_MS)]

  const isGuest = () => session.active && !isPuckHost
  const isOlder = (time: number, ms: number) => performance.now() - time > ms

  function takeRole(asHost: boolean) {
    if (isPuckHost === asHost) return
    isPuckHost = asHost
    colourSides(asHost ? MAGENTA : CYAN)
    recoloured()
  }
  /** The lower id moves the puck. Who can't compare takes the part until the other's puck is heard. */
  function elect(theirId: unknown) {
    const [own, theirs] = [ownUserId(), num(theirId)]
    isElected = !!own && !!theirs
    takeRole(!isElected || own < theirs)
  }

  function agree() {
    heardAt = performance.now()
    const { scoreHost, scoreRival } = game
    if (!game.running || (agreed.scoreHost === scoreHost && agreed.scoreRival === scoreRival)) return
    agreed = { scoreHost, scoreRival }
    keepStanding(game, session)
    session.update(scoreHost)
    session.showScores(scoreHost, scoreRival)
  }

  const sayScore = () => session.send('ah_score', { h: game.scoreHost, r: game.scoreRival })

  function hearPuck(payload: unknown, from: unknown) {
    if (isPuckHost && !isElected) {
      elect(from)
      if (!isElected) takeRole(false)
    }
    if (isPuckHost) return
    lastPuckAt = performance.now()
    takeSnapshot(game, mirror, payload, game.now)
  }
  function hearScore(payload: unknown) {
    if (isPuckHost) return
    const { h, r } = Object(payload) as Record<string, unknown>
    const before = game.scoreHost
    const scoreRival = wholeNum(h, 0, WIN_GOALS, game.scoreRival)
    const scoreHost = wholeNum(r, 0, WIN_GOALS, before)
    const isNew = scoreHost > before || scoreRival > game.scoreRival
    Object.assign(game, { scoreHost, scoreRival })
    agree()
    if (isNew) scored(scoreHost > before)
    if (checkWin(game) || peerFinished) end()
  }
  /** The host's word can still come. */
  function endSoon() {
    if (endsSoon) return
    endsSoon = true
    setTimeout(() => game.running && end(), LAST_WORD_MS)
  }

  const session = duelSession({
    inLobby,
    start,
    startButton: byId<HTMLButtonElement>('startBtn'),
    dress: { unit: 'GOALS', drawScores: drawStacks },
    firstMoves: ['ah_paddle', 'ah_puck', 'ah_score'],
    walkover: { running: () => game.running, lost: end },
    adopted(link) {
      byId('lobbySub').replaceChildren(byId<HTMLTemplateElement>('duelSub').content)
      link.onPeerJoined(({ user_id }) => elect(user_id))
      link.onPeerPing(agree)
      link.onPeerInput(({ action, payload, user_id }) => {
        agree()
        if (!action?.startsWith('ah_')) return
        lastPeerPktAt = heardAt
        if (!game.running) return
        if (action === 'ah_paddle') {
          const { x, y } = rivalNet ?? game.rivalPaddle
          rivalNet = inRivalHalf({
            x: Math.trunc(num(payload?.x, x)),
            y: mirrored(Math.trunc(num(payload?.y, mirrored(y)))),
          })
        }
        if (action === 'ah_puck') hearPuck(payload, user_id)
        if (action === 'ah_score') hearScore(payload)
      })
      link.onPeerFinish(() => {
        peerFinished = true
        clearInterval(lastScores)
        if (isGuest() && game.running) endSoon()
      })
    },
  })

  return {
    session,
    get isGuest() {
      return isGuest()
    },
    /** A guest ends with the host's last word. */
    get isDecided() {
      return !isGuest() && (game.timeLeft === 0 || checkWin(session.active ? agreed : game))
    },
    /** Nobody moves the puck until it is there, and no time passes. */
    get waitsFor(): WaitsFor | undefined {
      if (session.isCutOff) return 'connection'
      return isGuest() && isOlder(lastPuckAt, AWAY_MS) ? 'opponent' : undefined
    },
    get lastPeerPktAt() {
      return lastPeerPktAt
    },
    begin() {
      mirror = freshMirror()
      rivalNet = undefined
      heardAt = lastPuckAt = performance.now()
      for (const due of [paddleDue, puckDue, scoreDue]) due.reset()
      if (!session.link) return
      // Who reloads the page goes on where the match stands.
      resumeStanding(game, session)
      const { scoreHost, scoreRival } = game
      agreed = { scoreHost, scoreRival }
      session.update(scoreHost)
    },
    /** Moves the opponent's paddle towards its last place. */
    moveRival(f: number) {
      const paddle = game.rivalPaddle
      paddle.prevX = paddle.x
      paddle.prevY = paddle.y
      if (!rivalNet) return
      paddle.x = ease(paddle.x, rivalNet.x, 0.5 * f)
      paddle.y = ease(paddle.y, rivalNet.y, 0.5 * f)
    },
    movePuck(f: number) {
      // After the last goal it stays where it went in.
      if (!isGuest()) return void (checkWin(game) || simulatePuck(game, f, game.now))
      if (game.timeLeft === 0) endSoon()
      else guestPuckAdvance(game, mirror, f, game.now)
    },
    /** Once a frame: the own paddle, and the host's puck and score. */
    report() {
      if (!session.link) return
      const { hostPaddle, puck, paused, timeLeft: t } = game
      if (paddleDue()) session.send('ah_paddle', { x: hostPaddle.x, y: hostPaddle.y })
      if (!isPuckHost) return
      if (puckDue()) session.send('ah_puck', { x: puck.x, y: puck.y, vx: puck.vx, vy: puck.vy, paused, t })
      if (!scoreDue()) return
      keepStanding(game, session)
      sayScore()
    },
    /** The host has counted a goal. */
    tellGoal() {
      if (!session.link) return
      keepStanding(game, session)
      sayScore()
    },
    /** Before the result is shown: what the opponent can't have heard of doesn't count. */
    settle() {
      if (session.active && isPuckHost && isOlder(heardAt, SILENT_MS)) Object.assign(game, agreed)
    },
    finish() {
      session.finish(game.scoreHost)
      if (!session.link || !isPuckHost) return
      sayScore()
      if (!peerFinished) lastScores ??= setInterval(sayScore, SCORE_MS)
    },
  }
}
