/*
 * Draws the game's name in two centred rows of lamp letters and tells where a face fits in place
 * of the O. Everything is measured in units in which a letter is 100 high; one scale, the wanted
 * width over WIDTH, brings it to pixels. Both functions share these measures, so face and letters
 * stay aligned.
 */
import { gradient, type Surface } from '../kit/paint.ts'

/** Letters as lamps are screwed into them, 100 high. */
const STROKES: Record<string, [width: number, ...paths: string[]]> = {
  M: [88, 'M0 100V0L44 62L88 0V100'],
  I: [0, 'M0 0V100'],
  R: [62, 'M0 100V0H32A29 29 0 0 1 32 58H0', 'M30 58L62 100'],
  // A face of the game's takes this place.
  O: [104],
  '&': [76, 'M76 100L18 34A20 20 0 1 1 50 30C42 48 4 50 4 76A25 25 0 0 0 52 84L72 58'],
  ' ': [-16],
  A: [76, 'M0 100L38 0L76 100', 'M15 68H61'],
  T: [72, 'M0 0H72', 'M36 0V100'],
  C: [80, 'M80 20A50 50 0 1 0 80 80'],
  H: [66, 'M0 0V100', 'M66 0V100', 'M0 50H66'],
}
const THICK = 25
const GAP = 21 + THICK
/**
 * Strokes reach half their thickness beyond their path, so this leaves 8 units around them.
 */
const MARGIN = THICK / 2 + 8
const LINES = ['MIRROR', '& MATCH']
const LINE = 100 + THICK + 20

/**
 * The negative width of the space narrows the two gaps around it: 46 - 16 + 46 leaves 76 between &
 * and M.
 */
const widthOf = (word: string) =>
  [...word].reduce((sum, letter) => sum + STROKES[letter]![0], 0) + GAP * (word.length - 1)
const WIDTH = Math.max(...LINES.map(widthOf)) + 2 * MARGIN
const HEIGHT = LINE + 100 + 2 * MARGIN
export const titleRatio = HEIGHT / WIDTH

/** The game's name as a theatre writes it: in lamps. The O is left out for a face. */
export function drawTitle(surface: Surface, x: number, y: number, width: number) {
  surface.save()
  surface.translate(x, y)
  surface.scale(width / WIDTH, width / WIDTH)
  surface.lineCap = 'round'
  surface.lineJoin = 'round'
  const gold = gradient(surface, [0, 0, 0, 100], [0, '#fff0c2'], [0.5, '#ffc95e'], [1, '#d98324'])
  LINES.forEach((line, row) => {
    surface.save()
    surface.translate((WIDTH - widthOf(line)) / 2, MARGIN + row * LINE)
    for (const letter of line) {
      const [wide, ...paths] = STROKES[letter]!
      const letterPaths = paths.map(path => new Path2D(path))
      // The shift is undone after each layer, so that the next ones lie on the letter again.
      const stroke = (style: string | CanvasGradient, thick: number, down = 0) => {
        surface.strokeStyle = style
        surface.lineWidth = thick
        surface.translate(0, down)
        for (const path of letterPaths) surface.stroke(path)
        surface.translate(0, -down)
      }
      stroke('rgba(30, 4, 12, 0.8)', THICK + 8, 5)
      stroke(gold, THICK)
      stroke('#8e1734', THICK - 8)
      // Dashes of length 0 become round dots through the round caps, one every 18.5 units: the
      // lamps. The solid layers must come before this.
      surface.setLineDash([0, THICK * 0.74])
      stroke('rgba(255, 200, 105, 0.42)', THICK * 0.72)
      stroke('#fff8e4', THICK * 0.36)
      surface.setLineDash([])
      surface.translate(wide + GAP, 0)
    }
    surface.restore()
  })
  surface.restore()
}

/** Where the O would stand in a title of that place and width. */
export function faceInTitle(x: number, y: number, width: number) {
  const unit = width / WIDTH
  // MIRROR is 608 of 759 units wide, so it starts at 75.5; MIRR takes 350, the gap 46 and half the
  // O 52, which puts the middle at 523.5.
  return {
    x: x + ((WIDTH - widthOf('MIRROR')) / 2 + widthOf('MIRR') + GAP + STROKES.O![0] / 2) * unit,
    y: y + (MARGIN + 50) * unit,
    radius: 61 * unit,
  }
}
