/*
 * Paints the final scores of a duel as two letters over scattered confetti, and returns where each
 * one's face and figure belong. Sizes follow from the surface's width and height, and each letter
 * is drawn around its own middle after the surface has been moved and tilted. The layout is made
 * for two scores.
 */
import type { DrawScores } from '#core/globals/games.ts'
import { glow, gradient, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'
import { DUEL_WINS } from './duel.ts'

/**
 * Only lays the path; the caller fills or strokes it.
 */
const box = (surface: Surface, x: number, y: number, width: number, height: number, corner: number) => {
  surface.beginPath()
  surface.roundRect(x, y, width, height, corner)
}

/** The back of a letter around its middle; what closes it is a face in wax. */
function drawBack(surface: Surface, wide: number, wins: number) {
  const high = 0.74 * wide
  surface.fillStyle = 'rgba(10, 2, 16, 0.45)'
  // A shadow, moved 4 to the right and 10 down, so it has to be painted before the paper.
  box(surface, -wide / 2 + 4, -high / 2 + 10, wide, high, 10)
  surface.fill()
  surface.fillStyle = gradient(surface, [0, -high / 2, 0, high / 2], [0, '#fff8ea'], [1, '#efdfc2'])
  box(surface, -wide / 2, -high / 2, wide, high, 10)
  surface.fill()
  surface.strokeStyle = '#d9c4a0'
  surface.lineWidth = 2
  surface.beginPath()
  surface.moveTo(-wide / 2 + 6, high / 2 - 6)
  surface.lineTo(-0.08 * wide, 0.02 * high)
  surface.moveTo(wide / 2 - 6, high / 2 - 6)
  surface.lineTo(0.08 * wide, 0.02 * high)
  surface.stroke()
  surface.fillStyle = gradient(surface, [0, -high / 2, 0, 0.16 * high], [0, '#fff3dc'], [1, '#e9d4b0'])
  surface.beginPath()
  surface.moveTo(-wide / 2 + 4, -high / 2 + 3)
  // The flap. A curve like this goes only halfway to its control point, so its tip lies at about
  // -0.07 of the height, just above the middle, where the wax covers it. The fill closes the
  // straight upper edge.
  surface.quadraticCurveTo(0, 0.36 * high, wide / 2 - 4, -high / 2 + 3)
  surface.fill()
  // A stamp for each round that is won, and the places of the others.
  for (let n = 0; n < DUEL_WINS; n++) {
    const side = 0.15 * wide
    // For a letter 200 wide a stamp is 30 wide, and the two begin at -88 and -53.2.
    const x = -0.44 * wide + n * 1.16 * side
    box(surface, x, 0.24 * high, side, 1.15 * side, 2)
    surface.setLineDash(n < wins ? [] : [3, 3])
    surface.strokeStyle = n < wins ? '#fff' : '#c9b18a'
    surface.fillStyle = n < wins ? '#c026d3' : 'transparent'
    surface.fill()
    surface.stroke()
    if (n >= wins) continue
    surface.save()
    surface.translate(x + side / 2, 0.24 * high + 0.58 * side)
    // The heart's path is in units of a stamp 28 wide, so this fits it to any size.
    surface.scale(side / 28, side / 28)
    surface.fillStyle = '#ffd9f6'
    surface.fill(new Path2D('M0 9C-13 -1 -9 -10 -4 -9Q-1 -8 0 -4Q1 -8 4 -9C9 -10 13 -1 0 9Z'))
    surface.restore()
  }
  surface.setLineDash([])
}

/** Wax that has run out under the seal. */
function drawWax(surface: Surface, size: number) {
  surface.fillStyle = '#8f1650'
  surface.beginPath()
  for (let n = 0; n <= 40; n++) {
    const angle = (n / 40) * 2 * Math.PI
    // The radius wavers between 0.525 and 0.635 of the size. Both waves fit a whole number of
    // times into the circle, so the last point meets the first without a step.
    const far = size * (0.58 + 0.035 * Math.sin(5 * angle + 1) + 0.02 * Math.sin(9 * angle))
    surface.lineTo(far * Math.cos(angle), far * Math.sin(angle))
  }
  surface.fill()
}

/** Everybody's score is a letter that their face seals; the winner's is the larger one. */
export const drawLetters: DrawScores = (surface, width, height, scores) => {
  const best = Math.max(...scores)
  // At 1000 by 400 with two scores, room is 420 and start is 80, which puts the letters' middles
  // at 340.4 and 659.6.
  const room = Math.min(width / scores.length, 1.5 * height, 420)
  const start = (width - room * scores.length) / 2
  // So that neither covers the other's figure.
  const size = Math.min(room, Math.max(0.74 * room, 0.54 * height))
  // The fixed seed scatters the confetti in the same way whenever the same size is painted again.
  const random = mulberry32(8)
  for (let n = 0; n < width / 12; n++) {
    surface.save()
    surface.translate(random() * width, random() * height)
    surface.rotate(6 * random())
    surface.globalAlpha = 0.35 + 0.5 * random()
    surface.fillStyle = ['#ec1380', '#38bdf8', '#ffb020', '#faf8fc', '#c026d3'][n % 5]!
    surface.fillRect(-4, -5, 8, 10)
    surface.restore()
  }
  return scores.map((score, n) => {
    const isBest = score === best
    // One lies above the other, so that both are large.
    const high = n === Number(scores[0] === best) ? 0.27 : 0.69
    const wide = Math.min(size * (isBest ? 1.14 : 0.92), 0.78 * height)
    const x = start + room * (n ? 1.38 : 0.62)
    // The better score gets the lower place, at 0.69 of the height; in a tie the first one does.
    const y = height * high
    if (isBest) glow(surface, x, y, 0.8 * wide, '#e879f9', 0.55)
    surface.save()
    surface.translate(x, y)
    surface.rotate(n ? 0.06 : -0.05)
    drawBack(surface, wide, score)
    const seal = 0.36 * wide
    surface.translate(0, -0.04 * wide)
    drawWax(surface, seal)
    surface.restore()
    // Given in the surface's coordinates from before the move and tilt, which restore() has
    // undone.
    return {
      x,
      y: y - 0.04 * wide,
      size: 0.98 * seal,
      figure: { x: x + 0.33 * wide, y: y + 0.22 * wide, size: 0.24 * wide, colour: '#34163c' },
    }
  })
}
