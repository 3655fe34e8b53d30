import { fade, glow, gradient, mix, type Surface } from '../../kit/paint.ts'

/** The place of a theme: by day or at night, at its best moment or not. */
export interface Place {
  width: number
  height: number
  dark: boolean
  lit: boolean
}
export interface Scenery {
  /** What stands still; drawn once for each size. */
  still: (surface: Surface, place: Place) => void
  /** What moves before it, in every frame. `clock` grows by 0.6 a second. */
  moving?: (surface: Surface, place: Place, clock: number) => void
}

/** Where the ground begins. */
export const groundOf = ({ height }: Place) => 0.88 * height

const WASH = { light: ['#f3f1ed', 0.16], dark: ['#1a0b14', 0.22] } as const
const washOf = ({ dark }: Place) => WASH[dark ? 'dark' : 'light']
/** A breath of the page's own ground over the whole place. */
export function wash(surface: Surface, place: Place) {
  const [colour, strength] = washOf(place)
  surface.fillStyle = fade(colour, strength)
  surface.fillRect(0, 0, place.width, place.height)
}
/** The same for a colour of something that moves above it. */
export function washed(colour: string, place: Place) {
  const [ground, strength] = washOf(place)
  return mix(colour, ground, strength)
}

export function sky(surface: Surface, { width, height }: Place, ...stops: [at: number, colour: string][]) {
  surface.fillStyle = gradient(surface, [0, 0, 0, height], ...stops)
  surface.fillRect(0, 0, width, height)
}

/** Soil from the ground line down, a little darker towards the foot. */
export function ground(surface: Surface, place: Place, top: string, foot: string) {
  const { width, height } = place
  const y = groundOf(place)
  surface.fillStyle = gradient(surface, [0, y, 0, height], [0, top], [1, foot])
  surface.fillRect(0, y, width, height - y)
}

/** Everything below a wave. */
export function crest(
  surface: Surface,
  { width, height }: Place,
  { base, high, long, phase }: { base: number; high: number; long: number; phase: number },
  colour: string | CanvasGradient,
) {
  surface.fillStyle = colour
  surface.beginPath()
  surface.moveTo(0, height)
  for (let x = 0; x < width + 12; x += 12) surface.lineTo(x, base + high * Math.sin(long * x + phase))
  surface.lineTo(width + 12, height)
  surface.fill()
}

/** Light that rises from the horizon when a level is won. */
export function lightUp(surface: Surface, { width, height, lit, dark }: Place, colour: string) {
  if (!lit) return
  surface.save()
  // By day, a light that is added turns everything white.
  if (dark) surface.globalCompositeOperation = 'lighter'
  glow(surface, width / 2, 0.86 * height, 0.9 * Math.max(width, height), colour, 0.75, 0.8)
  surface.restore()
}
