/*
 * Paints a pair of wings for each score and returns the place and size of the face and the figure
 * that go with them. `drawFlyers` first derives the face size from the highest score and the room
 * in the picture, then paints glow and feathers score by score. `reachOf` feeds both that
 * measuring and the drawing in `drawWings`, so longer feathers also make the face smaller where
 * room is short.
 */
import type { DrawScores } from '#core/globals/games.ts'
import { clamp } from '../kit/numbers.ts'
import { glow, gradient, mix, type Surface } from '../kit/paint.ts'

const ROW = 11
/**
 * Nine full rows; a higher score is drawn as 99.
 */
const MOST = 99
/** From the longest feathers in to the face. */
const COLOURS = ['#ec1380', '#ff4da6', '#ff9a5c', '#ffc933', '#ffe680', '#fff3d6']

function drawFeather(surface: Surface, long: number, wide: number, colour: string) {
  surface.beginPath()
  surface.moveTo(0, 0)
  surface.bezierCurveTo(long * 0.3, -wide, long * 0.85, -wide, long, 0)
  surface.bezierCurveTo(long * 0.8, wide * 0.8, long * 0.3, wide * 0.7, 0, 0)
  surface.fillStyle = gradient(
    surface,
    [0, 0, long, 0],
    [0, mix(colour, '#5c0a45', 0.45)],
    [0.55, colour],
    [1, mix(colour, '#ffffff', 0.5)],
  )
  surface.fill()
  surface.stroke()
}

/** Of the longest feather, in sizes of the face. */
const reachOf = (score: number) => 0.62 + 0.5 * Math.min(1, score / 30)
/** Where feathers begin. */
const ROOT = 0.36

/** Two wings behind a face: a pair of feathers for each pipe that was passed. */
function drawWings(surface: Surface, x: number, y: number, size: number, score: number) {
  const rows: number[] = []
  // A score of 25 gives rows of 11, 11 and 3; a score of 0 gives none.
  for (let left = score; left > 0; left -= ROW) rows.push(Math.min(ROW, left))
  const reach = size * reachOf(score)
  surface.lineWidth = 1.5
  surface.strokeStyle = 'rgba(74, 8, 54, 0.55)'
  for (const side of [-1, 1]) {
    surface.save()
    surface.translate(x, y)
    surface.scale(side, 1)
    rows.forEach((feathers, row) => {
      // Each further row is shorter: with three rows the factors are 1, 0.79 and 0.59. The divisor
      // is at least 3, so with two rows the second also has 0.79.
      const long = reach * (1 - (0.62 * row) / Math.max(rows.length, 3))
      for (let n = feathers - 1; n >= 0; n--) {
        // Measured against a full row, so that a part-filled one keeps its angles: feather 0
        // points up at -1.05 radians, feather 10 a little down at 0.6. A lone feather gets 0.2,
        // which is -0.72.
        const share = feathers > 1 ? n / (ROW - 1) : 0.2
        const turn = -1.05 + 1.65 * share
        surface.save()
        surface.rotate(turn)
        surface.translate(ROOT * size, 0)
        drawFeather(
          surface,
          long * (1 - 0.5 * share ** 1.4),
          0.085 * size + 0.02 * long,
          COLOURS[row % COLOURS.length]!,
        )
        surface.restore()
      }
    })
    surface.restore()
  }
}

/** The score is a pair of wings; they carry whoever earned them. */
export const drawFlyers: DrawScores = (surface, width, height, given) => {
  const scores = given.map(score => clamp(Math.floor(score), 0, MOST))
  const isDuel = scores.length > 1
  const most = Math.max(...scores)
  const [upper, lower] = isDuel ? [0.3 * height, 0.72 * height] : [0.46 * height, 0]
  const widest = isDuel
    ? Math.min(132, 0.27 * height, 0.3 * width)
    : Math.min(170, 0.42 * height, 0.34 * width)
  // The tips of all feathers stay in the picture.
  const tips = (score: number) => 0.92 * (ROOT + reachOf(score))
  // `tips` is in sizes of the face, so the room divided by it is the largest face whose wings
  // still fit.
  const face = Math.min(widest, Math.min(upper, 0.5 * width) / tips(most))
  // A tie leaves the first score above, and both at full size.
  const winner = isDuel && scores[1]! > scores[0]! ? 1 : 0
  return scores.map((score, n) => {
    const size = score === most ? face : 0.78 * face
    const aside = isDuel ? Math.min(0.17 * width, 0.68 * face, 0.5 * width - tips(score) * size) : 0
    const [x, y] = [width / 2 + (n ? aside : -aside), n === winner ? upper : lower]
    glow(surface, x, y, 1.7 * size, '#ffe08a', 0.5)
    drawWings(surface, x, y, size, score)
    const high = 0.5 * size
    return { x, y, size, figure: { x, y: y + 0.5 * size + 0.62 * high, size: high } }
  })
}
