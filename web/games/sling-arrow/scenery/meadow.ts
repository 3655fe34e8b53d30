/*
 * Paints two daylight landscapes, one of which also has an evening look, and lends its star field
 * to other scenes. Stars and clouds are rolled once when the module loads, with places as shares
 * of the field, so they suit any size and stay the same between repaints. The still parts layer
 * sky, glow, hills and ground from far to near, and the moving parts add whatever drifts with the
 * clock.
 */
import { glow, mix, picture, type Surface } from '../../kit/paint.ts'
import { mulberry32 } from '../../kit/random.ts'
import { crest, ground, groundOf, lightUp, type Place, type Scenery, sky, wash, washed } from './place.ts'

/**
 * One seeded generator serves the stars, then the clouds, then the grass. Another call among the
 * earlier ones would rearrange everything after it.
 */
const random = mulberry32(7)
const STARS = Array.from({ length: 160 }, () => ({
  x: random(),
  y: random(),
  r: 0.5 + 1.2 * random(),
  light: 0.35 + 0.6 * random(),
}))
export function drawStars(surface: Surface, { width, height }: Place, lowest = 1) {
  for (const { x, y, r, light } of STARS) {
    // The limit is a share of the height: 0.45 leaves the lower part of an evening sky without
    // stars.
    if (y > lowest) continue
    surface.fillStyle = `rgba(255, 255, 255, ${light})`
    surface.beginPath()
    surface.arc(x * width, y * height, r, 0, 2 * Math.PI)
    surface.fill()
  }
}

const CLOUDS = Array.from({ length: 6 }, (_, n) => ({
  x: (n + 0.8 * random()) / 6,
  y: 0.04 + 0.2 * random(),
  R: 30 + 42 * random(),
  /** Pixels in a sixtieth of a second. */
  drift: 0.1 + 0.2 * random(),
}))
let cloud: HTMLCanvasElement | undefined
/** One cloud of three circles, for all. */
const cloudPicture = () => {
  // Drawn at the first request and kept, so later clouds only cost a scaled copy.
  cloud ??= picture(288, 150, surface => {
    surface.fillStyle = '#fff'
    surface.beginPath()
    for (const [x, y, r] of [
      [144, 74, 72],
      [66, 98, 48],
      [224, 94, 52],
    ] as const) {
      // Starts each circle at its own rightmost point, so no line from the circle before gets into
      // the filled shape.
      surface.moveTo(x + r, y)
      surface.arc(x, y, r, 0, 2 * Math.PI)
    }
    surface.fill()
  })
  return cloud
}
function drawCloud(surface: Surface, x: number, y: number, R: number) {
  // R is the radius that the middle circle gets, 72 in the picture, and x and y are where its
  // centre lands. An R of 36 thus halves the picture to 144 by 75 px.
  const size = R / 72
  surface.drawImage(cloudPicture(), x - 144 * size, y - 74 * size, 288 * size, 150 * size)
}

function tufts(surface: Surface, place: Place, colour: string) {
  const y = groundOf(place)
  surface.strokeStyle = colour
  surface.lineWidth = 2
  surface.lineCap = 'round'
  surface.beginPath()
  for (let x = 5; x < place.width; x += 14)
    for (const [lean, high] of [
      [-4, 7],
      [0, 10 + 3 * random()],
      [4, 7],
    ] as const) {
      surface.moveTo(x, y + 1)
      surface.quadraticCurveTo(x, y - high / 2, x + lean, y - high)
    }
  surface.stroke()
}

/** Round trees on a hill, small enough to be far away. */
function trees(surface: Surface, place: Place, base: number, colour: string, seed: number) {
  // Its own seed keeps each row of trees the same at every repaint, and two rows with different
  // seeds don't look alike.
  const chance = mulberry32(seed)
  surface.fillStyle = colour
  surface.beginPath()
  // The gaps are between 22 and 102 px.
  for (let x = 20 * chance(); x < place.width; x += 22 + 80 * chance()) {
    const [r, y] = [5 + 7 * chance(), base + 5 * chance()]
    surface.rect(x - 1.5, y - 1.4 * r, 3, 2 * r)
    for (const [side, up, size] of [
      [0, 2.3, 1],
      [-0.75, 1.5, 0.8],
      [0.75, 1.5, 0.8],
    ] as const) {
      surface.moveTo(x + (side + size) * r, y - up * r)
      surface.arc(x + side * r, y - up * r, size * r, 0, 2 * Math.PI)
    }
  }
  surface.fill()
}

/** A meadow under a wide sky, by day or in the last light. */
export const birds: Scenery = {
  still(surface, place) {
    const { width, height, dark } = place
    if (dark) {
      sky(
        surface,
        place,
        [0, '#150a26'],
        [0.34, '#4a1d5c'],
        [0.6, '#c4503f'],
        [0.78, '#ff9a3d'],
        [0.88, '#ffd166'],
      )
      drawStars(surface, place, 0.45)
      glow(surface, 0.72 * width, 0.84 * height, 0.5 * height, '#ffe09a', 0.8)
    } else {
      sky(surface, place, [0, '#8fd0f5'], [0.45, '#c9e7f7'], [0.78, '#ffe3e0'], [0.88, '#ffd3d8'])
      glow(surface, 0.78 * width, 0.3 * height, 0.34 * height, '#fff6cf', 0.9)
    }
    const [far, middle, near] = dark ? ['#9c4049', '#6b2a4b', '#3d1a3c'] : ['#b9d8b4', '#8cc48a', '#5ba467']
    // Base and height are shares of the field's height. The wave length is tied to the width, so
    // wide screens show the same number of hills as one of 390 px, while narrower ones show fewer
    // instead of squeezing them.
    const hill = (base: number, high: number, long: number, phase: number, colour: string) =>
      crest(
        surface,
        place,
        { base: base * height, high: high * height, long: long / Math.max(width, 390), phase },
        colour!,
      )
    // Each hill is followed by its trees and then by the next nearer hill, which may cover their
    // feet. The trees are mixed from the colours of two neighbouring hills to sit between them in
    // depth.
    hill(0.795, 0.014, 9, 0.4, far!)
    trees(surface, place, 0.8 * height, mix(far!, middle!, 0.5), 4)
    hill(0.822, 0.012, 7, 2.2, middle!)
    trees(surface, place, 0.835 * height, mix(middle!, near!, 0.55), 9)
    hill(0.858, 0.008, 11, 4, near!)
    ground(surface, place, dark ? '#4d2a1c' : '#9a6a42', dark ? '#24120f' : '#6d4527')
    tufts(surface, place, dark ? '#5d7a35' : '#3f9447')
    lightUp(surface, place, dark ? '#ff9d3a' : '#ffd54a')
  },
  moving(surface, { width, height, dark }, clock) {
    surface.save()
    surface.globalAlpha = dark ? 0.07 : 0.65
    for (const { x, y, R, drift } of CLOUDS) {
      // The cloud's picture reaches 2 R to either side of its centre. The lap is therefore 4 R
      // longer than the field, and the jump from the right end to the left happens out of sight:
      // with a width of 390 and R = 30, x runs from -60 to 450.
      const round = width + 4 * R
      // A sixtieth of a second is 0.01 on this clock.
      drawCloud(surface, ((x * width + 100 * clock * drift + 2 * R) % round) - 2 * R, y * height, R)
    }
    surface.restore()
  },
}

export const rabbit: Scenery = {
  still(surface, place) {
    const { width, height } = place
    sky(surface, place, [0, '#a8dcf7'], [0.6, '#d5f0e2'], [1, '#c8efb4'])
    glow(surface, 0.2 * width, 0.12 * height, 0.4 * height, '#fffbe0', 0.8)
    surface.save()
    surface.globalAlpha = 0.75
    // The same clouds stand still here, at half their height above the edge, as part of the still
    // picture.
    for (const { x, y, R } of CLOUDS) drawCloud(surface, x * width, (y * height) / 2, R)
    surface.restore()
    crest(surface, place, { base: 0.74 * height, high: 16, long: 0.008, phase: 1 }, '#a9dc93')
    wash(surface, place)
    lightUp(surface, place, '#ffe066')
  },
  moving(surface, place, clock) {
    const { height } = place
    const hill = { high: 22, long: 0.011, phase: 0.2 * clock }
    crest(surface, place, { ...hill, base: 0.79 * height }, washed('#7fc96a', place))
    crest(surface, place, { ...hill, base: 0.79 * height + 7 }, washed('#62b552', place))
  },
}
