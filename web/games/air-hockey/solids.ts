import { glow, gradient, mix, type Surface } from '../kit/paint.ts'

/** Seen from a seat beside the table, a circle is so much lower than wide. */
export const SLANT = 0.5
const TURN = 2 * Math.PI

function oval(surface: Surface, x: number, y: number, r: number, slant = SLANT) {
  surface.beginPath()
  surface.ellipse(x, y, r, r * slant, 0, 0, TURN)
}

/** An upright cylinder that stands on `y`; returns the middle of its top. */
function cylinder(
  surface: Surface,
  x: number,
  y: number,
  r: number,
  high: number,
  [side, top]: [string, string],
  slant = SLANT,
) {
  surface.fillStyle = gradient(
    surface,
    [x - r, 0, x + r, 0],
    [0, mix(side, '#050914', 0.35)],
    [0.28, mix(side, '#ffffff', 0.18)],
    [0.6, side],
    [1, mix(side, '#050914', 0.5)],
  )
  surface.beginPath()
  surface.moveTo(x - r, y - high)
  surface.lineTo(x - r, y)
  surface.ellipse(x, y, r, r * slant, 0, Math.PI, 0, true)
  surface.lineTo(x + r, y - high)
  surface.fill()
  oval(surface, x, y - high, r, slant)
  surface.fillStyle = top
  surface.fill()
  return y - high
}

export const PUCK_HIGH = 0.46

/** A puck that lies on `y`; returns where the next one would lie on it. */
export function drawPuck(surface: Surface, x: number, y: number, r: number, slant = SLANT): number {
  const top = cylinder(surface, x, y, r, PUCK_HIGH * r, ['#a9cbe0', '#ffffff'], slant)
  oval(surface, x, top, 0.62 * r, slant)
  surface.strokeStyle = 'rgba(21, 10, 19, 0.7)'
  surface.lineWidth = Math.max(1, 0.08 * r)
  surface.stroke()
  // Its lower edge, which parts it from the next one.
  surface.beginPath()
  surface.ellipse(x, y, r, r * slant, 0, 0, Math.PI)
  surface.strokeStyle = 'rgba(24, 52, 84, 0.6)'
  surface.lineWidth = Math.max(0.5, 0.03 * r)
  surface.stroke()
  return top
}

/** A paddle with its grip, standing on `y`. */
export function drawMallet(surface: Surface, x: number, y: number, r: number, colour: string, slant = SLANT) {
  const dark = mix(colour, '#0c1226', 0.35)
  const rim = cylinder(surface, x, y, r, 0.3 * r, [dark, colour], slant)
  oval(surface, x, rim, 0.8 * r, slant)
  surface.fillStyle = mix(colour, '#0c1226', 0.55)
  surface.fill()
  const grip = cylinder(surface, x, rim + 0.06 * r, 0.42 * r, 0.62 * r, [dark, colour], slant)
  oval(surface, x, grip - 0.04 * r, 0.34 * r, 1.3 * slant)
  surface.fillStyle = mix(colour, '#ffffff', 0.3)
  surface.fill()
  oval(surface, x - 0.1 * r, grip - 0.12 * r, 0.12 * r, slant)
  surface.fillStyle = 'rgba(255, 255, 255, 0.75)'
  surface.fill()
}

/** Its light on what it stands on. */
export const drawHalo = (surface: Surface, x: number, y: number, r: number, colour: string, strength = 0.5) =>
  glow(surface, x, y, 2.2 * r, colour, strength, SLANT)
