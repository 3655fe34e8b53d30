import { byId } from '../kit/dom.ts'
import { duelSession } from '../kit/duel.ts'
import { waitingButton } from '../kit/waiting-button.ts'
import { fall, type Player } from './chicken.ts'
import { hearHop, hearScore } from './peer.ts'
import { drawRoads } from './result-roads.ts'
import type { Run } from './run.ts'

/** After this the start button comes back, whoever is missing. */
const BACK_MS = 20_000

/** The two names the road in the address: it is the same for both. */
export const matchId = new URLSearchParams(location.search).get('match')

interface Options {
  run: Run
  running: () => boolean
  inLobby: () => boolean
  start: () => void
  /** The opponent stays away: the own run counts as it stands. */
  endAlone: () => void
}

/** The one-to-one match: both cross the same road and see each other's hops. */
export function versus({ run, running, inLobby, start, endAlone }: Options) {
  const startButton = byId<HTMLButtonElement>('startBtn')
  const joining = waitingButton(startButton, 'WAITING FOR OPPONENT…')
  const peer = (): Player | undefined => run.players.find(({ kind }) => kind === 'remote')
  /** Theirs is over: what they do then is no longer of any concern. */
  let finished = false
  const end = () => {
    const player = peer()
    if (player) player.alive = false
    if (running()) endAlone()
  }

  const session = duelSession({
    inLobby,
    start,
    startButton,
    waitingText: 'WAITING FOR OPPONENT TO START…',
    dress: { unit: 'LANES', drawScores: drawRoads(() => run.road.lanes) },
    firstMoves: ['hop'],
    walkover: { running: () => running() && !finished, lost: end },
    adopted(link, overlay) {
      byId('lobbySub').replaceChildren(byId<HTMLTemplateElement>('duelSub').content)
      byId('botPicker').remove()
      overlay.onReady(joining.end)
      setTimeout(() => session.stopWaiting(), BACK_MS)

      link.onPeerInput(({ action, payload }) => {
        const player = peer()
        if (!player) return
        if (action === 'hop') hearHop(player, payload, run.road.lanes, performance.now())
        if (action !== 'died' || !player.alive) return
        finished = true
        fall(player)
      })
      link.onPeerScore(({ score }) => {
        const player = peer()
        if (player) hearScore(player, score)
      })
      link.onPeerFinish(() => {
        finished = true
        const player = peer()
        if (player) player.alive = false
      })
    },
  })
  if (matchId) joining.begin(BACK_MS, () => true)

  return {
    session,
    /** Whose is the right side: both pages come to the same. */
    isRight(own: number): boolean {
      const theirs = window.MultiplayerOverlay?.getPeerProfile().user_id ?? 0
      return !!own && !!theirs && own > theirs
    },
    get finished() {
      return finished
    },
  }
}
