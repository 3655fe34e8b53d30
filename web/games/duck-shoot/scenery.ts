/*
 * Paints the still landscape for one of three hours of the day, and the reeds in front of it.
 * `drawScenery` takes the hour's colours and paints from back to front: sky, sun glow, hills,
 * trees, lake, grass, each layer covering the lower edge of the one behind. Nothing here uses a
 * random source: shapes come from running numbers, so a repaint at the same size gives the same
 * picture. Sizes are mostly shares of width and height, and shapes reach past the edges so that no
 * gap shows there.
 */
import { glow, gradient, mix, type Surface } from '../kit/paint.ts'

interface Colours {
  /** Top, a little below the middle, horizon. */
  readonly sky: readonly [string, string, string]
  /** The farthest first. */
  readonly hills: readonly string[]
  readonly trees: string
  /** Under the trees, and before the grass. */
  readonly water: readonly [string, string]
  readonly grass: string
  readonly light: string
}
export type Hour = 'noon' | 'afternoon' | 'dusk'

/** A hunt goes through them: each shines through the one before. */
const HOURS: Readonly<Record<Hour, Colours>> = {
  noon: {
    sky: ['#5ab9ea', '#9fd8f5', '#d6efff'],
    hills: ['#b4dcec', '#8cc5c8', '#5fa58f'],
    trees: '#2f7a43',
    water: ['#5f9f86', '#a9dcef'],
    grass: '#3e9a55',
    light: '#ffffff',
  },
  afternoon: {
    sky: ['#6ba6ea', '#ffdcc4', '#ffe7bd'],
    hills: ['#f3cfae', '#d3ab8c', '#98a06c'],
    trees: '#3c6a3d',
    water: ['#7f8a63', '#fbd8ae'],
    grass: '#5f8f42',
    light: '#fff6e0',
  },
  dusk: {
    sky: ['#3b2f63', '#e2705f', '#f5b06a'],
    hills: ['#c9676a', '#8f4f72', '#4f4670'],
    trees: '#1d3f4a',
    water: ['#3a4a62', '#e98f62'],
    grass: '#27505c',
    light: '#ffcf8a',
  },
}
/**
 * Share of `SUN.sinks` already gone at that hour: the glow stands at 0.16 of the height at noon,
 * 0.41 in the afternoon and 0.66 at dusk.
 */
const SUNK: Readonly<Record<Hour, number>> = { noon: 0, afternoon: 0.5, dusk: 1 }

/** Heights, as shares of the window's. */
const TREES = 0.86
const GRASS = 0.93
/** Where the sun stands, and how far it sinks in a match. */
export const SUN = { x: 0.78, y: 0.16, sinks: 0.5 }

function drawHills(surface: Surface, width: number, height: number, colours: readonly string[]) {
  colours.forEach((colour, row) => {
    const foot = (0.79 + 0.026 * row) * height
    // Nearer rows are lower and have shorter waves: 5% of the height and 210 for the first, 2.6%
    // and 120 for the third. From a sixth row on, the height would be negative.
    const [high, long] = [(0.05 - 0.012 * row) * height, 210 - 45 * row]
    surface.beginPath()
    surface.moveTo(-20, height)
    for (let x = -20; x <= width + 20; x += 8) {
      // Two waves of different length hide the repetition. Their sum stays within ±1.45, so the
      // ridge runs from 1.325 times `high` above the foot to 0.125 below it.
      const wave = Math.sin(x / long + 2.1 * row) + 0.45 * Math.sin(x / (0.37 * long) + 4 * row)
      surface.lineTo(x, foot - high * (0.6 + 0.5 * wave))
    }
    surface.lineTo(width + 20, height)
    surface.fillStyle = gradient(
      surface,
      [0, foot - high, 0, foot + high],
      [0, colour],
      [1, mix(colour, '#ffffff', 0.18)],
    )
    surface.fill()
  })
}

/** A fir whose branches hang in three skirts. */
function drawFir(
  surface: Surface,
  x: number,
  top: number,
  wide: number,
  foot: number,
  colour: string,
  light: string,
) {
  const high = foot - top
  // One half of the fir, closed along the trunk by the fill. Each skirt goes out to its tip, then
  // back in and slightly up, which makes the notch; the last one ends level with the foot.
  const side = (towards: 1 | -1) => {
    surface.beginPath()
    surface.moveTo(x, top)
    for (const [out, back, at] of [
      [0.26, 0.15, 0.4],
      [0.4, 0.25, 0.68],
      [0.5, 0.5, 1],
    ] as const) {
      surface.lineTo(x + towards * out * wide, top + at * high)
      surface.lineTo(x + towards * back * wide, top + (at - 0.03) * high)
    }
    surface.lineTo(x, foot)
    surface.fill()
  }
  surface.fillStyle = colour
  side(-1)
  surface.fillStyle = mix(colour, light, 0.13)
  side(1)
}

/** The same wood in every picture: its trees come from their number. */
function drawTrees(surface: Surface, width: number, height: number, colour: string, light: string) {
  const top = TREES * height
  surface.fillStyle = colour
  // A solid strip behind the trunks, so that no sky shows between the firs.
  surface.fillRect(-20, top + 10, width + 40, height)
  // Width and height of a tree depend only on `n`, so a wider window adds trees at the right and
  // leaves the others alone. Tree 1 is 36 + 53 % 40 = 49 wide.
  for (let n = 0, x = -16; x < width + 16; n++) {
    const wide = 36 + ((53 * n) % 40)
    const peak = top - 8 - ((31 * n) % 26)
    drawFir(
      surface,
      x + wide / 2,
      peak - 8,
      1.15 * wide,
      top + 14,
      mix(colour, '#0c2430', 0.12 * (n % 3)),
      light,
    )
    x += wide
  }
}

/** From 0 to 1, the same for the same number. */
const scattered = (n: number) => Math.abs(Math.sin(12.9898 * (n + 1)) * 43758.5453) % 1

function drawLake(
  surface: Surface,
  width: number,
  height: number,
  [near, far]: readonly [string, string],
  light: string,
) {
  // Starts where the firs end, 14 pixels below the tree line, and reaches 4 below the grass line.
  // The grass covers it from 3 below at the latest, so no seam shows.
  const [top, foot] = [TREES * height + 14, GRASS * height + 4]
  surface.fillStyle = gradient(surface, [0, top, 0, foot], [0, near], [0.7, far], [1, far])
  surface.fillRect(-20, top, width + 40, foot - top)
  surface.fillStyle = light
  // Glints in a path under the sun, and a few apart from it.
  for (let n = 0; n < 44; n++) {
    const [across, down] = [scattered(n), scattered(n + 71)]
    // Two of three glints belong to the path under the sun; the rest lie anywhere across the lake.
    const isPath = n % 3 > 0
    const wide = isPath ? 5 + 15 * down : 7
    // The path spreads from 20 pixels at the far shore to 90 at the near one.
    const x = isPath ? SUN.x * width + (across - 0.5) * (20 + 70 * down) : across * width
    surface.globalAlpha = isPath ? 0.85 : 0.4
    surface.beginPath()
    surface.roundRect(x - wide / 2, top + 4 + down * (foot - top - 10), wide, 1.5, 1)
    surface.fill()
  }
  // Put back to full, or the grass drawn next would be see-through.
  surface.globalAlpha = 1
}

function drawGrass(surface: Surface, width: number, height: number, colour: string, light: string) {
  const top = GRASS * height
  surface.fillStyle = gradient(
    surface,
    [0, top, 0, height],
    [0, mix(colour, light, 0.16)],
    [0.3, colour],
    [1, mix(colour, '#0f2b33', 0.45)],
  )
  surface.beginPath()
  surface.moveTo(-20, height + 20)
  for (let x = -20, n = 0; x < width + 20; x += 5, n++) {
    // Blades stand 4 to 12 pixels high, and their tips lean from 3 pixels right to 1 left. The
    // remainders vary them without random numbers.
    const high = 4 + ((37 * n) % 9)
    surface.lineTo(x, top + 3)
    surface.lineTo(x + 3 - ((17 * n) % 5), top - high)
  }
  surface.lineTo(width + 20, height + 20)
  surface.fill()
}

/** Reeds and cattails at the hunter's feet, as dark as the words' ground: what falls, falls behind them. */
export function drawReeds(surface: Surface, width: number, height: number) {
  const colour = '#0f2b33'
  surface.lineCap = 'round'
  // About one reed for each 5 pixels: 78 across a width of 390.
  const count = Math.round(width / 5)
  for (let n = 0; n < count; n++) {
    // Each reed stays within its own slot, so they look scattered but leave no wide gap.
    const x = ((n + scattered(n)) / count) * width
    // Higher towards both sides.
    const edge = Math.abs((2 * x) / width - 1)
    // `edge` is 0 in the middle and 1 at both sides. Its cube keeps the middle low, 20 to 50% of
    // the height, and lifts the outermost reeds to as much as 95%.
    const high = height * (0.2 + 0.3 * scattered(n + 9) + 0.45 * edge ** 3)
    const lean = (scattered(n + 33) - 0.5) * 0.5 * high
    surface.strokeStyle = mix(colour, '#2f6b55', 0.5 * scattered(n + 5))
    surface.lineWidth = 1.4 + 1.6 * scattered(n + 17)
    surface.beginPath()
    surface.moveTo(x, height + 4)
    surface.quadraticCurveTo(x, height - 0.6 * high, x + lean, height - high)
    surface.stroke()
    // Only each sixth reed bears a cattail, and none do in the middle 35% of the width.
    if (n % 6 || edge < 0.35) continue
    surface.save()
    // Set just below the tip and turned a little with the lean, so the head sits on its stem.
    surface.translate(x + 0.9 * lean, height - 0.94 * high)
    surface.rotate(0.3 * (lean / high))
    surface.fillStyle = '#5b3418'
    surface.beginPath()
    surface.roundRect(-3.2, -9, 6.4, 21, 3.2)
    surface.fill()
    surface.fillStyle = '#8a5a2c'
    surface.beginPath()
    surface.roundRect(-1.9, -7, 1.8, 15, 1)
    surface.fill()
    surface.restore()
  }
}

/** The whole place without its sun and clouds, which move. */
export function drawScenery(surface: Surface, width: number, height: number, hour: Hour) {
  const { sky, hills, trees, water, grass, light } = HOURS[hour]
  surface.fillStyle = gradient(surface, [0, 0, 0, height], [0, sky[0]], [0.55, sky[1]], [1, sky[2]])
  surface.fillRect(-20, -20, width + 40, height + 40)
  // Painted before the hills, so at dusk they cover the lower part of the glow.
  glow(surface, SUN.x * width, (SUN.y + SUN.sinks * SUNK[hour]) * height, 0.5 * height, light, 0.45)
  drawHills(surface, width, height, hills)
  drawTrees(surface, width, height, trees, light)
  drawLake(surface, width, height, water, light)
  drawGrass(surface, width, height, grass, light)
}
