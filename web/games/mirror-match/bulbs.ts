import { glow, gradient, picture, type Surface } from '../kit/paint.ts'

export interface Frame {
  x: number
  y: number
  width: number
  height: number
  /** Of the outer edge, in pixels. */
  corner: number
  /** Width of the frame, inwards. */
  band: number
}

interface Point {
  x: number
  y: number
}

/**
 * Pairs of bulbs along the middle of a frame, from its foot up on both sides. A likeness lights them in this order, so
 * that the two sides meet at the top when it is perfect.
 */
export function bulbPairs(frame: Frame): [left: Point, right: Point][] {
  const inset = frame.band / 2
  const corner = Math.max(0, frame.corner - inset)
  const [halfWide, high] = [frame.width / 2 - inset, frame.height - frame.band]
  const [flat, upright, bend] = [halfWide - corner, high - 2 * corner, (Math.PI / 2) * corner]
  const way = 2 * flat + upright + 2 * bend
  const count = Math.max(4, Math.round(way / (1.9 * frame.band)))
  const middle = frame.x + frame.width / 2
  const [top, foot] = [frame.y + inset, frame.y + inset + high]
  /** Half way round, from the foot's middle; `x` counts from the frame's middle. */
  const at = (far: number): Point => {
    if (far < flat) return { x: far, y: foot }
    const onBend = (gone: number, from: number, y: number) => {
      const turn = from + (gone / bend) * (Math.PI / 2)
      return { x: flat + corner * Math.cos(turn), y: y - corner * Math.sin(turn) }
    }
    if (far < flat + bend) return onBend(far - flat, -Math.PI / 2, foot - corner)
    if (far < flat + bend + upright) return { x: halfWide, y: foot - corner - (far - flat - bend) }
    if (far < way - flat) return onBend(far - flat - bend - upright, 0, top + corner)
    return { x: way - far, y: top }
  }
  return Array.from({ length: count }, (_, n) => {
    const { x, y } = at(((n + 0.5) * way) / count)
    return [
      { x: middle - x, y },
      { x: middle + x, y },
    ]
  })
}

/** How many of the pairs a share lights: none only for nothing, all only for everything. */
export const litPairs = (count: number, share: number) =>
  share >= 1 ? count : share <= 0 ? 0 : Math.min(count - 1, Math.max(1, Math.round(share * count)))

const SIDE = 64
const lit = () =>
  picture(SIDE, SIDE, surface => {
    glow(surface, 32, 32, 32, '#ffc869', 0.95)
    dot(surface, 10.5, '#ffd98a')
    dot(surface, 8, '#fff6dd')
  })
const dark = () =>
  picture(SIDE, SIDE, surface => {
    dot(surface, 10.5, '#5a1f22')
    dot(surface, 8.5, '#8d4a3c')
    surface.fillStyle = 'rgba(255, 230, 200, 0.5)'
    surface.beginPath()
    surface.arc(29, 29, 2.5, 0, 7)
    surface.fill()
  })
function dot(surface: Surface, radius: number, colour: string) {
  surface.fillStyle = colour
  surface.beginPath()
  surface.arc(32, 32, radius, 0, 7)
  surface.fill()
}
let stamps: Record<'lit' | 'dark', HTMLCanvasElement> | undefined

/** Stamps one bulb for a frame of that width. */
export function drawBulb(surface: Surface, { x, y }: Point, band: number, isLit: boolean) {
  stamps ??= { lit: lit(), dark: dark() }
  const side = 1.9 * band
  surface.drawImage(stamps[isLit ? 'lit' : 'dark'], x - side / 2, y - side / 2, side, side)
}

/** The frame without its bulbs: red lacquer between two golden edges. */
export function drawFrame(surface: Surface, { x, y, width, height, corner, band }: Frame) {
  const ring = (inset: number, wide: number, colour: string | CanvasGradient) => {
    surface.beginPath()
    surface.roundRect(
      x + inset,
      y + inset,
      width - 2 * inset,
      height - 2 * inset,
      Math.max(0, corner - inset),
    )
    surface.lineWidth = wide
    surface.strokeStyle = colour
    surface.stroke()
  }
  const lacquer = gradient(surface, [x, y, x, y + height], [0, '#8e1734'], [0.5, '#5f0d24'], [1, '#3c0716'])
  ring(band / 2, band, lacquer)
  const gold = gradient(
    surface,
    [x, y, x + width, y + height],
    [0, '#ffe9b0'],
    [0.3, '#c98a34'],
    [0.55, '#ffdf9a'],
    [1, '#a8662a'],
  )
  const edge = Math.max(1.5, 0.13 * band)
  ring(edge / 2, edge, gold)
  ring(band - edge / 2, edge, gold)
}

export function drawMirrorFrame(surface: Surface, frame: Frame, share: number) {
  drawFrame(surface, frame)
  const pairs = bulbPairs(frame)
  const on = litPairs(pairs.length, share)
  pairs.forEach((pair, n) => {
    for (const bulb of pair) drawBulb(surface, bulb, frame.band, n < on)
  })
}
