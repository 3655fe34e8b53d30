import type { Point } from '../kit/effects.ts'
import { clamp } from '../kit/numbers.ts'
import { fade, type Surface } from '../kit/paint.ts'
import type { Snake } from './snake.ts'

const TURN = 2 * Math.PI
/** The body floats above its shadow. */
const LIFT = 7
const RIM = 2.5

type Drawn = Pick<Snake, 'segments' | 'head' | 'angle' | 'ramp'>
interface Look {
  r: number
  /** The player's own: brighter and with a white rim, since others can have its colour, and their bodies are deadly. */
  own?: boolean
  boosting?: boolean
  /** The points that are in sight, from the nearest to the head: drawing the others would only take time. */
  shown?: [first: number, last: number]
}

/** A line along the body from one point back to another, the one nearer to the head last. */
function line(surface: Surface, body: Point[], from: number, to: number, step: number) {
  surface.beginPath()
  surface.moveTo(body[from]!.x, body[from]!.y)
  for (let at = from - step; at > to; at -= step) surface.lineTo(body[at]!.x, body[at]!.y)
  surface.lineTo(body[to]!.x, body[to]!.y)
  surface.stroke()
}
function disc(surface: Surface, x: number, y: number, r: number, colour: string) {
  surface.fillStyle = colour
  surface.beginPath()
  surface.arc(x, y, r, 0, TURN)
  surface.fill()
}

export function drawSnake(surface: Surface, snake: Drawn, { r, own = false, boosting = false, shown }: Look) {
  const { segments: body, ramp } = snake
  const last = body.length - 1
  if (last < 1) return
  const [first, end] = shown ?? [0, last]
  surface.lineCap = 'round'
  surface.lineJoin = 'round'

  surface.translate(0, LIFT)
  surface.strokeStyle = 'rgba(4, 0, 10, 0.4)'
  surface.lineWidth = 2 * r
  line(surface, body, end, first, 5)
  surface.translate(0, -LIFT)

  surface.strokeStyle = fade(ramp[0]!, own ? (boosting ? 0.4 : 0.22) : 0.12)
  surface.lineWidth = 2 * r + 13
  line(surface, body, end, first, 5)

  // Short pieces on short bodies: the steps between them would be seen.
  const piece = clamp(Math.round(last / 14), 2, 7)
  const taper = (rim: number, colour: (back: number) => string) => {
    for (let at = last; at > first; at -= piece) {
      if (at - piece > end) continue
      const back = at / body.length
      surface.strokeStyle = colour(back)
      surface.lineWidth = 2 * r * (1 - 0.5 * back) + 2 * rim
      line(surface, body, at, Math.max(0, at - piece), 1)
    }
  }
  if (own) taper(RIM, () => '#fff')
  taper(0, back => ramp[Math.min(10, Math.round(10 * back))]!)
  surface.strokeStyle = 'rgba(255, 255, 255, 0.14)'
  surface.lineWidth = 0.6 * r
  if (last >> 1 > first) line(surface, body, Math.min(end, last >> 1), first, 3)
  drawHead(surface, snake, r, own)
}

function drawHead(surface: Surface, { head: { x, y }, angle, ramp }: Drawn, r: number, own: boolean) {
  disc(surface, x, y, r + 1.5, ramp[0]!)
  surface.strokeStyle = `rgba(255, 255, 255, ${own ? 0.95 : 0.55})`
  surface.lineWidth = 1.5
  surface.stroke()
  const eye = Math.max(2.4, 0.34 * r)
  for (const side of [-1, 1]) {
    const at = angle + (side * Math.PI) / 5
    const [ex, ey] = [x + 0.55 * r * Math.cos(at), y + 0.55 * r * Math.sin(at)]
    disc(surface, ex, ey, eye, '#fff')
    // They look where the snake goes.
    const look = 0.4 * eye
    disc(surface, ex + look * Math.cos(angle), ey + look * Math.sin(angle), 0.55 * eye, '#1a0b14')
  }
}
