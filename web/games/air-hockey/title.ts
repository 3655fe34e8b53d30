/*
 * Draws the game's name from letter paths and makes the puck that fills its gap. Both work in
 * units in which a letter is 100 high, scaled so that the wider word and its margins fill the
 * given width. `drawTitle` leaves a dark hole for the O, and `titlePuck` works out the same spot
 * in page pixels, so the two need the same `x`, `y` and `width`.
 */
import { element } from '#web/frame/dom.ts'
import { isCalm } from '../kit/motion.ts'
import { glow, gradient, picture, type Surface } from '../kit/paint.ts'
import { CYAN, MAGENTA } from './colours.ts'

/** Letters as on a player's shirt, 100 high. */
const STROKES: Record<string, [width: number, path: string]> = {
  A: [74, 'M0 100V26L24 0H50L74 26V100M0 60H74'],
  I: [0, 'M0 0V100'],
  R: [70, 'M0 100V0H48L70 20V40L50 58H0M36 58L70 100'],
  H: [70, 'M0 0V100M70 0V100M0 50H70'],
  // The place of the puck.
  O: [86, ''],
  C: [64, 'M64 22L44 0H22L0 22V78L22 100H44L64 78'],
  K: [64, 'M0 0V100M62 0L10 54M30 42L64 100'],
  E: [52, 'M52 0H0V100H52M0 50H42'],
  Y: [76, 'M0 0V16L38 54L76 16V0M38 54V100'],
}
const THICK = 28
/**
 * Between the middles of two strokes: half a stroke on either side leaves 15 free.
 */
const GAP = THICK + 15
const MARGIN = THICK / 2 + 10
const LINE = 100 + THICK + 20

/**
 * Gaps lie only between letters: AIR takes 74 + 0 + 70 + 2 * 43 = 230. A letter that `STROKES`
 * lacks would throw.
 */
const widthOf = (word: string) =>
  [...word].reduce((sum, letter) => sum + STROKES[letter]![0], 0) + GAP * (word.length - 1)
const WIDTH = widthOf('HOCKEY') + 2 * MARGIN
export const titleRatio = (LINE + 100 + 2 * MARGIN) / WIDTH
const PUCK_R = (100 + THICK) / 2 - 2

function drawWord(surface: Surface, word: string, colour: [string, string]) {
  const each = (draw: (path: Path2D) => void) => {
    surface.save()
    for (const letter of word) {
      const [width, path] = STROKES[letter]!
      // The O has no path but still moves the pen on, which leaves the room for the puck.
      if (path) draw(new Path2D(path))
      surface.translate(width + GAP, 0)
    }
    surface.restore()
  }
  const stroke = (style: string | CanvasGradient, width: number, down = 0) => {
    surface.save()
    surface.translate(0, down)
    surface.strokeStyle = style
    surface.lineWidth = width
    each(path => surface.stroke(path))
    surface.restore()
  }
  // From the back to the front, each layer covering part of the last: dark outline, coloured edge,
  // snow, face. The white reaches 15 above a stroke's middle, the narrower face, 4 lower, only
  // 7.5: the difference is the snow.
  stroke('#060a1a', THICK + 14, 8)
  stroke('#060a1a', THICK + 14)
  stroke(colour[1], THICK + 4, 5)
  // Snow lies on every edge that looks up.
  stroke('#ffffff', THICK, -1)
  const top = -THICK / 2
  stroke(
    gradient(surface, [0, top, 0, 100 - top], [0, '#f2fbff'], [0.4, colour[0]], [1, colour[1]]),
    THICK - 5,
    4,
  )
}

/** The game's name. The second letter of its second word is missing: the puck slides into its place. */
export function drawTitle(surface: Surface, x: number, y: number, width: number) {
  surface.save()
  surface.translate(x, y)
  surface.scale(width / WIDTH, width / WIDTH)
  surface.lineCap = 'square'
  surface.lineJoin = 'miter'
  glow(surface, WIDTH / 2, LINE, 0.6 * WIDTH, '#bfeaff', 0.16, 0.5)
  surface.save()
  // Centres the shorter word: (675 - 230) / 2 = 222.5.
  surface.translate((WIDTH - widthOf('AIR')) / 2, MARGIN)
  drawWord(surface, 'AIR', ['#ff9ccf', MAGENTA])
  surface.restore()
  surface.translate(MARGIN, MARGIN + LINE)
  drawWord(surface, 'HOCKEY', ['#a5ecfb', '#1ba9c9'])
  // Where it belongs.
  surface.fillStyle = 'rgba(6, 10, 26, 0.55)'
  surface.strokeStyle = 'rgba(255, 255, 255, 0.28)'
  surface.lineWidth = 4
  surface.beginPath()
  // The middle of the O is at 70 + 43 + 43 = 156. An end angle of 7 is more than a full turn, so
  // the circle closes.
  surface.arc(STROKES.H![0] + GAP + STROKES.O![0] / 2, 50, PUCK_R - 3, 0, 7)
  surface.fill()
  surface.stroke()
  surface.restore()
}

const CYCLE_MS = 8000

/** The puck of the title: it shoots across the page into its place and stays there for a while. */
export function titlePuck(x: number, y: number, width: number): HTMLElement {
  const unit = width / WIDTH
  const r = PUCK_R * unit
  // Leaves 12 pixels on each side for the glow.
  const size = 2 * r + 24
  const puck = picture(size, size, surface => {
    const middle = size / 2
    glow(surface, middle, middle, middle, CYAN, 0.5)
    surface.fillStyle = '#060a1a'
    surface.beginPath()
    surface.arc(middle, middle + 2.5, r, 0, 7)
    surface.fill()
    surface.fillStyle = gradient(surface, [0, middle - r, 0, middle + r], [0, '#ffffff'], [1, '#cfe9f6'])
    surface.beginPath()
    surface.arc(middle, middle, r - 1, 0, 7)
    surface.fill()
    surface.strokeStyle = '#150a13'
    surface.lineWidth = 0.2 * r
    surface.beginPath()
    surface.arc(middle, middle, 0.55 * r, 0, 7)
    surface.stroke()
  })
  // The hole's middle, 180 units from the left and 222 from the top, less half the picture.
  const left = x + (MARGIN + STROKES.H![0] + GAP + STROKES.O![0] / 2) * unit - size / 2
  const top = y + (MARGIN + LINE + 50) * unit - size / 2
  puck.style.cssText = `position: absolute; left: ${left}px; top: ${top}px; width: ${size}px; height: ${size}px`
  // Without motion the puck simply lies in its place.
  if (isCalm()) return element('div', '', puck)

  // In from the right, off the page's left edge, and home.
  const lineUp = -LINE * unit
  // Shifts count from the resting place, so `0 0` is home. Of the 8 seconds the puck needs 0.56 to
  // the left edge and is home at 1.04; it rests until 7.68 and then fades before the next round.
  puck.animate(
    [
      { translate: `${innerWidth - left}px ${1.5 * lineUp}px` },
      {
        translate: `${-left - 6}px ${0.5 * lineUp}px`,
        offset: 0.07,
        easing: 'cubic-bezier(0.2, 0.6, 0.4, 1)',
      },
      { translate: '0 0', offset: 0.13 },
      { translate: '0 0', offset: 0.96, opacity: 1 },
      { translate: '0 0', opacity: 0 },
    ],
    { duration: CYCLE_MS, iterations: Number.POSITIVE_INFINITY },
  )
  return element('div', '', puck)
}
