/*
 * Paints the ground as the player sees it onto a surface of its own. repaintTerrain clears that
 * surface and builds everything anew, from earth, bands and stones to treasures and grass, and
 * then cuts the craters out. paintCrater can also be called alone for a new hole, without
 * repainting the rest. Blending modes decide where paint may land, so the order of the steps
 * matters.
 */
import { clamp } from '../kit/numbers.ts'
import { fade, gradient, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'
import { type Battle, seenX } from './battle.ts'
import { type Crater, H } from './terrain.ts'
import { drawTreasures } from './treasures.ts'
import { least, type View } from './view.ts'

const [DIRT, DEEP] = ['#4a3320', '#241409']
const [GRASS, BLADE] = ['#3b6b32', '#6cab59']
/** Bands of earth under the grass: how deep each begins, how much of the hills' shape it still has, and its tone. */
const LAYERS = [
  [26, 0.92, '#7a4f2a', 0.5],
  [62, 0.78, '#5e3a22', 0.8],
  [118, 0.6, '#6e4433', 0.55],
  [168, 0.45, '#3d2415', 0.8],
  [230, 0.3, '#2a1710', 0.9],
] as const

/** The place of the field's units on a surface; everything in `draw` is said in them. */
export function inField(surface: Surface, { x, y, scale }: View, draw: () => void) {
  // Saving also confines colours, line widths and blending modes set in `draw`, so they don't leak
  // out to the caller.
  surface.save()
  surface.translate(x, y)
  surface.scale(scale, scale)
  draw()
  surface.restore()
}

/**
 * Takes x as the player sees it; seenX leads back to the terrain's own x. The limits keep the edge
 * inside the field.
 */
export const surfaceAt = (battle: Battle, x: number) =>
  clamp(battle.terrain.surface(seenX(battle, x)), 60, H - 30)

/** The ground as the player sees it, cut open, to the edges of the surface. */
export function repaintTerrain(surface: Surface, battle: Battle, view: View) {
  // Clearing happens before inField, in the surface's own pixels. The edges below are the same
  // rectangle in field units, with 4 units to spare.
  surface.clearRect(0, 0, view.width, view.height)
  const left = -view.x / view.scale - 4
  const right = (view.width - view.x) / view.scale + 4
  const bottom = (view.height - view.y) / view.scale + 4
  // Seeded by the shape of the hills, so that a repaint of the same view puts stones and blades of
  // grass where they were.
  const random = mulberry32(Math.floor(1000 * battle.terrain.surface(0)))
  const top = (x: number) => surfaceAt(battle, x)

  // Fills from `edge` down to the bottom, or, with `to`, only the strip between the two curves,
  // which is why the second one is walked from right to left.
  const fill = (edge: (x: number) => number, style: string | CanvasGradient, to?: (x: number) => number) => {
    surface.fillStyle = style
    surface.beginPath()
    for (let x = left; x <= right + 3; x += 3) surface.lineTo(x, edge(x))
    if (to) for (let x = right + 3; x >= left; x -= 3) surface.lineTo(x, to(x))
    else {
      surface.lineTo(right + 3, bottom)
      surface.lineTo(left, bottom)
    }
    surface.fill()
  }

  inField(surface, view, () => {
    fill(top, gradient(surface, [0, 280, 0, H], [0, '#6b4526'], [0.35, DIRT], [1, DEEP]))
    // From here on paint lands only where there is already earth. Otherwise the dark rectangle
    // further down would cover open sky wherever the ground lies below 470.
    surface.globalCompositeOperation = 'source-atop'
    for (const [deep, shape, tone, strength] of LAYERS) {
      // Deeper bands are flatter. With shape 0.6 and depth 118, a surface at 300 gives about 461
      // and one at 400 about 521, so 100 units of hill become 60.
      const edge = (x: number) => top(x) * shape + 408 * (1 - shape) + deep + 3 * Math.sin(x / 17 + deep)
      fill(edge, fade(tone, strength))
      fill(edge, 'rgba(255, 214, 150, 0.1)', x => edge(x) + least(view, 1.6, 1))
    }
    for (let n = 0; n < (right - left) / 7; n++) {
      // Squaring the random number makes small stones more common than large ones. The order of
      // the random calls is part of the picture.
      const [x, deep, r] = [left + random() * (right - left), 14 + 260 * random(), 2 + 5 * random() ** 2]
      const y = top(x) + deep
      surface.fillStyle = random() < 0.5 ? 'rgba(20, 9, 6, 0.45)' : 'rgba(214, 166, 116, 0.34)'
      surface.beginPath()
      surface.ellipse(x, y, r, 0.7 * r, random(), 0, 7)
      surface.fill()
    }
    drawTreasures(surface, battle)
    // Below the field the earth goes dark: there are the buttons.
    surface.fillStyle = gradient(surface, [0, 470, 0, H + 60], [0, 'rgba(18, 9, 16, 0)'], [1, '#120910'])
    surface.fillRect(left, 470, right - left, bottom - 470)
    // Grass stands out above the earth's edge, so normal painting must be back before it is drawn.
    surface.globalCompositeOperation = 'source-over'

    // Grass, lit by the moon.
    const turf = least(view, 4, 3.5)
    fill(top, GRASS, x => top(x) + turf * (1 + 0.35 * Math.sin(x / 5) * Math.sin(x / 11)))
    surface.lineCap = 'round'
    // A dark, wide pass lies under a light, thin one. Each gathers its blades in a single path, so
    // it needs one stroke.
    for (const [colour, wide, long] of [
      [GRASS, least(view, 2.4, 1.3), 7],
      [BLADE, least(view, 1.4, 0.9), 5],
    ] as const) {
      surface.strokeStyle = colour
      surface.lineWidth = wide
      surface.beginPath()
      for (let x = left; x < right; x += 2.2 + 3 * random()) {
        const high = least(view, long, 3) * (0.35 + 0.65 * random())
        // The blades begin 1 unit inside the ground, so that no gap shows at their foot.
        surface.moveTo(x, top(x) + 1)
        surface.lineTo(x + 3 * (random() - 0.5), top(x) - high)
      }
      surface.stroke()
    }
    fill(top, BLADE, x => top(x) + least(view, 1, 1))
  })
  // Holes come last because they have to take turf, stones and treasures with them. It stands
  // outside inField, as paintCrater sets the scale itself.
  for (const crater of battle.terrain.craters) paintCrater(surface, battle, view, crater)
}

/** Takes a hole out of the picture; what is left around it is scorched. */
export function paintCrater(surface: Surface, battle: Battle, view: View, { x, y, r }: Crater) {
  inField(surface, view, () => {
    // Sets the blending mode and the path but paints nothing: the caller fills or strokes it.
    const ring = (operation: GlobalCompositeOperation, radius: number) => {
      surface.globalCompositeOperation = operation
      surface.beginPath()
      surface.arc(seenX(battle, x), y, radius, 0, 7)
    }
    // Erases to transparency, so whatever lies behind this surface shows through the hole.
    ring('destination-out', r)
    surface.fill()
    // The scorched rim marks only the earth that is left. Its stroke reaches from r - 0.5 to r +
    // 4.5, and neither this hole nor a neighbouring one gets any of it.
    ring('source-atop', r + 2)
    surface.strokeStyle = 'rgba(0, 0, 0, 0.35)'
    surface.lineWidth = 5
    surface.stroke()
    ring('source-atop', r + 0.5)
    surface.strokeStyle = 'rgba(255, 150, 70, 0.22)'
    surface.lineWidth = 1.5
    surface.stroke()
  })
}
