/*
 * Draws scores as brick houses and returns, for each score in order, where its builder belongs and
 * how large. One scale is worked out from the highest score first, so that the houses can be
 * compared. Walls and confetti come from fixed seeds, so a redraw with the same input gives the
 * same picture.
 */
import type { DrawScores } from '#core/globals/games.ts'
import { clamp } from '../kit/numbers.ts'
import { glow, gradient, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'
import { COLS } from './board.ts'
import { drawBlock } from './draw.ts'
import { COLORS, PIECES } from './pieces.ts'

const SHAPES = Object.values(PIECES)

/** Whole floors, laid of the game's pieces; what no piece fits takes the colour beside it. */
function floors(count: number, seed: number): number[][] {
  const random = mulberry32(seed)
  const wall = Array.from({ length: count }, () => Array<number>(COLS).fill(0))
  // From the bottom up and left to right, so that the squares to the left and below are filled
  // when a fallback needs them. 0 marks an empty square.
  for (let row = count - 1; row >= 0; row--)
    for (let column = 0; column < COLS; column++) {
      if (wall[row]![column]) continue
      const first = Math.floor(random() * SHAPES.length)
      // Shape and rotation advance together. With an odd number of shapes, such as 7, the 28 tries
      // meet each shape in all four rotations.
      for (let n = 0; n < 4 * SHAPES.length; n++) {
        const { color, rotations } = SHAPES[(first + n) % SHAPES.length]!
        const cells = rotations[n % 4]!
        const lowest = Math.max(...cells.map(([, y]) => y))
        const left = Math.min(...cells.filter(([, y]) => y === lowest).map(([x]) => x))
        // The leftmost cell of the piece's lowest row goes on the empty square; the others lie to
        // its right or higher up.
        const places = cells.map(([x, y]) => [column + x - left, row + y - lowest] as const)
        // Beyond the sides or above the top the lookup gives undefined, not 0, so the piece is
        // refused there as on a filled square.
        if (!places.every(([x, y]) => wall[y]?.[x] === 0)) continue
        for (const [x, y] of places) wall[y]![x] = color
        break
      }
      wall[row]![column] ||= wall[row]![column - 1] || wall[row + 1]?.[column] || 1
    }
  return wall
}

/** A lit window with the figure in it. */
function drawWindow(surface: Surface, x: number, y: number, width: number, height: number) {
  glow(surface, x, y, 1.2 * width, '#ffd9a0', 0.75)
  surface.fillStyle = '#2b1020'
  surface.fillRect(x - width / 2 - 3, y - height / 2 - 3, width + 6, height + 6)
  const [top, foot] = [y - height / 2, y + height / 2]
  surface.fillStyle = gradient(surface, [0, top, 0, foot], [0, '#fff6e6'], [1, '#ffc98a'])
  surface.fillRect(x - width / 2, top, width, height)
}

function drawConfetti(surface: Surface, width: number, height: number) {
  const random = mulberry32(3)
  for (let n = 0; n < width / 7; n++) {
    const size = 5 + 5 * random()
    surface.save()
    surface.globalAlpha = 0.35 + 0.6 * random()
    surface.translate(random() * width, random() * height)
    surface.rotate(3 * random())
    drawBlock(surface, -size / 2, -size / 2, size, 1 + Math.floor(7 * random()))
    surface.restore()
  }
}

const MOST_FLOORS = 200

/** The score is a house with a floor for each line; its builder looks over the roof. */
export const drawTowers: DrawScores = (surface, width, height, given) => {
  const scores = given.map(score => clamp(Math.floor(score), 0, MOST_FLOORS))
  const isDuel = scores.length > 1
  const most = Math.max(...scores)
  // A tie brings no confetti, nor does a lower first score.
  if (isDuel && scores[0]! > scores[1]!) drawConfetti(surface, width, height)
  const face = Math.min(176, 0.3 * height)
  const wide = Math.min(1.13 * face, 0.36 * width)
  const figure = isDuel ? 0.36 * wide : 0
  const ground = height - 36
  // High scores have thinner floors, so that the builder never leaves the picture.
  const floor = Math.min(0.1 * wide, (ground - face) / Math.max(most, 1))
  return scores.map((score, n) => {
    const x = width / 2 + (isDuel ? (n ? 0.58 : -0.58) * wide : 0)
    const size = score === most ? face : 0.8 * face
    const built = score * floor
    // A window needs a wall: who has few lines gets some stone below them.
    const top = ground - Math.max(built, 1.5 * figure + 0.25 * built)
    glow(surface, x, top + (height - top) / 2, wide, '#ffb27d', 0.45, 1.4)
    surface.fillStyle = '#4a1c36'
    // Starts below the last floor. In a duel with a figure of 48.8 and no lines, 73.2 pixels of
    // stone stand above the ground; a house tall enough for its window has none there.
    surface.fillRect(x - wide / 2 - 4, top + built, wide + 8, height)
    floors(score, 5 + 4 * n).forEach((row, r) => {
      row.forEach((color, c) => {
        drawBrick(surface, x - wide / 2 + (c * wide) / COLS, top + r * floor, wide / COLS, floor, color)
      })
    })
    // Middle of the window, low enough that its upper edge stays under the roof.
    const sill = top + size * 0.1 + figure * 0.8
    if (isDuel) drawWindow(surface, x, sill, 0.6 * wide, 1.15 * figure)
    const place = { x, y: top - 0.46 * size, size }
    return isDuel ? { ...place, figure: { x, y: sill, size: figure, colour: '#2b1020' } } : place
  })
}

function drawBrick(surface: Surface, x: number, y: number, width: number, height: number, color: number) {
  surface.fillStyle = COLORS[color]!
  // The extra half pixel closes seams between bricks at fractional positions.
  surface.fillRect(x, y, width + 0.5, height + 0.5)
  surface.fillStyle = 'rgba(255, 255, 255, 0.18)'
  surface.fillRect(x, y, width, 1)
  surface.fillRect(x, y, 1, height)
  surface.fillStyle = 'rgba(0, 0, 0, 0.32)'
  surface.fillRect(x, y + height - 1, width, 1)
  surface.fillRect(x + width - 1, y, 1, height)
}
