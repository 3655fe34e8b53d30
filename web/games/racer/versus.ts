/*
 * Ties a race to a duel session: it reports the own score and car, and hears the other's car as a
 * ghost. The session calls `adopted` with the link, where the handlers for the other player are
 * set. For each run `tell` starts two timers and `finish` ends them; both timers read the shared
 * `race`, so they report its state at that moment.
 */
import { photoAddress } from '#web/person/avatar-address.ts'
import { byId } from '../kit/dom.ts'
import { duelSession } from '../kit/duel.ts'
import { hearGhost, ownState } from './ghost.ts'
import type { Race } from './race.ts'
import { drawTrails } from './trails.ts'

const PUSH_MS = 500
/**
 * The car is sent about eight times a second, the score twice.
 */
const BROADCAST_MS = 120

interface Options {
  race: Race
  inLobby: () => boolean
  start: () => void
  end: () => void
  showFace: (photo: HTMLImageElement) => void
}

/** The one-to-one match: both race the same road, and each sees the other's car. */
export function versus({ race, inLobby, start, end, showFace }: Options) {
  let timers: ReturnType<typeof setInterval>[] = []
  const forget = () => {
    race.ghost = undefined
  }
  const session = duelSession({
    inLobby,
    start,
    startButton: byId<HTMLButtonElement>('startBtn'),
    dress: { unit: 'POINTS', drawScores: drawTrails },
    firstMoves: ['racer_state'],
    walkover: {
      running: () => race.phase === 'countdown' || race.phase === 'playing',
      lost: end,
    },
    adopted(link, overlay) {
      race.inDuel = true
      byId('endlessBtn').classList.add('hidden')
      byId('lobbySub').replaceChildren(byId<HTMLTemplateElement>('duelSub').content)
      link.onPeerJoined(() => {
        const photo = new Image()
        photo.onload = () => showFace(photo)
        photo.src = photoAddress(overlay.getPeerProfile().avatar_url) ?? ''
      })
      link.onPeerInput(({ action, payload }) => {
        // A late message must not bring a ghost into the lobby.
        if (action === 'racer_state' && race.phase !== 'lobby') hearGhost(race, payload)
      })
      // Leaving and losing the connection both take the ghost off the road.
      link.onPeerLeft(forget)
      link.onPeerDisconnected(forget)
    },
  })
  const stop = () => timers.forEach(clearInterval)

  return {
    session,
    /** From the start signal to the end of the run; `tick` also comes while the page is hidden. */
    tell(tick: () => void) {
      // A second call would otherwise leave the old timers running beside the new ones.
      stop()
      // Outside a match no timer starts, so `tick` isn't called either.
      if (!session.active) return
      timers = [
        setInterval(() => {
          session.update(race.player.score)
          tick()
        }, PUSH_MS),
        setInterval(() => session.send('racer_state', ownState(race)), BROADCAST_MS),
      ]
    },
    /** The run is over. */
    finish() {
      // Before the final score goes out, so that no update from a timer follows it.
      stop()
      session.finish(race.player.score)
    },
  }
}
