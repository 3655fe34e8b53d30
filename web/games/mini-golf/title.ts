/*
 * Draws the two-line title of the mini-golf game onto a canvas and puts an animated ball over its
 * first O. Sizes are reckoned in units where a letter is 100 high, and the wanted width divided by
 * the title's own width turns them into pixels. The letters are stroked into a picture of their
 * own, since the dimples may fall only on what is painted there. The Os stay empty in it: rings
 * are drawn in their places afterwards, and the ball is a separate element. Drawing and ball fit
 * together only when both get the same x, y and width.
 */
import { element } from '#web/frame/dom.ts'
import { isCalm } from '../kit/motion.ts'
import { type Box, glow, gradient, picture, type Surface } from '../kit/paint.ts'
import { drawGolfBall } from './golf-ball.ts'
import { BLACK_LIGHT } from './moon.ts'

/** Letters, 100 high. The two Os are a ball and a cup. */
const STROKES: Record<string, [width: number, path: string]> = {
  G: [80, 'M74 22C66 7 55 0 42 0C17 0 0 20 0 50C0 80 17 100 42 100C64 100 78 86 80 56H50'],
  L: [46, 'M0 0V100H50'],
  O: [100, ''],
  W: [112, 'M0 0L27 100L56 26L85 100L112 0'],
  F: [56, 'M56 0H0V100M0 52H46'],
}
const THICK = 31
/**
 * Strokes spill half their thickness over both letters' boxes, so 12 units stay clear between
 * them.
 */
const GAP = THICK + 12
const MARGIN = THICK / 2 + 10
const LINE = 100 + THICK + 14
const WORDS = ['GLOW', 'GOLF']

/**
 * GLOW measures 80 + 46 + 100 + 112 and three gaps of 43, which is 467; GOLF comes to 411. With
 * margins the title is therefore 518 wide.
 */
const widthOf = (word: string) =>
  [...word].reduce((sum, letter) => sum + STROKES[letter]![0], 0) + GAP * (word.length - 1)
const WIDTH = Math.max(...WORDS.map(widthOf)) + 2 * MARGIN
export const titleRatio = (LINE + 100 + 2 * MARGIN) / WIDTH
/**
 * Outer radius of an O as thick as the other letters: 65.5.
 */
const R = (100 + THICK) / 2

/** Middle of a line's O, in units of the title. */
function middleOfO(line: number) {
  // The gap is added because widthOf counts none after its last letter. For GLOW: 25.5 + 169 + 43
  // + 50 = 287.5.
  const word = WORDS[line]!
  return {
    x: (WIDTH - widthOf(word)) / 2 + widthOf(word.slice(0, word.indexOf('O'))) + GAP + 50,
    y: MARGIN + line * LINE + 50,
  }
}

/** Letters with the skin of a golf ball. White is what black light makes glow most. */
function drawLetters(surface: Surface) {
  const each = (draw: (path: Path2D) => void) =>
    WORDS.forEach((word, line) => {
      surface.save()
      surface.translate((WIDTH - widthOf(word)) / 2, MARGIN + line * LINE)
      for (const letter of word) {
        const [width, path] = STROKES[letter]!
        // An O has no path, yet the step to the next letter still leaves its room free.
        if (path) draw(new Path2D(path))
        surface.translate(width + GAP, 0)
      }
      surface.restore()
    })
  const stroke = (style: string | CanvasGradient, width: number) => {
    surface.strokeStyle = style
    surface.lineWidth = width
    each(path => surface.stroke(path))
  }
  stroke(
    gradient(surface, [0, -THICK / 2, 0, 100 + THICK / 2], [0, '#ffffff'], [0.55, '#e4dcff'], [1, '#a892ff']),
    THICK,
  )
  // From here on paint sticks only to pixels that are already there, so the dimples end at the
  // letters' edges.
  surface.globalCompositeOperation = 'source-atop'
  const STEP = 11.5
  // Odd rows shift by half a step and rows lie 0.87 of a step apart, which packs the dimples in
  // near-equilateral triangles.
  for (let row = 0; row * STEP * 0.87 < WIDTH * titleRatio; row++)
    for (let x = (row % 2) * (STEP / 2); x < WIDTH; x += STEP) {
      const y = row * STEP * 0.87
      // The pale disc goes first and one unit lower, so that the dark one leaves just a bright rim
      // below. An arc to 7 is more than a full turn and closes the circle.
      for (const [down, style] of [
        [1, 'rgba(255, 255, 255, 0.85)'],
        [0, 'rgba(112, 84, 224, 0.34)'],
      ] as const) {
        surface.fillStyle = style
        surface.beginPath()
        surface.arc(x, y + down, 3.9, 0, 7)
        surface.fill()
      }
    }
}

export function drawTitle(surface: Surface, { x, y, width }: Pick<Box, 'x' | 'y' | 'width'>) {
  const unit = width / WIDTH
  const letters = picture(
    WIDTH,
    WIDTH * titleRatio,
    on => {
      on.lineCap = on.lineJoin = 'round'
      drawLetters(on)
    },
    unit * Math.min(2, devicePixelRatio || 1),
  )
  const high = width * titleRatio
  surface.save()
  surface.globalCompositeOperation = 'lighter'
  glow(surface, x + width / 2, y + high / 2, 0.75 * width, BLACK_LIGHT, 0.55, 0.7)
  surface.restore()
  // They stand above the moon: a dark side below each, and their light around them.
  surface.save()
  // Canvas shadows ignore the surface's transform, so the pixel ratio has to be multiplied in by
  // hand.
  const scale = Math.min(2, devicePixelRatio || 1)
  surface.shadowColor = 'rgba(10, 4, 32, 0.9)'
  surface.shadowOffsetY = 5 * unit * scale * 1.6
  surface.drawImage(letters, x, y, width, high)
  surface.shadowOffsetY = 0
  surface.shadowColor = '#7c5cff'
  surface.shadowBlur = 16 * scale
  surface.drawImage(letters, x, y, width, high)
  surface.restore()

  surface.save()
  surface.translate(x, y)
  surface.scale(unit, unit)
  const [tee, cup] = [middleOfO(0), middleOfO(1)]
  const ring = (at: typeof tee, r: number, fill: string, edge: string, wide: number) => {
    surface.fillStyle = fill
    surface.strokeStyle = edge
    surface.lineWidth = wide
    surface.beginPath()
    surface.arc(at.x, at.y, r, 0, 7)
    surface.fill()
    surface.stroke()
  }
  ring(tee, R - 6, 'rgba(10, 4, 32, 0.5)', 'rgba(255, 201, 51, 0.5)', 4)
  // Set after the tee's ring, so that only the cup shines.
  surface.shadowColor = '#34d399'
  surface.shadowBlur = 14 * scale
  ring(cup, R - 7, '#050208', '#34d399', 13)
  surface.shadowBlur = 0
  surface.strokeStyle = 'rgba(190, 255, 226, 0.8)'
  surface.lineWidth = 3
  surface.beginPath()
  surface.arc(cup.x, cup.y, R - 8, 3.4, 5.2)
  surface.stroke()
  surface.restore()
}

const CYCLE_MS = 6500

/** The ball of the first word: now and then it drops into the cup of the second. */
export function titleBall({ x, y, width }: Pick<Box, 'x' | 'y' | 'width'>): HTMLElement {
  const unit = width / WIDTH
  const r = R * unit
  const size = 2.6 * r
  const ball = picture(size, size, surface => {
    glow(surface, size / 2, size / 2, size / 2, '#ffc933', 0.6)
    drawGolfBall(surface, size / 2, size / 2, r, { colour: '#ffc933', dimples: 150 })
  })
  const [tee, cup] = [middleOfO(0), middleOfO(1)]
  const [left, top] = [x + tee.x * unit - size / 2, y + tee.y * unit - size / 2]
  ball.style.cssText = `position: absolute; left: ${left}px; top: ${top}px; width: ${size}px; height: ${size}px`
  if (isCalm()) return element('div', '', ball)
  // The cup lies 61 units left of the tee and 145 below it. Fractions of this way place the
  // keyframes: -0.42 down means 61 units up, the hop before the fall.
  const [dx, dy] = [(cup.x - tee.x) * unit, (cup.y - tee.y) * unit]
  const at = (fx: number, fy: number) => `${fx * dx}px ${fy * dy}px`
  // At 0.74 of its size the ball's radius is 48.5 units, inside the 52 that the cup's edge leaves
  // open. It travels back while its opacity is 0, then pops up at the tee.
  ball.animate(
    [
      { translate: '0 0', scale: 1, easing: 'ease-out' },
      { translate: '0 0', scale: 1, offset: 0.5, easing: 'cubic-bezier(0.2, 0.7, 0.5, 1)' },
      { translate: at(0.45, -0.42), scale: 0.96, offset: 0.56, easing: 'cubic-bezier(0.5, 0, 0.9, 0.5)' },
      { translate: at(1, 1), scale: 0.74, offset: 0.62, opacity: 1 },
      { translate: at(1, 1), scale: 0.2, offset: 0.645, opacity: 0 },
      { translate: '0 0', scale: 0.2, offset: 0.78, opacity: 0, easing: 'cubic-bezier(0.34, 1.56, 0.64, 1)' },
      { translate: '0 0', scale: 1, offset: 0.84, opacity: 1 },
      { translate: '0 0', scale: 1 },
    ],
    { duration: CYCLE_MS, iterations: Number.POSITIVE_INFINITY },
  )
  return element('div', '', ball)
}
