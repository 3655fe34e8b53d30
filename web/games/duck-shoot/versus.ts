import { byId } from '../kit/dom.ts'
import { duelSession } from '../kit/duel.ts'
import { clampNum, num, readScore } from '../kit/numbers.ts'
import { drawFlock } from './flock-scene.ts'
import { endHunt, type Hunt } from './hunt.ts'
import { addGhostShot } from './marks.ts'
import { MP_DURATION } from './tables.ts'

interface Options {
  hunt: Hunt
  inLobby: () => boolean
  start: () => void
  /** The page turns out to be a match. */
  adopted: () => void
  /** The opponent's score has changed. */
  scored: () => void
}

const share = (value: number, of: number) => Math.round((10_000 * value) / Math.max(1, of)) / 10_000

/** The one-to-one match: each hunts for the same time in a sky of their own and sees where the other one shoots. */
export function versus({ hunt, inLobby, start, adopted, scored }: Options) {
  /** Heard before the own hunt begins, too: the two don't start together. */
  let theirs = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let endsAt = 0
  const showTheirs = () => {
    const peer = hunt.players.find(({ kind }) => kind === 'remote')
    if (!peer) return
    peer.score = theirs
    scored()
  }
  const end = () => endHunt(hunt)
  const points = (value: unknown) => Math.max(0, readScore(value))

  const session = duelSession({
    inLobby,
    start,
    startButton: byId<HTMLButtonElement>('startBtn'),
    dress: { unit: 'POINTS', drawScores: drawFlock },
    walkover: { running: () => hunt.running, lost: end },
    adopted(link) {
      byId('lobbySub').replaceChildren(byId<HTMLTemplateElement>('duelSub').content)
      document.querySelector('.choices')!.remove()
      link.onPeerInput(({ action, payload }) => {
        if (action !== 'ss_shot') return
        const { x, y, hit } = Object(payload) as Record<string, unknown>
        addGhostShot(hunt, clampNum(x, 0, 1), clampNum(y, 0, 1), !!hit)
      })
      link.onPeerScore(({ score }) => {
        theirs = points(score)
        showTheirs()
      })
      link.onPeerFinish(({ final_score }) => {
        theirs = Math.max(theirs, points(final_score))
        showTheirs()
      })
      adopted()
    },
  })

  return {
    session,
    showTheirs,
    /** The own time begins, or goes on after the page was loaded anew. */
    begin() {
      if (!session.active) return
      const kept = Object(session.kept()) as Record<string, unknown>
      endsAt = num(kept.endsAt, Date.now() + 1000 * MP_DURATION)
      hunt.players[0]!.score = readScore(kept.score)
      hunt.timeLeft = clampNum((endsAt - Date.now()) / 1000, 0, MP_DURATION)
      this.broadcastScore()
      // A hidden page draws nothing, and the opponent waits for its end all the same.
      clearTimeout(timer)
      timer = setTimeout(end, 1000 * hunt.timeLeft)
    },
    broadcastScore() {
      const [host] = hunt.players
      if (!host) return
      session.keep({ score: host.score, endsAt })
      session.update(host.score)
    },
    broadcastShot: (x: number, y: number, hit: boolean) =>
      session.send('ss_shot', { x: share(x, hunt.width), y: share(y, hunt.height), hit }),
    finish(score: number) {
      clearTimeout(timer)
      session.update(score)
      session.finish(score)
    },
  }
}
