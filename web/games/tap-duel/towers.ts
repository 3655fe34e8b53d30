import type { DrawScores } from '#core/globals/games.ts'
import { fade, glow, gradient, mix, type Surface } from '../kit/paint.ts'

export const BLUE = '#60a5fa'
export const MAGENTA = '#f0479b'

/** Lower and upper edge of a ring. */
const SHADES = Object.fromEntries(
  [BLUE, MAGENTA].map(colour => [
    colour,
    [mix(colour, '#0e0b2a', 0.5), mix(colour, '#ffffff', 0.25)] as const,
  ]),
)

export interface Tower {
  x: number
  /** Where it stands. */
  base: number
  /** Height of a ring; all else follows from it. */
  ring: number
  rings: number
  colour: string
}

export const headRadius = (ring: number) => 1.55 * ring
/** Middle of the ball on top: that is where lightning strikes. */
export const headY = ({ base, ring, rings }: Pick<Tower, 'base' | 'ring' | 'rings'>) =>
  base - ring * (0.9 + rings + 1.35)

/** A coil: a ring of copper for each round that was won, and a ball on top. Only plain fills: it stands in frames. */
export function drawTower(surface: Surface, { x, base, ring, rings, colour }: Tower) {
  const wide = 1.9 * ring
  const [dark, light] = SHADES[colour]!
  const box = (y: number, half: number, high: number, fill: string) => {
    surface.fillStyle = fill
    surface.beginPath()
    surface.roundRect(x - half, y, 2 * half, high, high / 2)
    surface.fill()
  }
  surface.fillStyle = '#241d52'
  surface.fillRect(x - 0.5 * ring, headY({ base, ring, rings }), ring, base - headY({ base, ring, rings }))
  box(base - 0.9 * ring, 1.2 * wide, 0.9 * ring, '#3a2f78')
  for (let n = 0; n < rings; n++) {
    const y = base - ring * (1.9 + n)
    box(y + 0.08 * ring, wide, 0.84 * ring, dark)
    box(y + 0.14 * ring, 0.94 * wide, 0.36 * ring, light)
  }
}

export function drawHead(surface: Surface, x: number, y: number, radius: number, colour: string) {
  surface.fillStyle = gradient(
    surface,
    [x - radius, y - radius, x + radius, y + radius],
    [0, '#ffffff'],
    [0.35, colour],
    [1, mix(colour, '#0e0b2a', 0.6)],
  )
  surface.beginPath()
  surface.arc(x, y, radius, 0, 2 * Math.PI)
  surface.fill()
}

/** A jagged way between two points, new at every call. */
export function drawBolt(surface: Surface, x0: number, y0: number, x1: number, y1: number, colour: string) {
  const steps = 9
  const far = Math.hypot(x1 - x0, y1 - y0)
  surface.beginPath()
  surface.moveTo(x0, y0)
  for (let n = 1; n < steps; n++) {
    const sway = 0.16 * far * (Math.random() - 0.5)
    surface.lineTo(x0 + ((x1 - x0) * n) / steps + 0.3 * sway, y0 + ((y1 - y0) * n) / steps + sway)
  }
  surface.lineTo(x1, y1)
  surface.lineJoin = 'round'
  for (const [wide, tone] of [
    [10, fade(colour, 0.35)],
    [5, fade(colour, 0.8)],
    [2, '#ffffff'],
  ] as const) {
    surface.lineWidth = wide
    surface.strokeStyle = tone
    surface.stroke()
  }
}

/** A score is a coil with as many rings; lightning leaves the higher one. */
export const drawTowers: DrawScores = (surface, width, height, given) => {
  const scores = given.map(score => Math.min(14, Math.max(0, Math.floor(score))))
  const most = Math.max(...scores, 2)
  // The words below begin softly.
  const base = height - 34
  // The face takes the ball's place: it needs more room.
  const face = Math.min(0.36 * height, 0.3 * width, 190)
  const ring = Math.min((base - face - 12) / (most + 1.2), (scores.length > 1 ? 0.05 : 0.07) * width, 44)
  const places = scores.map((score, n) => {
    const x = width * (scores.length > 1 ? 0.27 + 0.46 * n : 0.5)
    const colour = n ? MAGENTA : BLUE
    const top = base - ring * (0.9 + score)
    surface.save()
    surface.globalCompositeOperation = 'lighter'
    glow(surface, x, top - face / 2, 1.1 * face, colour, score === most ? 0.7 : 0.25)
    surface.restore()
    drawTower(surface, { x, base, ring, rings: score, colour })
    return { x, y: top - face / 2, size: face, colour }
  })
  const [own, theirs] = places
  if (own && theirs && scores[0] !== scores[1]) {
    const [from, to] = scores[0]! > scores[1]! ? [own, theirs] : [theirs, own]
    const way = Math.sign(to.x - from.x) * 0.46 * face
    drawBolt(surface, from.x + way, from.y, to.x - way, to.y, from.colour)
  }
  // Each figure stands on the outer side of its coil.
  const aside = 2.5 * ring + 0.16 * face
  return places.map(({ x, y, size }, n) => ({
    x,
    y,
    size,
    figure: { x: x + (scores.length > 1 && !n ? -aside : aside), y: base - 0.2 * face, size: 0.4 * face },
  }))
}
