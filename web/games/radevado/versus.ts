import { byId, whenParsed } from '../kit/dom.ts'
import { duelSession } from '../kit/duel.ts'
import { waitingButton } from '../kit/waiting-button.ts'
import { hearRivals, type peerNames } from './relay.ts'
import { awaited } from './rivals.ts'
import type { Run } from './run.ts'
import { drawFlyers } from './wings.ts'

/** After this the start button comes back when nobody has joined. */
const JOIN_MS = 20_000

interface Options {
  run: Run
  names: ReturnType<typeof peerNames>
  start: () => void
  /** The opponent stays away: the own flight counts as it stands. */
  endAlone: () => void
}

/** The one-to-one match: it begins for both as soon as both are there. */
export function versus({ run, names, start, endAlone }: Options) {
  const startButton = byId<HTMLButtonElement>('startBtn')
  const waiting = waitingButton(startButton, 'WAITING FOR OPPONENT…')
  const begin = () => run.phase === 'lobby' && start()
  const session = duelSession({
    inLobby: () => run.phase === 'lobby',
    start,
    startButton,
    dress: { unit: 'PIPES', drawScores: drawFlyers },
    walkover: { running: () => run.phase === 'playing', lost: endAlone },
    adopted(link, overlay) {
      byId('lobbySub').replaceChildren(byId<HTMLTemplateElement>('duelSub').content)
      startButton.textContent = 'READY UP'
      for (const id of ['botRow', 'groupRow']) byId(id).remove()
      hearRivals(link, run, key => {
        const { name } = overlay.getPeerProfile()
        return names.of(key, name === 'Opponent' ? '' : name)
      })
      link.onPeerJoined(({ user_id, display_name }) => {
        names.learn(user_id, display_name)
        begin()
      })
      // Their arrival can have come before this script.
      if (overlay.isPeerJoined()) setTimeout(begin)
    },
  })

  return {
    session,
    /** A flight begins, and the rival's with it: also who is out at once sees them fly. */
    begun() {
      waiting.end()
      const { user_id, name } = window.MultiplayerOverlay?.getPeerProfile() ?? {}
      if (session.active && user_id && name) run.ghosts.set(user_id, awaited(user_id, name))
    },
    pressStart() {
      const alone = () => session.active && !window.MultiplayerOverlay?.isPeerJoined()
      if (alone()) waiting.begin(JOIN_MS, alone)
      else start()
    },
    /** Once it is known that the page is no duel. */
    unlessDuel: (then: () => void) => whenParsed(() => session.active || then()),
  }
}
