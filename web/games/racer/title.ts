/*
 * Draws the two-line title from stroked letter paths, and lights that run along the same paths.
 * Sizes and letter positions are worked out once on loading, in units where a letter is 100 high;
 * `onLetters` scales them to the wanted width and lends each letter to a drawing callback.
 * `drawTitle` paints the standing letters and `drawTraffic` the moving lights, so both need the
 * same x, y and width to match.
 */
import { fade, gradient, type Surface } from '../kit/paint.ts'

/** Letters as roads, 100 high. */
const ROADS: Record<string, [width: number, path: string]> = {
  N: [66, 'M0 100V0L66 100V0'],
  E: [56, 'M56 0H14A14 14 0 0 0 0 14V86A14 14 0 0 0 14 100H56M0 50H46'],
  O: [74, 'M37 0A37 37 0 0 1 74 37V63A37 37 0 0 1 0 63V37A37 37 0 0 1 37 0Z'],
  R: [64, 'M0 100V0H35A28 28 0 0 1 35 56H0M30 56L64 100'],
  U: [68, 'M0 0V66A34 34 0 0 0 68 66V0'],
  S: [62, 'M60 0H26A25 25 0 0 0 26 50H37A25 25 0 0 1 37 100H0'],
  H: [66, 'M0 0V100M66 0V100M0 50H66'],
}
const WORDS = ['NEON', 'RUSH']
const THICK = 25
/**
 * Between the bare paths, not their edges: the dark outline is 37 wide, so neighbours 38 apart
 * just don't touch.
 */
const GAP = THICK + 13
/**
 * Half of that outline, 18.5, so that nothing is cut off at the border.
 */
const MARGIN = THICK / 2 + 6
const LINE = 100 + THICK + 16
/** They lean into the wind. */
const SLANT = 0.16

const widthOf = (word: string) =>
  [...word].reduce((sum, letter) => sum + ROADS[letter]![0], 0) + GAP * (word.length - 1)
/**
 * NEON is the wider word: 262 for its letters and 3 * 38 for the gaps make 376, and with margins
 * and slant 429.
 */
const WIDTH = Math.max(...WORDS.map(widthOf)) + 2 * MARGIN + 100 * SLANT
const HEIGHT = LINE + 100 + 2 * MARGIN
export const titleRatio = HEIGHT / WIDTH

const letters = WORDS.flatMap((word, line) => {
  // Slanting moves a letter's foot 16 to the left, so each line starts 16 farther right. NEON
  // begins at 18.5 + 16 = 34.5.
  let x = (WIDTH - 100 * SLANT - widthOf(word)) / 2 + 100 * SLANT
  return [...word].map(letter => {
    const [wide, path] = ROADS[letter]!
    const made = { x, y: MARGIN + line * LINE, path: new Path2D(path), line }
    x += wide + GAP
    return made
  })
})

function onLetters(
  surface: Surface,
  x: number,
  y: number,
  width: number,
  draw: (path: Path2D, line: number, n: number) => void,
) {
  surface.save()
  surface.translate(x, y)
  surface.scale(width / WIDTH, width / WIDTH)
  surface.lineCap = 'round'
  surface.lineJoin = 'round'
  letters.forEach((letter, n) => {
    surface.save()
    surface.translate(letter.x, letter.y)
    // Shifts x by -0.16 * y: the top stays and the foot goes left.
    surface.transform(1, 0, -SLANT, 1, 0, 0)
    draw(letter.path, letter.line, n)
    surface.restore()
  })
  surface.restore()
}

/** The game's name: roads of three lines of light. */
export function drawTitle(surface: Surface, x: number, y: number, width: number) {
  // In a letter's own units: its 100 and about half a stroke beyond each end.
  const looks = [
    ['#ffffff', '#8be9fd', '#22d3ee'],
    ['#fff3b0', '#ff8a5c', '#ff2e93'],
  ].map(([top, middle, foot]) => gradient(surface, [0, -12, 0, 112], [0, top!], [0.5, middle!], [1, foot!]))
  // All the dark outlines come first, so that none covers the light of a neighbouring letter.
  onLetters(surface, x, y, width, path => {
    surface.strokeStyle = 'rgba(13, 6, 24, 0.92)'
    surface.lineWidth = THICK + 12
    surface.stroke(path)
  })
  onLetters(surface, x, y, width, (path, line) => {
    // Each stroke leaves the rim of the one below: 25 under 16 shows 4.5 on either side, and the 6
    // on top is the third line.
    for (const [style, wide] of [
      [fade(line ? '#ff2e93' : '#22d3ee', 0.35), THICK + 5],
      [looks[line]!, THICK],
      ['#1a0d2e', THICK - 9],
      [looks[line]!, 6],
    ] as const) {
      surface.strokeStyle = style
      surface.lineWidth = wide
      surface.stroke(path)
    }
  })
}

/** Somebody drives through every letter. */
export function drawTraffic(surface: Surface, x: number, y: number, width: number, ms: number) {
  surface.save()
  surface.globalCompositeOperation = 'lighter'
  onLetters(surface, x, y, width, (path, line, n) => {
    // Three speeds, 0.11, 0.15 and 0.13 units a millisecond, and a different start for each letter
    // keep the lights out of step.
    const gone = ms * (0.11 + 0.02 * ((n * 5) % 3)) + n * 97
    surface.strokeStyle = line ? '#ffe9b8' : '#ffffff'
    // A head with a long tail of light.
    for (const [long, wide, opacity] of [
      [50, 4, 0.6],
      [9, 9, 1],
    ] as const) {
      surface.setLineDash([long, 300 - long])
      // Both dashes end at `gone`, whatever their length. At 110 the tail covers 60 to 110 and the
      // head 101 to 110; the pattern repeats every 300.
      surface.lineDashOffset = long - gone
      surface.lineWidth = wide
      surface.globalAlpha = opacity
      surface.stroke(path)
    }
  })
  surface.restore()
}
