/*
 * Paints a strip of earth with a hill for each score, a tank on top of each, and a glow and flag
 * for whoever leads. One height function, `top`, serves the soil, the grass, the specks and the
 * footing of the tanks, so all of them agree. Painting goes from back to front, hence the glow
 * comes before the earth and the tanks last. What comes back tells, for each score, where its tank
 * is and where a figure belongs.
 */
import type { DrawScores } from '#core/globals/games.ts'
import { wholeNum } from '../kit/numbers.ts'
import { fade, glow, gradient, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'
import { HOST, RIVAL } from './colours.ts'
import { drawTankBody } from './pictures.ts'
import { HP_MAX } from './tank.ts'

function drawFlag(surface: Surface, x: number, y: number, size: number) {
  surface.strokeStyle = '#fff'
  surface.lineWidth = 0.05 * size
  surface.beginPath()
  surface.moveTo(x, y)
  surface.lineTo(x, y - size)
  surface.stroke()
  surface.fillStyle = '#ffd166'
  surface.beginPath()
  surface.moveTo(x, y - size)
  surface.quadraticCurveTo(x + 0.3 * size, y - 1.08 * size, x + 0.62 * size, y - 0.9 * size)
  surface.quadraticCurveTo(x + 0.3 * size, y - 0.7 * size, x, y - 0.56 * size)
  surface.fill()
}

/** The health that is left is a hill to stand on; without any, one sits in a crater. */
export const drawHills: DrawScores = (surface, width, height, given) => {
  const scores = given.map(score => wholeNum(score, 0, HP_MAX))
  const most = Math.max(...scores)
  // Equal scores, or a single one, have no leader: then there is neither glow nor flag.
  const isLed = most > Math.min(...scores)
  // The measure for everything below. At 400 by 500 it is 80, so `base` is 332 and `rise` 148.
  const unit = Math.min(0.2 * width, 0.24 * height, 120)
  const base = height - 2.1 * unit
  const rise = Math.max(0, base - 2.3 * unit)
  const middles = scores.map((_, n) => width / 2 + (scores.length > 1 ? (n ? 1.25 : -1.25) * unit : 0))
  const [left, right] = [middles[0]! - 2.3 * unit, middles.at(-1)! + 2.3 * unit]

  // The fourth power makes a flat top with steep sides: 0.94 at half of `wide`, 0.37 at `wide`
  // itself.
  const bump = (x: number, at: number, wide: number) => Math.exp(-(((x - at) / wide) ** 4))
  const top = (x: number) =>
    scores.reduce(
      (y, score, n) => {
        const at = middles[n]!
        // y grows downwards. The narrow bump digs 0.34 units deep in the middle, while the wider
        // one leaves a raised rim.
        if (!score) return y + unit * (0.5 * bump(x, at, 0.8 * unit) - 0.16 * bump(x, at, 1.2 * unit))
        return y - (0.12 + 0.88 * (score / HP_MAX)) * rise * bump(x, at, 1.02 * unit)
      },
      base + 0.05 * unit * Math.sin(x / 31),
    )
  /** A clod of earth: it thins out towards its ends. */
  const bottom = (x: number) => {
    // 0 in the middle and 1 at both ends; beyond them the root would be NaN.
    const out = Math.abs((2 * (x - left)) / (right - left) - 1)
    return base + 2 * unit * (1 - out ** 3) ** 0.5 + 0.06 * unit * Math.sin(x / 13)
  }
  const fill = (deep: number, style: string | CanvasGradient, thick?: number) => {
    surface.fillStyle = style
    surface.beginPath()
    for (let x = left; x <= right; x += 2) surface.lineTo(x, Math.min(top(x) + deep, bottom(x)))
    // Back along the lower edge, which never leaves the clod, however thick the band.
    for (let x = right; x >= left; x -= 2)
      surface.lineTo(x, Math.min(bottom(x), thick ? top(x) + deep + thick : Number.POSITIVE_INFINITY))
    surface.fill()
  }

  if (isLed) {
    const x = middles[scores.indexOf(most)]!
    const y = top(x) - unit
    glow(surface, x, y, Math.min(2.4 * unit, y), '#ffd166', 0.5)
  }
  fill(0, gradient(surface, [0, base - rise, 0, height], [0, '#8a5a30'], [0.5, '#5a3b22'], [1, '#2a1710']))
  for (const [deep, tone] of [
    [0.28, '#6e4433'],
    [0.76, '#4a2c1c'],
    [1.3, '#33201a'],
  ] as const)
    fill(deep * unit, fade(tone, 0.75))
  // A fixed seed puts the specks in the same places at every drawing.
  const random = mulberry32(5)
  for (let n = 0; n < 60; n++) {
    const x = left + random() * (right - left)
    const y = top(x) + (0.25 + 2 * random()) * unit
    const r = (0.015 + 0.03 * random()) * unit
    surface.fillStyle = random() < 0.5 ? 'rgba(20, 9, 6, 0.4)' : 'rgba(214, 166, 116, 0.35)'
    surface.beginPath()
    surface.ellipse(x, y, 1.5 * r, r, 0, 0, 7)
    if (y < bottom(x) - r) surface.fill()
  }
  fill(-2, '#3b6b32', 0.085 * unit + 3)
  fill(-3, '#8fce74', 3)

  return scores.map((score, n) => {
    const x = middles[n]!
    const ground = top(x)
    const isFirst = isLed && score === most
    const size = (isFirst ? 1.12 : 0.94) * unit
    const y = ground - 0.42 * unit - 0.5 * size
    if (isFirst) drawFlag(surface, x + 0.44 * size, y - 0.24 * size, 0.62 * unit)
    surface.save()
    surface.translate(x, ground - 0.2 * unit)
    // The body looks to the right, so a negative width turns the second tank towards the first.
    surface.scale((n ? -0.026 : 0.026) * unit, 0.026 * unit)
    drawTankBody(surface, score ? [HOST, RIVAL][n]! : '#4a4150')
    surface.restore()
    return { x, y, size, figure: { x, y: ground + 0.62 * unit, size: 0.6 * unit } }
  })
}
