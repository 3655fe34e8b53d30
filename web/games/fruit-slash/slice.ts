import { fade, mix, type Surface } from '../kit/paint.ts'

/** Segments of the half slice that stands on the horizon. */
export const SEGMENTS = 6

const LIT = ['#fff1a8', '#ffb02e', '#ff7a1f'] as const
const OUT = ['#a0522a', '#6f3220', '#4a231d'] as const

function half(surface: Surface, r: number, fill: string | CanvasGradient) {
  surface.beginPath()
  surface.arc(0, 0, r, Math.PI, 2 * Math.PI)
  surface.closePath()
  surface.fillStyle = fill
  surface.fill()
}

/** One segment, from the left; its corners are round. */
function segment(surface: Surface, n: number, [core, flesh, edge]: readonly [string, string, string]) {
  const each = Math.PI / SEGMENTS
  const middle = Math.PI + (n + 0.5) * each
  surface.save()
  surface.rotate(middle)
  const [near, far, lean] = [0.17, 0.79, each / 2 - 0.035]
  surface.beginPath()
  surface.moveTo(near, 0)
  surface.lineTo(far * Math.cos(lean), -far * Math.sin(lean))
  surface.quadraticCurveTo(far * 1.075, 0, far * Math.cos(lean), far * Math.sin(lean))
  surface.closePath()
  const glow = surface.createRadialGradient(0, 0, 0.1, 0, 0, 0.86)
  glow.addColorStop(0, core)
  glow.addColorStop(0.55, flesh)
  glow.addColorStop(1, edge)
  surface.fillStyle = surface.strokeStyle = glow
  surface.lineWidth = 0.05
  surface.lineJoin = 'round'
  surface.fill()
  surface.stroke()
  // Juice sacs.
  surface.strokeStyle = fade(core, 0.45)
  surface.lineWidth = 0.012
  surface.lineCap = 'round'
  surface.beginPath()
  for (const [from, to, side] of [
    [0.3, 0.5, 0.25],
    [0.44, 0.68, -0.35],
    [0.56, 0.76, 0.42],
    [0.62, 0.78, 0],
  ] as const) {
    const way = side * lean
    surface.moveTo(from * Math.cos(way), from * Math.sin(way))
    surface.lineTo(to * Math.cos(way), to * Math.sin(way))
  }
  surface.stroke()
  surface.restore()
}

/** Half a slice of orange with a radius of 1, its flat side down. `lit` segments glow; they go out from the left. */
export function drawSlice(surface: Surface, lit = SEGMENTS) {
  const warmth = lit / SEGMENTS
  half(surface, 1, mix('#7a3517', '#ff8a1e', warmth))
  half(surface, 0.955, mix('#8f4a24', '#ffb649', warmth))
  half(surface, 0.915, mix('#b98a63', '#fff3d2', warmth))
  for (let n = 0; n < SEGMENTS; n++) segment(surface, n, n < SEGMENTS - lit ? OUT : LIT)
}
