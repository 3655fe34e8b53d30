import type { Surface } from '../../kit/paint.ts'
import { disc, fill, line, oval, part, safeArc, slope, type Tone } from './pen.ts'

/** From the snout over the back to the root of the tail, and the same below. */
export const TORPEDO = 'M104 2C66-48-26-50-90-13L-90 13C-26 50 66 52 104 2Z'

/** A dark back over a pale belly. */
export const flank = (back: string, side: string, belly: string) =>
  slope(0, -42, 0, 42, [0, back], [0.5, side], [0.86, belly], [1, belly])

/** A glassy eye with two lights. */
export function rEye(surface: Surface, x: number, y: number, size: number) {
  disc(surface, x, y, size, '#efe6cf')
  disc(surface, x, y, 0.82 * size, '#3a3038')
  disc(surface, x, y, 0.52 * size, '#0d0a10')
  disc(surface, x - 0.3 * size, y - 0.34 * size, 0.26 * size, '#fff')
  disc(surface, x - 0.02 * size, y - 0.5 * size, 0.13 * size, '#fff')
  surface.strokeStyle = 'rgba(20, 16, 24, 0.45)'
  surface.lineWidth = 2
  surface.beginPath()
  safeArc(surface, x, y, size)
  surface.stroke()
}

export interface Fork {
  lobes: string
  rays: string
  tone: Tone
  contour: string
}
/** Two lobes whose tips lie so far above and below the middle. */
export const fork = (top: number, foot: number, upper: string, lower: string, contour: string): Fork => ({
  lobes: `M0-11C-18-18-40${top}-60 ${top}C-56 ${top / 2}-42-12-40 0C-42 12-56 ${foot / 2}-60 ${foot}C-40 ${foot}-18 18 0 11Z`,
  rays: [top, top / 1.8, 0, foot / 1.8, foot]
    .map(tip => `M-8 ${tip / 12}L${-38 - Math.abs(tip) / 4} ${0.74 * tip}`)
    .join(''),
  tone: slope(0, top, 0, foot, [0, upper], [1, lower]),
  contour,
})
/** The forked tail, turned about its root. */
export function rTail(surface: Surface, swing: number, { lobes, rays, tone, contour }: Fork) {
  part(surface, -86, 0, swing, () => {
    fill(surface, lobes, tone, contour, 4)
    surface.globalAlpha *= 0.35
    line(surface, rays, contour, 2.5)
    surface.globalAlpha /= 0.35
  })
}

const SCALES = [-16, 0, 16]
  .flatMap((y, row) =>
    Array.from({ length: 6 }, (_, n) => `M${-56 + 18 * n + (row % 2) * 9} ${y - 9}a10 10 0 0 1 0 18`),
  )
  .join('')
export function rScales(surface: Surface) {
  surface.save()
  surface.globalAlpha *= 0.12
  line(surface, SCALES, '#000', 3.5)
  surface.restore()
}

export function rLateralLine(surface: Surface, from: number, to: number, y: number, colour: string) {
  surface.save()
  surface.setLineDash([6, 8])
  line(surface, `M${from} ${y}H${to}`, colour, 2.6)
  surface.restore()
}

export const spots = (surface: Surface, tone: string, ...places: [x: number, y: number, r: number][]) => {
  for (const [x, y, r] of places) oval(surface, x, y, r, 0.8 * r, tone)
}
/** A fin that turns at its joint. */
export const fin = (
  surface: Surface,
  [x, y]: [number, number],
  turn: number,
  d: string,
  tone: Tone,
  contour: string,
) => part(surface, x, y, turn, () => fill(surface, d, tone, contour, 4))
