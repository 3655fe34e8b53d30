import type { DrawScores } from '#core/globals/games.ts'
import type { Point } from '../kit/effects.ts'
import { clamp } from '../kit/numbers.ts'
import { glow, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'
import { drawSnake } from './draw-snake.ts'
import { FOOD_COLORS } from './food.ts'
import { drawFlower } from './garden.ts'
import { buildRamp } from './snake.ts'

/** A snake that lies around a place; `share` 1 closes the ring. Its head rests at the top right. */
function drawCoil(surface: Surface, { x, y }: Point, radius: number, share: number, ramp: string[]) {
  const start = -Math.PI / 2 + 0.16
  const points = Math.max(2, Math.round((share * 0.97 * 2 * Math.PI * radius) / 4))
  const segments = Array.from({ length: points }, (_, n) => {
    const at = start - (4 * n) / radius
    return { x: x + Math.cos(at) * radius, y: y + Math.sin(at) * radius }
  })
  const snake = { segments, head: segments[0]!, angle: start + Math.PI / 2, ramp }
  drawSnake(surface, snake, { r: radius / 6.5 })
}

function drawFlowers(surface: Surface, width: number, height: number, count: number) {
  const random = mulberry32(12)
  for (let n = 0; n < Math.min(count, width / 7); n++) {
    surface.globalAlpha = 0.35 + 0.6 * random()
    const [x, y] = [random() * width, random() * height]
    const colour = FOOD_COLORS[Math.floor(FOOD_COLORS.length * random())]!
    drawFlower(surface, x, y, 5 + 5 * random(), colour, 7 * random())
  }
  surface.globalAlpha = 1
}

/** Points that close the ring of who played alone. */
const RING_POINTS = 60

/** The score is a snake as long as its points; it lies around the face of who played it. */
export const coils =
  (color = '#4ade80'): DrawScores =>
  (surface, width, height, scores) => {
    const ramp = buildRamp(color)
    const [own = 0, theirs] = scores
    const best = Math.max(...scores)
    const coil = (x: number, y: number, radius: number, score: number, full: number) => {
      glow(surface, x, y, 1.9 * radius, color, score === best ? 0.42 : 0.2)
      drawCoil(surface, { x, y }, radius, clamp(score / Math.max(1, full), 0.04, 1), ramp)
      return { x, y, size: 1.55 * radius }
    }
    if (theirs === undefined) {
      drawFlowers(surface, width, height, own / 2)
      return [coil(width / 2, height / 2, Math.min(0.38 * height, 0.3 * width, 130), own, RING_POINTS)]
    }
    // The better one is larger and has more of the middle.
    const unit = Math.min(width / 390, height / 430)
    const isTie = own === theirs
    const places = own < theirs ? [-105, 90, 62, 240] : isTie ? [-82, 110, 82, 240] : [-67, 130, 95, 268]
    if (own >= theirs) drawFlowers(surface, width, height, own)
    return scores.map((score, n) => {
      const [x, y] = [width / 2 + places[2 * n]! * unit, places[2 * n + 1]! * unit]
      const radius = (isTie ? 84 : score === best ? 94 : 68) * unit
      const size = 0.76 * radius
      const figure = { x: x - 20 * unit, y: y + radius + 0.75 * size, size }
      return { ...coil(x, y, radius, score, best), figure }
    })
  }
