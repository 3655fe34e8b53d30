import type { Point } from '../../kit/effects.ts'
import type { Surface } from '../../kit/paint.ts'

const LINE = '#a0622a'

/** The hand that holds a drawn arrow, in its player's colour; its fingers point back along the arrow. */
export function drawHand(surface: Surface, x: number, y: number, pull: Point, colour = '#f5c08a') {
  const length = Math.hypot(pull.x, pull.y) || 1
  const [ux, uy] = [pull.x / length, pull.y / length]
  const part = (px: number, py: number, rx: number, ry: number, turn: number, width: number) => {
    surface.lineWidth = width
    surface.beginPath()
    surface.ellipse(px, py, rx, ry, turn, 0, 2 * Math.PI)
    surface.fill()
    surface.stroke()
  }
  surface.save()
  surface.translate(x - 16 * ux, y - 16 * uy)
  // A pull of nothing counts as one to the right.
  surface.rotate(Math.atan2(uy, ux) - Math.PI / 2)
  surface.fillStyle = colour
  surface.strokeStyle = LINE
  part(0, 4, 10, 8, 0, 1)
  for (const [across, long] of [
    [-8, 6],
    [-3, 9],
    [3, 9],
    [8, 6],
  ] as const)
    part(across, -(3 + 0.3 * long), 3, long / 2, 0, 0.8)
  part(-12, 2, 3, 5.5, -0.5, 0.8)
  surface.restore()
}
