/*
 * Draws all that lies behind the road: sky, stars, sun, mountains and the plain below the horizon.
 * skyView paints a dusk and a night sky once for a size and keeps a third canvas with the mix of
 * the two, renewed when rampT has moved far enough. The function it returns then stamps that mix
 * in each frame and draws the moving parts over it from back to front. rampT runs the change from
 * dusk at 0 to night at 1.
 */
import { glow, gradient, mix, picture, type Surface } from '../../kit/paint.ts'
import { mulberry32 } from '../../kit/random.ts'
import type { Race } from '../race.ts'
import type { Mountains } from '../traffic.ts'
import type { View } from './project.ts'
import { mistAt } from './road.ts'

const DUSK: [number, string][] = [
  [0, '#120a24'],
  [0.55, '#2b1040'],
  [0.85, '#71164e'],
  [1, '#c4156b'],
]
const NIGHT: [number, string][] = [
  [0, '#05030c'],
  [0.6, '#0d0620'],
  [0.9, '#2a0c33'],
  [1, '#4a0f4e'],
]
const TURN = 2 * Math.PI

/** The sky above the horizon, with clouds that are lit from below. */
export function drawSky(surface: Surface, width: number, horizon: number, isNight = false) {
  // A fixed seed, and the same order of draws by day and by night, put the clouds of both skies in
  // the same places. So they change colour where they are when one sky is mixed over the other.
  const random = mulberry32(80)
  surface.fillStyle = gradient(surface, [0, 0, 0, horizon], ...(isNight ? NIGHT : DUSK))
  surface.fillRect(0, 0, width, horizon + 1)
  for (let n = 0; n < 26; n++) {
    // The power favours high values, 0.5 becomes 0.62, so more clouds gather near the horizon.
    // There they are also flatter and, at dusk, more orange.
    const low = random() ** 0.7
    const [x, y] = [random() * width, horizon * (0.42 + 0.5 * low)]
    const wide = (0.1 + 0.3 * random()) * Math.max(width, horizon)
    surface.fillStyle = isNight ? '#3b1250' : mix('#5c1a5e', '#ff7a6b', low)
    surface.globalAlpha = (isNight ? 0.1 : 0.16) + 0.1 * low
    surface.beginPath()
    surface.ellipse(x, y, wide, (1.5 + 3 * random()) * (1.4 - low), 0, 0, TURN)
    surface.fill()
  }
  surface.globalAlpha = 1
}

/**
 * Drawn once when the module loads, so the stars keep their places from frame to frame.
 */
const starRandom = mulberry32(70)
/** Shares of the view, pixels, and where each begins to twinkle. */
const STARS = Array.from({ length: 70 }, () => ({
  x: starRandom(),
  y: 0.42 * starRandom(),
  size: 0.5 + 1.3 * starRandom(),
  phase: TURN * starRandom(),
}))
/** They come out as night falls. */
export function drawStars(surface: Surface, width: number, height: number, rampT: number, now: number) {
  // Below this the opacity would be negative. At nightfall it reaches 0.85 at most.
  if (rampT <= 0.15) return
  surface.fillStyle = '#faf8fc'
  for (const { x, y, size, phase } of STARS) {
    surface.globalAlpha = (rampT - 0.15) * (0.5 + 0.5 * Math.sin(now / 700 + phase))
    surface.fillRect(x * width, y * height, size, size)
  }
  surface.globalAlpha = 1
}

/** Of a sun without its halo. */
export const makeSun = (radius: number) =>
  picture(2 * radius, 2 * radius, surface => {
    surface.translate(radius, radius)
    surface.fillStyle = gradient(
      surface,
      [0, -radius, 0, radius],
      [0, '#facc15'],
      [0.55, '#ec1380'],
      [1, '#d9116a'],
    )
    surface.beginPath()
    surface.arc(0, 0, radius, 0, TURN)
    surface.fill()
    // The disc is still the current path, so it also bounds the stripes. No restore is needed, as
    // the canvas holds nothing else.
    surface.clip()
    surface.fillStyle = '#2b1040'
    // Stripes grow thicker downwards: at a radius of 62 from 2 pixels to 8.4.
    for (let i = 0; i < 5; i++)
      surface.fillRect(-radius, radius * (0.12 + 0.2 * i), 2 * radius, (2 + 1.6 * i) * (radius / 62))
  })
export const drawHalo = (surface: Surface, x: number, y: number, radius: number, strength: number) =>
  glow(surface, x, y, 3.5 * radius, '#ff5a7d', strength)

function drawMountains(
  surface: Surface,
  { width, horizon }: { width: number; horizon: number },
  heights: number[],
  shift: number,
  high: number,
  colour: string,
) {
  // One run of heights is stretched over 1.6 widths and repeated. Its last point falls on the
  // first of the next run, so the two heights must match for an unbroken ridge.
  const period = 1.6 * width
  const last = heights.length - 1
  const off = shift % period
  surface.fillStyle = colour
  const ridge = (start: number) => {
    for (const [i, height] of heights.entries())
      surface.lineTo(start + (i / last) * period, horizon + 1 - height * high)
  }
  // A remainder keeps the sign of the shift, so a positive one is moved back by a period to cover
  // the left edge. At a width of 1000, a shift of 400 starts runs at -1200 and 400.
  for (let start = off > 0 ? off - period : off; start < width; start += period) {
    surface.beginPath()
    ridge(start)
    // Stroked while the path is just the ridge; the sides and foot added afterwards are filled but
    // get no line.
    surface.stroke()
    surface.lineTo(start + period, horizon + 1)
    surface.lineTo(start, horizon + 1)
    surface.fill()
  }
}
export function drawRanges(
  surface: Surface,
  { far, near }: Mountains,
  place: { width: number; height: number; horizon: number },
  skyOffset: number,
) {
  surface.lineWidth = 1
  surface.strokeStyle = 'rgba(255, 90, 160, 0.35)'
  // The far range moves at half the pace of the near one, which gives depth, and is drawn first so
  // that the near one covers it.
  drawMountains(surface, place, far, 0.06 * skyOffset, 0.085 * place.height, '#1c0f30')
  surface.strokeStyle = 'rgba(255, 90, 160, 0.14)'
  drawMountains(surface, place, near, 0.12 * skyOffset, 0.055 * place.height, '#150a24')
}

/** What stands behind the road. Pictures are made once a size. */
export function skyView(view: View, scale: number) {
  const { width, height } = view
  const horizon = height / 2
  const radius = 0.16 * Math.min(width, height)
  const [dusk, night] = [false, true].map(isNight =>
    picture(
      width,
      horizon,
      surface => {
        drawSky(surface, width, horizon, isNight)
        // The halo is part of the sky's picture, so it sits at the heights the sun has at either
        // end: 0.36, and 0.49 after the 0.13 that it sinks.
        drawHalo(surface, width / 2, (isNight ? 0.49 : 0.36) * height, radius, isNight ? 0.3 : 0.7)
      },
      scale,
    ),
  ) as [HTMLCanvasElement, HTMLCanvasElement]
  const sun = makeSun(radius)
  const blaze = picture(
    4 * radius,
    4 * radius,
    on => glow(on, 2 * radius, 2 * radius, 2 * radius, '#ffc46b', 1),
    1,
  )
  /** The sky of this hour: it is mixed anew a hundred times a run, not in every frame. */
  const sky = picture(width, horizon, surface => surface.drawImage(dusk, 0, 0, width, horizon), scale)
  // Matches the canvas above, which starts out as pure dusk.
  let hour = 0
  function turnTo(rampT: number) {
    hour = rampT
    const surface = sky.getContext('2d')!
    // The last mix left the opacity at its own rampT. Dusk must cover that mix fully, or old skies
    // would shine through.
    surface.globalAlpha = 1
    surface.drawImage(dusk, 0, 0, width, horizon)
    surface.globalAlpha = rampT
    surface.drawImage(night, 0, 0, width, horizon)
  }

  /** `top`: where the road ends. */
  return (surface: Surface, { rampT, skyOffset, flare, mountains }: Race, top: number, now: number) => {
    // Measured from the last mix and in both directions, so slow changes add up until they count,
    // and a jump back to 0 is caught as well.
    if (Math.abs(rampT - hour) >= 0.01) turnTo(rampT)
    surface.drawImage(sky, 0, 0, width, horizon)
    drawStars(surface, width, height, rampT, now)
    const x = width / 2 + Math.sin(skyOffset / 600) * 0.12 * width
    const y = (0.36 + 0.13 * rampT) * height
    if (flare) {
      surface.globalAlpha = flare
      surface.drawImage(blaze, x - 2 * radius, y - 2 * radius, 4 * radius, 4 * radius)
    }
    // The sun dims to 0.45 of its strength by night. The opacity has to be back at 1 before the
    // mountains, which must hide its lower part.
    surface.globalAlpha = 1 - 0.55 * rampT
    surface.drawImage(sun, x - radius, y - radius, 2 * radius, 2 * radius)
    surface.globalAlpha = 1
    drawRanges(surface, mountains, { width, height, horizon }, skyOffset)
    // Where the road dips, the plain goes on to the mountains.
    if (top <= horizon) return
    // The same mist that the far bands of the road fade into, so the filled gap blends with them.
    surface.fillStyle = mistAt(lightOf(rampT))
    surface.fillRect(-20, horizon, width + 40, top - horizon + 1)
  }
}
export type SkyView = ReturnType<typeof skyView>

/** What is left of the day. */
export const lightOf = (rampT: number) => 1 - 0.85 * rampT
