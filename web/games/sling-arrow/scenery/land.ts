/*
 * Paints four backgrounds on land, each with a still part and all but one with a moving part
 * driven by a clock. The still parts work from back to front: sky, distant shapes, ground where
 * there is one, then wash and lightUp over the result, so the order of the calls decides what
 * covers what. Moving shapes don't call wash; they put their colours through washed instead.
 */
import { glow, gradient, type Surface } from '../../kit/paint.ts'
import { mulberry32 } from '../../kit/random.ts'
import { crest, ground, groundOf, lightUp, type Place, type Scenery, sky, wash, washed } from './place.ts'

function sun(surface: Surface, x: number, y: number, r: number) {
  // The glow reaches five times as far as the disc and has to lie beneath it.
  glow(surface, x, y, 5 * r, '#ffe9a8', 0.9)
  surface.fillStyle = '#fff3c8'
  surface.beginPath()
  surface.arc(x, y, r, 0, 2 * Math.PI)
  surface.fill()
}

export const balls: Scenery = {
  still(surface, place) {
    const { width, height } = place
    sky(surface, place, [0, '#2f8a44'], [1, '#3fa653'])
    surface.fillStyle = 'rgba(255, 255, 255, 0.05)'
    // Each stripe is half as high as the distance to the next, so light and dark bands are equal:
    // on a height of 1000, stripes of 65 px begin at 0, 130, 260 and so on.
    for (let y = 0; y < height; y += 0.13 * height) surface.fillRect(0, y, width, 0.065 * height)
    surface.strokeStyle = 'rgba(255, 255, 255, 0.3)'
    surface.lineWidth = 2
    // All the markings form one path with one stroke. Stroked one by one, the translucent white
    // would get brighter wherever two lines cross.
    surface.beginPath()
    for (let n = 0; n < 5; n++) {
      const y = (0.25 + 0.13 * n) * height
      surface.moveTo(0, y)
      surface.lineTo(width, y)
    }
    surface.moveTo(width / 2, 0)
    surface.lineTo(width / 2, height)
    // Moves to the point where the circle begins; without it a line would run there from the foot
    // of the centre line.
    surface.moveTo(width / 2 + 0.13 * height, 0.55 * height)
    surface.arc(width / 2, 0.55 * height, 0.13 * height, 0, 2 * Math.PI)
    surface.stroke()
    surface.fillStyle = gradient(
      surface,
      [0, 0, 0, 0.22 * height],
      [0, 'rgba(4, 24, 12, 0.72)'],
      [1, 'rgba(4, 24, 12, 0.3)'],
    )
    surface.fillRect(0, 0, width, 0.22 * height)
    ground(surface, place, '#2b7a3c', '#2b7a3c')
    wash(surface, place)
    lightUp(surface, place, '#b8ff6a')
  },
}

export const desert: Scenery = {
  still(surface, place) {
    const { width, height } = place
    sky(surface, place, [0, '#b8451c'], [0.45, '#ec8b33'], [0.8, '#ffcf62'], [1, '#ffcf62'])
    sun(surface, 0.78 * width, 0.2 * height, 26)
    wash(surface, place)
    lightUp(surface, place, '#ffb13a')
  },
  moving(surface, place, clock) {
    const { height } = place
    // The phases run in opposite directions, so the two rows of dunes shift against each other.
    const far = { high: 20, long: 0.009, phase: 0.3 * clock }
    const near = { high: 16, long: 0.013, phase: 2 - 0.2 * clock }
    crest(surface, place, { ...far, base: 0.72 * height }, washed('#e8a04a', place))
    crest(surface, place, { ...near, base: 0.81 * height }, washed('#f0b565', place))
    // Repeats the near dune 5 px lower in a darker colour, which leaves a light rim along the
    // crest. Both calls need the same shape and phase, or the rim would vary in thickness.
    crest(surface, place, { ...near, base: 0.81 * height + 5 }, washed('#c97c33', place))
  },
}

export const kangaroo: Scenery = {
  still(surface, place) {
    const { width, height } = place
    sky(surface, place, [0, '#e0672a'], [0.5, '#d98a3c'], [0.85, '#9a5326'], [1, '#7a3d1c'])
    sun(surface, 0.2 * width, 0.17 * height, 24)
    // A lonely rock on the plain.
    surface.fillStyle = '#a4482a'
    surface.beginPath()
    // The rock is half as wide as the field but at least 150 px: a width of 390 gives 195 px
    // around x = 265. Its foot at 0.79 of the height is lower than the base of the moving ridge at
    // 0.77.
    const [x, y, wide] = [0.68 * width, 0.79 * height, 0.5 * Math.max(width, 300)]
    surface.moveTo(x - wide / 2, y)
    surface.bezierCurveTo(
      x - 0.42 * wide,
      y - 0.26 * wide,
      x - 0.3 * wide,
      y - 0.24 * wide,
      x - 0.1 * wide,
      y - 0.25 * wide,
    )
    surface.bezierCurveTo(x + 0.2 * wide, y - 0.27 * wide, x + 0.36 * wide, y - 0.22 * wide, x + wide / 2, y)
    // Filling closes the open outline with a straight line along the foot.
    surface.fill()
    wash(surface, place)
    lightUp(surface, place, '#ff8a3a')
  },
  moving(surface, place, clock) {
    const ridge = { high: 14, long: 0.012, phase: 0.15 * clock }
    crest(surface, place, { ...ridge, base: 0.77 * place.height }, washed('#b4552c', place))
    crest(surface, place, { ...ridge, base: 0.77 * place.height + 6 }, washed('#8a3a1e', place))
  },
}

/** Big leaves in the upper corners. */
function leaves(surface: Surface, { width }: Place) {
  // A fixed seed gives the same leaves at every repaint. Each leaf draws its numbers in a set
  // order, so one more call in between would change all that follow.
  const chance = mulberry32(5)
  for (let n = 0; n < 16; n++) {
    const side = n % 2
    surface.save()
    surface.translate(side ? width + 10 : -10, 20 + 17 * n * chance())
    // Leaves on the left turn between about -0.56 and 1.04 radians, which mostly points them down
    // into the field. Those on the right start from π with the sign reversed, as a mirror image.
    surface.rotate((side ? Math.PI : 0) + (chance() - 0.35) * (side ? -1.6 : 1.6))
    surface.fillStyle = ['#123d22', '#175029', '#0f3520'][n % 3]!
    const long = 70 + 70 * chance()
    surface.beginPath()
    surface.moveTo(0, 0)
    // A quadratic curve gets only halfway to its control point, so the leaf is 0.36 of its length
    // wide in the middle.
    surface.quadraticCurveTo(long / 2, -0.36 * long, long, 0)
    surface.quadraticCurveTo(long / 2, 0.36 * long, 0, 0)
    surface.fill()
    surface.restore()
  }
}

export const snake: Scenery = {
  still(surface, place) {
    const { width, height } = place
    sky(surface, place, [0, '#08240f'], [0.6, '#12401f'], [1, '#0a2c16'])
    glow(surface, width / 2, 0.3 * height, 0.5 * height, '#8fe06a', 0.34)
    leaves(surface, place)
    ground(surface, place, '#143a1c', '#081c0e')
    wash(surface, place)
    lightUp(surface, place, '#9dff5c')
  },
  moving(surface, place, clock) {
    const foot = groundOf(place)
    surface.lineCap = 'round'
    for (let n = 0; n < 8; n++) {
      // Eight plants stand in the middle of equal columns. The remainder runs through 0, 3, 2, 1,
      // so their heights are 0.22, 0.37, 0.32 and 0.27 of the field and then repeat.
      const [x, top] = [((n + 0.5) / 8) * place.width, foot - (0.22 + 0.05 * ((n * 3) % 4)) * place.height]
      surface.strokeStyle = washed(n % 2 ? '#16481f' : '#1a5326', place)
      surface.lineWidth = 6
      surface.beginPath()
      // The first lineTo of an empty path only sets the starting point. The whole plant sways by
      // up to 30 px, its foot included, and adding n puts neighbours out of step.
      for (let y = foot; y > top; y -= 7) surface.lineTo(x + 30 * Math.sin(0.1 * y + clock + n), y)
      surface.stroke()
    }
  },
}
