/*
 * Draws one or two players as astronauts on golf ball planets, each beside a flag with the
 * strokes. Everything is measured in one unit that is fitted to the surface, and the figures scale
 * with it. The places returned tell the caller where a face belongs in each helmet, in the order
 * of the players. For whole rounds, who is ahead is worked out from the scores first.
 */
import type { DrawScores, ScorePlace } from '#core/globals/games.ts'
import { gradient, type Surface } from '../kit/paint.ts'
import { drawGolfBall } from './golf-ball.ts'
import { FONT } from './sprites.ts'

const TURN = 2 * Math.PI
const LOOKS = [
  { colour: '#ffc933', light: '#f59e0b', flag: '#ec1380' },
  { colour: '#b18cff', light: '#7c3aed', flag: '#6d28d9' },
]

/** Somebody in a white suit; the face is laid into the helmet. `s`: its diameter. */
function drawAstronaut(surface: Surface, x: number, ground: number, s: number) {
  // The shading runs between fixed heights of the figure, so limbs share one light from top to
  // foot wherever they are.
  const white = (top: number, foot: number) =>
    gradient(surface, [0, top, 0, foot], [0, '#ffffff'], [0.6, '#d9d0ff'], [1, '#9c8be6'])
  const limb = (width: number, ...points: [number, number][]) => {
    surface.strokeStyle = white(ground - 1.1 * s, ground)
    surface.lineWidth = width
    surface.beginPath()
    // Points are shares of s from the feet: -0.6 is 0.6 * s above the ground.
    for (const [px, py] of points) surface.lineTo(x + px * s, ground + py * s)
    surface.stroke()
  }
  // Stays set on the surface after the call; the round caps are what give the limbs hands and
  // feet.
  surface.lineCap = surface.lineJoin = 'round'
  // The pack on the back, arms, legs, body.
  surface.fillStyle = '#8471d4'
  surface.beginPath()
  surface.roundRect(x - 0.4 * s, ground - 0.86 * s, 0.8 * s, 0.56 * s, 0.14 * s)
  surface.fill()
  limb(0.2 * s, [-0.13, -0.3], [-0.15, -0.1])
  limb(0.2 * s, [0.13, -0.3], [0.15, -0.1])
  limb(0.17 * s, [-0.22, -0.6], [-0.44, -0.42])
  surface.fillStyle = white(ground - 0.8 * s, ground - 0.2 * s)
  surface.beginPath()
  surface.roundRect(x - 0.28 * s, ground - 0.78 * s, 0.56 * s, 0.54 * s, 0.2 * s)
  surface.fill()
  surface.fillStyle = '#34d399'
  surface.fillRect(x - 0.12 * s, ground - 0.5 * s, 0.1 * s, 0.07 * s)
  surface.fillStyle = '#ec1380'
  surface.fillRect(x + 0.02 * s, ground - 0.5 * s, 0.1 * s, 0.07 * s)
  // The arm that holds the flag.
  limb(0.17 * s, [0.22, -0.6], [0.5, -0.62])
  // The helmet.
  surface.fillStyle = white(ground - 1.9 * s, ground - 0.7 * s)
  surface.beginPath()
  surface.arc(x, ground - 1.27 * s, 0.6 * s, 0, TURN)
  surface.fill()
}

/**
 * The pole stands on the ground at x, and the cloth hangs to its right. Its upper and lower edges
 * bend alike, so the flag waves without getting thinner.
 */
function drawFlag(surface: Surface, x: number, ground: number, s: number, text: string, colour: string) {
  const top = ground - 2.3 * s
  surface.strokeStyle = '#efe9ff'
  surface.lineWidth = 0.055 * s
  surface.lineCap = 'round'
  surface.beginPath()
  surface.moveTo(x, ground)
  surface.lineTo(x, top)
  surface.stroke()
  const [w, h] = [1.02 * s, 0.74 * s]
  surface.fillStyle = colour
  surface.beginPath()
  surface.moveTo(x, top)
  surface.bezierCurveTo(x + 0.35 * w, top - 0.14 * h, x + 0.65 * w, top + 0.16 * h, x + w, top)
  surface.lineTo(x + w, top + h)
  surface.bezierCurveTo(x + 0.65 * w, top + 1.16 * h, x + 0.35 * w, top + 0.86 * h, x, top + h)
  surface.fill()
  surface.fillStyle = '#fff'
  surface.textAlign = 'center'
  surface.textBaseline = 'middle'
  surface.font = `800 ${0.56 * s}px ${FONT}`
  // The last argument squeezes long numbers to 0.9 of the cloth's width.
  surface.fillText(text, x + 0.5 * w, top + 0.54 * h, 0.9 * w)
}

/** Who has played stands on a planet, with the strokes on a flag. The planet of who is ahead is larger and higher up. */
export function drawStanding(
  surface: Surface,
  width: number,
  height: number,
  players: { strokes: number; isFirst: boolean }[],
): ScorePlace[] {
  const isDuel = players.length > 1
  // The tightest limit sets the unit. For two players on 600 by 300 it is the smallest of 80, 115
  // and 130, so 80.
  const unit = Math.min(height / 3.75, width / (isDuel ? 5.2 : 3.4), 130)
  return players.map(({ strokes, isFirst }, n) => {
    const s = unit * (isFirst ? 1 : 0.8)
    const look = LOOKS[n % LOOKS.length]!
    // In a duel the first player stands left and the other right. With unit 80 and width 600 that
    // is 184 and 376. A lone player stands a little left, which makes room for the flag.
    const x = width / 2 + (isDuel ? (n ? 0.95 : -1.45) * unit : -0.2 * unit)
    const r = (isFirst ? 1.25 : 0.95) * unit
    // A smaller value is higher up: with unit 80 and height 300 the leader stands at 200, the
    // other at 228. What is left of the height is shared above and below.
    const ground = (isFirst ? 2.5 : 2.85) * unit + (height - 3.75 * unit) / 2
    // The planet comes first, and its top rises 0.07 * r above the ground line, so that pole and
    // feet, drawn later, seem to stand on its curve.
    drawGolfBall(surface, x + 0.1 * s, ground + 0.93 * r, r, look)
    drawFlag(surface, x + 0.56 * s, ground + 0.04 * s, s, String(strokes), look.flag)
    drawAstronaut(surface, x, ground + 0.03 * s, s)
    // The middle of the helmet, which is 1.2 * s across; a face of 0.96 * s leaves a white ring
    // around it.
    return { x, y: ground - 1.24 * s, size: 0.96 * s }
  })
}

/** The same for whole rounds: the fewest strokes are ahead. */
export const drawPlanets: DrawScores = (surface, width, height, scores) => {
  // On a tie everybody with the fewest strokes counts as first and gets the large planet. Without
  // scores there are no players, and the result is empty.
  const best = Math.min(...scores)
  return drawStanding(
    surface,
    width,
    height,
    scores.map(strokes => ({ strokes, isFirst: strokes === best })),
  )
}
