/*
 * Paints the distance behind the field, from back to front: sky, stars, the moon's glow, clouds,
 * then three ranges of hills with trees, windmills and hamlets, and darkness at the foot.
 * Positions follow from the view alone, so `moonAt` and `millsAt` can tell other code where the
 * moon and the sails belong. The small variations come from one generator with a fixed seed, which
 * makes a repaint at the same size look the same. `lit` changes colours, glow and windows but
 * moves nothing.
 */
import { fade, glow, gradient, mix, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'
import type { Disc, View } from './view.ts'

const HONEY = '#ffd166'
const TURN = 2 * Math.PI

/** Rows of the field between which the hills of the foreground begin. */
const HILLS_TOP = 300

/** The moon hangs over the rival's side, as high as the sky allows. */
export function moonAt({ x, y, scale, top, moon }: View): Disc {
  if (moon) return moon
  const hills = y + HILLS_TOP * scale
  const r = Math.min(46, Math.max(32, 30 * scale))
  // The moon stays 12 below the top and sinks by 18% of the room that is left above the hills.
  // With scale 1 and both y and top at 0, r is 32 and y is 32 + 12 + 0.18 * (300 - 64) = 86.48.
  return { x: x + 780 * scale, y: top + r + 12 + 0.18 * Math.max(0, hills - top - 2 * r), r }
}

/** The measure of all that stands far away. */
const sizeOf = ({ width, height }: View) => Math.min(260, 0.24 * Math.max(width, 0.75 * height))

interface Mill extends Disc {
  /** The length of a sail. */
  r: number
}
/** Middles of the windmills' sails: the wind of the game turns them. */
export function millsAt(view: View): Mill[] {
  const size = sizeOf(view)
  return [
    { at: 0.1, high: 0.3 },
    { at: 0.49, high: 0.2 },
    { at: 0.93, high: 0.26 },
  ].map(({ at, high }) => {
    const x = at * view.width
    // The hub stands `high` sizes above the middle range, and a sail has 78% of that length, so
    // its tip clears the ridge below the hub.
    return { x, y: ridge(view, 1, x) - high * size, r: 0.78 * high * size }
  })
}

/** Colour of each range at its edge and at its foot, where haze lies. */
const RANGES = [
  ['#5a2f5e', '#87495c'],
  ['#3b1d4c', '#613455'],
  ['#1f0f2e', '#341a3c'],
] as const

/** Upper edge of a far range of hills: 0 is the farthest. */
function ridge(view: View, range: number, x: number) {
  const size = sizeOf(view)
  // Nearer ranges have their foot lower and, by `high`, smaller hills, so the farther ones show
  // above them.
  const foot = view.y + (330 + 24 * range) * view.scale
  const u = x / size + 3.1 * range
  const high = [0.62, 0.36, 0.16][range]!
  // The bracket stays between 0.1 and 1, as the two waves take or add 0.45 at most: the edge never
  // sinks to its foot. The x is measured in sizes, so hills grow wider and higher together.
  return foot - size * high * (0.55 + 0.3 * Math.sin(1.1 * u) + 0.15 * Math.sin(2.7 * u + range))
}

function drawStars(surface: Surface, { width }: View, horizon: number, random: () => number) {
  // One star for each 3600 square units: a sky of 1200 by 300 gets 100.
  for (let n = 0; n < (width * horizon) / 3600; n++) {
    // The power above 1 draws the stars towards the top; the next line also fades them out to
    // nothing at the horizon.
    const [x, y, bright] = [random() * width, horizon * random() ** 1.3, random()]
    surface.fillStyle = `rgba(255, 240, 214, ${(0.75 * bright * (1 - y / horizon)).toFixed(2)})`
    const r = bright < 0.08 ? 1.6 : 0.9
    surface.beginPath()
    surface.arc(x, y, r, 0, TURN)
    surface.fill()
  }
}

/** A cloud as if cut from paper: the moon lies on its edge, and it thins out downwards. */
function drawCloud(surface: Surface, x: number, y: number, size: number, colour: string, rim: number) {
  const puffs = [
    [-1, 0.3],
    [-0.58, 0.5],
    [0, 0.7],
    [0.55, 0.46],
    [0.98, 0.27],
  ] as const
  const fill = (grow: number, light: string, strength: number) => {
    // The largest puff has a radius of 0.7, so the gradient begins right at the cloud's top.
    const top = y - 0.7 * size - grow
    surface.fillStyle = gradient(
      surface,
      [0, top, 0, y],
      [0, fade(light, strength)],
      [0.55, fade(light, 0.6 * strength)],
      [1, fade(light, 0)],
    )
    surface.beginPath()
    for (const [at, r] of puffs) {
      // Without this move, a line would join each puff to the one before. The arc then runs over
      // the upper half only, which leaves the cloud flat below.
      surface.moveTo(x + (at + r) * size + grow, y)
      surface.arc(x + at * size, y, r * size + grow, 0, Math.PI, true)
    }
    surface.fill()
  }
  // A slightly larger cloud in honey goes first; the dark one covers it except for a thin rim, 4
  // wide at size 100.
  fill(0.03 * size + 1, HONEY, rim)
  fill(0, colour, 0.95)
}

function drawClouds(surface: Surface, view: View, lit: boolean) {
  const size = sizeOf(view)
  const moon = moonAt(view)
  const horizon = view.y + 330 * view.scale
  // A phone has more sky.
  const tall = Math.max(1, horizon / (2.6 * size))
  for (const [at, up, s, colour] of [
    [0.14, 1.5, 0.3, '#2f1650'],
    [0.98, 1.24, 0.36, '#3a1c58'],
    [0.5, 1.02, 0.26, '#3d1e5a'],
    [0.2, 0.74, 0.4, '#4a2560'],
    [0.78, 0.6, 0.44, '#56295f'],
    [0.02, 0.32, 0.46, '#643060'],
    [0.46, 0.4, 0.4, '#5f2e60'],
  ] as const) {
    const x = at * view.width
    // 1 right under the moon and 0 a whole width away, so the rim's strength lies between 0.2 and
    // 0.7.
    const near = Math.max(0, 1 - Math.abs(x - moon.x) / view.width)
    drawCloud(
      surface,
      x,
      horizon - up * tall * size,
      s * size,
      mix(colour, '#d9776a', lit ? 0.4 : 0),
      0.2 + 0.5 * near,
    )
  }
}

/** A church and a few roofs; here and there somebody is still awake. */
function drawHamlet(
  surface: Surface,
  x: number,
  y: number,
  size: number,
  lit: boolean,
  random: () => number,
) {
  const houses = [
    [-0.24, 0.11, 0.045],
    [-0.1, 0.09, 0.06],
    [0.01, 0.05, 0.15],
    [0.08, 0.13, 0.05],
    [0.24, 0.09, 0.04],
  ] as const
  for (const [at, wide, high] of houses) {
    const [left, right, eaves] = [x + at * size, x + (at + wide) * size, y - high * size]
    surface.fillStyle = '#1c0c2a'
    // The walls reach a little below the ground line, so no gap opens where the hill slopes away.
    surface.fillRect(left, eaves, right - left, high * size + 0.1 * size)
    surface.beginPath()
    surface.moveTo(left - 0.012 * size, eaves)
    // Only the third house is higher than 0.1, so it alone gets the steep roof.
    surface.lineTo((left + right) / 2, eaves - (high > 0.1 ? 0.12 : 0.045) * size)
    surface.lineTo(right + 0.012 * size, eaves)
    surface.fill()
    // At night 45% of the houses stay dark. When lit, no number is drawn at all, which shifts
    // nothing else: the stars and trees have taken theirs before the hamlets come.
    if (!lit && random() < 0.45) continue
    surface.fillStyle = lit ? '#ffe9a8' : fade(HONEY, 0.85)
    surface.fillRect(left + 0.36 * (right - left), eaves + 0.014 * size, 0.014 * size, 0.02 * size)
  }
}

function drawMillTower(surface: Surface, { x, y, r }: Mill, lit: boolean) {
  surface.fillStyle = gradient(surface, [x - 0.2 * r, 0, x + 0.2 * r, 0], [0, '#2a1240'], [1, '#4a2552'])
  surface.beginPath()
  surface.moveTo(x - 0.15 * r, y - 0.06 * r)
  surface.lineTo(x + 0.15 * r, y - 0.06 * r)
  // The tower's foot lies 1.7 * 0.78 = 1.33 times the hub's height below the hub, thus under the
  // ridge; the hill is painted over it afterwards.
  surface.lineTo(x + 0.27 * r, y + 1.7 * r)
  surface.lineTo(x - 0.27 * r, y + 1.7 * r)
  surface.fill()
  surface.fillStyle = '#1f0d2e'
  surface.beginPath()
  surface.ellipse(x, y - 0.04 * r, 0.19 * r, 0.2 * r, 0, Math.PI, TURN)
  surface.fill()
  surface.fillStyle = lit ? '#fff0c2' : HONEY
  surface.fillRect(x - 0.05 * r, y + 0.5 * r, 0.1 * r, 0.15 * r)
}

/** Hills with windmills under a honey-coloured moon. When somebody scores, all of it wakes up. */
export function drawSky(surface: Surface, view: View, lit: boolean) {
  const { width, height, y, scale } = view
  const random = mulberry32(11)
  const horizon = y + 400 * scale
  const size = sizeOf(view)
  const moon = moonAt(view)
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, horizon],
    [0, lit ? '#1a0838' : '#110627'],
    [0.3, lit ? '#341552' : '#1e0a3c'],
    [0.62, lit ? '#6b305e' : '#341552'],
    [0.84, lit ? '#b85f62' : '#5a2c4a'],
    [1, lit ? '#f0a060' : '#8d4a52'],
  )
  surface.fillRect(0, 0, width, height)
  drawStars(surface, view, horizon, random)
  surface.save()
  // The glows add their light to the sky. The mode must be undone before the clouds, which have to
  // cover what is behind them.
  surface.globalCompositeOperation = 'lighter'
  glow(surface, moon.x, moon.y, (lit ? 11 : 8) * moon.r, HONEY, lit ? 0.42 : 0.24)
  glow(surface, moon.x, horizon, 0.7 * width, '#ff9a5c', lit ? 0.4 : 0.16, 0.4)
  surface.restore()
  drawClouds(surface, view, lit)

  const mills = millsAt(view)
  // Farthest first, so each range hides the foot of the one before.
  for (const [range, [colour, haze]] of RANGES.entries()) {
    const top = (x: number) => ridge(view, range, x)
    const fill = (up: number, style: string | CanvasGradient) => {
      surface.fillStyle = style
      surface.beginPath()
      // The shape begins and ends outside the picture, so no side edge shows.
      surface.moveTo(-4, height)
      for (let x = -4; x <= width + 8; x += 4) surface.lineTo(x, top(x) - up)
      surface.lineTo(width + 8, height)
      surface.fill()
    }
    const shown = mix(colour, '#8e4a5e', lit ? 0.35 : 0)
    // Mills and hamlets come before this range's own fill, which buries their feet.
    if (range === 1) {
      for (const mill of mills) drawMillTower(surface, mill, lit)
      for (const at of [0.27, 0.7])
        drawHamlet(surface, at * width, top(at * width) + 2, 1.1 * size, lit, random)
    }
    // The moon lies on every edge.
    fill(1.5, mix(shown, HONEY, 0.34))
    // Covers the honey fill but for its upper 1.5 units.
    fill(
      0,
      gradient(
        surface,
        [0, top(0) - 0.3 * size, 0, horizon],
        [0, shown],
        [1, mix(haze, '#d9776a', lit ? 0.3 : 0)],
      ),
    )
    if (range !== 0) continue
    for (let x = -10; x < width; x += size * (0.05 + 0.16 * random())) {
      const high = size * (0.05 + 0.08 * random())
      surface.fillStyle = shown
      surface.beginPath()
      // A tree 20 high has its top 22 above the edge and its foot 6 below it; in the hill's own
      // colour, the two run into one.
      surface.ellipse(x, top(x) - 0.4 * high, 0.16 * high, 0.7 * high, 0, 0, TURN)
      surface.fill()
    }
  }
  // Towards the earth, night.
  surface.fillStyle = gradient(
    surface,
    [0, horizon, 0, height],
    [0, 'rgba(18, 9, 22, 0)'],
    [1, 'rgba(18, 9, 22, 0.85)'],
  )
  surface.fillRect(0, horizon, width, height - horizon)
}
