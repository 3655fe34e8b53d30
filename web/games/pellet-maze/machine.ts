/*
 * Paints a sweet machine for each score and tells the caller where the rest belongs. drawMachines
 * derives all sizes from the width and height it is given, then paints stand, globe and lamps from
 * back to front, while pile works out where the pellets lie. The face is not painted here: its
 * place and size are returned, in a duel together with those of the figure.
 */
import type { DrawScores } from '#core/globals/games.ts'
import { clamp } from '../kit/numbers.ts'
import { fade, glow, gradient, mix, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'
import { drawLamp, PELLET, POWER } from './figures.ts'

const TURN = 2 * Math.PI
/** What a pellet is worth: the machine holds one for each. */
const POINTS = 10
/**
 * Colours are drawn evenly from this list, so repeating one makes it more frequent: five of the
 * nine entries are PELLET.
 */
const SWEETS = [PELLET, PELLET, POWER, PELLET, '#ffc933', PELLET, '#7df3ff', PELLET, '#ff9ed4']
const GOLD = '#ffc933'

/** Pellets lie in rows that each fill the gaps of the one below. */
function* pile(radius: number, sweet: number, count: number) {
  let left = count
  // Centres keep one pellet's radius away from the wall. Rows lie sqrt(3) radii apart, so that
  // pellets two radii apart in a row touch those of the next.
  const inner = radius - sweet
  const rise = sweet * Math.sqrt(3)
  for (let row = 0; left > 0; row++) {
    const y = inner - row * rise
    // The rows grow from the bottom up, and whatever no longer fits below the top is left out.
    if (y < -inner) return
    const half = Math.sqrt(inner ** 2 - y ** 2)
    const room = Math.floor(half / sweet) + 1
    // Makes the number odd in even rows and even in odd ones, which shifts each full row by half a
    // pellet against the one below: room for 5 gives 5 in row 0 and 4 in row 1.
    const places = room - ((room + row + 1) % 2)
    const here = Math.min(left, places)
    left -= here
    for (let n = 0; n < here; n++) yield { x: (n - (here - 1) / 2) * 2 * sweet, y }
  }
}

function drawGlobe(surface: Surface, x: number, y: number, radius: number, sweet: number, count: number) {
  // Seeded by the count, so the same score gives the same colours and places at every drawing.
  const random = mulberry32(count + 5)
  glow(surface, x, y, 1.9 * radius, '#ff9ed4', 0.35 + 0.25 * Math.min(1, count / 100))
  surface.fillStyle = 'rgba(40, 14, 66, 0.78)'
  surface.beginPath()
  surface.arc(x, y, radius, 0, TURN)
  surface.fill()
  for (const place of pile(0.94 * radius, sweet, count)) {
    const colour = SWEETS[Math.floor(random() * SWEETS.length)]!
    // Up to 0.15 radii to either side, so that the rows look less strict.
    const [px, py] = [x + place.x + (random() - 0.5) * 0.3 * sweet, y + place.y]
    const shine = surface.createRadialGradient(px - 0.3 * sweet, py - 0.35 * sweet, 0, px, py, 1.05 * sweet)
    shine.addColorStop(0, '#fff')
    shine.addColorStop(0.35, colour)
    shine.addColorStop(1, mix(colour, '#5b1a6e', 0.5))
    surface.fillStyle = shine
    surface.beginPath()
    surface.arc(px, py, 0.97 * sweet, 0, TURN)
    surface.fill()
  }
  // Glass: darker towards its edge, a window's light on its left.
  const glass = surface.createRadialGradient(x, y, 0.7 * radius, x, y, radius)
  glass.addColorStop(0, 'rgba(255, 255, 255, 0)')
  glass.addColorStop(0.8, 'rgba(190, 130, 255, 0.16)')
  glass.addColorStop(1, 'rgba(255, 255, 255, 0.5)')
  surface.fillStyle = glass
  surface.beginPath()
  surface.arc(x, y, radius, 0, TURN)
  surface.fill()
  surface.strokeStyle = 'rgba(255, 255, 255, 0.75)'
  surface.lineCap = 'round'
  surface.lineWidth = 0.06 * radius
  surface.beginPath()
  // Canvas angles run clockwise from the right, so this arc starts just above the left end and
  // climbs towards the top.
  surface.arc(x, y, 0.82 * radius, 1.05 * Math.PI, 1.3 * Math.PI)
  surface.stroke()
}

function drawStand(surface: Surface, x: number, top: number, wide: number, foot: number) {
  const half = wide / 2
  surface.fillStyle = gradient(
    surface,
    [x - half, 0, x + half, 0],
    [0, '#7c0c48'],
    [0.3, '#ff4fa6'],
    [0.55, '#ec1380'],
    [1, '#5c0838'],
  )
  surface.beginPath()
  surface.moveTo(x - 0.72 * half, top)
  surface.lineTo(x + 0.72 * half, top)
  surface.lineTo(x + half, foot)
  surface.lineTo(x - half, foot)
  surface.fill()
  // Two golden bands: the upper covers the stand's narrow top, the lower sticks out a little
  // beyond its foot.
  for (const [y, share] of [
    [top, 0.8],
    [foot - 0.09 * wide, 1.06],
  ] as const) {
    surface.fillStyle = gradient(
      surface,
      [x - half, 0, x + half, 0],
      [0, '#a8660a'],
      [0.3, '#fff0b8'],
      [0.6, GOLD],
      [1, '#8a4d05'],
    )
    surface.beginPath()
    surface.roundRect(x - share * half, y - 0.03 * wide, 2 * share * half, 0.09 * wide, 0.045 * wide)
    surface.fill()
  }
}

/** A plate with lamps around it, for the figure. */
function drawPlate(surface: Surface, x: number, y: number, width: number, height: number) {
  surface.fillStyle = '#2a0a2c'
  surface.beginPath()
  surface.roundRect(x - width / 2, y - height / 2, width, height, 0.3 * height)
  surface.fill()
  surface.strokeStyle = fade(GOLD, 0.9)
  surface.lineWidth = 2
  surface.stroke()
}

/** The score is a sweet machine with a pellet for every ten points; its owner looks over the lid. */
export const drawMachines: DrawScores = (surface, width, height, given) => {
  const scores = given.map(score => clamp(Math.floor(score), 0, 1e6))
  const isDuel = scores.length > 1
  // The highest score sets one pellet size for both machines, so that their piles can be compared.
  // 1000 points are 100 pellets with a radius of about 0.088 globes. From 3120 points on the lower
  // limit of 0.05 holds, and pellets shrink no further.
  const most = Math.max(...scores)
  const face = Math.min(176, 0.32 * height, (isDuel ? 0.36 : 0.6) * width)
  const globe = Math.min(0.62 * face, 0.25 * height, (isDuel ? 0.22 : 0.4) * width)
  // High scores have smaller pellets, so that they fit.
  const sweet = clamp(globe * Math.sqrt(0.78 / Math.max(1, most / POINTS)), 0.05 * globe, 0.1 * globe)
  const figure = 0.36 * globe
  return scores.map((score, n) => {
    // With equal scores both are the best, and both faces get the full size.
    const isBest = score === most
    const x = width / 2 + (isDuel ? (n ? 1 : -1) * Math.min(0.235 * width, 1.45 * globe) : 0)
    const size = isBest ? face : 0.8 * face
    const stand = (isDuel ? 1 : 0.8) * globe
    const foot = height - (isDuel ? 44 : 26)
    // Worked out from the foot upwards. At 0.86 radii above the stand the globe sinks a little
    // into it, so the stand has to be painted first.
    const y = foot - stand - 0.86 * globe
    drawStand(surface, x, foot - stand, 1.7 * globe, foot + 6)
    // Rounded up, so 15 points show two pellets and only a score of 0 leaves the globe empty.
    drawGlobe(surface, x, y, globe, sweet, Math.ceil(score / POINTS))
    for (let lamp = -3; lamp <= 3; lamp++)
      drawLamp(surface, x + 0.2 * lamp * globe, foot - stand + 0.015 * globe, 0.028 * globe, GOLD)
    const label = { x, y: foot - 0.5 * stand, size: figure, colour: '#ffe9b0' }
    if (isDuel) drawPlate(surface, x, label.y, 1.25 * globe, 1.5 * figure)
    const place = { x, y: y - globe - 0.4 * size, size }
    return isDuel ? { ...place, figure: label } : place
  })
}
