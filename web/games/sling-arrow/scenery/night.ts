/*
 * Paints two night backgrounds, one in space with stars, a ringed planet and drifting dust, the
 * other a glowing grid. The still parts go from the sky to the ground and finish with wash and
 * lightUp. Only the dust moves, and its places follow from the clock alone, so nothing has to be
 * stored between frames.
 */
import { glow, gradient, type Surface } from '../../kit/paint.ts'
import { mulberry32 } from '../../kit/random.ts'
import { drawStars } from './meadow.ts'
import { ground, lightUp, type Place, type Scenery, sky, wash } from './place.ts'

const random = mulberry32(31)
/** Coloured dust that drifts past; its pixels wrap around the field. */
const SDOTS = Array.from({ length: 12 }, () => ({
  x: 1600 * random(),
  y: 900 * random(),
  r: 0.8 + 2.2 * random(),
  drift: 0.3 + 0.6 * random(),
  colour: `hsl(${Math.floor(360 * random())} 100% 70%)`,
}))
/**
 * A plain remainder keeps the sign of a negative value, and the dust runs to the left past zero.
 * Adding the size once more brings it back: -10 in a width of 390 becomes 380.
 */
const around = (value: number, size: number) => ((value % size) + size) % size

function planet(surface: Surface, { width, height }: Place) {
  // The radius follows the longer side, so turning the screen keeps the planet's size.
  const [x, y, r] = [0.8 * width, 0.17 * height, 0.055 * Math.max(width, height)]
  glow(surface, x, y, 4.2 * r, '#a855f7', 0.85)
  surface.fillStyle = gradient(
    surface,
    [x - r, y - r, x + r, y + r],
    [0, '#e0b3ff'],
    [0.5, '#8b46d6'],
    [1, '#2c1158'],
  )
  surface.beginPath()
  surface.arc(x, y, r, 0, 2 * Math.PI)
  surface.fill()
  surface.strokeStyle = 'rgba(236, 206, 255, 0.65)'
  surface.lineWidth = 3
  surface.beginPath()
  // Draws only the near part of the tilted ring, across the disc. The far part is left out, as the
  // planet would hide some of it.
  surface.ellipse(x, y, 1.75 * r, 0.42 * r, -0.35, 0.16 * Math.PI, 1.08 * Math.PI)
  surface.stroke()
}

export const ufo: Scenery = {
  still(surface, place) {
    sky(surface, place, [0, '#05040d'], [1, '#05040d'])
    drawStars(surface, place)
    planet(surface, place)
    ground(surface, place, '#141d3f', '#080c20')
    wash(surface, place)
    lightUp(surface, place, '#7c5cff')
  },
  moving(surface, { width, height }, clock) {
    for (const { x, y, r, drift, colour } of SDOTS) {
      surface.fillStyle = colour
      surface.beginPath()
      // Dust is folded into the upper 0.86 of the field, so a dot stored at a y of up to 900 also
      // shows on a low screen.
      surface.arc(around(x - 100 * clock * drift, width), around(y, 0.86 * height), r, 0, 2 * Math.PI)
      surface.fill()
    }
  },
}

export const players: Scenery = {
  still(surface, place) {
    const { width, height } = place
    sky(surface, place, [0, '#0a1030'], [0.7, '#101a48'], [1, '#0a1030'])
    glow(surface, width / 2, 0.88 * height, 0.6 * height, '#22d3ee', 0.35, 0.5)
    surface.strokeStyle = 'rgba(34, 211, 238, 0.16)'
    surface.lineWidth = 1
    surface.beginPath()
    // Half a pixel of offset puts the thin line on one column of pixels instead of blurring it
    // over two.
    for (let x = 0.5; x < width; x += 60) {
      surface.moveTo(x, 0)
      surface.lineTo(x, height)
    }
    for (let y = 0.5; y < height; y += 60) {
      surface.moveTo(0, y)
      surface.lineTo(width, y)
    }
    surface.stroke()
    ground(surface, place, '#111a40', '#070b20')
    wash(surface, place)
    lightUp(surface, place, '#22d3ee')
  },
}
