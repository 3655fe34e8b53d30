import { clamp } from '../kit/numbers.ts'
import { glow, mix, type Surface } from '../kit/paint.ts'

const TURN = 2 * Math.PI
/** The angle by which each dimple follows the one before it, so that they lie evenly on a ball. */
const GOLDEN = Math.PI * (3 - Math.sqrt(5))

export interface BallLook {
  colour: string
  /** The light that it throws around itself; none without one. */
  light?: string
  /** How many dimples go around it: fewer on small ones. */
  dimples?: number
}

/** A golf ball as large as one likes, lit from the top left. */
export function drawGolfBall(surface: Surface, x: number, y: number, r: number, look: BallLook) {
  const { colour, light, dimples = 260 } = look
  const dark = mix(colour, '#2a0f4e', 0.66)
  if (light) {
    surface.save()
    surface.globalCompositeOperation = 'lighter'
    glow(surface, x, y, 2 * r, light, 0.4)
    surface.restore()
  }
  const body = surface.createRadialGradient(
    x - 0.45 * r,
    y - 0.5 * r,
    0.05 * r,
    x - 0.15 * r,
    y - 0.15 * r,
    1.2 * r,
  )
  body.addColorStop(0, mix(colour, '#ffffff', 0.75))
  body.addColorStop(0.35, colour)
  body.addColorStop(0.78, mix(colour, dark, 0.55))
  body.addColorStop(1, dark)
  surface.fillStyle = body
  surface.beginPath()
  surface.arc(x, y, r, 0, TURN)
  surface.fill()

  const size = (1.45 * r) / Math.sqrt(dimples)
  for (let n = 0; n < dimples; n++) {
    const up = 1 - (2 * (n + 0.5)) / dimples
    const around = Math.sqrt(1 - up * up)
    // Tilted a little, so that no pole is seen.
    const [px, py, pz] = [around * Math.cos(n * GOLDEN), up, around * Math.sin(n * GOLDEN)]
    const [qy, qz] = [py * 0.8 - pz * 0.6, py * 0.6 + pz * 0.8]
    if (qz < 0.12) continue
    const [cx, cy] = [x + px * r * 0.985, y + qy * r * 0.985]
    const turn = Math.atan2(qy, px)
    const dimple = (shift: number, style: string) => {
      surface.fillStyle = style
      surface.beginPath()
      surface.ellipse(cx + shift, cy + shift, size * qz, size, turn, 0, TURN)
      surface.fill()
    }
    dimple(0.18 * size, `rgba(255, 255, 255, ${0.3 * qz})`)
    dimple(0, mix(mix(colour, '#ffffff', 0.1), dark, clamp(0.16 + 0.32 * (px + qy + 0.6), 0.08, 0.8)))
  }
}
