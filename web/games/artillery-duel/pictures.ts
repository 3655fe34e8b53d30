/*
 * Draws the tanks, crates, parachute, lights and words of the game. The `draw...` functions paint
 * shapes straight onto a surface around its origin or a given place. What recurs is painted once
 * into a small canvas by `around` or `stampWords` and then only copied, which is far cheaper in
 * each frame. These canvases are made when first asked for and kept, by name, by colour or by
 * text.
 */
import { fade, glow, gradient, mix, picture, type Surface } from '../kit/paint.ts'
import { HEALTH, HOST, RIVAL, SHIELD } from './colours.ts'
import type { DropKind } from './drops.ts'

/** Pixels of a picture for each unit of the field: on a phone, a field is small. */
const FINE = Math.min(innerWidth, innerHeight) < 600 ? 2 : 3
const INK = '#160a24'
const TURN = 2 * Math.PI

const box = (surface: Surface, x: number, y: number, wide: number, high: number, r: number | number[]) => {
  surface.beginPath()
  surface.roundRect(x, y, wide, high, r)
  surface.fill()
}
const disc = (surface: Surface, x: number, y: number, r: number) => {
  surface.beginPath()
  surface.arc(x, y, r, 0, TURN)
  surface.fill()
}

/** A tank that looks to the right, without its barrel; its middle is the surface's. */
export function drawTankBody(surface: Surface, colour: string) {
  // Both shades come from the one colour given, so a tank in any colour keeps its relief.
  const [light, dark] = [mix(colour, '#ffffff', 0.42), mix(colour, INK, 0.45)]
  // Tracks with their wheels.
  surface.fillStyle = INK
  box(surface, -24, 0, 48, 11.5, 5.8)
  surface.fillStyle = '#4a3a63'
  // Five wheels, at -17, -8.5, 0, 8.5 and 17; the lighter hubs use the same places.
  for (let x = -17; x <= 17; x += 8.5) disc(surface, x, 5.8, 3)
  surface.fillStyle = '#cbb8e0'
  for (let x = -17; x <= 17; x += 8.5) disc(surface, x, 5.8, 1)
  // The hull.
  surface.fillStyle = INK
  // The dark shape is a little larger than the coloured one painted over it, and what sticks out
  // forms the outline. The turret does the same with radii of 11.4 and 10.
  box(surface, -22.5, -9, 45, 13, [8, 10, 4, 4])
  surface.fillStyle = gradient(surface, [0, -8, 0, 4], [0, light], [0.35, colour], [1, dark])
  box(surface, -21, -7.6, 42, 10.4, [7, 9, 3, 3])
  surface.fillStyle = fade('#ffffff', 0.35)
  box(surface, -16, -6.4, 20, 1.8, 1)
  surface.fillStyle = fade('#fff3c4', 0.95)
  disc(surface, 17, -2.6, 1.8)
  // The turret: a helmet with a dark visor, from which somebody looks out.
  surface.fillStyle = INK
  disc(surface, 0, -10.5, 11.4)
  surface.fillStyle = gradient(surface, [0, -21, 0, -2], [0, light], [0.5, colour], [1, dark])
  disc(surface, 0, -10.5, 10)
  surface.fillStyle = '#0f0820'
  // Reaches further to the right than to the left, which shows where the tank looks.
  box(surface, -5, -14.4, 14.6, 8.2, 4.1)
}

export function drawCrate(surface: Surface, kind: DropKind) {
  const [fill, edge] = kind === 'health' ? ['#16a34a', HEALTH] : ['#0891b2', SHIELD]
  glow(surface, 0, 0, 20, edge, 0.55)
  surface.fillStyle = edge
  box(surface, -9, -9, 18, 18, 4)
  surface.fillStyle = gradient(surface, [0, -8, 0, 8], [0, mix(fill, '#ffffff', 0.2)], [1, fill])
  box(surface, -7.6, -7.6, 15.2, 15.2, 3)
  surface.fillStyle = '#fff'
  if (kind === 'health') {
    box(surface, -1.6, -5, 3.2, 10, 0.8)
    box(surface, -5, -1.6, 10, 3.2, 0.8)
  } else {
    surface.beginPath()
    surface.moveTo(0, -5.4)
    surface.quadraticCurveTo(2.6, -3.6, 4.8, -3.6)
    surface.quadraticCurveTo(5, 3, 0, 5.6)
    surface.quadraticCurveTo(-5, 3, -4.8, -3.6)
    surface.quadraticCurveTo(-2.6, -3.6, 0, -5.4)
    surface.fill()
  }
}

/** Its middle is the crate's, 18 below the canopy. */
export function drawParachute(surface: Surface) {
  surface.strokeStyle = 'rgba(255, 255, 255, 0.6)'
  surface.lineWidth = 1
  surface.beginPath()
  // Four cords run from the seams and ends of the canopy to the top of the crate.
  for (const x of [-16.2, -5.4, 5.4, 16.2]) {
    surface.moveTo(x, -18)
    surface.lineTo(0, -2)
  }
  surface.stroke()
  for (const [n, colour] of ['#ff8cc3', '#fff', '#ff8cc3'].entries()) {
    surface.fillStyle = fade(colour === '#fff' ? '#ffffff' : colour, 0.92)
    surface.beginPath()
    // Three panels, each 10.8 wide, that meet at the top at (0, -34.2). The first goes from -16.2
    // to -5.4, and the last curve of each arches its lower edge upwards.
    surface.moveTo(-16.2 + 10.8 * n, -18)
    surface.quadraticCurveTo(-5.4 + 5.4 * n, -34.2 - 3, 0, -34.2)
    surface.quadraticCurveTo(5.4 * (n - 1) + 5.4, -34.2 - 3, -5.4 + 10.8 * n, -18)
    surface.quadraticCurveTo(-10.8 + 10.8 * n, -21, -16.2 + 10.8 * n, -18)
    surface.fill()
  }
}

/**
 * `size` is in units of the field and `fine` only adds pixels. The origin lies in the middle, so
 * whatever is drawn further out than half of `size` is cut off: a ring of radius 31.68 with its
 * stroke needs more than 64.
 */
const around = (size: number, draw: (surface: Surface) => void, fine = FINE) => ({
  size,
  image: picture(
    size,
    size,
    surface => {
      surface.translate(size / 2, size / 2)
      draw(surface)
    },
    fine,
  ),
})
export type Picture = ReturnType<typeof around>

/** Draws a picture with its middle at a place, `grow` times as large. */
export function stamp(surface: Surface, { image, size }: Picture, x: number, y: number, grow = 1) {
  const wide = size * grow
  surface.drawImage(image, x - wide / 2, y - wide / 2, wide, wide)
}

/**
 * One pixel for each unit is enough, as a soft glow has no edges to keep sharp.
 */
const light = (colour: string) => around(64, surface => glow(surface, 0, 0, 32, colour, 1), 1)

const make = () => ({
  host: around(64, surface => drawTankBody(surface, HOST)),
  rival: around(64, surface => drawTankBody(surface, RIVAL)),
  hostLight: light(HOST),
  rivalLight: light(RIVAL),
  shield: around(84, surface => {
    surface.strokeStyle = fade(SHIELD, 0.8)
    // From wide and faint to thin and bright: together the three strokes look like a glowing ring.
    for (const [wide, opacity] of [
      [9, 0.18],
      [5, 0.4],
      [2, 1],
    ] as const) {
      surface.globalAlpha = opacity
      surface.lineWidth = wide
      surface.beginPath()
      surface.arc(0, 0, 31.68, 0, TURN)
      surface.stroke()
    }
  }),
  health: around(44, surface => drawCrate(surface, 'health')),
  shieldCrate: around(44, surface => drawCrate(surface, 'shield')),
  parachute: around(80, drawParachute),
  outerFlash: light('#ffd278'),
  innerFlash: light('#fff5d2'),
  smoke: around(32, surface => glow(surface, 0, 0, 16, '#78788a', 0.8), 1),
})
let made: ReturnType<typeof make> | undefined
/** Drawn when first needed. */
export const pictures = () => {
  made ??= make()
  return made
}

const FONT = '"Plus Jakarta Sans Variable", system-ui, sans-serif'

/** Words with a dark edge around their middle. `size` is that of the letters. */
export function drawWords(
  surface: Surface,
  text: string,
  x: number,
  y: number,
  size: number,
  colour = '#fff',
) {
  surface.font = `800 ${size}px ${FONT}`
  surface.textAlign = 'center'
  surface.lineJoin = 'round'
  // Half of the stroke lies inside the letters and is covered by the fill, which therefore comes
  // second. At size 32, 4 of the 8 pixels remain as the edge.
  surface.lineWidth = size / 4
  surface.strokeStyle = 'rgba(22, 10, 36, 0.85)'
  surface.fillStyle = colour
  surface.strokeText(text, x, y)
  surface.fillText(text, x, y)
}
const words = new Map<string, HTMLCanvasElement>()
// Words painted before the font had loaded show a substitute, so they are thrown away and painted
// anew.
void document.fonts.ready.then(() => words.clear())

/** The same for words that come again: writing them anew in every frame would be slow. */
export function stampWords(
  surface: Surface,
  text: string,
  x: number,
  y: number,
  size: number,
  colour = '#fff',
) {
  // The size is no part of the key: each picture holds letters of size 32 and is scaled when
  // copied.
  const key = text + colour
  // A rough width, with 22 for each letter and 24 to spare: three letters get 90. Wider text would
  // be cut off at the sides.
  const wide = text.length * 22 + 24
  const image = words.get(key) ?? picture(wide, 48, on => drawWords(on, text, wide / 2, 36, 32, colour), 1.5)
  words.set(key, image)
  const factor = size / 32
  // Row 36 of the picture is the line the letters stand on, and it lands on `y`. At size 16 the
  // factor is 0.5, so three letters cover 45 by 24, from 18 above `y`.
  surface.drawImage(image, x - (wide / 2) * factor, y - 36 * factor, wide * factor, 48 * factor)
}

const lights = new Map<string, Picture>()
export function lightOf(colour: string): Picture {
  // Painted once for each colour and then kept, so the colours should come from a small, fixed
  // set.
  if (!lights.has(colour)) lights.set(colour, light(colour))
  return lights.get(colour)!
}
