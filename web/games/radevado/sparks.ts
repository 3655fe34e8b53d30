/*
 * Keeps the particles, floating texts and shake of one course in a closure and hands out the
 * functions that change them. Calls such as `burst` and `text` add entries, `step` moves and ages
 * them by the seconds that have passed, and `draw` paints what is left without changing it. While
 * `isCalm()` holds, shaking, bursts and flap trails are skipped at the call, but texts still
 * appear.
 */
import { isCalm } from '../kit/motion.ts'
import { pace } from '../kit/pace.ts'
import type { Surface } from '../kit/paint.ts'

/** Pixels a second, and a second². */
const RISE = 36
const PULL = 280
const SHAKE_PX = 5

interface Spark {
  x: number
  y: number
  vx: number
  vy: number
  /** Seconds left. */
  life: number
  colour: string
  heart?: boolean
}

/** The short-lived things over the course, in page pixels. */
export function sparks() {
  let parts: Spark[] = []
  let texts: { x: number; y: number; life: number; text: string; colour: string }[] = []
  // Strength from 0 to 1. `step` takes off 3 a second, so a full shake is over after a third of a
  // second.
  let shake = 0
  const heartDue = pace(90)
  const random = (from: number, to: number) => from + Math.random() * (to - from)

  return {
    clear() {
      parts = []
      texts = []
      shake = 0
    },
    shake() {
      if (!isCalm()) shake = 1
    },
    text(x: number, y: number, text: string, colour: string) {
      // In its 0.9 seconds a text climbs about 32 pixels.
      texts.push({ x, y, text, colour, life: 0.9 })
    },
    burst(x: number, y: number, colour: string, count: number) {
      if (isCalm()) return
      for (let n = 0; n < count; n++) {
        const [angle, speed] = [random(0, 2 * Math.PI), random(60, 220)]
        // y grows downwards, so taking off 60 gives the sparks an upward kick: vy starts between
        // -280 and 160, and `PULL` then bends the path down.
        const [vx, vy] = [Math.cos(angle) * speed, Math.sin(angle) * speed - 60]
        parts.push({ x, y, vx, vy, colour, life: random(0.5, 0.9) })
      }
    },
    /** What a flap leaves behind the bird. */
    flap(x: number, y: number) {
      if (isCalm()) return
      if (heartDue())
        parts.push({ x: x - 16, y: y + 6, vx: -50, vy: -16, life: 0.7, colour: '#f9a8d4', heart: true })
      parts.push({ x: x - 14, y: y + 8, vx: -40, vy: 30, life: 0.35, colour: '#fff3d6' })
    },
    step(dt: number) {
      shake = Math.max(0, shake - 3 * dt)
      for (const part of parts) {
        part.x += part.vx * dt
        part.y += part.vy * dt
        part.vy += PULL * dt
        part.life -= dt
      }
      for (const text of texts) {
        text.y -= RISE * dt
        text.life -= dt
      }
      parts = parts.filter(({ life }) => life > 0)
      texts = texts.filter(({ life }) => life > 0)
    },
    /** Pixels by which the whole picture is off at this moment. */
    offset: () => [0, 0].map(() => random(-SHAKE_PX, SHAKE_PX) * shake) as [number, number],
    draw(surface: Surface) {
      for (const { x, y, life, colour, heart } of parts) {
        // Opaque until 0.625 seconds are left, then fading evenly: at 0.25 seconds alpha is 0.4.
        surface.globalAlpha = Math.min(1, 1.6 * life)
        surface.fillStyle = colour
        if (heart) drawHeart(surface, x, y)
        else surface.fillRect(x - 2, y - 2, 4, 4)
      }
      surface.font = '800 16px "Plus Jakarta Sans Variable", sans-serif'
      surface.textAlign = 'center'
      surface.lineJoin = 'round'
      surface.lineWidth = 4
      surface.strokeStyle = 'rgba(28, 10, 30, 0.75)'
      for (const { x, y, life, text, colour } of texts) {
        surface.globalAlpha = Math.min(1, 2 * life)
        // The outline goes first, so that the fill covers its inner half and the letters keep
        // their weight.
        surface.strokeText(text, x, y)
        surface.fillStyle = colour
        surface.fillText(text, x, y)
      }
      surface.globalAlpha = 1
    },
  }
}

/** Eight pixels wide. */
function drawHeart(surface: Surface, x: number, y: number) {
  surface.beginPath()
  surface.arc(x - 2, y, 2, 0, 2 * Math.PI)
  surface.arc(x + 2, y, 2, 0, 2 * Math.PI)
  surface.moveTo(x - 4, y + 0.5)
  surface.lineTo(x, y + 6)
  surface.lineTo(x + 4, y + 0.5)
  surface.fill()
}
