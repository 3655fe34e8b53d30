/*
 * Draws the game's name as grassy letters of earth, and builds the animation in which a shell lays
 * the hollow of the U open. Sizes are summed up once from the table of strokes, in the title's own
 * units, and scaled to the wanted width later. `drawTitle` and `titleBlast` therefore fit over
 * each other only when they get the same x, y and width in the same coordinates. Both use
 * `earthOf`: the title for its letters, the animation for a plug of the same ground.
 */
import { element } from '#web/frame/dom.ts'
import { isCalm } from '../kit/motion.ts'
import { glow, gradient, picture, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'

/** Letters dug out of the ground, 100 high. */
const STROKES: Record<string, [width: number, path: string]> = {
  A: [72, 'M0 100V36A36 36 0 0 1 72 36V100M0 64H72'],
  R: [66, 'M0 100V0H38A27 27 0 0 1 38 56H0M34 56L66 100'],
  T: [70, 'M0 0H70M35 0V100'],
  I: [0, 'M0 0V100'],
  L: [54, 'M0 0V100H54'],
  E: [54, 'M54 0H0V100H54M0 50H46'],
  Y: [76, 'M0 0L38 48L76 0M38 48V100'],
  D: [68, 'M0 0V100H26A42 50 0 0 0 26 0Z'],
  U: [72, 'M0 0V64A36 36 0 0 0 72 64V0'],
}
interface Line {
  word: string
  /** Of its strokes. */
  thick: number
  size: number
}
const FIRST: Line = { word: 'ARTILLERY', thick: 30, size: 0.62 }
const SECOND: Line = { word: 'DUEL', thick: 34, size: 1.12 }

/**
 * Strokes reach half their thickness beyond the path on either side, so this leaves 12 clear
 * between two letters.
 */
const gapOf = ({ thick }: Line) => thick + 12
const widthOf = (line: Line) =>
  [...line.word].reduce((sum, letter) => sum + STROKES[letter]![0], 0) +
  gapOf(line) * (line.word.length - 1) +
  line.thick
/**
 * ARTILLERY is 512 + 8 * 42 + 30 = 878 wide, DUEL 248 + 3 * 46 + 34 = 420. Scaled, that is 544.36
 * and 470.4, so the first line sets the width.
 */
const WIDTH = Math.max(...[FIRST, SECOND].map(line => widthOf(line) * line.size)) + 8
const leftOf = (line: Line) => (WIDTH - widthOf(line) * line.size) / 2
const SECOND_TOP = (100 + FIRST.thick) * FIRST.size + 18
/**
 * Height over width, about 256.7 / 552.4 = 0.46, for a caller that has to make room.
 */
export const titleRatio = (SECOND_TOP + (100 + SECOND.thick) * SECOND.size + 8) / WIDTH

type Style = string | CanvasGradient
/** Strokes a word, so many units lower; `isFull` fills its hollows, too. */
function draw(on: Surface, { word, thick }: Line, style: Style, wide: number, down = 0, isFull = false) {
  on.save()
  on.translate(thick / 2, thick / 2 + down)
  on.lineCap = 'square'
  on.lineJoin = 'round'
  // `wide` is apart from `thick` so that an outline can be broader without moving the letters.
  on.lineWidth = wide
  on.strokeStyle = on.fillStyle = style
  for (const letter of word) {
    const [width, path] = STROKES[letter]!
    // Closing the path joins its ends: for the U that is a line across the top, and the fill below
    // takes in the hollow.
    const shape = new Path2D(isFull ? `${path}Z` : path)
    on.stroke(shape)
    if (isFull) on.fill(shape)
    on.translate(width + gapOf({ word, thick, size: 1 }), 0)
  }
  on.restore()
}

/** Around a word's picture. */
const EDGE = 10
/** Earth in layers with stones in it, and grass wherever it looks up. */
function earthOf(line: Line, isFull = false) {
  const [wide, high] = [widthOf(line) + 2 * EDGE, 100 + line.thick + 2 * EDGE]
  // The seed hangs on the word alone, so the full and the hollow picture of a word have the same
  // stones in the same places. The plug merges with the letters because of that.
  const random = mulberry32(line.word.length)
  const shape = (paint: (on: Surface) => void) =>
    picture(
      wide,
      high,
      on => {
        on.translate(EDGE, EDGE)
        paint(on)
      },
      3,
    )
  const grass = shape(on => {
    const style = gradient(on, [0, -14, 0, 116], [0, '#a7e07f'], [1, '#5da848'])
    draw(on, line, style, line.thick, 0, isFull)
    // It is what the same word, a little lower, leaves free.
    on.globalCompositeOperation = 'destination-out'
    // The copy lies 9 lower and wipes out what it covers, so a strip of up to 9 remains along the
    // upper edges.
    draw(on, line, '#000', line.thick, 9, isFull)
  })
  return shape(on => {
    const style = gradient(on, [0, -12, 0, 116], [0, '#efb877'], [0.5, '#c07c41'], [1, '#8a5029'])
    draw(on, line, style, line.thick, 0, isFull)
    // From here on paint sticks only where there are letters already, which keeps layers, stones
    // and grass inside them.
    on.globalCompositeOperation = 'source-atop'
    for (const [y, tone] of [
      [0.36, 'rgba(140, 78, 36, 0.4)'],
      [0.62, 'rgba(96, 48, 22, 0.45)'],
      [0.84, 'rgba(62, 28, 16, 0.5)'],
    ] as const) {
      on.fillStyle = tone
      on.beginPath()
      // The first `lineTo` of a new path only sets its start. Each layer reaches down to the
      // bottom, so the tones darken on top of each other.
      for (let x = -EDGE; x <= wide; x += 4) on.lineTo(x, y * high - EDGE + 5 * Math.sin(x / 23 + 9 * y))
      on.lineTo(wide, high)
      on.lineTo(-EDGE, high)
      on.fill()
    }
    for (let n = 0; n < wide / 5; n++) {
      on.fillStyle = random() < 0.5 ? 'rgba(70, 34, 14, 0.5)' : 'rgba(255, 222, 170, 0.55)'
      on.beginPath()
      on.ellipse(random() * wide, random() * high, 1.5 + 3 * random(), 1.2 + 1.6 * random(), random(), 0, 7)
      on.fill()
    }
    // The grass picture has its margin built in, and this surface is already moved by the same
    // margin; the offset cancels it.
    on.drawImage(grass, -EDGE, -EDGE, wide, high)
  })
}
const layEarth = (surface: Surface, line: Line, isFull = false) =>
  surface.drawImage(
    earthOf(line, isFull),
    -EDGE,
    -EDGE,
    widthOf(line) + 2 * EDGE,
    100 + line.thick + 2 * EDGE,
  )

/** The game's name, cut from its own ground. */
export function drawTitle(surface: Surface, x: number, y: number, width: number) {
  surface.save()
  surface.translate(x, y)
  // From here the units are the title's own, whatever the width on the page.
  surface.scale(width / WIDTH, width / WIDTH)
  glow(surface, WIDTH / 2, (titleRatio * WIDTH) / 2, 0.6 * WIDTH, '#ffd166', 0.2, 0.5)
  for (const line of [FIRST, SECOND]) {
    surface.save()
    surface.translate(leftOf(line), line === FIRST ? 4 : SECOND_TOP)
    surface.scale(line.size, line.size)
    // From back to front: a shadow 8 lower, the outline, 6 beyond the letters all round, a brown
    // side 4 lower, and the earth on top.
    draw(surface, line, '#160a24', line.thick + 12, 8)
    draw(surface, line, '#160a24', line.thick + 12)
    draw(surface, line, '#5f3218', line.thick, 4)
    layEarth(surface, line)
    surface.restore()
  }
  surface.restore()
}

/** The hollow of the U with the grass on its ground, in units of its line. */
const HOLE = { x: STROKES.D![0] + gapOf(SECOND) + SECOND.thick, width: 72 - SECOND.thick, high: 110 }

const CYCLE_MS = 9000
/** Shares of the cycle: the shell strikes, and the ground has grown again. */
const [STRIKE, WHOLE] = [0.16, 0.97]
const forever = { duration: CYCLE_MS, iterations: Number.POSITIVE_INFINITY }

/** The U is a crater: again and again a shell comes in and digs it. */
export function titleBlast(x: number, y: number, width: number): HTMLElement {
  const root = element('div')
  // An empty element, so the caller can put it on the page all the same.
  if (isCalm()) return root
  const factor = width / WIDTH
  const unit = factor * SECOND.size
  // The same shifts and scales as in `drawTitle`, worked out by hand, because these are elements
  // and not paint on its surface.
  const hole = { x: x + leftOf(SECOND) * factor + HOLE.x * unit, y: y + SECOND_TOP * factor }
  const [wide, high] = [HOLE.width * unit, HOLE.high * unit]
  const put = (
    on: HTMLElement,
    canvas: HTMLCanvasElement,
    middle: { x: number; y: number },
    size: number,
  ) => {
    canvas.style.cssText = `position: absolute; left: ${middle.x - size / 2}px; top: ${middle.y - size / 2}px; width: ${size}px; height: ${size}px`
    on.append(canvas)
    return canvas
  }

  // A slice of the filled word, moved so that the hollow's left edge comes to 1. It is a unit
  // wider on both sides and set that much further left, so no seam shows.
  const plug = picture(wide + 2, high, surface => {
    surface.translate(1, 0)
    surface.scale(unit, unit)
    surface.translate(-HOLE.x, 0)
    layEarth(surface, SECOND, true)
  })
  plug.style.cssText = `position: absolute; left: ${hole.x - 1}px; top: ${hole.y}px; width: ${wide + 2}px; height: ${high}px`
  root.append(plug)
  // The plug hides the hole for the first 1440 ms, is gone 9 ms later, and fades in again from
  // 8460 to 8730 ms.
  plug.animate(
    [
      { opacity: 1 },
      { opacity: 1, offset: STRIKE },
      { opacity: 0, offset: STRIKE + 0.001 },
      { opacity: 0, offset: WHOLE - 0.03 },
      { opacity: 1, offset: WHOLE },
      { opacity: 1 },
    ],
    forever,
  )

  const middle = { x: hole.x + wide / 2, y: hole.y + 0.36 * high }
  const flash = picture(64, 64, surface => {
    glow(surface, 32, 32, 32, '#ffd278', 1)
    glow(surface, 32, 32, 18, '#fff5d2', 1)
  })
  // Invisible until just before the strike, brightest at it, and faded out 630 ms later while it
  // grows.
  put(root, flash, middle, 2.2 * high).animate(
    [
      { opacity: 0, scale: 0.2 },
      { opacity: 0, scale: 0.2, offset: STRIKE - 0.004 },
      { opacity: 1, scale: 0.7, offset: STRIKE },
      { opacity: 0, scale: 1.25, offset: STRIKE + 0.07 },
      { opacity: 0, scale: 0.2 },
    ],
    forever,
  )

  const size = Math.max(14, 0.3 * high)
  const shell = picture(size, size, surface => {
    glow(surface, size / 2, size / 2, size / 2, '#facc15', 0.9)
    surface.fillStyle = '#fff3b0'
    surface.beginPath()
    surface.arc(size / 2, size / 2, 0.2 * size, 0, 7)
    surface.fill()
  })
  // Two movements make the arc: one across, one up and down.
  const across = element('div')
  // Positioned at the root's corner, so that the shell's own left and top still count from there.
  across.style.cssText = 'position: absolute; inset: 0 auto auto 0'
  root.append(across)
  // It starts with the shell's middle one size left of the root's edge, moves evenly and vanishes
  // when the plug does.
  across.animate(
    [
      { translate: `${-middle.x - size}px 0`, opacity: 1 },
      { translate: '0 0', opacity: 1, offset: STRIKE },
      { translate: '0 0', opacity: 0, offset: STRIKE + 0.001 },
      { translate: '0 0', opacity: 0 },
    ],
    forever,
  )
  // Both movements use `translate`, so each needs an element of its own. The rise slows down to
  // its top at 792 ms and the fall speeds up again; with the even movement across, this gives the
  // curve of a throw.
  put(across, shell, middle, size).animate(
    [
      { translate: `0 ${0.5 * high}px`, easing: 'cubic-bezier(0.33, 0.67, 0.67, 1)' },
      {
        translate: `0 ${-0.62 * middle.y}px`,
        offset: 0.55 * STRIKE,
        easing: 'cubic-bezier(0.33, 0, 0.67, 0.33)',
      },
      { translate: '0 0', offset: STRIKE },
      { translate: '0 0' },
    ],
    forever,
  )
  return root
}
