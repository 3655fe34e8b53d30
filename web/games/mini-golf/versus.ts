import { byId } from '../kit/dom.ts'
import { duelSession } from '../kit/duel.ts'
import { showOther } from './clubhouse.ts'
import { HOLES } from './course.ts'
import { floatText, showOpponent } from './hud.ts'
import { drawStanding } from './planets.ts'
import { GHOST_TINT, makeRival, overlayScore, readMessage } from './rival.ts'
import { type Round, totalStrokes } from './round.ts'
import { inStrokes, maxedScore } from './scoring.ts'
import { standingOf } from './standing.ts'

const GHOST_MS = 125

interface Options {
  round: Round
  inLobby: () => boolean
  /** Begins alone or against the opponent. */
  start: () => void
  /** The opponent stays away, and the result stands. */
  abandon: () => void
}

/** The one-to-one match: both play the same holes, each with a ball of their own, and see the other's as a ghost. */
export function versus({ round, inLobby, start, abandon }: Options) {
  const rival = makeRival()
  let name = 'Rival'
  let lastGhost = Number.NEGATIVE_INFINITY

  const points = () => overlayScore(round.holeScores.length, totalStrokes(round))
  const showRival = () => showOpponent({ name, tint: GHOST_TINT, info: rival.pill })
  const showTotal = () => showOther({ name, total: rival.finished ? rival.strokes : undefined })

  const session = duelSession({
    inLobby,
    start,
    startButton: byId<HTMLButtonElement>('startBtn'),
    dress: {
      unit: 'POINTS',
      // Who is ahead, the points say: strokes can't be compared before both are round.
      drawScores: (surface, width, height, given) => {
        const strokes = [totalStrokes(round), rival.strokes]
        const best = Math.max(...given)
        return drawStanding(
          surface,
          width,
          height,
          given.map((score, n) => ({ strokes: strokes[n]!, isFirst: score === best })),
        )
      },
    },
    firstMoves: ['golf', 'sink'],
    walkover: {
      running: () => round.phase !== 'lobby' && round.phase !== 'clubhouse',
      lost: abandon,
    },
    adopted(link) {
      byId('lobbySub').replaceChildren(byId<HTMLTemplateElement>('duelSub').content)
      byId('botRow').remove()
      showRival()

      link.onPeerJoined(({ display_name, user_id }) => {
        if (display_name) name = [...String(display_name)].slice(0, 20).join('')
        else if (user_id) name = `P${user_id}`
        showRival()
      })
      // This page was away for too long: nobody plays on, or hears music, under the result.
      link.onBlocked(({ reason }) => {
        if (reason === 'match_expired' && !inLobby()) abandon()
      })
      link.onPeerScore(({ score }) => {
        rival.hearScore(score)
        showRival()
      })
      link.onPeerFinish(({ final_score }) => {
        rival.hearFinish(final_score)
        showRival()
        if (round.phase === 'clubhouse') showTotal()
      })
      link.onPeerInput(({ action, payload }) => {
        if (action === 'golf') {
          rival.hearGolf(payload)
          showRival()
        }
        if (action !== 'sink') return
        const { h, s } = readMessage(payload)
        // The message says only how many strokes count.
        const isGivenUp = s >= maxedScore(HOLES[h]!)
        floatText(isGivenUp ? `${name} maxed hole ${h + 1}` : `${name} sank hole ${h + 1} · ${inStrokes(s)}`)
      })
    },
  })

  const keep = () => session.keep(standingOf(round))
  function push() {
    keep()
    session.update(points())
  }
  function sendGhost(force = false) {
    const now = performance.now()
    if (!force && now - lastGhost < GHOST_MS) return
    lastGhost = now
    const { ball, strokes } = round.sim
    session.send('golf', { h: round.holeIdx, x: Math.round(ball.x), y: Math.round(ball.y), s: strokes })
  }

  return {
    session,
    /** Where the ball rolls, eight times a second. */
    rolled: () => sendGhost(),
    /** A round that goes on after a reload has points already. */
    begin: push,
    /** The opponent's ball and what stands above it. */
    get ghost() {
      return { ghost: rival.ghost, name }
    },
    putted() {
      push()
      sendGhost(true)
    },
    /** The ball lies still; water may have cost a stroke. */
    rested() {
      keep()
      sendGhost(true)
    },
    /** A hole is over. */
    holed(score: number) {
      push()
      session.send('sink', { h: round.holeIdx, s: score })
    },
    finish() {
      if (!session.active) return
      session.finish(points())
      showTotal()
    },
  }
}
