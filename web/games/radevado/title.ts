/*
 * Draws a word as pipes by stroking the path of each letter several times, each time thinner.
 * `LETTERS` holds the shapes in a box one unit high, and `drawWord` scales the canvas by `high`,
 * so line widths, offsets and corner radii are in that unit too. `wordWidth` and the drawing
 * advance by the same widths and the same `SPACE`, and must go on doing so for a word to be placed
 * by its measure. Both need an entry in `LETTERS` for each letter of the word.
 */
import { gradient, type Surface } from '../kit/paint.ts'

/** Strokes of the letters in units of their height; a letter is as wide as its last number says. */
const LETTERS: Record<string, { path: string; ends: [x: number, y: number, turn: number][]; width: number }> =
  {
    R: {
      path: 'M0 1V0H.3A.27 .27 0 0 1 .3 .54H0M.28 .54L.56 1',
      ends: [
        [0, 1, 0],
        [0.56, 1, -0.55],
      ],
      width: 0.57,
    },
    A: {
      path: 'M0 1V.3A.3 .3 0 0 1 .6 .3V1M0 .64H.6',
      ends: [
        [0, 1, 0],
        [0.6, 1, 0],
      ],
      width: 0.6,
    },
    D: { path: 'M0 0H.22A.4 .4 0 0 1 .6 .4V.6A.4 .4 0 0 1 .22 1H0Z', ends: [], width: 0.6 },
    E: {
      path: 'M.5 0H0V1H.5M0 .5H.42',
      ends: [
        [0.5, 0, 1.57],
        [0.5, 1, 1.57],
        [0.42, 0.5, 1.57],
      ],
      width: 0.5,
    },
    V: {
      path: 'M0 0L.31 1L.62 0',
      ends: [
        [0, 0, -0.3],
        [0.62, 0, 0.3],
      ],
      width: 0.62,
    },
    O: { path: 'M0 .31A.31 .31 0 0 1 .62 .31V.69A.31 .31 0 0 1 0 .69Z', ends: [], width: 0.62 },
  }
/**
 * Goes between letters only: `RAD` measures 0.57 + 0.6 + 0.6 + 2 * 0.36 = 2.49.
 */
const SPACE = 0.36

/** Width of a word whose letters are one high. */
export const wordWidth = (word: string) =>
  [...word].reduce((sum, letter) => sum + LETTERS[letter]!.width, 0) + SPACE * (word.length - 1)

/** A word bent of the game's pipes. */
export function drawWord(surface: Surface, word: string, x: number, y: number, high: number) {
  const thick = 0.19
  surface.save()
  surface.translate(x, y)
  surface.scale(high, high)
  surface.lineJoin = 'round'
  // Moves the origin on letter by letter; its own save and restore bring the next pass back to the
  // first letter.
  const each = (draw: (letter: (typeof LETTERS)[string], path: Path2D) => void) => {
    surface.save()
    for (const letter of word) {
      const shape = LETTERS[letter]!
      draw(shape, new Path2D(shape.path))
      surface.translate(shape.width + SPACE, 0)
    }
    surface.restore()
  }
  const flange = ([x, y, turn]: [number, number, number], grow: number) => {
    surface.save()
    surface.translate(x, y)
    surface.rotate(turn)
    surface.beginPath()
    // Half the width. Without `grow` a flange is 0.26 wide, against 0.19 for the pipe.
    const wide = thick / 2 + 0.035 + grow
    surface.roundRect(-wide, -0.06 - grow, 2 * wide, 0.12 + 2 * grow, 0.03)
    surface.fill()
    surface.restore()
  }
  const dark = '#4a0836'
  surface.save()
  surface.translate(0.02, 0.045)
  surface.strokeStyle = surface.fillStyle = dark
  each((letter, path) => {
    surface.lineWidth = thick + 0.09
    surface.stroke(path)
    for (const end of letter.ends) flange(end, 0.045)
  })
  surface.restore()
  // The restore has also undone the colours that were set for the shadow.
  surface.strokeStyle = surface.fillStyle = dark
  each((letter, path) => {
    surface.lineWidth = thick + 0.075
    surface.stroke(path)
    for (const end of letter.ends) flange(end, 0.035)
  })
  // One gradient serves the whole word, because the origin moves only sideways between letters.
  const pink = gradient(surface, [0, 0, 0, 1], [0, '#ff6bb5'], [0.5, '#ff2f96'], [1, '#d30f72'])
  each((letter, path) => {
    surface.strokeStyle = surface.fillStyle = pink
    surface.lineWidth = thick
    surface.stroke(path)
    surface.save()
    surface.translate(-0.035, -0.035)
    surface.strokeStyle = 'rgba(255, 255, 255, 0.6)'
    surface.lineWidth = 0.035
    surface.stroke(path)
    surface.restore()
    surface.fillStyle = '#ff8cc9'
    for (const end of letter.ends) flange(end, 0)
  })
  surface.restore()
}
