import type { DrawScores } from '#core/globals/games.ts'
import { gradient, type Surface } from '../kit/paint.ts'
import { picture } from './pictures.ts'
import { CASE } from './texts.ts'

const BARS = 6
const killer = picture(CASE.killer)

/** `width` is how far the gate is shut. */
function drawBars(surface: Surface, x: number, y: number, size: number, width: number) {
  const gap = width / BARS
  surface.fillStyle = '#8c94ad'
  for (let n = 0; n < BARS; n++) surface.fillRect(x + (n + 0.4) * gap, y, size / BARS / 5, size)
}

/** The result of a match: who has solved the case has the killer in a cell, the other one an empty one. */
export const drawCells: DrawScores = (surface, width, height, scores) => {
  const size = Math.min(width / (scores.length + 0.6), height * 0.52)
  return scores.map((score, n) => {
    const middle = (width * (n + 0.5)) / scores.length
    const [x, y] = [middle - size / 2, height - size - 12]
    surface.fillStyle = gradient(surface, [0, y, 0, y + size], [0, '#4b4468'], [1, '#2a2342'])
    surface.fillRect(x, y, size, size)
    if (score > 0) surface.drawImage(killer, x, y, size, size)
    drawBars(surface, x, y, size, score > 0 ? size : size / 3)
    surface.strokeStyle = score > 0 ? '#34d399' : '#5b637d'
    surface.lineWidth = 4
    surface.strokeRect(x, y, size, size)
    return { x: middle, y: y - size * 0.28, size: size * 0.62 }
  })
}
