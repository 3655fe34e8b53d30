/*
 * Paints palms and glowing pylons once and stamps them beside the road at any size. Both are drawn
 * in units of their own size with the origin at their foot, and stamp puts that foot at the place
 * it is given. Palms exist in a few fixed leans, of which drawPalm takes the nearest.
 */
import { glow, picture, type Surface } from '../../kit/paint.ts'

/** A palm is 5 of its own sizes high, a pylon 6; both have this much room. */
const ROOM = 9
const UNIT = 24
const LEANS = 5

const make = (draw: (surface: Surface) => void) =>
  picture(
    ROOM * UNIT,
    ROOM * UNIT,
    surface => {
      // The foot stands one unit above the lower edge, which leaves eight units upwards and four
      // and a half to each side.
      surface.translate((ROOM / 2) * UNIT, (ROOM - 1) * UNIT)
      surface.scale(UNIT, UNIT)
      surface.lineCap = 'round'
      draw(surface)
    },
    1,
  )

/** The lights of the road catch its edges. */
const palm = (lean: number) =>
  make(surface => {
    // Width and shift are in units, too. Each line is stroked twice, first bright and moved right
    // and up, then dark in place, so that a thin bright rim is left.
    const line = (colour: string, width: number, shift: number, bend: () => void) => {
      surface.save()
      surface.translate(shift, -shift)
      surface.strokeStyle = colour
      surface.lineWidth = width
      surface.beginPath()
      bend()
      surface.stroke()
      surface.restore()
    }
    const trunk = () => {
      surface.moveTo(0, 0)
      surface.quadraticCurveTo(2 * lean, -3, 3 * lean, -5)
    }
    line('#a3276f', 0.34, 0.07, trunk)
    line('#241430', 0.34, 0, trunk)
    for (let i = 0; i < 6; i++) {
      // Six fronds, 0.5 radians apart, spread evenly about straight up: from -1.25 to 1.25.
      const angle = -Math.PI / 2 + (i - 2.5) * 0.5
      const [x, y] = [Math.cos(angle), Math.sin(angle)]
      const frond = () => {
        surface.moveTo(3 * lean, -5)
        surface.quadraticCurveTo(3 * lean + 1.6 * x, -5.4 + 1.6 * y, 3 * lean + 2.6 * x, -4.2 + 2.6 * y)
      }
      line('#d6337f', 0.22, 0.08, frond)
      line('#1a0d26', 0.24, 0, frond)
    }
  })

const pylon = () =>
  make(surface => {
    surface.fillStyle = '#241430'
    surface.fillRect(-0.16, -6, 0.32, 6)
    glow(surface, 0, -6, 1.9, '#ec1380', 0.6)
    surface.fillStyle = '#ec1380'
    surface.beginPath()
    surface.arc(0, -6, 0.42, 0, 7)
    surface.fill()
    surface.fillStyle = '#ffd0ea'
    surface.beginPath()
    surface.arc(0, -6, 0.2, 0, 7)
    surface.fill()
  })

export function roadside() {
  const palms = Array.from({ length: LEANS }, (_, n) => palm(-0.25 + (0.5 * n) / (LEANS - 1)))
  const post = pylon()
  const stamp = (surface: Surface, image: HTMLCanvasElement, x: number, y: number, size: number) => {
    const side = ROOM * size
    surface.drawImage(image, x - side / 2, y - (ROOM - 1) * size, side, side)
  }
  return {
    // The lean must lie within -0.25 to 0.25, or there is no picture for it: -0.25 gives 0, 0
    // gives 2, 0.25 gives 4.
    drawPalm: (surface: Surface, x: number, y: number, size: number, lean: number) =>
      stamp(surface, palms[Math.round((lean + 0.25) * 2 * (LEANS - 1))]!, x, y, size),
    drawPylon: (surface: Surface, x: number, y: number, size: number) => stamp(surface, post, x, y, size),
  }
}
