/*
 * Paints a night landscape from back to front: sky and stars, northern lights, hills and firs,
 * then the ice, which covers the lower edge of the shore. A caller sets the composition by horizon
 * and size and the brightness by `lit`. One seeded generator runs through stars, shore and ice in
 * turn: the same input gives the same picture, and one more number drawn early shifts all that
 * comes after. `drawPlayLake` chooses the values for a match and lays a dark veil over the result.
 */
import { fade, glow, gradient, mix, picture, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'
import { CYAN, colours, MAGENTA } from './colours.ts'
import { drawHalo, drawMallet } from './solids.ts'

const TURN = 2 * Math.PI

interface Lake {
  /** Where sky and ice meet, in pixels from the top. */
  horizon: number
  /** The measure of hills, trees and all that stands on the ice. */
  size: number
  /** 0 to 1: how brightly the sky burns. */
  lit: number
}

/** Curtains of northern light in the colours of the two sides. */
function drawLights(surface: Surface, width: number, { horizon, lit }: Lake) {
  // One pixel wide and 128 high; each column of a curtain stretches it to its own height.
  const strip = (colour: string) =>
    picture(
      1,
      128,
      on => {
        on.fillStyle = gradient(
          on,
          [0, 0, 0, 128],
          [0, fade(colour, 0)],
          [0.55, fade(colour, 0.28)],
          [0.86, fade(mix(colour, '#ffffff', 0.25), 0.85)],
          [1, fade(colour, 0)],
        )
        on.fillRect(0, 0, 1, 128)
      },
      1,
    )
  const [left, right] = [strip(MAGENTA), strip(CYAN)]
  surface.save()
  surface.globalCompositeOperation = 'lighter'
  // On a narrow page the waves keep the length they have at 420 pixels instead of being squeezed
  // together.
  const wide = Math.max(420, width)
  for (let curtain = 0; curtain < 3; curtain++)
    for (let x = 0; x < width; x += 2) {
      const u = x / wide + 0.37 * curtain
      const fold = Math.sin(9 * u + curtain) + 0.6 * Math.sin(23 * u + 2 * curtain)
      // `fold` stays within 1.6 either way, so the lowest curtain ends at 0.5 + 0.26 + 0.112 =
      // 0.872 of the horizon at most, still above the ice.
      const foot = horizon * (0.5 + 0.13 * curtain + 0.07 * fold)
      const ray = 0.5 + 0.5 * Math.sin(61 * u + 9 * Math.sin(13 * u))
      const high = horizon * (0.28 + 0.16 * Math.sin(5 * u + 2 * curtain) + 0.12 * ray)
      const share = x / width
      const strength = (0.34 + 0.3 * lit) * (0.35 + 0.65 * ray) * (curtain === 1 ? 1 : 0.7)
      // Magenta is gone at 0.8 of the width and cyan begins at 0.2; in the middle both have 0.375
      // of the strength.
      surface.globalAlpha = strength * Math.max(0, 1 - 1.25 * share)
      surface.drawImage(left, x, foot - high, 2, high)
      surface.globalAlpha = strength * Math.max(0, 1.25 * share - 0.25)
      surface.drawImage(right, x, foot - high, 2, high)
    }
  surface.restore()
}

/** The moon is a puck. */
function drawMoon(surface: Surface, x: number, y: number, r: number) {
  glow(surface, x, y, 4.5 * r, '#bfeaff', 0.3)
  surface.fillStyle = gradient(surface, [x - r, y - r, x + r, y + r], [0, '#ffffff'], [1, '#b9d9ec'])
  surface.beginPath()
  surface.arc(x, y, r, 0, TURN)
  surface.fill()
  surface.strokeStyle = 'rgba(92, 122, 152, 0.55)'
  surface.lineWidth = 0.1 * r
  surface.beginPath()
  surface.arc(x, y, 0.6 * r, 0, TURN)
  surface.stroke()
}

function drawShore(surface: Surface, width: number, horizon: number, size: number, random: () => number) {
  const hill = (high: number, wave: number, from: string, to: string) => {
    surface.fillStyle = gradient(surface, [0, horizon - high, 0, horizon], [0, from], [1, to])
    surface.beginPath()
    surface.moveTo(0, horizon + 1)
    for (let x = 0; x <= width + 6; x += 6) {
      const u = (x / size) * wave
      // The bracket lies between 0 and 1, so a hill neither dips under the horizon nor rises above
      // `high`.
      surface.lineTo(x, horizon - high * (0.5 + 0.3 * Math.sin(u) + 0.2 * Math.sin(2.7 * u + 1)))
    }
    surface.lineTo(width, horizon + 1)
    surface.fill()
  }
  hill(0.62 * size, 0.9, '#4c7aa6', '#1f4470')
  hill(0.34 * size, 1.7, '#2f5986', '#152c55')
  // Firs with snow on one side.
  for (let x = -4; x < width + 8; x += size * (0.05 + 0.05 * random())) {
    // Squaring makes low firs the more frequent: a random 0.5 gives 0.1425 of `size`, where the
    // range is 0.1 to 0.27.
    const high = size * (0.1 + 0.17 * random() ** 2)
    const wide = 0.4 * high
    for (const [colour, side] of [
      ['#0b1733', 1],
      ['#8fbad6', -1],
    ] as const) {
      surface.fillStyle = colour
      surface.beginPath()
      surface.moveTo(x, horizon - high)
      // Each level runs out to a branch tip and, but for the lowest, back in to 0.6 of that width,
      // which makes the steps.
      for (const level of [0.36, 0.68, 1]) {
        surface.lineTo(x + side * 0.5 * wide * level, horizon - high * (1 - level))
        if (level < 1) surface.lineTo(x + side * 0.3 * wide * level, horizon - high * (1 - level))
      }
      surface.lineTo(x + (side < 0 ? -0.2 * wide : 0), horizon)
      surface.lineTo(x, horizon - 0.8 * high)
      surface.fill()
    }
  }
}

function drawIce(surface: Surface, width: number, height: number, lake: Lake, random: () => number) {
  const { horizon, lit } = lake
  const deep = height - horizon
  surface.fillStyle = gradient(
    surface,
    [0, horizon, 0, height],
    [0, mix('#3d7ba6', '#7cc4e4', 0.5 * lit)],
    [0.16, '#235380'],
    [0.55, '#132c57'],
    [1, '#0c1226'],
  )
  surface.fillRect(0, horizon, width, deep)
  // The lights once more, drawn out on the ice.
  surface.save()
  surface.globalCompositeOperation = 'lighter'
  for (let n = 0; n < width / 16; n++) {
    const x = random() * width
    // The chance of magenta falls from left to right: at a quarter of the width it is 0.75.
    const colour = random() < 1 - x / width ? MAGENTA : CYAN
    // The power draws more of the spots towards the horizon, where they are also smaller: a radius
    // of 5 there, up to 31 nearest to the viewer.
    const far = random() ** 1.5
    glow(surface, x, horizon + far * 0.6 * deep, 5 + 26 * far, colour, 0.1 + 0.22 * lit, 4)
  }
  surface.restore()
  // Cracks.
  surface.strokeStyle = 'rgba(220, 244, 255, 0.16)'
  surface.lineWidth = 1
  for (let n = 0; n < width / 50; n++) {
    let [x, y] = [random() * width, horizon + deep * (0.1 + 0.8 * random())]
    surface.beginPath()
    surface.moveTo(x, y)
    for (let bend = 0; bend < 4; bend++) {
      x += (random() - 0.4) * 50
      y += (random() - 0.5) * 12
      surface.lineTo(x, y)
    }
    surface.stroke()
  }
}

/** A frozen lake under northern lights: the game's own moon stands above it. */
export function drawLake(surface: Surface, width: number, height: number, lake: Lake) {
  const { horizon, size } = lake
  const random = mulberry32(7)
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, horizon],
    [0, '#080d20'],
    [0.45, '#0f1d44'],
    [0.8, '#1d3f74'],
    [1, '#4e8db5'],
  )
  surface.fillRect(0, 0, width, horizon + 1)
  // One star for 2600 square pixels of sky, so the density is the same at any size.
  for (let n = 0; n < (width * horizon) / 2600; n++) {
    const [x, y, bright] = [random() * width, horizon * random() * 0.85, random()]
    surface.fillStyle = `rgba(232, 246, 255, ${(0.75 * bright * (1 - y / horizon)).toFixed(2)})`
    surface.fillRect(x, y, bright < 0.1 ? 2 : 1.2, bright < 0.1 ? 2 : 1.2)
  }
  drawLights(surface, width, lake)
  drawShore(surface, width, horizon, size, random)
  drawIce(surface, width, height, lake, random)
}

/** Around the table: at a desk each side has its paddle as a lamp on the ice. */
export function drawPlayLake(surface: Surface, width: number, height: number, lit: boolean) {
  const isWide = width > height
  // A page of 1600 by 900 gets its horizon at 540 and a size of 324, an upright one of 400 by 800
  // gets 216 and 168.
  const horizon = height * (isWide ? 0.6 : 0.27)
  const size = isWide ? 0.36 * height : 0.42 * width
  drawLake(surface, width, height, { horizon, size, lit: lit ? 1 : 0 })
  if (isWide) {
    drawMoon(surface, 0.16 * width, 0.15 * height, 0.032 * height)
    for (const [x, colour] of [
      [0.14, colours.own],
      [0.86, colours.rival],
    ] as const) {
      drawHalo(surface, x * width, horizon + 0.62 * size, 0.5 * size, colour, lit ? 0.9 : 0.5)
      drawMallet(surface, x * width, horizon + 0.62 * size, 0.22 * size, colour)
    }
  }
  // The veil is clear at 0.3 of the height and thickens towards the top and bottom edges, less so
  // when `lit`.
  const night = (opacity: number) => `rgba(8, 13, 32, ${opacity})`
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, height],
    [0, night(lit ? 0.1 : 0.3)],
    [0.3, night(0)],
    [1, night(lit ? 0.1 : 0.3)],
  )
  surface.fillRect(0, 0, width, height)
}
