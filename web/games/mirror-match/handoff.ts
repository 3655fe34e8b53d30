import { icon } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'
import { PLAYER_COLOURS } from './booth.ts'
import { challengeFace } from './challenge-face.ts'
import { goScreen } from './screens.ts'
import { state } from './state.ts'

/** The first player has posed: the second one copies the same face. */
export function showHandoff() {
  const [first, second] = PLAYER_COLOURS.map((colour, n) =>
    challengeFace(state.challenges[state.round]!, n ? 152 : 104, colour),
  )
  byId('handoffFaces').replaceChildren(first!, icon('arrow_forward'), second!)
  goScreen('handoffScreen')
}
