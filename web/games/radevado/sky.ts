import { glow, gradient, mix, type Surface } from '../kit/paint.ts'

/** Pipes that one time of the day lasts. */
export const SKY_PIPES = 10

/** Colours at the top, a little below the middle and at the bottom; then the sun or moon, in heights of the screen. */
const SKIES = [
  { colours: ['#ffd9b0', '#ffb3c6', '#f9a8d4'], light: '#fff3cf', y: 0.7, size: 0.075 },
  { colours: ['#9bd6f7', '#fbcfe8', '#f9a8d4'], light: '#ffffff', y: 0.26, size: 0.05 },
  { colours: ['#7c3aed', '#c026d3', '#ec1380'], light: '#ffc07a', y: 0.74, size: 0.095 },
  { colours: ['#120511', '#2a0a33', '#4c1d95'], light: '#e6dcff', y: 0.24, size: 0.04 },
] as const
const NIGHT = 3

export interface Sky {
  colours: [top: string, middle: string, bottom: string]
  /** 0 to 1. */
  night: number
  /** What of the next time of the day is there already. */
  share: number
  time: number
}

/** The sky moves on with the player's pipes: dawn, day, dusk, night and a new dawn. */
export function skyAt(score: number): Sky {
  const passed = score / SKY_PIPES
  const time = Math.floor(passed) % SKIES.length
  const share = Math.max(0, (passed % 1) - 0.8) / 0.2
  const [now, next] = [SKIES[time]!, SKIES[(time + 1) % SKIES.length]!]
  const colours = now.colours.map((colour, n) => mix(colour, next.colours[n]!, share)) as Sky['colours']
  const night = time === NIGHT ? 1 - share : time === NIGHT - 1 ? share : 0
  return { colours, night, share, time }
}

/** The still part of the sky: its colours, and the sun or the moon in them. */
export function drawSky(surface: Surface, width: number, height: number, sky: Sky, lightAt = 0.7) {
  const { colours, share, time } = sky
  const [top, middle, bottom] = colours
  surface.fillStyle = gradient(surface, [0, 0, 0, height], [0, top], [0.55, middle], [1, bottom])
  surface.fillRect(0, 0, width, height)

  // One goes down while the other comes up.
  const lights = [SKIES[time]!, SKIES[(time + 1) % SKIES.length]!]
  lights.forEach(({ light, y, size }, n) => {
    surface.globalAlpha = n ? share : 1 - share
    if (surface.globalAlpha) drawLight(surface, lightAt * width, y * height, size * height, light, middle)
  })
  surface.globalAlpha = 1
}

function drawLight(surface: Surface, x: number, y: number, size: number, colour: string, haze: string) {
  glow(surface, x, y, 6 * size, colour, 0.45)
  const low = mix(colour, haze, 0.45)
  surface.fillStyle = gradient(surface, [0, y - size, 0, y + size], [0, colour], [1, low])
  surface.beginPath()
  surface.arc(x, y, size, 0, 2 * Math.PI)
  surface.fill()
}
