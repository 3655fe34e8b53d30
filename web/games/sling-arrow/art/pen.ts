import type { Surface } from '../../kit/paint.ts'
import type { Target } from '../targets.ts'

// Creatures are drawn anew in every frame, since all their parts move. Outlines and shades are made once.

/** A colour, or a shade that is made on first use. */
export type Tone = string | ((surface: Surface) => CanvasGradient)
type Stop = readonly [at: number, colour: string]

const outlines = new Map<string, Path2D>()
function outline(d: string): Path2D {
  const known = outlines.get(d)
  if (known) return known
  const made = new Path2D(d)
  outlines.set(d, made)
  return made
}

function shade(make: (surface: Surface) => CanvasGradient, stops: Stop[]): Tone {
  let made: CanvasGradient | undefined
  return surface => {
    if (!made) {
      made = make(surface)
      for (const [at, colour] of stops) made.addColorStop(at, colour)
    }
    return made
  }
}
/** From a light middle to a dark rim. */
export const ball = (x: number, y: number, r: number, ...stops: Stop[]) =>
  shade(surface => surface.createRadialGradient(x, y, 0, x, y, r), stops)
export const slope = (x0: number, y0: number, x1: number, y1: number, ...stops: Stop[]) =>
  shade(surface => surface.createLinearGradient(x0, y0, x1, y1), stops)

const toned = (surface: Surface, tone: Tone) => (typeof tone === 'string' ? tone : tone(surface))

/** An outline in the words of SVG paths, with a contour where one is given. */
export function fill(surface: Surface, d: string, tone: Tone, contour?: string, width = 5) {
  surface.fillStyle = toned(surface, tone)
  surface.fill(outline(d))
  if (contour) line(surface, d, contour, width)
}
export function line(surface: Surface, d: string, colour: string, width: number) {
  surface.strokeStyle = colour
  surface.lineWidth = width
  surface.stroke(outline(d))
}

/** Part of a circle. A radius that shrinks to nothing or below never fails. */
export function safeArc(surface: Surface, x: number, y: number, r: number, from = 0, to = 2 * Math.PI) {
  surface.arc(x, y, Math.max(0.01, r), from, to)
}
export function disc(surface: Surface, x: number, y: number, r: number, tone: Tone) {
  surface.fillStyle = toned(surface, tone)
  surface.beginPath()
  safeArc(surface, x, y, r)
  surface.fill()
}
export function oval(surface: Surface, x: number, y: number, rx: number, ry: number, tone: Tone, turn = 0) {
  surface.fillStyle = toned(surface, tone)
  surface.beginPath()
  surface.ellipse(x, y, rx, ry, turn, 0, 2 * Math.PI)
  surface.fill()
}

/** A dark eye with its light, up and ahead. */
export function eye(surface: Surface, x: number, y: number, r: number, light = '#fff') {
  disc(surface, x, y, r, '#1c1420')
  disc(surface, x + 0.34 * r, y - 0.36 * r, 0.4 * r, light)
}

/** A part that turns about its own joint, which is its origin. */
export function part(surface: Surface, x: number, y: number, turn: number, draw: () => void) {
  surface.save()
  surface.translate(x, y)
  surface.rotate(turn)
  draw()
  surface.restore()
}

/**
 * The frame of a creature: its middle is the origin, its radius 100 long, and it faces right. What flies left is
 * mirrored unless it looks the same both ways. `lift` moves the picture down, never the target.
 */
export function figure(
  surface: Surface,
  { x, y, r, vx }: Target,
  draw: () => void,
  { lift = 0, bothWays = false } = {},
) {
  surface.save()
  surface.translate(x, y)
  surface.scale(vx < 0 && !bothWays ? -r / 100 : r / 100, r / 100)
  surface.translate(0, lift)
  surface.lineJoin = 'round'
  surface.lineCap = 'round'
  draw()
  surface.restore()
}
