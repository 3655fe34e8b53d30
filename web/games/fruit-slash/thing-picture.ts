/*
 * Draws bombs, power-ups and the signs on them with canvas paths, in units of the thing's radius.
 * Callers set position and size through the surface's transform beforehand. Each drawing goes from
 * back to front, so the order of steps decides what covers what, and whatever sticks out beyond 1
 * has to fit the reach of its stamp.
 */
import { gradient, type Surface } from '../kit/paint.ts'
import type { Powerup } from './tables.ts'

// Bombs and power-ups with a radius of 1 around the surface's origin.
const disc = (surface: Surface, x: number, y: number, r: number) => {
  surface.beginPath()
  surface.arc(x, y, r, 0, 2 * Math.PI)
}

/** The fuse ends 1.25 above the middle: there it sparks. */
export function drawBomb(surface: Surface) {
  surface.lineCap = 'round'
  surface.strokeStyle = '#e8dcc8'
  surface.lineWidth = 0.1
  surface.beginPath()
  // The fuse goes first, so that the cap and the ball cover its lower end. Its top at 1.28 plus
  // half the line's width makes 1.33, within the stamp's reach of 1.4.
  surface.moveTo(0, -0.95)
  surface.quadraticCurveTo(0.16, -1.12, 0, -1.28)
  surface.stroke()
  surface.fillStyle = '#3f3f46'
  surface.beginPath()
  surface.roundRect(-0.22, -1.04, 0.44, 0.2, 0.05)
  surface.fill()
  const ball = surface.createRadialGradient(-0.3, -0.35, 0.05, 0, 0, 1)
  ball.addColorStop(0, '#7b7b85')
  ball.addColorStop(0.35, '#52525b')
  ball.addColorStop(1, '#18181b')
  disc(surface, 0, 0, 0.97)
  surface.fillStyle = ball
  surface.fill()
  // The ball's path is still the current one, so the rim follows its edge.
  surface.lineWidth = 0.075
  surface.strokeStyle = 'rgba(236, 19, 128, 0.9)'
  surface.stroke()
  surface.fillStyle = 'rgba(255, 255, 255, 0.5)'
  surface.beginPath()
  surface.ellipse(-0.4, -0.46, 0.2, 0.1, -0.7, 0, 2 * Math.PI)
  surface.fill()
}

/** White signs that fill a circle of radius 1. */
const SIGNS: Record<Powerup['id'], (surface: Surface) => void> = {
  freeze(surface) {
    surface.lineWidth = 0.17
    surface.lineCap = 'round'
    surface.beginPath()
    for (let arm = 0; arm < 6; arm++) {
      // Six arms, 60 degrees apart. Each has two barbs that start on it at 0.56 and end at 0.88,
      // turned by 0.36 radians to either side.
      const way = (Math.PI * arm) / 3
      const at = (far: number, turn = 0) => [far * Math.cos(way + turn), far * Math.sin(way + turn)] as const
      surface.moveTo(0, 0)
      surface.lineTo(...at(1))
      for (const side of [-0.36, 0.36]) {
        surface.moveTo(...at(0.56))
        surface.lineTo(...at(0.88, side))
      }
    }
    surface.stroke()
  },
  frenzy(surface) {
    surface.fill(new Path2D('M.2 -1L-.62 .16H-.06L-.24 1L.62 -.24H.04Z'))
  },
  x2(surface) {
    // The size is in units of the radius, not in screen pixels: it relies on the scale that is
    // already set.
    surface.font = '900 1.25px "Plus Jakarta Sans Variable", system-ui, sans-serif'
    surface.textAlign = 'center'
    surface.textBaseline = 'middle'
    surface.fillText('×2', 0, 0.06)
  },
}
export function drawSign(surface: Surface, id: Powerup['id'], r: number) {
  surface.save()
  surface.scale(r, r)
  // Both styles are set because freeze is made of strokes, while the other two signs are filled.
  surface.fillStyle = surface.strokeStyle = '#ffffff'
  surface.lineJoin = 'round'
  SIGNS[id](surface)
  surface.restore()
}

export function drawPowerup(surface: Surface, { id, color, colorDeep, glow }: Powerup) {
  const orb = surface.createRadialGradient(-0.3, -0.35, 0.05, 0, 0, 1)
  orb.addColorStop(0, glow)
  orb.addColorStop(0.5, color)
  orb.addColorStop(1, colorDeep)
  disc(surface, 0, 0, 1)
  surface.fillStyle = orb
  surface.fill()
  // Drawn before the highlight, which therefore lies over the sign as well as the orb.
  drawSign(surface, id, 0.55)
  surface.fillStyle = gradient(
    surface,
    [0, -0.9, 0, -0.3],
    [0, 'rgba(255, 255, 255, 0.55)'],
    [1, 'rgba(255, 255, 255, 0)'],
  )
  surface.beginPath()
  surface.ellipse(0, -0.55, 0.62, 0.34, 0, 0, 2 * Math.PI)
  surface.fill()
  // The ring stands clear of the orb and ends at 1.15 + 0.035 = 1.185, just inside the stamp's
  // reach of 1.2.
  disc(surface, 0, 0, 1.15)
  surface.lineWidth = 0.07
  surface.strokeStyle = glow
  surface.stroke()
}
