import { glow, gradient, type Surface } from '../kit/paint.ts'
import { BLUE, MAGENTA } from './towers.ts'

/** Clouds along an edge, in shares of the width. */
const CLOUDS = [
  [0.04, 0.13, 0.2],
  [0.24, 0.08, 0.17],
  [0.47, 0.12, 0.22],
  [0.7, 0.07, 0.18],
  [0.93, 0.12, 0.21],
] as const

function drawClouds(surface: Surface, width: number, height: number, light: string, lit: boolean) {
  const unit = Math.max(width, 0.5 * height)
  CLOUDS.forEach(([x, y, r], n) => {
    surface.fillStyle = gradient(
      surface,
      [0, 0, 0, 0.4 * unit],
      [0, '#0b0822'],
      [1, lit ? '#4b3f96' : '#2a2260'],
    )
    surface.beginPath()
    surface.ellipse(x * width, y * unit * 0.6, r * unit, 0.11 * unit, 0, 0, 2 * Math.PI)
    surface.fill()
    if (n % 2 === 0) glow(surface, x * width, 0.16 * unit, 0.3 * unit, light, lit ? 0.5 : 0.14, 0.5)
  })
}

/** A night in which two storms meet: blue from above, magenta from below, the same for both who sit there. */
export function drawStorm(surface: Surface, width: number, height: number, lit: boolean) {
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, height],
    [0, '#131a4f'],
    [0.42, lit ? '#3c3a9c' : '#201c5c'],
    [0.5, lit ? '#8d7dff' : '#3a2a7c'],
    [0.58, lit ? '#8a2f8c' : '#43195c'],
    [1, '#3a0d3c'],
  )
  surface.fillRect(0, 0, width, height)
  surface.save()
  drawClouds(surface, width, height, BLUE, lit)
  surface.translate(width, height)
  surface.rotate(Math.PI)
  drawClouds(surface, width, height, MAGENTA, lit)
  surface.restore()
}

/** The same sky above the lobby's words, with hills at its foot. */
export function drawNight(surface: Surface, width: number, height: number, foot: number) {
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, foot],
    [0, '#0e0b2a'],
    [0.5, '#241c66'],
    [0.85, '#5a2a8a'],
    [1, '#8a3a8f'],
  )
  surface.fillRect(0, 0, width, height)
  drawClouds(surface, width, foot, '#8d7dff', false)
  surface.fillStyle = '#17103f'
  surface.beginPath()
  surface.moveTo(0, height)
  for (let n = 0; n <= 40; n++) {
    const high = 14 + 12 * Math.sin(n * 0.55) + 7 * Math.sin(n * 1.3 + 1)
    surface.lineTo((n / 40) * width, foot - high)
  }
  surface.lineTo(width, height)
  surface.fill()
}
