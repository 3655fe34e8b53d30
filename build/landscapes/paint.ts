import { clamp } from '#web/games/kit/numbers.ts'
import { mulberry32 } from '#web/games/kit/random.ts'
import { layered, makeNoise, type Noise } from './noise.ts'

export type Surface = CanvasRenderingContext2D
export type Colour = readonly [red: number, green: number, blue: number]

export const rgb = (hex: string): Colour =>
  [1, 3, 5].map(at => Number.parseInt(hex.slice(at, at + 2), 16)) as unknown as Colour
export const css = ([red, green, blue]: Colour, opacity = 1) =>
  `rgba(${red | 0}, ${green | 0}, ${blue | 0}, ${opacity})`
export const between = (from: Colour, to: Colour, share: number) =>
  from.map((value, n) => value + (to[n]! - value) * clamp(share, 0, 1)) as unknown as Colour

/** A colour on a scale of several, `at` from 0 to 1. */
export function onScale(scale: readonly Colour[], at: number): Colour {
  const place = clamp(at, 0, 1) * (scale.length - 1)
  const first = Math.min(scale.length - 2, Math.floor(place))
  return between(scale[first]!, scale[first + 1]!, place - first)
}

export interface Canvas {
  surface: Surface
  width: number
  height: number
  random: () => number
  noise: Noise
  /** From which side the sun shines: -1 left, 1 right. */
  side: number
}

export function makeCanvas(width: number, height: number, seed: number, side: number): Canvas {
  const element = document.createElement('canvas')
  element.width = width
  element.height = height
  return {
    surface: element.getContext('2d')!,
    width,
    height,
    random: mulberry32(seed),
    noise: makeNoise(seed),
    side,
  }
}

export interface Sky {
  /** From the top to the horizon, which lies at `horizon` (a share of the height). */
  colours: string[]
  horizon: number
  /** Clouds: how much of the sky they cover, their lit and their shaded side. */
  cover: number
  lit: string
  shaded: string
  sun?: { x: number; y: number; colour: string; size: number; glow: number }
}

/** Sky and clouds, point by point at half the size. */
export function paintSky(canvas: Canvas, sky: Sky) {
  const { surface, width, height, noise, side } = canvas
  const [w, h] = [width / 2, height / 2]
  const small = document.createElement('canvas')
  small.width = w
  small.height = h
  const target = small.getContext('2d')!
  const pixels = target.createImageData(w, h)
  const scale = sky.colours.map(rgb)
  const [lit, shaded] = [rgb(sky.lit), rgb(sky.shaded)]
  const density = (x: number, y: number) => {
    // Clouds lie flat towards the horizon.
    const far = 1 / (1.12 - Math.min(1, y / h / sky.horizon))
    const [cx, cy] = [((x - w / 2) / h) * (1.4 + 0.5 * far) + 40, 1.9 * Math.log(far) + 20]
    const bend = 0.5 * layered(noise, 2 * cx, 2 * cy, 3)
    return layered(noise, 1.5 * cx + bend, 2.6 * cy + bend, 6)
  }
  for (let y = 0; y < h; y++)
    for (let x = 0; x < w; x++) {
      const down = y / h / sky.horizon
      const ground = onScale(scale, down)
      const here = density(x, y)
      const cloud = clamp((here - (1 - sky.cover)) * 7, 0, 1)
      const towardsSun = density(x + 9 * side, y - 11)
      const light = clamp(0.62 + (here - towardsSun) * 6 - 0.35 * (here - 1 + sky.cover), 0, 1)
      const colour = between(ground, between(shaded, lit, light), cloud * (1 - 0.45 * down ** 3))
      const at = 4 * (y * w + x)
      for (let n = 0; n < 3; n++) pixels.data[at + n] = colour[n]!
      pixels.data[at + 3] = 255
    }
  target.putImageData(pixels, 0, 0)
  surface.imageSmoothingQuality = 'high'
  surface.drawImage(small, 0, 0, width, height)
  if (!sky.sun) return
  const { x, y, colour, size, glow } = sky.sun
  shine(surface, x * width, y * height, glow * height, rgb(colour), 0.75)
  surface.fillStyle = '#fffdf2'
  surface.beginPath()
  surface.arc(x * width, y * height, size * height, 0, 2 * Math.PI)
  surface.fill()
}

/** Light that spreads over everything. */
export function shine(
  surface: Surface,
  x: number,
  y: number,
  radius: number,
  colour: Colour,
  strength: number,
) {
  const light = surface.createRadialGradient(x, y, 0, x, y, radius)
  light.addColorStop(0, css(colour, strength))
  light.addColorStop(0.25, css(colour, strength * 0.45))
  light.addColorStop(0.6, css(colour, strength * 0.12))
  light.addColorStop(1, css(colour, 0))
  surface.save()
  surface.globalCompositeOperation = 'screen'
  surface.fillStyle = light
  surface.fillRect(x - radius, y - radius, 2 * radius, 2 * radius)
  surface.restore()
}

export interface Ridge {
  /** Where it lies and how much it rises and falls, as shares of the height. */
  y: number
  rise: number
  /** Hills in the picture's width. */
  hills: number
  seed: number
  top: string
  foot: string
  /** Woods on it: a ragged edge of that many pixels. */
  ragged?: number
}

export const ridgeLine = ({ width, height, noise }: Canvas, { y, rise, hills, seed }: Ridge) => {
  const wave = (at: number) =>
    0.65 * Math.sin(2 * Math.PI * at + seed) + 1.2 * (layered(noise, 2 * at + seed, seed, 2) - 0.5)
  return (x: number) => height * (y - rise * wave((x / width) * hills))
}

/** A line of hills, down to the picture's lower edge. Returns where its top lies. */
export function paintRidge(canvas: Canvas, ridge: Ridge) {
  const { surface, width, height, noise } = canvas
  const line = ridgeLine(canvas, ridge)
  const shade = surface.createLinearGradient(0, (ridge.y - ridge.rise) * height, 0, (ridge.y + 0.16) * height)
  shade.addColorStop(0, ridge.top)
  shade.addColorStop(1, ridge.foot)
  surface.fillStyle = shade
  surface.beginPath()
  surface.moveTo(0, height)
  for (let x = 0; x <= width; x += 2) {
    const tops = ridge.ragged ? ridge.ragged * layered(noise, x / 9, ridge.seed + 5, 3) : 0
    surface.lineTo(x, line(x) - tops)
  }
  surface.lineTo(width, height)
  surface.fill()
  return line
}
