/*
 * Fills the page around the mirror from the shared `state`, which it only reads. `setupGameUI` and
 * `showChallenge` replace what stood there before, so they can run again after each change of
 * `state`. The `mirror` element must exist when this module loads, because `frame` is built at
 * once.
 */
import { byId } from '../kit/dom.ts'
import { picture } from '../kit/paint.ts'
import { PLAYER_COLOURS } from './booth.ts'
import { challengeFace } from './challenge-face.ts'
import { mirrorFrame } from './mirror-frame.ts'
import { state } from './state.ts'

const SILHOUETTE = 160

export const frame = mirrorFrame(byId('mirror'))

/** Who stands where, or who is up. */
export function setupGameUI() {
  const { mode, turnPlayer } = state
  const isSplit = mode === 'split'
  const [left, right] = [byId('labelLeft'), byId('labelRight')]
  left.textContent = isSplit ? 'Player 1 (Left)' : `PLAYER ${turnPlayer}`
  left.className = `player-${isSplit ? 1 : turnPlayer}`
  right.textContent = isSplit ? 'Player 2 (Right)' : ''
  right.className = 'player-2'
  byId('divider').hidden = !isSplit
  // Players count from 1 and colours from 0, so player 2's turn gives index 1.
  const heads = isSplit ? [0, 1] : [turnPlayer - 1]
  byId('waitingFaces').replaceChildren(...heads.map(n => silhouette(PLAYER_COLOURS[n as 0 | 1])))
}

/** Where a head belongs, until the camera shows one. */
function silhouette(colour: string) {
  return picture(SILHOUETTE, SILHOUETTE, surface => {
    surface.setLineDash([10, 9])
    surface.lineWidth = 4
    surface.lineCap = 'round'
    surface.strokeStyle = colour
    surface.beginPath()
    // An end angle of 7 is more than a full turn, about 6.28, so the outline closes.
    surface.ellipse(SILHOUETTE / 2, 66, 42, 54, 0, 0, 7)
    surface.moveTo(14, SILHOUETTE)
    surface.bezierCurveTo(20, 118, 140, 118, SILHOUETTE - 14, SILHOUETTE)
    surface.stroke()
  })
}

export const roundLine = () => `Round ${state.round + 1} of ${state.totalRounds}`

export function showChallenge() {
  // `round` counts from 0 and must lie within `challenges`: the `!` checks nothing at run time.
  const challenge = state.challenges[state.round]!
  byId('challengeFace').replaceChildren(challengeFace(challenge, 56))
  byId('challengeText').textContent = challenge.text
  byId('roundLine').textContent = roundLine()
}
