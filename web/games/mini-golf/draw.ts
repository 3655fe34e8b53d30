/*
 * Draws the round on two canvases: the course, painted once for each hole or size, and above it a
 * surface that is cleared and drawn anew on each call of `draw`. `fit` has to come first with a
 * factor, as it makes the sprites; it then calls `layHole`, which paints the course and takes its
 * place on the page. After that, another hole needs `layHole`, and a course that has moved on the
 * page needs `place`. `draw` only reads the round, but it does move the rival's ghost closer to
 * its target.
 */
import { sizeCanvas } from '../kit/canvas.ts'
import { ease } from '../kit/numbers.ts'
import type { Surface } from '../kit/paint.ts'
import { castGuide, powerColor } from './aim.ts'
import { HOLE_R, MAX_POWER } from './ball.ts'
import { H, type Hole, type Place, W } from './course.ts'
import { drawCourse } from './course-picture.ts'
import { drawFlag, drawPieces } from './pieces.ts'
import { GHOST_TINT, type Ghost } from './rival.ts'
import { holeOf, type Round, SINK_ANIM_MS } from './round.ts'
import type { Sparks } from './sparks.ts'
import { makeGate, makeGhost, makeSprites, type Sprite, type Sprites, stamp } from './sprites.ts'
import { BALL_R } from './walls.ts'

export interface Aim {
  /** Radians, in the direction in which the ball will go. */
  angle: number
  /**
   * `MAX_POWER` at most, where the ring around the ball is full.
   */
  power: number
}

const TURN = 2 * Math.PI

/** The way the ball will take, and how hard it will be hit. */
export function drawAim(surface: Surface, hole: Hole, ball: Place, { angle, power }: Aim, tHoleMs: number) {
  surface.fillStyle = surface.strokeStyle = powerColor(power)
  const path = castGuide(hole, ball, angle, power, tHoleMs)
  // Without the first point, `segment` is the index of the point where each leg begins.
  path.slice(1).forEach((to, segment) => {
    const from = path[segment]!
    // A dot for about every 13 units, so 7 on a leg of 100, and at least one on a very short leg.
    const dots = Math.max(1, Math.floor(Math.hypot(to.x - from.x, to.y - from.y) / 13))
    for (let i = 1; i <= dots; i++) {
      // Fades along the whole way: the first leg goes from 0.85 down to 0.6, the second from there
      // to 0.35.
      surface.globalAlpha = 0.85 - 0.5 * (segment * 0.5 + (i / dots) * 0.5)
      surface.beginPath()
      surface.arc(from.x + ((to.x - from.x) * i) / dots, from.y + ((to.y - from.y) * i) / dots, 3, 0, TURN)
      surface.fill()
    }
  })
  surface.globalAlpha = 1
  surface.lineWidth = 3
  surface.beginPath()
  // Starts at the top and goes clockwise; half of the power gives half a ring.
  surface.arc(ball.x, ball.y, 15, -TURN / 4, -TURN / 4 + (power / MAX_POWER) * TURN)
  surface.stroke()
}

function drawOwnBall(surface: Surface, { sim, sinkAnim, phase, now }: Round, sprites: Sprites, cup: Place) {
  if (!sinkAnim) {
    // Between two holes the cup has it.
    if (phase !== 'banner' || Math.hypot(sim.ball.x - cup.x, sim.ball.y - cup.y) > HOLE_R)
      stamp(surface, sprites.ball, sim.ball.x, sim.ball.y)
    return
  }
  // Held at 1 once the time is up, so the ball stays in the cup, half faded and a fifth of its
  // size, until `sinkAnim` is gone.
  const p = Math.min(1, (now - sinkAnim.t0) / SINK_ANIM_MS)
  surface.globalAlpha = 1 - 0.5 * p
  stamp(surface, sprites.ball, ease(sinkAnim.x, cup.x, p), ease(sinkAnim.y, cup.y, p), 1 - 0.8 * p)
  surface.globalAlpha = 1
}

/** The hole on its two surfaces: below what stands still, drawn once, above it all that moves. */
export function greenView(round: Round, fx: Sparks, course: HTMLCanvasElement, moving: HTMLCanvasElement) {
  const surface = moving.getContext('2d')!
  // A factor of 0 means that there is no size yet. `layHole` and `draw` then stop early, so
  // `sprites` isn't used before `fit` has made it.
  let [factor, scale] = [0, 1]
  let sprites: Sprites
  let gate: Sprite | undefined
  let corner: Place = { x: 0, y: 0 }
  let ghosts = new Map<string, Sprite>()

  function layHole() {
    if (!factor) return
    const hole = holeOf(round)
    const density = factor * scale
    sizeCanvas(course, W * factor, H * factor, scale)
    const ground = course.getContext('2d')!
    ground.scale(factor, factor)
    drawCourse(ground, hole, round.holeIdx, density)
    // Also drops the last hole's gate when this one has none.
    gate = hole.gate && makeGate(hole.gate, density)
    place()
  }
  /** Where the course lies on the page. */
  function place() {
    const { x, y } = course.getBoundingClientRect()
    corner = { x, y }
  }
  // Kept by tint and name, so that a ghost isn't made anew for each frame.
  function ghostOf(tint: string, name: string): Sprite {
    const key = tint + name
    // On a small phone, too, they can be read.
    const made = ghosts.get(key) ?? makeGhost(tint, name, factor * scale, Math.max(10, 11 / factor))
    ghosts.set(key, made)
    return made
  }

  /** Somebody else's ball. Under the own one, its name would only be in the way. */
  function drawGhost({ x, y }: Place, tint: string, name: string) {
    const { ball } = round.sim
    if (Math.hypot(ball.x - x, ball.y - y) > BALL_R) stamp(surface, ghostOf(tint, name), x, y)
  }

  return {
    layHole,
    place,
    // Called with nothing, it makes everything again at the present size.
    fit(nextFactor = factor, nextScale = scale) {
      ;[factor, scale] = [nextFactor, nextScale]
      if (!factor) return
      sprites = makeSprites(factor * scale)
      // The old ghosts were made for the old density.
      ghosts = new Map()
      layHole()
    },
    get factor() {
      return factor
    },
    onPage: ({ x, y }: Place): Place => ({ x: corner.x + x * factor, y: corner.y + y * factor }),
    draw(ms: number, aim: Aim | undefined, rival: { ghost?: Ghost; name: string }) {
      // In page pixels, so before the surface is moved and scaled; done even when there is no size
      // yet.
      surface.clearRect(0, 0, innerWidth, innerHeight)
      if (!factor) return
      const hole = holeOf(round)
      const { now, bot } = round
      const tHoleMs = now - round.holeStartMs
      surface.save()
      surface.translate(corner.x, corner.y)
      surface.scale(factor, factor)
      drawPieces(surface, hole, now, tHoleMs, sprites, gate)
      fx.drawTrail(surface, BALL_R)
      // A bot plays at its own pace, so its ball shows only while both are on the same hole.
      if (bot && !bot.finished && bot.holeIdx === round.holeIdx)
        drawGhost(bot.sim.ball, bot.def.tint, bot.def.name)
      const { ghost } = rival
      if (ghost?.h === round.holeIdx) {
        // A quarter of the way in a sixtieth of a second, on every display.
        const share = 1 - 0.75 ** (ms * 0.06)
        // `ms * 0.06` is the time in sixtieths of a second: one gives a share of 0.25, two give
        // 0.4375, just as two single steps would.
        Object.assign(ghost, { x: ease(ghost.x, ghost.tx, share), y: ease(ghost.y, ghost.ty, share) })
        drawGhost(ghost, GHOST_TINT, rival.name)
      }
      if (aim) drawAim(surface, hole, round.sim.ball, aim, tHoleMs)
      drawOwnBall(surface, round, sprites, hole.hole)
      drawFlag(surface, hole.hole, now)
      fx.draw(surface)
      surface.restore()
    },
  }
}
