/*
 * Draws the small pictures beside the lobby's rules with the game's own tank, crate and weapon
 * icons. `drawRules` finds each rule by its `data-of` attribute, which must be on the page
 * already, and hangs a canvas from `drawing` into it. The pictures are appended, so a second call
 * would add them again.
 */
import { picture, type Surface } from '../kit/paint.ts'
import { HOST } from './colours.ts'
import { drawBarrel } from './draw-tank.ts'
import { weaponIcon } from './hud.ts'
import { drawCrate, drawParachute, drawTankBody } from './pictures.ts'
import { WEAPON_ORDER } from './weapons.ts'

const HIGH = 34
const drawing = (width: number, draw: (surface: Surface) => void) => {
  const canvas = picture(width, HIGH, draw)
  canvas.style.cssText = `width: ${width}px; height: ${HIGH}px`
  return canvas
}

function drawOwnTank(surface: Surface, x: number, y: number, size: number) {
  surface.save()
  surface.translate(x, y)
  surface.scale(size, size)
  // The same barrel twice: the wider dark one stays visible as an outline around the coloured one.
  drawBarrel(surface, 0.7, '#160a24', 8)
  drawBarrel(surface, 0.7, HOST, 5)
  drawTankBody(surface, HOST)
  surface.fillStyle = '#fff'
  for (const eye of [-1, 5.6]) {
    surface.beginPath()
    surface.arc(eye, -10.3, 2.7, 0, 7)
    surface.fill()
  }
  surface.restore()
}

/** The lobby's rules are shown by the things of the game. */
export function drawRules() {
  const put = (rule: string, ...parts: (Node | string)[]) =>
    document.querySelector(`[data-of="${rule}"]`)!.append(...parts)
  put(
    'aim',
    drawing(92, surface => {
      drawOwnTank(surface, 17, 24, 0.66)
      surface.fillStyle = '#facc15'
      for (let n = 0; n < 9; n++) {
        const at = (n + 1) / 10
        surface.beginPath()
        // Nine dots from x 39.2 to 80.8. The middle term bends the line upwards and the last one
        // lowers its end: y is 12.34 at first, about 11.06 at the third dot and 23.54 at the last.
        surface.arc(34 + 52 * at, 14 - 34 * at * (1 - at) + 14 * at, 1.7, 0, 7)
        surface.fill()
      }
    }),
  )
  document.querySelector('[data-of="weapons"]')!.innerHTML = WEAPON_ORDER.map(weaponIcon).join('')
  put(
    'drive',
    drawing(84, surface => {
      drawOwnTank(surface, 42, 24, 0.66)
      surface.strokeStyle = '#fff'
      surface.lineWidth = 2.4
      surface.lineCap = surface.lineJoin = 'round'
      for (const side of [-1, 1]) {
        surface.beginPath()
        // `side` mirrors the arrowhead, so its tip at 34 points away from the tank on both sides.
        surface.moveTo(42 + side * 28, 17)
        surface.lineTo(42 + side * 34, 23)
        surface.lineTo(42 + side * 28, 29)
        surface.stroke()
      }
    }),
  )
  put(
    'crate',
    drawing(32, surface => {
      surface.translate(16, 25)
      surface.scale(0.74, 0.74)
      drawParachute(surface)
      drawCrate(surface, 'health')
    }),
  )
}
