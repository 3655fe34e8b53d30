/*
 * Draws the small pictures beside the rules and appends each to the page element whose data-of
 * carries its name. Every entry gives its own width and a drawing made of stamps, while the height
 * is 34 for all. An entry without a matching element makes drawRules throw, and the entries after
 * it stay undrawn.
 */
import { picture, type Surface } from '../kit/paint.ts'
import { type Stamps, stamp, stampsFor, stampTurned } from './stamps.ts'
import { FRUIT_TYPES, type Fruit, GOLDEN } from './tables.ts'

function drawCutFruit(surface: Surface, stamps: Stamps, type: Fruit, x: number, y: number, r: number) {
  const { half } = stamps.fruit(type)
  // One stamp serves for both halves: the second is turned by a further π. At r = 15 they lie 6
  // pixels apart in height and 2 across.
  stampTurned(surface, half, x - 1, y - 0.2 * r, r, -0.4)
  stampTurned(surface, half, x + 1, y + 0.2 * r, r, Math.PI - 0.4)
}
function drawStroke(surface: Surface, ...[fromX, fromY, toX, toY]: [number, number, number, number]) {
  surface.lineCap = 'round'
  for (const [wide, colour] of [
    [5, 'rgba(236, 19, 128, 0.55)'],
    [2, '#ffffff'],
  ] as const) {
    surface.lineWidth = wide
    surface.strokeStyle = colour
    surface.beginPath()
    surface.moveTo(fromX, fromY)
    surface.lineTo(toX, toY)
    surface.stroke()
  }
}

/**
 * Taken by position, so the order of FRUIT_TYPES matters here; the gap skips the apple.
 */
const [melon, orange, , lemon, kiwi] = FRUIT_TYPES as [Fruit, Fruit, Fruit, Fruit, Fruit]
const RULES: Record<string, [wide: number, draw: (surface: Surface, stamps: Stamps) => void]> = {
  swipe: [
    62,
    (surface, stamps) => {
      drawCutFruit(surface, stamps, melon, 30, 17, 15)
      drawStroke(surface, 4, 28, 57, 5)
    },
  ],
  combo: [
    76,
    (surface, stamps) => {
      // The centres are (13, 21), (37, 17) and (61, 13), climbing as the stroke does.
      for (const [n, type] of [orange, lemon, kiwi].entries())
        drawCutFruit(surface, stamps, type, 13 + 24 * n, 21 - 4 * n, 10)
      drawStroke(surface, 2, 24, 73, 10)
    },
  ],
  golden: [
    40,
    (surface, stamps) => {
      stamp(surface, stamps.halo('#fde047'), 20, 17, 17)
      stamp(surface, stamps.fruit(GOLDEN).ball, 20, 17, 11)
      stamp(surface, stamps.gloss, 20, 17, 11)
    },
  ],
  bomb: [
    32,
    (surface, stamps) => {
      stamp(surface, stamps.halo('#ec1380'), 16, 18, 16)
      stamp(surface, stamps.bomb, 16, 19, 12)
      // The fuse ends 1.25 radii above the middle: 19 - 1.25 × 12 = 4.
      stamp(surface, stamps.drop('#fde047'), 16, 4, 2)
    },
  ],
}

/** The fruit that the rules speak of. */
export function drawRules() {
  const stamps = stampsFor(4, 0.5)
  for (const [rule, [wide, draw]] of Object.entries(RULES))
    document.querySelector(`[data-of="${rule}"]`)!.append(picture(wide, 34, surface => draw(surface, stamps)))
}
