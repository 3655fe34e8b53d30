/*
 * Builds the two underwater places from one recipe, which differs in the height of the waterline
 * and the colours of the sky. `still` paints from back to front: sky, sun or moon-pale glow,
 * water, rays, weeds, soil, and then the layers that tint the whole. `moving` draws just the wavy
 * lines at the surface.
 */
import { fade, glow, gradient, type Surface } from '../../kit/paint.ts'
import { mulberry32 } from '../../kit/random.ts'
import { ground, groundOf, lightUp, type Place, type Scenery, sky, wash } from './place.ts'

/** Light that falls through the surface. */
function rays(surface: Surface, { width, height }: Place, top: number) {
  surface.save()
  // Overlapping rays add up to brighter water; the save and restore around them keep this mode
  // from what is drawn next.
  surface.globalCompositeOperation = 'lighter'
  surface.fillStyle = gradient(
    surface,
    [0, top, 0, 0.9 * height],
    [0, 'rgba(150, 226, 255, 0.1)'],
    [1, 'rgba(150, 226, 255, 0)'],
  )
  for (const [x, wide] of [
    [0.12, 34],
    [0.36, 60],
    [0.6, 28],
    [0.84, 52],
  ] as const) {
    surface.beginPath()
    surface.moveTo(x * width, top)
    surface.lineTo(x * width + wide, top)
    // The foot is wider than the top and shifted left: a ray 34 wide at the top is 3.6 * 34 =
    // 122.4 wide below.
    surface.lineTo(x * width + 2.6 * wide - 60, 0.9 * height)
    surface.lineTo(x * width - wide - 60, 0.9 * height)
    surface.fill()
  }
  surface.restore()
}

function weeds(surface: Surface, place: Place) {
  // A fixed seed, so that each redraw grows the same weeds.
  const chance = mulberry32(12)
  const y = groundOf(place)
  surface.lineCap = 'round'
  for (let x = 6; x < place.width; x += 12 + 34 * chance()) {
    const high = 16 + 34 * chance()
    surface.strokeStyle = ['#1f6b57', '#17574c', '#2c7d53'][Math.floor(3 * chance())]!
    surface.lineWidth = 3 + 3 * chance()
    surface.beginPath()
    // Rooted 3 pixels below the ground line; the soil is painted later and hides the foot.
    surface.moveTo(x, y + 3)
    surface.bezierCurveTo(x - 9, y - high / 3, x + 9, y - (2 * high) / 3, x, y - high)
    surface.stroke()
  }
}

const water = (wl: number, top: string, low: string): Scenery => ({
  still(surface, place) {
    const { width, height } = place
    // Two stops 0.001 apart make a sharp waterline in place of a blend.
    sky(surface, place, [0, top], [wl, low], [wl + 0.001, '#1f6fae'], [1, '#08264f'])
    if (wl > 0.5) glow(surface, 0.76 * width, 0.16 * height, 0.3 * height, '#fff4c9', 0.85)
    else glow(surface, 0.24 * width, 0.14 * height, 0.2 * height, '#cfe6ff', 0.55)
    surface.fillStyle = fade('#2a7fd0', 0.24)
    surface.fillRect(0, wl * height, width, height)
    rays(surface, place, wl * height)
    weeds(surface, place)
    ground(surface, place, '#1c4a3a', '#0b2a26')
    wash(surface, place)
    lightUp(surface, place, '#39c6ff')
  },
  moving(surface, { width, height }, clock) {
    surface.lineWidth = 2
    for (let n = 0; n < 3; n++) {
      surface.strokeStyle = `rgba(226, 246, 255, ${0.75 - 0.2 * n})`
      surface.beginPath()
      for (let x = 0; x < width + 8; x += 8)
        surface.lineTo(x, wl * height + 8 * n + 5 * Math.sin(0.05 * x + clock + n))
      surface.stroke()
    }
  },
})

export const fish = water(0.52, '#a5dcf5', '#e0f4fb')
export const ocean = water(0.45, '#0b1a44', '#21477e')
