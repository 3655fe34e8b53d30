/*
 * Paints the still backdrop, back to front: sky, stars, glow, clouds, island, sea, boat and the
 * near leaves. `sunOf` fixes the horizon and the sun's size, and the other places are worked out
 * from them, so callers who draw the sun themselves must ask it with the same numbers. Chance
 * comes from fixed seeds, so the same size gives the same picture each time. `lit` warms the
 * colours and adds rays.
 */
import { fade, glow, gradient, mix, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'

/** The sun stands on the horizon: where, and how large. */
export function sunOf(width: number, height: number, middle = width / 2) {
  return { x: middle, y: 0.8 * height, r: Math.min(0.36 * width, 0.2 * height) }
}

const INK = '#03161c'

function drawSky(surface: Surface, width: number, horizon: number, lit: boolean) {
  const tones = ['#04181f', '#06323a', '#0c5553', '#2f8163', '#a9b45a', '#ffc65a'] as const
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, horizon],
    ...tones.map((tone, n) => {
      const at = [0, 0.3, 0.58, 0.78, 0.92, 1][n]!
      // The warm tone gains towards the horizon: 0.1 of it at the top, 0.38 at the bottom.
      return [at, lit ? mix(tone, '#ffe08a', 0.1 + 0.28 * at) : tone] as [number, string]
    }),
  )
  // One pixel more than needed, so no gap shows where the sea begins at a fraction of a pixel.
  surface.fillRect(0, 0, width, horizon + 1)
}

function drawStars(surface: Surface, width: number, horizon: number) {
  // The seed keeps the stars in place from one drawing to the next. Each star takes its numbers in
  // a fixed order, so one more call to `random` would move those that follow.
  const random = mulberry32(5)
  for (let n = 0; n < (width * horizon) / 9000; n++) {
    const y = 0.42 * horizon * random()
    // Stars fade out downwards and reach nothing at 0.42 of the way to the horizon.
    surface.fillStyle = `rgba(220, 255, 236, ${(0.5 * (1 - y / horizon / 0.42) * random()).toFixed(2)})`
    const size = random() < 0.2 ? 2.2 : 1.4
    surface.fillRect(width * random(), y, size, size)
  }
}

/** Thin clouds that the sun colours from below. */
function drawClouds(surface: Surface, width: number, horizon: number) {
  const random = mulberry32(11)
  for (let n = 0; n < 9; n++) {
    const y = horizon * (0.5 + 0.4 * random())
    const [x, wide] = [width * (1.3 * random() - 0.15), Math.max(90, 0.2 * width) * (0.6 + random())]
    const low = y / horizon
    surface.fillStyle = fade(
      mix('#3f9a77', '#ff9a52', Math.min(1, 2.2 * (low - 0.5))),
      0.2 + 0.3 * (low - 0.5),
    )
    // Each cloud is one long bar with two shorter ones, shifted sideways and a few pixels up or
    // down.
    for (const [dx, dy, share] of [
      [0, 0, 1],
      [0.14, -5, 0.5],
      [-0.2, 4, 0.44],
    ] as const) {
      surface.beginPath()
      surface.roundRect(x + dx * wide - (share * wide) / 2, y + dy, share * wide, 6, 3)
      surface.fill()
    }
  }
}

function drawRays(surface: Surface, { x, y, r }: { x: number; y: number; r: number }, far: number) {
  surface.save()
  surface.translate(x, y)
  surface.globalCompositeOperation = 'lighter'
  // Within `r` the first colour goes on unchanged; from there the light fades to nothing at `far`.
  const light = surface.createRadialGradient(0, 0, r, 0, 0, far)
  light.addColorStop(0, 'rgba(255, 214, 110, 0.34)')
  light.addColorStop(1, 'rgba(255, 214, 110, 0)')
  surface.fillStyle = light
  for (let n = 0; n < 12; n++) {
    // Twelve wedges share the half circle above the horizon, 15 degrees apart. Angles from pi to
    // two pi point up, as y grows downwards.
    const way = Math.PI * (1 + (n + 0.5) / 12)
    surface.beginPath()
    surface.moveTo(0, 0)
    surface.lineTo(far * Math.cos(way - 0.07), far * Math.sin(way - 0.07))
    surface.lineTo(far * Math.cos(way + 0.07), far * Math.sin(way + 0.07))
    surface.fill()
  }
  surface.restore()
}

/** An island that is half a melon, with a palm on it. */
function drawMelonIsland(surface: Surface, x: number, horizon: number, r: number) {
  surface.save()
  surface.translate(x, horizon)
  surface.beginPath()
  // Only the upper half of the ellipse, so the island sits flat on the horizon.
  surface.ellipse(0, 0, r, 0.62 * r, 0, Math.PI, 2 * Math.PI)
  surface.fillStyle = gradient(surface, [0, -0.62 * r, 0, 0], [0, '#1d6b4c'], [1, '#0a3a33'])
  surface.fill()
  surface.save()
  // Keeps the stripes on the melon. It is lifted again before the palms, which stand out above it.
  surface.clip()
  surface.strokeStyle = '#0b4436'
  surface.lineWidth = 0.09 * r
  // Each stripe is a quarter of an ellipse, left for negative `n` and right for the rest. At 0 it
  // is almost a straight line, at 3 it lies 0.9 of the radius out.
  for (const n of [-3, -2, -1, 0, 1, 2, 3]) {
    surface.beginPath()
    surface.ellipse(
      0,
      0,
      Math.abs(0.3 * n * r) + 0.01,
      0.62 * r,
      0,
      n < 0 ? Math.PI : 1.5 * Math.PI,
      n < 0 ? 1.5 * Math.PI : 2 * Math.PI,
    )
    surface.stroke()
  }
  surface.restore()
  drawPalm(surface, -0.12 * r, -0.58 * r, 1.35 * r, 0.16)
  drawPalm(surface, 0.14 * r, -0.57 * r, 0.95 * r, -0.22)
  surface.restore()
}

/**
 * `lean` is the share of its height by which the top stands aside: 100 high with 0.16 leans 16
 * pixels. The fill is set along with the stroke because the fronds use it.
 */
function drawPalm(surface: Surface, x: number, y: number, high: number, lean: number, ink = '#06282b') {
  const [topX, topY] = [x + lean * high, y - high]
  surface.strokeStyle = surface.fillStyle = ink
  surface.lineCap = 'round'
  surface.lineWidth = 0.05 * high
  surface.beginPath()
  surface.moveTo(x, y + 2)
  surface.quadraticCurveTo(x + 0.1 * lean * high, y - 0.6 * high, topX, topY)
  surface.stroke()
  for (const way of [-2.95, -2.45, -1.9, -1.25, -0.7, -0.2]) drawFrond(surface, topX, topY, 0.5 * high, way)
}

/** A palm leaf that bends down by its own weight; its blades hang from the rib. */
function drawFrond(surface: Surface, x: number, y: number, long: number, way: number) {
  const [dx, dy] = [Math.cos(way), Math.sin(way)]
  const high = { x: x + dx * long * 0.6, y: y + dy * long * 0.8 - 0.14 * long }
  const end = { x: x + dx * long, y: y + dy * long * 0.55 + 0.34 * long }
  // A point on the same quadratic curve that the rib is stroked with, so the blades start right on
  // it. Halfway, it weighs the three points by 0.25, 0.5 and 0.25.
  const on = (t: number, from: number, by: number, to: number) =>
    (1 - t) ** 2 * from + 2 * t * (1 - t) * by + t ** 2 * to
  const blades = 22
  surface.beginPath()
  for (let n = 1; n <= blades; n++) {
    const t = n / blades
    const [ribX, ribY] = [on(t, x, high.x, end.x), on(t, y, high.y, end.y)]
    // A blade's base reaches back 1.3 steps, so neighbours overlap and leave no gaps along the
    // rib.
    const back = Math.max(0, t - 1.3 / blades)
    // Blades are longest at about 0.43 of the way. The cap of 0.94 leaves some length at the tip.
    const blade = 0.34 * long * Math.sin(Math.PI * Math.min(0.94, 0.16 + 0.8 * t))
    const side = n % 2 ? 0.95 : 0.5
    surface.moveTo(ribX, ribY)
    surface.lineTo(ribX + (0.55 * dx + 0.12) * blade, ribY + side * blade)
    surface.lineTo(on(back, x, high.x, end.x), on(back, y, high.y, end.y))
  }
  surface.fill()
  surface.beginPath()
  surface.moveTo(x, y)
  surface.quadraticCurveTo(high.x, high.y, end.x, end.y)
  surface.lineWidth = 0.022 * long
  surface.strokeStyle = surface.fillStyle
  surface.stroke()
}

function drawSea(
  surface: Surface,
  width: number,
  height: number,
  sun: ReturnType<typeof sunOf>,
  lit: boolean,
) {
  const { x, y: horizon, r } = sun
  surface.fillStyle = gradient(
    surface,
    [0, horizon, 0, height],
    [0, lit ? '#ffb85a' : '#d99a4a'],
    [0.06, lit ? '#4d9c7b' : '#2b7a66'],
    [0.4, '#0b4c4d'],
    [1, '#04191f'],
  )
  surface.fillRect(0, horizon, width, height - horizon)
  // The sun's way across the water.
  const random = mulberry32(21)
  const deep = height - horizon
  for (let n = 0; n < 74; n++) {
    // The power draws glints up to the horizon: a throw of 0.5 lands at 0.35.
    const down = random() ** 1.5
    const spread = r * (0.86 - 0.3 * down)
    const wide = (10 + 40 * random()) * (0.6 + 1.1 * down) * (r / 140)
    // Two throws added together fall near the middle more often than at the edges, so the path is
    // densest below the sun.
    const at = x + (random() + random() - 1) * spread
    surface.fillStyle = `rgba(255, ${Math.round(205 - 70 * down)}, ${Math.round(120 - 60 * down)}, ${((lit ? 0.9 : 0.55) * (1 - down)).toFixed(2)})`
    surface.beginPath()
    surface.roundRect(at - wide / 2, horizon + 2 + 0.9 * deep * down, wide, 2 + 2.4 * down, 2)
    surface.fill()
  }
  for (let n = 0; n < 40; n++) {
    const down = random()
    surface.fillStyle = `rgba(150, 235, 205, ${(0.16 * (1 - down)).toFixed(2)})`
    surface.fillRect(
      width * random(),
      horizon + 6 + 0.8 * deep * down,
      14 + 44 * random() * (0.4 + down),
      1.6,
    )
  }
}

/** A slice of melon that sails. */
function drawBoat(surface: Surface, x: number, y: number, r: number) {
  surface.save()
  surface.translate(x, y)
  surface.rotate(-0.05)
  // Larger half discs come first and show only as rims around the next.
  for (const [size, colour] of [
    [1, '#2f8f57'],
    [0.88, '#f7efd0'],
    [0.8, '#f4506c'],
  ] as const) {
    surface.beginPath()
    surface.arc(0, -0.12 * r, size * r, 0, Math.PI)
    surface.closePath()
    surface.fillStyle = colour
    surface.fill()
  }
  surface.fillStyle = '#5b1326'
  for (const n of [-2, -1, 0, 1, 2]) {
    surface.beginPath()
    // The middle seed lies lowest, at 0.34 of the radius, the outer two at 0.14. An end angle of 7
    // is more than a full turn, so the ellipse is whole.
    surface.ellipse(0.26 * n * r, 0.14 * r + 0.1 * r * (2 - Math.abs(n)), 0.035 * r, 0.06 * r, 0, 0, 7)
    surface.fill()
  }
  surface.strokeStyle = '#3a2415'
  surface.lineWidth = 0.06 * r
  surface.beginPath()
  surface.moveTo(0, -0.12 * r)
  surface.lineTo(0, -1.7 * r)
  surface.stroke()
  surface.fillStyle = '#fff0cf'
  surface.beginPath()
  surface.moveTo(0.07 * r, -1.66 * r)
  surface.quadraticCurveTo(0.95 * r, -0.9 * r, 0.8 * r, -0.3 * r)
  surface.lineTo(0.07 * r, -0.3 * r)
  surface.fill()
  surface.restore()
}

/** Leaves that hang into the picture, near and dark. */
function drawFrame(surface: Surface, width: number, height: number) {
  const long = Math.min(0.5 * width, 0.3 * height)
  surface.fillStyle = INK
  for (const [side, x] of [
    [1, -0.04 * width],
    [-1, 1.04 * width],
  ] as const)
    for (const way of [-0.55, -0.1, 0.38, 0.9]) {
      surface.save()
      surface.translate(x, -0.06 * long)
      // skip
      surface.scale(side, 1)
      drawFrond(surface, 0, 0, long * (1.05 - 0.2 * Math.abs(way)), way)
      surface.restore()
    }
}

/** The place: a lagoon at sundown, where the sun is a slice of orange. The slice itself is drawn above it. */
export function drawLagoon(surface: Surface, width: number, height: number, lit: boolean, middle?: number) {
  const sun = sunOf(width, height, middle)
  const { x, y: horizon, r } = sun
  drawSky(surface, width, horizon, lit)
  drawStars(surface, width, horizon)
  // Light is added to the sky here. The mode must be set back, or the clouds and all after them
  // would be added too.
  surface.globalCompositeOperation = 'lighter'
  glow(surface, x, horizon, 2.7 * r, '#ff9a3c', lit ? 0.85 : 0.5)
  surface.globalCompositeOperation = 'source-over'
  // With the sun in the middle, the rays reach just to the upper corners.
  if (lit) drawRays(surface, sun, Math.hypot(width / 2, horizon))
  drawClouds(surface, width, horizon)
  const island = Math.min(0.2 * width, 0.085 * height)
  drawMelonIsland(surface, Math.max(0.06 * width, x - 3.4 * r), horizon + 1, island)
  // Comes after the island, whose base lies a pixel below the horizon and is covered by the water.
  drawSea(surface, width, height, sun, lit)
  drawBoat(surface, Math.min(0.9 * width, x + 2.6 * r), horizon + 0.03 * height, 0.42 * island)
  drawFrame(surface, width, height)
}
