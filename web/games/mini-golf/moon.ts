/*
 * Paints a moon landscape from back to front: sky, stars, far rims, ground, pebbles, craters.
 * Callers give horizon, size and glow, and the other measures follow from these and the surface. A
 * single seeded random source is handed through all the steps, so the same size gives the same
 * picture each time. Adding or removing one random call changes everything drawn after it.
 */
import { fade, glow, gradient, mix, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'
import { drawGolfBall } from './golf-ball.ts'

const TURN = 2 * Math.PI
export const GROUND = '#0a040a'
export const BLACK_LIGHT = '#5b3df5'

export interface Moonscape {
  /** Where sky and ground meet, in pixels from the top. */
  horizon: number
  /** The measure of hills and craters. */
  size: number
  /** 0 to 1: how brightly the place glows. */
  lit: number
}

function drawStars(surface: Surface, width: number, horizon: number, lit: number, random: () => number) {
  // One star for 1500 square pixels, so a sky of 1000 by 450 has 300.
  for (let n = 0; n < (width * horizon) / 1500; n++) {
    const [x, y, bright] = [random() * width, random() * horizon, random()]
    // About 6 in 100 stars are large, 24 middling and the rest a single pixel.
    const size = bright > 0.94 ? 2.2 : bright > 0.7 ? 1.5 : 1
    // Bright stars pale towards the horizon, as if seen through haze: with lit at 0 the brightest
    // has opacity 0.75 at the top and 0.45 at the horizon.
    surface.fillStyle = fade(
      random() > 0.8 ? '#ff9ccf' : '#dcd6ff',
      0.25 + 0.25 * lit + 0.5 * bright * (1 - (0.6 * y) / horizon),
    )
    surface.fillRect(x, y, size, size)
  }
}

function drawCrater(surface: Surface, x: number, y: number, r: number, lit: number, glows?: string) {
  const flat = 0.3
  // The rings are laid from large to small: a pale rim, a dark edge, then the pit. Each leaves
  // only a border of the one before it.
  const ring = (grow: number, down: number, style: string | CanvasGradient) => {
    surface.fillStyle = style
    surface.beginPath()
    surface.ellipse(x, y + down, r * grow, r * grow * flat, 0, 0, TURN)
    surface.fill()
  }
  ring(1.2, 0.05 * r, fade('#cfc2ff', 0.22 + 0.2 * lit))
  ring(1.1, -0.03 * r, 'rgba(20, 10, 52, 0.5)')
  ring(1, 0, gradient(surface, [0, y - r * flat, 0, y + r * flat], [0, '#0b051c'], [1, '#4a3a94']))
  if (!glows) return
  surface.save()
  // Adding light makes the glow brighten what is below. The mode must be undone before the outline
  // is drawn, hence save and restore around it.
  surface.globalCompositeOperation = 'lighter'
  glow(surface, x, y, 1.5 * r, glows, 0.35 + 0.45 * lit, 0.4)
  surface.restore()
  surface.strokeStyle = glows
  surface.lineWidth = Math.max(1.4, 0.07 * r)
  surface.beginPath()
  surface.ellipse(x, y, r, r * flat, 0, 0, TURN)
  surface.stroke()
}

/** A small moon: its horizon is bent. */
const groundAt = (x: number, width: number, { horizon }: Moonscape) =>
  horizon + 0.36 * width * (x / width - 0.5) ** 2

function drawGround(surface: Surface, width: number, height: number, scape: Moonscape, random: () => number) {
  const { horizon, size, lit } = scape
  // Fills everything from a raised ground line down to the lower edge. The line runs up to 4
  // pixels past the right side, so no gap stays where the width is not a multiple of 4.
  const lay = (style: string | CanvasGradient, lift: (x: number) => number) => {
    surface.fillStyle = style
    surface.beginPath()
    surface.moveTo(0, height)
    for (let x = 0; x <= width + 4; x += 4) surface.lineTo(x, groundAt(x, width, scape) - lift(x))
    surface.lineTo(width, height)
    surface.fill()
  }
  // The rims of far craters.
  const rims = Array.from({ length: 9 }, (_, n) => ({
    x: width * ((n * 0.618 + 0.05) % 1),
    wide: size * (0.18 + 0.3 * random()),
    high: size * (0.05 + 0.13 * random()),
  }))
  // Takes the highest rim at x and not their sum, so that overlapping craters don't pile up into a
  // mountain.
  const rimAt = (x: number) =>
    rims.reduce((most, { x: middle, wide, high }) => {
      // 0 in the middle of a rim, 1 at its end. The height is 0.88 of high in the middle, about
      // 1.12 a third of the way out, and falls to 0 from 0.69 on; the dip makes it look like a
      // bowl.
      const off = Math.abs(x - middle) / wide
      return Math.max(
        most,
        off < 1 ? high * Math.min(1, 3.2 * (1 - off)) * (1 - 0.12 * Math.cos(9 * off)) : 0,
      )
    }, 0)
  // The rims reach down to the bottom and the ground is laid over them, so only what rises above
  // the ground line stays visible.
  lay(mix('#3a2a86', '#6c55d8', 0.6 * lit), rimAt)
  lay(
    gradient(
      surface,
      [0, horizon, 0, Math.min(height, horizon + 1.9 * size)],
      [0, mix('#7d6bc4', '#b3a2ff', 0.6 * lit)],
      [0.07, mix('#5b4a9e', '#8672d6', 0.6 * lit)],
      [0.4, '#33276a'],
      [0.75, '#190f3a'],
      [1, GROUND],
    ),
    () => 0,
  )
  // Dust and pebbles, coarser the nearer.
  const deep = Math.min(height - horizon, 1.7 * size)
  for (let n = 0; n < (width * deep) / 260; n++) {
    // The power pushes values towards 0, so more specks lie near the horizon: 0.25 becomes 0.125.
    const far = random() ** 1.5
    const x = random() * width
    const y = groundAt(x, width, scape) + 3 + far * deep
    const r = 0.5 + 2 * far * random()
    surface.fillStyle =
      random() < 0.5 ? 'rgba(12, 5, 36, 0.35)' : `rgba(205, 192, 255, ${0.22 * (1 - 0.6 * far)})`
    surface.beginPath()
    surface.ellipse(x, y, 1.8 * r, 0.7 * r, 0, 0, TURN)
    surface.fill()
  }
}

/** The course lies on a moon, under black light: what is white or painted glows. */
export function drawMoon(surface: Surface, width: number, height: number, scape: Moonscape) {
  const { horizon, size, lit } = scape
  const random = mulberry32(18)
  // The sky goes on below the horizon, because the bent ground falls away by 0.09 of the width at
  // both sides.
  const foot = horizon + 0.5 * size
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, foot],
    [0, GROUND],
    [0.35, '#110926'],
    [0.75, mix('#21125a', '#3b22a8', lit)],
    [1, mix('#4a2fd0', '#8a6bff', lit)],
  )
  surface.fillRect(0, 0, width, foot)
  drawStars(surface, width, horizon, lit, random)
  drawGround(surface, width, height, scape, random)

  // Some craters are holes of the course.
  const colours = ['#34d399', undefined, '#ec1380', undefined, undefined, '#22d3ee', undefined]
  const deep = Math.min(height - horizon, 1.6 * size)
  for (let n = 0; n < 7 + width / 60; n++) {
    // Steps of 0.382, wrapped at 1, spread the craters over the depth without rows. Nearer ones
    // come out larger, since far also enters their radius.
    const far = ((n * 0.382 + 0.1) % 1) ** 1.3
    const x = random() * width
    const y = groundAt(x, width, scape) + 0.06 * size + far * deep
    // Three in seven craters glow. The colour goes by n and not by chance, so it is the same at
    // every width.
    drawCrater(surface, x, y, size * (0.035 + 0.17 * far * (0.4 + 0.6 * random())), lit, colours[n % 7])
  }
}

/** Around the course: on a desk, planets hang above the plain on both sides. */
export function drawPlayMoon(surface: Surface, width: number, height: number, lit: boolean) {
  const isWide = width > height
  const horizon = height * (isWide ? 0.72 : 0.86)
  const size = isWide ? 0.3 * height : 0.36 * width
  drawMoon(surface, width, height, { horizon, size, lit: lit ? 1 : 0 })
  const r = isWide ? 0.075 * height : 0.085 * width
  // Positions are shares of width and height. The size also sets the dimples: 260 for the large
  // planet, 160 for the one half as big.
  const planet = (x: number, y: number, size: number, colour: string, light: string) =>
    drawGolfBall(surface, x * width, y * height, size * r, { colour, light, dimples: 60 + 200 * size })
  planet(isWide ? 0.245 : 0.045, isWide ? 0.14 : 0.165, 1, '#3fb8e8', '#22d3ee')
  planet(0.95, isWide ? 0.11 : 0.155, 0.5, '#ff6ab8', '#ec1380')
}
