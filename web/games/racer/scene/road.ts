import { mix, type Surface } from '../../kit/paint.ts'
import type { Race } from '../race.ts'
import { DRAW_DIST } from '../tuning.ts'
import { FOG, type Stretch, type View } from './project.ts'

/** Segments of a band. */
const RUMBLE = 3
const MIST = '#1c0f30'

/** The far mist, as the sinking sun still lights it: 1 at the start, 0 at night. */
export const mistAt = (light: number) => mix(MIST, '#7d1a50', light)

/** From so many segments ahead on, single bands can't be told apart: so many are drawn as one, without lines. */
const FAR = 66
const MERGED = 4

/** Steps between day and night. */
const LIGHTS = 12
const tones = Array.from({ length: LIGHTS + 1 }, (_, n) => {
  const mist = mistAt(n / LIGHTS)
  /** A colour at every distance. */
  const misty = (colour: string) => FOG.map(fog => (fog < 0.95 ? mix(mist, colour, fog) : colour))
  const bands = [
    { grass: '#0e1f16', rumble: '#ec1380', road: '#272234' },
    { grass: '#0b1a12', rumble: '#f4f1f8', road: '#241f30' },
  ].map(({ grass, rumble, road }) => ({
    grass: misty(grass),
    grid: misty(mix(grass, '#a21caf', 0.6)),
    rumble: misty(rumble),
    farRumble: misty('#f084bc'),
    road: misty(road),
  }))
  return { bands, lane: misty(mix('#272234', '#f4f1f8', 0.65)) }
})

/** Lines of light run along the plain, so many half-widths of the road from its middle. */
const GRID = [-6.5, -3.8, -2.2, 2.2, 3.8, 6.5]

/** Band by band from the nearest to the farthest, so that a crest hides what is behind it. */
export function drawRoad(
  surface: Surface,
  stretch: Stretch,
  { track }: Race,
  { width, height }: View,
  light: number,
) {
  const { base, x, y, w, drawn } = stretch
  const count = track.segments.length
  const bandOf = (n: number) => Math.floor(((base.index + n) % count) / RUMBLE)
  const { bands, lane } = tones[Math.round(light * LIGHTS)]!

  /**
   * Strips along the road from segment to segment. They reach `over` pixels over the nearer band: where what lies on
   * top reaches farthest, no seam shows.
   */
  function strips(
    [from, to]: [number, number],
    colour: string,
    over: number,
    half: (w: number) => number,
    offs = [0],
  ) {
    surface.fillStyle = colour
    surface.beginPath()
    for (const off of offs) {
      // Most of what runs beside the road has left the screen.
      if (off && Math.abs(x[to]! + off * w[to]! - width / 2) > 0.6 * width) continue
      for (let n = from; n <= to; n++) {
        const [at, down] = [x[n]! + off * w[n]! - half(w[n]!), y[n]! + (n === from ? over : 0)]
        if (n === from) surface.moveTo(at, down)
        else surface.lineTo(at, down)
      }
      for (let n = to; n >= from; n--)
        surface.lineTo(x[n]! + off * w[n]! + half(w[n]!), y[n]! + (n === from ? over : 0))
    }
    surface.fill()
  }

  for (let from = 0; from < DRAW_DIST; from++) {
    if (!drawn[from]) continue
    const isFar = from >= FAR
    const band = bandOf(from)
    const last = isFar ? band + MERGED - 1 : band
    let to = from + 1
    while (to < DRAW_DIST && drawn[to] && bandOf(to) >= band && bandOf(to) <= last) to++
    const isLight = band % 2 === 0
    const { grass, grid, rumble, farRumble, road } = bands[isLight ? 0 : 1]!
    const top = y[to]!
    surface.fillStyle = grass[from]!
    surface.fillRect(-20, top, width + 40, Math.min(y[from]!, height + 10) - top + 0.6)
    if (!isFar) {
      surface.fillStyle = grid[from]!
      surface.fillRect(-20, top, width + 40, Math.max(0.5, 0.005 * w[to]!))
      strips([from, to], grid[from]!, 0.6, w => Math.max(0.5, 0.009 * w), GRID)
    }
    strips([from, to], isFar ? farRumble[from]! : rumble[from]!, 1.2, w => 1.12 * w)
    strips([from, to], road[from]!, 2.2, w => w)
    if (isLight && !isFar) strips([from, to], lane[from]!, 0, w => Math.max(0.5, 0.012 * w), [-1 / 3, 1 / 3])
    from = to - 1
  }
}
