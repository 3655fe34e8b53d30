import { byId } from '../kit/dom.ts'
import { duelSession } from '../kit/duel.ts'
import { clampNum, readScore } from '../kit/numbers.ts'
import { pace } from '../kit/pace.ts'
import { MAX_PULL } from './aim.ts'
import { addGhost, speedShare } from './arrows.ts'
import { drawFan } from './fan.ts'
import type { Field } from './field.ts'
import type { Clock } from './hud.ts'
import { endDrag, type Player } from './players.ts'
import { getSling } from './sling.ts'

const AIM_MS = 125
/** A duel is this long for both, however many levels they clear in it. */
const DUEL_MS = 120_000

interface Options {
  field: Field
  inLobby: () => boolean
  /** Begins alone or against the opponent. */
  start: () => void
  /** The duel's time is up, or the opponent stays away. */
  end: () => void
}

/**
 * The one-to-one match. Each plays levels of their own and sees the other's sling draw and arrows fly. Levels begin with
 * no points, the duel counts them all.
 */
export function versus({ field, inLobby, start, end }: Options) {
  /** Own points of the levels before this one. */
  let earlier = 0
  /** The opponent's points of the whole duel, and what they were when this level began here. */
  const theirs = { total: 0, before: 0 }
  let endsAt = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  const aimDue = pace(AIM_MS)
  const opponent = (): Player | undefined => field.players.find(({ isRemote }) => isRemote)
  const total = () => earlier + (field.players[0]?.score ?? 0)

  /** Their points count towards the goal of the level that runs here. */
  function hearScore(value: unknown) {
    const points = Math.max(0, Math.floor(readScore(value)))
    // Their page has begun anew.
    if (points < theirs.before) theirs.before = 0
    theirs.total = points
    const player = opponent()
    if (player) player.score = points - theirs.before
  }

  function handlePeerInput(action: unknown, payload: unknown) {
    const player = opponent()
    if (!player) return
    const { nx, ny, a, v } = Object(payload) as Record<string, unknown>
    const { peak } = getSling(player)
    if (action === 'aim') {
      const [x, y] = [clampNum(nx, -1, 1, 0), clampNum(ny, -1, 1, 0)]
      // They have let go without a shot.
      if (!x && !y) return void endDrag(player)
      const pullPos = { x: peak.x + MAX_PULL * x, y: peak.y + MAX_PULL * y }
      player.drag = { active: true, pullPos, locked: true }
    }
    if (action === 'shot') {
      addGhost(
        field,
        peak,
        clampNum(a, -Math.PI, Math.PI, 0),
        clampNum(v, 0, 1),
        field.players.indexOf(player),
      )
      endDrag(player)
    }
  }

  const session = duelSession({
    inLobby,
    start,
    startButton: byId<HTMLButtonElement>('btnStart'),
    dress: { unit: 'POINTS', drawScores: drawFan },
    firstMoves: ['aim', 'shot'],
    walkover: { running: () => !!timer, lost: end },
    adopted(link) {
      document.body.classList.add('match-mode')
      byId('lobbySub').replaceChildren(byId<HTMLTemplateElement>('duelSub').content)
      link.onPeerInput(({ action, payload }) => handlePeerInput(action, payload))
      link.onPeerScore(({ score }) => hearScore(score))
      link.onPeerFinish(({ final_score }) => {
        if (readScore(final_score)) hearScore(final_score)
      })
    },
  })

  return {
    session,
    begin() {
      earlier = 0
      theirs.before = theirs.total
      field.ghostArrows = []
      endsAt = performance.now() + DUEL_MS
      clearTimeout(timer)
      // Not counted in frames: a hidden page draws none, and the opponent waits for its end.
      timer = setTimeout(end, DUEL_MS)
      // The time counts from now on, whoever loads the page anew.
      session.update(0)
    },
    /** Before the points of a cleared level are set back. */
    nextLevel() {
      earlier = total()
      theirs.before = theirs.total
    },
    finish() {
      clearTimeout(timer)
      timer = undefined
      session.finish(total())
    },
    update: () => session.update(total()),
    /** Nothing alone, and after the duel. */
    clock: (): Clock | undefined =>
      timer ? { left: Math.max(0, endsAt - performance.now()) / 1000, of: DUEL_MS / 1000 } : undefined,
    sendAim(nx: number, ny: number) {
      // Letting go is said at once: the band would stay drawn over there.
      const isOver = !nx && !ny
      if (isOver || aimDue()) session.send('aim', { nx, ny, p: Math.hypot(nx, ny) })
    },
    sendShot: (angle: number, speed: number) => session.send('shot', { a: angle, v: speedShare(speed) }),
  }
}
