import type { Surface } from '../kit/paint.ts'
import { drawSnake } from './draw-snake.ts'
import { buildRamp } from './snake.ts'
import type { Ring } from './title.ts'

const CYCLE_MS = 12_000
/** The way in, and the time at which the ring is closed. */
export const CLOSED_MS = 3600
const ramp = buildRamp('#4ade80', '#34c46d')

/** Up from below on a wavy way, then once round: the place so far before the end. */
function placeAt({ x, y, radius }: Ring, before: number) {
  const round = 2 * Math.PI * radius
  if (before < round) {
    const angle = before / radius - 0.2
    return { x: x + radius * Math.cos(angle), y: y + radius * Math.sin(angle) }
  }
  const below = before - round
  const wave = 0.3 * radius * Math.sin(below / (0.7 * radius)) * Math.min(1, below / (2 * radius))
  return { x: x + radius * Math.cos(0.2) + wave, y: y - radius * Math.sin(0.2) + below }
}

/** The last letter of the title: a snake comes, closes it, rests and comes anew. */
export function drawClosingSnake(surface: Surface, ring: Ring, ms: number) {
  const { x, y, radius, r } = ring
  surface.lineWidth = 2 * r
  surface.strokeStyle = 'rgba(5, 46, 22, 0.85)'
  surface.beginPath()
  surface.arc(x, y, radius, 0, 2 * Math.PI)
  surface.stroke()

  const age = ms % CYCLE_MS
  const way = 2 * Math.PI * radius * 2.2
  const ahead = way * Math.max(0, 1 - age / CLOSED_MS) ** 1.4
  const long = 2 * Math.PI * radius * 0.94
  const step = r / 3
  const segments = Array.from({ length: Math.ceil(long / step) }, (_, n) => placeAt(ring, ahead + n * step))
  const [head, neck] = [segments[0]!, segments[1]!]
  const angle = Math.atan2(head.y - neck.y, head.x - neck.x)
  surface.globalAlpha = Math.min(1, (CYCLE_MS - age) / 500)
  drawSnake(surface, { segments, head, angle, ramp }, { r })
  surface.globalAlpha = 1
}
