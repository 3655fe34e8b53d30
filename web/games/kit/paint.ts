// Helpers for pictures that are drawn once: gradients and mixed colours have no place in a frame.
export type Surface = CanvasRenderingContext2D
export interface Box {
  x: number
  y: number
  width: number
  height: number
}

const channels = (colour: string) => [1, 3, 5].map(at => Number.parseInt(colour.slice(at, at + 2), 16))

/** A colour like `#ec1380` with an opacity. */
export const fade = (colour: string, opacity: number) => `rgba(${channels(colour)}, ${opacity})`

/** A colour between two others. */
export function mix(from: string, to: string, share: number): string {
  const end = channels(to)
  const between = channels(from).map((value, n) => Math.round(value + (end[n]! - value) * share))
  return `#${between.map(value => value.toString(16).padStart(2, '0')).join('')}`
}

/** A straight gradient between two points. */
export function gradient(
  surface: Surface,
  [x0, y0, x1, y1]: [number, number, number, number],
  ...stops: [at: number, colour: string][]
): CanvasGradient {
  const made = surface.createLinearGradient(x0, y0, x1, y1)
  for (const [at, colour] of stops) made.addColorStop(at, colour)
  return made
}

/** A round light that fades out; `flat` below 1 presses it down. Add lights with `globalCompositeOperation = 'lighter'`. */
export function glow(
  surface: Surface,
  x: number,
  y: number,
  radius: number,
  colour: string,
  strength: number,
  flat = 1,
) {
  const light = surface.createRadialGradient(0, 0, 0, 0, 0, radius)
  for (const [at, share] of [
    [0, 1],
    [0.35, 0.5],
    [0.7, 0.12],
    [1, 0],
  ] as const)
    light.addColorStop(at, fade(colour, strength * share))
  surface.save()
  surface.translate(x, y)
  surface.scale(1, flat)
  surface.fillStyle = light
  surface.fillRect(-radius, -radius, 2 * radius, 2 * radius)
  surface.restore()
}

/** A picture to stamp later, in page pixels. */
export function picture(
  width: number,
  height: number,
  draw: (surface: Surface) => void,
  scale = Math.min(2, devicePixelRatio || 1),
): HTMLCanvasElement {
  const canvas = document.createElement('canvas')
  canvas.width = Math.ceil(width * scale)
  canvas.height = Math.ceil(height * scale)
  const surface = canvas.getContext('2d')!
  surface.scale(scale, scale)
  draw(surface)
  return canvas
}
