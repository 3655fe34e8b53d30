import type { Point } from '../kit/effects.ts'
import type { Surface } from '../kit/paint.ts'

/** Somebody in hat and coat who holds a torch; its light lies on the side that it is held. */
export function drawDetective(surface: Surface, hand: Point, light: string, side: 1 | -1) {
  surface.save()
  surface.translate(hand.x, hand.y)
  surface.scale(side, 1)
  surface.fillStyle = '#08050c'
  surface.strokeStyle = light
  surface.lineWidth = 1.6
  surface.lineJoin = 'round'

  // Coat with its collar up, the arm reaching out.
  surface.beginPath()
  surface.moveTo(-44, 44)
  surface.lineTo(-41, 4)
  surface.quadraticCurveTo(-38, -8, -28, -11)
  surface.lineTo(-13, -11)
  surface.quadraticCurveTo(-6, -8, -3, -4)
  surface.lineTo(3, -3)
  surface.lineTo(3, 4)
  surface.lineTo(-8, 7)
  surface.lineTo(-4, 44)
  surface.fill()
  surface.beginPath()
  surface.moveTo(-13, -11)
  surface.quadraticCurveTo(-6, -8, -3, -4)
  surface.moveTo(-8, 7)
  surface.lineTo(-4, 44)
  surface.stroke()

  surface.beginPath()
  surface.ellipse(-20, -22, 9, 11, 0, 0, 7)
  surface.fill()
  surface.beginPath()
  surface.arc(-20, -22, 9.5, -0.9, 0.9)
  surface.stroke()
  surface.beginPath()
  surface.ellipse(-20, -29, 18, 3.6, -0.06, 0, 7)
  surface.fill()
  surface.beginPath()
  surface.moveTo(-31, -29)
  surface.quadraticCurveTo(-32, -44, -22, -41)
  surface.quadraticCurveTo(-10, -45, -9, -30)
  surface.fill()
  surface.beginPath()
  surface.moveTo(-9, -31)
  surface.lineTo(-3, -30)
  surface.stroke()

  // The torch.
  surface.fillStyle = '#3b3350'
  surface.fillRect(-2, -3, 9, 6)
  surface.fillStyle = light
  surface.fillRect(7, -4.5, 3, 9)
  surface.restore()
}
