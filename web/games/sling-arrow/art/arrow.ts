/*
 * Paints an arrow once for each kept size on a canvas of its own, then only turns and stamps that
 * picture. drawRock strokes the trail first, in the coordinates of the surface, and only then
 * moves to the arrow's place. arrowOf and drawRock share the frame of 9.2 by 4 sizes with the
 * middle at 4.5 and 2: change one without the other and the arrow sits beside its place.
 */
import type { Point } from '../../kit/effects.ts'
import { picture, type Surface } from '../../kit/paint.ts'
import { ball, disc, fill, line, slope } from './pen.ts'

// In hundredths of the size: the tip lies 442 before the middle, the nock 408 behind it.
const feather = slope(-378, 0, -98, 0, [0, '#fffaf2'], [0.4, '#f3dfc2'], [1, '#9c6233'])
const wood = slope(0, -24, 0, 24, [0, '#7a4a20'], [0.33, '#f2cf94'], [0.6, '#c98d4c'], [1, '#6b3f1a'])
const steel = slope(0, -38, 0, 38, [0, '#59616e'], [0.35, '#f4f8fc'], [0.6, '#a9b4c2'], [1, '#4a515e'])
const glint = ball(400, -6, 26, [0, 'rgba(255, 255, 255, 0.95)'], [1, 'rgba(255, 255, 255, 0)'])
const VANE = 'M-378 22L-398 96C-398 150-362 184-304 184C-262 132-204 66-98 22Z'
const SHAFT = 'M-408-24L332-18V18L-408 24Z'

function paint(surface: Surface) {
  surface.lineJoin = 'round'
  // One path makes both vanes: a scale of −1 mirrors it across the shaft.
  for (const side of [1, -1]) {
    surface.save()
    surface.scale(1, side)
    fill(surface, VANE, feather, '#6b4526', 8)
    line(
      surface,
      'M-352 40L-368 132M-316 38L-332 156M-276 36L-289 122M-236 34L-245 84M-196 32L-202 56',
      'rgba(124, 84, 48, 0.4)',
      6,
    )
    surface.restore()
  }
  // The shaft covers the upper part of this, so a shadow 16 to 18 wide stays below it.
  fill(surface, 'M-408 4H332V34L-408 42Z', 'rgba(40, 20, 6, 0.28)')
  fill(surface, SHAFT, wood)
  line(surface, 'M-380-8H300M-360 2H310M-390 8H290M-370 13H300M-350-14H280', 'rgba(96, 56, 20, 0.16)', 2.5)
  line(surface, 'M-400-5H326', 'rgba(255, 244, 214, 0.6)', 4)
  line(surface, 'M296-19V19M318-19V19', '#c81e3c', 12)
  line(surface, 'M307-19V19', '#2f5fc8', 10)
  disc(surface, -408, 0, 26, '#2c2028')
  line(surface, 'M-428 0H-392', '#0c080c', 9)
  fill(surface, 'M328-26H344V26H328Z', '#3c434e')
  fill(surface, 'M332-38L442 0L332 38Z', steel, '#2f3540', 5)
  line(surface, 'M336-22L424-2M336 20L420 3', 'rgba(255, 255, 255, 0.7)', 4)
  disc(surface, 400, -6, 26, glint)
}

/** Sizes in which it is kept: that of every shot first. Others are one of these, made smaller. */
const SIZES = [13, 26, 52]
const made = new Map<number, HTMLCanvasElement>()
function arrowOf(r: number): HTMLCanvasElement {
  // A radius of 20 takes the picture of 26 and shrinks it; one above 52 gets the largest,
  // stretched.
  const size = SIZES.find(each => each >= r) ?? SIZES.at(-1)!
  const known = made.get(size)
  if (known) return known
  const arrow = picture(9.2 * size, 4 * size, surface => {
    surface.translate(4.5 * size, 2 * size)
    surface.scale(size / 100, size / 100)
    paint(surface)
  })
  made.set(size, arrow)
  return arrow
}

/** An arrow with its tip at the angle, and the light behind one that flies. */
export function drawRock(surface: Surface, x: number, y: number, r: number, angle: number, trail?: Point[]) {
  // A single place makes no line.
  if (trail && trail.length > 1) {
    surface.save()
    surface.lineCap = 'round'
    for (let n = 1; n < trail.length; n++) {
      // The oldest piece is the faintest and thinnest. With 14 places and r 13, the newest has a
      // share of 13/14: opacity 0.37, width about 3.5. Each needs its own stroke, as a path has
      // one style.
      const share = n / trail.length
      surface.strokeStyle = `rgba(255, 230, 160, ${0.4 * share})`
      surface.lineWidth = 1.2 * 0.24 * r * share
      surface.beginPath()
      surface.moveTo(trail[n - 1]!.x, trail[n - 1]!.y)
      surface.lineTo(trail[n]!.x, trail[n]!.y)
      surface.stroke()
    }
    surface.restore()
  }
  surface.save()
  surface.translate(x, y)
  surface.rotate(angle)
  surface.drawImage(arrowOf(r), -4.5 * r, -2 * r, 9.2 * r, 4 * r)
  surface.restore()
}
