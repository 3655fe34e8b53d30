/*
 * Draws a mound, a pile of climbers and a blank sign for each score. Sizes derive from one unit
 * that fits the surface, pile heights from the best score. It returns where each face and figure
 * belong and leaves drawing them to the caller.
 */
import type { DrawScores } from '#core/globals/games.ts'
import { clamp } from '../kit/numbers.ts'
import { glow, gradient, type Surface } from '../kit/paint.ts'

/** From the ground up. */
const CLIMBERS = ['🐢', '🐇', '🦔', '🐸', '🦝', '🐓', '🐈', '🐭', '🐦']
const WOOD: [string, string] = ['#b9793f', '#7c4a22']

function sign(surface: Surface, x: number, y: number, wide: number, high: number) {
  surface.fillStyle = '#5b3417'
  surface.fillRect(x - 0.06 * wide, y, 0.12 * wide, 0.9 * high)
  surface.fillStyle = gradient(surface, [0, y - high / 2, 0, y + high / 2], [0, WOOD[0]], [1, WOOD[1]])
  surface.beginPath()
  surface.roundRect(x - wide / 2, y - high / 2, wide, high, 0.16 * high)
  surface.fill()
  surface.strokeStyle = 'rgba(255, 225, 170, 0.5)'
  surface.lineWidth = 2
  surface.stroke()
}

/** Animals stand on each other's backs, the more the higher the score; who called them sits on top. */
export const drawTotems: DrawScores = (surface, width, height, scores) => {
  // At least 1, so that scores of 0 alone neither divide by zero nor make anybody glow.
  const most = Math.max(...scores, 1)
  const unit = Math.min(height / 6.2, width / 6.9, 74)
  const ground = height - 0.55 * unit
  const face = 1.5 * unit
  // On 690 by 620 the unit is 74, the ground 579.3 and the face 111, so 8 climbers fit.
  const room = Math.floor((ground - face - 8) / (0.74 * unit))
  surface.textAlign = 'center'
  surface.textBaseline = 'alphabetic'
  surface.font = `${unit}px "Lumora Emoji", sans-serif`
  return scores.map((score, n) => {
    const x = width / 2 + (scores.length > 1 ? (n ? 1.55 : -1.55) * unit : 0)
    // With room for 8, scores of 10 and 4 give 8 and 3 climbers; 1 against 100 rounds to 0 but
    // still gets one.
    const count = score > 0 ? clamp(Math.round((score / most) * room), 1, Math.min(room, CLIMBERS.length)) : 0
    if (score === most) glow(surface, x, ground - 0.4 * count * unit, 3 * unit, '#ffd65c', 0.5)
    surface.fillStyle = '#3d7a2c'
    surface.beginPath()
    surface.ellipse(x, ground + 0.1 * unit, 1.35 * unit, 0.34 * unit, 0, 0, 2 * Math.PI)
    surface.fill()
    // The highest first: each stands behind the one that carries it.
    for (let up = count - 1; up >= 0; up--)
      surface.fillText(CLIMBERS[up]!, x + (up % 2 ? 0.07 : -0.07) * unit, ground - 0.74 * unit * up)
    const size = 0.56 * unit
    const figure = { x: x + (n ? 1 : -1) * 1.02 * unit, y: ground - 0.32 * unit, size }
    sign(surface, figure.x, figure.y, (0.6 + 0.34 * String(score).length) * unit, 0.8 * unit)
    // The face sits one step above the last climber, where the next would stand.
    return { x, y: ground - 0.74 * unit * count - 0.42 * face, size: face, figure }
  })
}
