import type { DrawScores } from '#core/globals/games.ts'
import { clamp } from '../kit/numbers.ts'
import { glow, mix, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'
import { colourOf } from './sweets.ts'

const HIGHEST = 4_000_000

/** The tiles that a score adds up to, the largest first: 1320 is 1024 + 256 + 32 + 8. */
export function layersOf(given: number): number[] {
  let score = clamp(Math.floor(given), 0, HIGHEST)
  // Great scores are made of several equal layers, at most of sixteen.
  let value = Math.max(2048, 2 ** Math.floor(Math.log2(Math.max(1, score / 8))))
  const layers: number[] = []
  for (; value >= 2; value /= 2) for (; score >= value; score -= value) layers.push(value)
  return layers
}

const box = (surface: Surface, x: number, y: number, width: number, height: number, corners: number) => {
  surface.beginPath()
  surface.roundRect(x, y, width, height, corners)
  surface.fill()
}

/** A layer under its icing. A number on it would be read as a tile of the board. */
function drawLayer(surface: Surface, x: number, y: number, width: number, height: number, value: number) {
  const colour = colourOf(value)
  const left = x - width / 2
  const round = Math.min(10, height / 2)
  surface.fillStyle = mix(colour, '#5b1f3a', 0.3)
  box(surface, left, y, width, height, round)
  surface.fillStyle = colour
  const icing = Math.min(0.45 * height, 0.2 * width)
  box(surface, left, y, width, icing, Math.min(round, icing / 2))
  if (height < 12) return
  const drops = 7
  const wide = width / drops
  for (let n = 0; n < drops; n++) {
    const deep = icing * (1.2 + 0.5 * ((n * 5 + value) % 3))
    box(surface, left + n * wide + 1, y + icing / 2, wide - 2, Math.min(deep, 0.8 * height), wide / 2)
  }
}

function drawSprinkles(surface: Surface, width: number, height: number) {
  const random = mulberry32(5)
  for (let n = 0; n < width / 6; n++) {
    surface.save()
    surface.globalAlpha = 0.4 + 0.6 * random()
    surface.translate(random() * width, random() * height)
    surface.rotate(3 * random())
    surface.fillStyle = ['#ec1380', '#f2a07b', '#2dd4bf', '#ffc933', '#ffffff'][n % 5]!
    box(surface, -5, -1.5, 10, 3, 1.5)
    surface.restore()
  }
}

/** A score is a cake whose layers add up to it; who made it looks over the top. */
export const drawCakes: DrawScores = (surface, width, height, scores) => {
  drawSprinkles(surface, width, height)
  return drawPlainCakes(surface, width, height, scores)
}

/** Without sprinkles: nobody has won yet. */
export const drawPlainCakes: DrawScores = (surface, width, height, scores) => {
  const most = Math.max(...scores, 1)
  const room = Math.min(width / scores.length, 240)
  const start = (width - room * scores.length) / 2
  const face = Math.min(0.36 * height, 0.72 * room, 150)
  const wide = Math.min(0.8 * room, 1.4 * face)
  const ground = height - 44
  const scale = (ground - 1.04 * face) / most
  glow(surface, width / 2, ground - face, 0.6 * width, '#ffd9a0', 0.5)
  return scores.map((score, n) => {
    const x = start + room * (n + 0.5)
    surface.fillStyle = '#fff'
    box(surface, x - 0.58 * wide, ground, 1.16 * wide, 8, 4)
    surface.fillRect(x - 0.08 * wide, ground, 0.16 * wide, height)
    const layers = layersOf(score)
    let [y, across] = [ground, wide]
    layers.forEach((value, l) => {
      if (value !== (layers[l - 1] ?? value)) across *= 0.9
      const high = value * scale
      y -= high
      drawLayer(surface, x, y, across, high, value)
    })
    const size = score === most ? face : 0.85 * face
    return { x, y: y - 0.46 * size, size }
  })
}
