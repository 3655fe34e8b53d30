/*
 * Draws players, ghosts, lamps and power pellets as paths around a middle and a radius, so they
 * fit any size. A ghost's body and eyes are separate calls, and the eyes have to come second or
 * the body would cover them. Fill, stroke and line settings stay changed on the surface
 * afterwards, so callers set their own before they draw on.
 */
import { fade, glow, gradient, type Surface } from '../kit/paint.ts'
import type { Direction } from './move.ts'

/** Inside, rim and light of a player: alone and as host, then as guest. */
export const PLAYER_SKINS = [
  { inside: '#ffe680', rim: '#ffc933' },
  { inside: '#ff8ec6', rim: '#ec1380' },
] as const
export type Skin = (typeof PLAYER_SKINS)[number]

/** Top and foot of a ghost. */
export type GhostColours = readonly [top: string, foot: string]
export const FRIGHTENED: GhostColours = ['#4e5dd6', '#27308a']
export const FLASHING: GhostColours = ['#ffffff', '#c9cdfb']

const TURN = 2 * Math.PI

/** A disc that bites to the right; `open` is half of its mouth in radians. */
export function drawDisc(surface: Surface, x: number, y: number, radius: number, skin: Skin, open: number) {
  const shine = surface.createRadialGradient(x - 0.3 * radius, y - 0.35 * radius, 0.1 * radius, x, y, radius)
  shine.addColorStop(0, skin.inside)
  shine.addColorStop(1, skin.rim)
  surface.fillStyle = shine
  surface.beginPath()
  // The corner of the mouth slides back by up to 0.12 of the radius as it opens. With `open` at 0
  // it is the middle, and the arc is a full circle.
  surface.moveTo(x - 0.12 * radius * Math.min(1, open), y)
  // An `open` of 0.5 leaves out 1 radian, about 57 degrees, half above and half below the middle
  // line.
  surface.arc(x, y, radius, open, TURN - open)
  surface.closePath()
  surface.fill()
}

/** A ghost without its eyes; `ripple` moves the hem, in radians. */
export function drawGhostBody(
  surface: Surface,
  x: number,
  y: number,
  radius: number,
  [top, foot]: GhostColours,
  ripple = 0,
) {
  const crown = y - 0.12 * radius
  const hem = y + 0.86 * radius
  surface.fillStyle = gradient(surface, [0, crown - radius, 0, hem], [0, top], [1, foot])
  surface.beginPath()
  surface.moveTo(x - radius, hem)
  surface.arc(x, crown, radius, Math.PI, TURN)
  surface.lineTo(x + radius, hem)
  // Four waves of two quarters each make up the width of two radii, so the hem, drawn from right
  // to left, ends where the path began.
  const wide = radius / 4
  for (let n = 0; n < 4; n++) {
    const from = x + radius - 2 * n * wide
    // The 1.9 puts neighbouring waves out of step. A `ripple` larger by a full turn gives the same
    // hem, so a series of pictures can loop.
    const low = hem + (0.12 + 0.1 * Math.sin(ripple + 1.9 * n)) * radius
    surface.quadraticCurveTo(from - 0.5 * wide, low + 0.14 * radius, from - wide, low - 0.04 * radius)
    surface.quadraticCurveTo(from - 1.6 * wide, hem - 0.22 * radius, from - 2 * wide, hem)
  }
  surface.closePath()
  surface.fill()
  surface.strokeStyle = 'rgba(255, 255, 255, 0.5)'
  surface.lineWidth = 0.13 * radius
  surface.lineCap = 'round'
  surface.beginPath()
  surface.arc(x, crown, 0.76 * radius, 1.08 * Math.PI, 1.34 * Math.PI)
  surface.stroke()
}

/** They look where the ghost goes. */
export function drawEyes(
  surface: Surface,
  x: number,
  y: number,
  radius: number,
  look: Direction,
  pupil = '#1a0b2e',
) {
  for (const side of [-1, 1]) {
    // White and pupil both move with the look, the pupil further: looking right, the right pupil
    // sits at 0.34 + 0.18 + 0.12 = 0.64 of the radius.
    const [ex, ey] = [x + (0.34 * side + 0.18 * look.dc) * radius, y + (-0.25 + 0.18 * look.dr) * radius]
    surface.fillStyle = '#fff'
    surface.beginPath()
    surface.ellipse(ex, ey, 0.25 * radius, 0.3 * radius, 0, 0, TURN)
    surface.fill()
    surface.fillStyle = pupil
    surface.beginPath()
    surface.arc(ex + 0.12 * look.dc * radius, ey + 0.14 * look.dr * radius, 0.14 * radius, 0, TURN)
    surface.fill()
  }
}

export const PELLET = '#ffd9ec'
export const POWER = '#ff6ab8'

/** A small lamp; many of them make the fair. */
export function drawLamp(surface: Surface, x: number, y: number, radius: number, colour: string, lit = 1) {
  if (lit) glow(surface, x, y, 3.4 * radius, colour, 0.55 * lit)
  // Any `lit` above 0 gives the same disc; only the glow gets weaker with it.
  surface.fillStyle = lit ? '#fffaf4' : fade(colour, 0.35)
  surface.beginPath()
  surface.arc(x, y, radius, 0, TURN)
  surface.fill()
  if (!lit) return
  surface.fillStyle = fade(colour, 0.55)
  // The path is still the disc, so this tints the near-white fill with the lamp's colour.
  surface.fill()
}

export function drawPower(surface: Surface, x: number, y: number, radius: number) {
  glow(surface, x, y, 3.4 * radius, POWER, 0.8)
  const shine = surface.createRadialGradient(x - 0.3 * radius, y - 0.35 * radius, 0, x, y, radius)
  shine.addColorStop(0, '#fff')
  // The white fades out by 0.6, which leaves a rim of plain colour.
  shine.addColorStop(0.6, POWER)
  shine.addColorStop(1, POWER)
  surface.fillStyle = shine
  surface.beginPath()
  surface.arc(x, y, radius, 0, TURN)
  surface.fill()
}
