/*
 * Paints the fair from back to front: sky, stars, track, wheel, tents, then the ground and its
 * reflections. One generator with a fixed seed decides on stars and lamps, so equal sizes and
 * settings give the same picture each time. All parts draw from that one sequence, directly or
 * through `isOn`, so a number taken more or less in one part changes every random choice after it.
 * `drawPlayFair` picks the layout for the board and darkens the result.
 */
import { fade, glow, gradient, mix, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'
import { drawEyes, drawGhostBody, drawLamp, PELLET } from './figures.ts'
import { GHOST_DEFS } from './ghosts.ts'
import { DOWN } from './move.ts'

const GOLD = '#ffc933'
const TURN = 2 * Math.PI
/**
 * Reflections take these in turn; gold stands here twice and gets two of every five.
 */
const LAMPS = [GOLD, PELLET, '#ff6ab8', GOLD, '#7df3ff']

export interface Fair {
  /** Where sky and ground meet, in pixels from the top. */
  horizon: number
  /** Height of the big wheel, and of the tents before it. */
  size: number
  tents: number
  /** Where its middle stands, as a share of the width. */
  wheelAt: number
  /** Share of the lamps that are on. */
  lit: number
}

/** A funfair at night that belongs to the ghosts: they sit in the big wheel, and the pellets are its lamps. */
export function drawFair(surface: Surface, width: number, height: number, fair: Fair) {
  const { horizon, size, tents, wheelAt, lit } = fair
  const random = mulberry32(21)
  // `random` stays below 1, so a `lit` of 1 turns every lamp on and 0.3 about three in ten. Each
  // call uses up a number, even when the answer is certain.
  const isOn = () => random() < lit
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, horizon],
    [0, '#120511'],
    [0.3, '#1b0b33'],
    [0.62, '#35176a'],
    [0.86, '#6d2b9c'],
    [1, '#c25cb4'],
  )
  surface.fillRect(0, 0, width, horizon + 1)
  // One star for 4200 square pixels: a width of 1200 and a horizon at 700 give 200.
  for (let n = 0; n < (width * horizon) / 4200; n++) {
    const [x, y, bright] = [random() * width, random() * 0.7 * horizon, random()]
    // Stars grow fainter towards the horizon. They keep to the upper 70 percent of the sky, so the
    // last factor stays above 0.3.
    surface.fillStyle = fade(PELLET, 0.5 * bright * (1 - y / horizon))
    surface.beginPath()
    surface.arc(x, y, bright < 0.12 ? 1.7 : 0.9, 0, TURN)
    surface.fill()
  }
  // The rim ends 0.14 of `size` above the horizon, 0.56 less 0.42, which leaves room for the legs.
  const wheel = { x: wheelAt * width, y: horizon - 0.56 * size, radius: 0.42 * size }
  glow(surface, wheel.x, horizon, Math.max(0.6 * width, size), '#ffb84d', 0.2 + 0.3 * lit, 0.5)

  drawTrack(surface, width, horizon, 2.3 * tents, isOn)
  drawWheel(surface, wheel, horizon, isOn, lit)
  // Distances from the wheel in units of `tents`, left and right by turns. With 74, the first tent
  // stands 92.5 pixels to the left and is 62.9 wide.
  for (const [n, away] of [-1.25, 1.3, -2.9, 3, -4.4, 4.6].entries()) {
    const [x, wide] = [wheel.x + away * tents, tents * (n % 2 ? 1.15 : 0.85)]
    // A tent out of sight takes no numbers for its lamps, so the width also affects which
    // reflections are lit.
    if (x > -wide && x < width + wide) drawTent(surface, x, horizon + 0.04 * tents, wide, n, isOn)
  }
  // Comes after wheel and tents, because it covers the ends of the legs and the feet of the tents
  // that reach below the horizon.
  surface.fillStyle = gradient(surface, [0, horizon, 0, horizon + 0.6 * size], [0, '#2c0f36'], [1, '#120511'])
  surface.fillRect(0, horizon, width, height - horizon)
  // The lamps once more, on the wet ground.
  for (let n = 0; n < width / 14; n++) {
    const [x, long, colour] = [random() * width, 0.1 + 0.5 * random(), LAMPS[n % LAMPS.length]!]
    if (isOn()) glow(surface, x, horizon + 0.5 * long * tents, 0.05 * tents, colour, 0.45, 8 * long)
  }
}

type IsOn = () => boolean

function drawWheel(
  surface: Surface,
  { x, y, radius }: { x: number; y: number; radius: number },
  horizon: number,
  isOn: IsOn,
  lit: number,
) {
  // A `lit` of 0.3 gives a share of 0.37, full light 0.65.
  const steel = mix('#2a1148', '#8a4bb0', 0.25 + 0.4 * lit)
  glow(surface, x, y, 1.5 * radius, '#ff6ab8', 0.12 + 0.22 * lit)
  surface.strokeStyle = steel
  surface.lineCap = 'round'
  surface.lineWidth = 0.05 * radius
  surface.beginPath()
  for (const side of [-1, 1]) {
    surface.moveTo(x, y)
    surface.lineTo(x + 0.52 * side * radius, horizon + 2)
  }
  surface.stroke()
  surface.lineWidth = Math.max(1, 0.018 * radius)
  surface.beginPath()
  for (const share of [1, 0.9, 0.36]) {
    // Without this move, `arc` would join each circle to the one before with a line.
    surface.moveTo(x + share * radius, y)
    surface.arc(x, y, share * radius, 0, TURN)
  }
  const arms = 12
  // A place on arm `n`, from 0 at the hub to 1 at the rim; fractions of `n` lie between two arms.
  // The 0.13 radians tilt the wheel by about 7 degrees, so no arm stands quite upright or level.
  const end = (n: number, share: number) => ({
    x: x + share * radius * Math.cos((n * TURN) / arms + 0.13),
    y: y + share * radius * Math.sin((n * TURN) / arms + 0.13),
  })
  for (let n = 0; n < arms; n++) {
    const [from, to] = [end(n, 0.08), end(n, 1)]
    surface.moveTo(from.x, from.y)
    surface.lineTo(to.x, to.y)
  }
  surface.stroke()
  const lamp = Math.max(0.9, 0.016 * radius)
  for (let n = 0; n < arms; n++)
    for (const share of [0.36, 0.52, 0.68, 0.84]) {
      const place = end(n, share)
      drawLamp(surface, place.x, place.y, lamp, n % 2 ? GOLD : '#ff6ab8', isOn() ? 1 : 0)
    }
  // Sixty lamps: `n / 5` runs from 0 to 11.8, so every fifth sits at the end of an arm.
  for (let n = 0; n < 5 * arms; n++) {
    const place = end(n / 5, 1)
    drawLamp(surface, place.x, place.y, 1.2 * lamp, GOLD, isOn() ? 1 : 0)
  }
  // The hub shines at 0.4 or more, even in a dark fair, and takes no random number.
  drawLamp(surface, x, y, 0.075 * radius, GOLD, Math.max(0.4, lit))
  for (let n = 0; n < arms; n++) {
    const { color, color2 } = GHOST_DEFS[n % GHOST_DEFS.length]!
    const { x: gx, y: gy } = end(n, 1.03)
    const size = 0.095 * radius
    surface.globalAlpha = 0.55 + 0.45 * lit
    // The crown reaches 1.12 radii above the middle, which lies 1.1 below the rim point, so the
    // ghost seems to hang there. `n` as ripple gives each one a different hem.
    drawGhostBody(surface, gx, gy + 1.1 * size, size, [color2, color], n)
    drawEyes(surface, gx, gy + 1.1 * size, size, DOWN)
    surface.globalAlpha = 1
  }
}

/** A rail on stilts behind everything, with a lamp on every stilt. */
function drawTrack(surface: Surface, width: number, horizon: number, size: number, isOn: IsOn) {
  // The two waves take away 0.22 of `size` at most, so the rail stays between 0.05 and 0.49 of it
  // above the horizon.
  const high = (x: number) =>
    size * (0.27 + 0.15 * Math.sin((4.1 * x) / size + 1) + 0.07 * Math.sin((9.7 * x) / size))
  surface.strokeStyle = '#54248a'
  surface.lineWidth = Math.max(1, 0.008 * size)
  surface.beginPath()
  // On an empty path the first `lineTo` only sets the starting point.
  for (let x = 0; x <= width + 4; x += 4) surface.lineTo(x, horizon - high(x))
  for (let x = 0; x < width; x += 0.09 * size) {
    surface.moveTo(x, horizon - high(x))
    surface.lineTo(x, horizon)
  }
  surface.stroke()
  // Half the distance of the stilts, so every second lamp hangs between two of them.
  for (let x = 0; x < width; x += 0.045 * size)
    drawLamp(
      surface,
      x,
      horizon - high(x) - 0.01 * size,
      Math.max(0.8, 0.006 * size),
      '#ff9ed4',
      isOn() ? 0.8 : 0,
    )
}

function drawTent(surface: Surface, x: number, ground: number, wide: number, kind: number, isOn: IsOn) {
  const [wall, roof] = [0.3 * wide, 0.52 * wide]
  const eaves = ground - wall
  const half = wide / 2
  const cloth = kind % 2 ? ['#a3125f', '#f6d9e6'] : ['#51219a', '#ffd77a']
  const stripes = 10
  glow(surface, x, ground, 0.8 * wide, '#ffb84d', 0.4, 0.6)
  for (let n = 0; n < stripes; n++) {
    const [left, right] = [n, n + 1].map(edge => x - half + (edge * wide) / stripes) as [number, number]
    // Pulls the walls in by a tenth, so the roof juts out over them.
    const inner = (edge: number) => x + (edge - x) * 0.9
    // Cloth gets darker away from stripe 3, as if lit from the left: the wall's share of night is
    // 0.42 there and 0.6 at stripe 9.
    surface.fillStyle = mix(cloth[n % 2]!, '#1b0b33', 0.42 + 0.03 * Math.abs(n - 3))
    surface.fillRect(inner(left), eaves, inner(right) - inner(left) + 0.5, wall)
    surface.fillStyle = mix(cloth[n % 2]!, '#1b0b33', 0.16 + 0.045 * Math.abs(n - 3))
    surface.beginPath()
    surface.moveTo(x, eaves - roof)
    surface.quadraticCurveTo(x + (left - x) * 0.3, eaves - 0.36 * roof, left, eaves)
    // The edge hangs down by 0.45 of a stripe, since a quadratic curve comes only halfway to its
    // control point.
    surface.quadraticCurveTo((left + right) / 2, eaves + 0.9 * (right - left), right, eaves)
    surface.quadraticCurveTo(x + (right - x) * 0.3, eaves - 0.36 * roof, x, eaves - roof)
    surface.fill()
  }
  // The way in, warm from inside.
  surface.fillStyle = gradient(surface, [0, eaves, 0, ground], [0, '#ffdf9a'], [1, '#ff9d4d'])
  surface.beginPath()
  surface.moveTo(x, eaves + 0.1 * wall)
  surface.quadraticCurveTo(x - 0.05 * wide, ground - 0.3 * wall, x - 0.11 * wide, ground)
  surface.lineTo(x + 0.11 * wide, ground)
  surface.quadraticCurveTo(x + 0.05 * wide, ground - 0.3 * wall, x, eaves + 0.1 * wall)
  surface.fill()
  surface.fillStyle = '#ec1380'
  surface.beginPath()
  surface.moveTo(x, eaves - 1.36 * roof)
  surface.lineTo(x + 0.13 * wide, eaves - 1.27 * roof)
  surface.lineTo(x, eaves - 1.18 * roof)
  surface.fill()
  surface.fillRect(x - 0.5, eaves - 1.36 * roof, 1.5, 0.4 * roof)
  // One lamp more than stripes, so both ends of the eaves have one.
  for (let n = 0; n <= stripes; n++)
    drawLamp(surface, x - half + (n * wide) / stripes, eaves, Math.max(1, 0.012 * wide), GOLD, isOn() ? 1 : 0)
}

/** Around the board: dark at the top and behind it, so that figures and ghosts stay readable. */
export function drawPlayFair(surface: Surface, width: number, height: number, isLit: boolean) {
  const isPhone = width < height
  drawFair(surface, width, height, {
    horizon: height * (isPhone ? 0.94 : 0.9),
    size: isPhone ? 0.5 * height : 0.5 * height,
    tents: isPhone ? 74 : 0.28 * height,
    wheelAt: isPhone ? 0.5 : 0.87,
    lit: isLit ? 1 : 0.3,
  })
  // A veil over the finished fair, thinnest at half height; with the lights on it vanishes there.
  const night = (opacity: number) => `rgba(18, 5, 17, ${opacity})`
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, height],
    [0, night(isLit ? 0.3 : 0.6)],
    [0.5, night(isLit ? 0 : 0.34)],
    [1, night(isLit ? 0.1 : 0.4)],
  )
  surface.fillRect(0, 0, width, height)
}
