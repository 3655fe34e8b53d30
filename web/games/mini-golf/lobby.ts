/*
 * Shows a self-playing ball under the game's title. The layout is worked out first and kept in a
 * shared variable; the still parts are painted from it once per placing, and what moves is painted
 * on each played frame. The ball lives in course units, and two routes lead from there to the
 * screen: a function for single points and a canvas transform for whatever lies flat. Both must
 * describe the same slanted view, or ball and trail drift apart. Placing has to come before
 * playing, since the later callbacks read the stored layout.
 */
import { fixedSteps } from '../kit/frame-loop.ts'
import { lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import { glow, gradient, picture, type Surface } from '../kit/paint.ts'
import { HOLE_R } from './ball.ts'
import { H, HOLES, type Place, W } from './course.ts'
import { MAGENTA } from './course-picture.ts'
import { drawAim } from './draw.ts'
import { drawnBack, makeLobbyBall, stepLobbyBall } from './lobby-ball.ts'
import { drawMoon } from './moon.ts'
import { sparks } from './sparks.ts'
import { drawBall } from './sprites.ts'
import { drawTitle, titleBall, titleRatio } from './title.ts'
import { BALL_R } from './walls.ts'

/** The first hole lies on its side and is seen from a seat. */
const SLANT = 0.5
/** Of its ends and the lane between them, in course units. */
const [TEE_R, LANE_R, CUP_R] = [58, 44, 92]
const FIRST = HOLES[0]!
/** In so little room there is only the name. */
const LEAST_HEIGHT = 210

interface Lane extends Place {
  unit: number
}

/**
 * Takes the lane's height off the room first and fits the title into what is left. With unit 1 the
 * lane claims 2 * 92 * 0.5 + 30 = 122 pixels; without a lane it claims nothing and the title gets
 * all the room.
 */
function layout({ width, height, free }: Stage) {
  const isDesk = free.width < width
  const hasLane = free.height >= LEAST_HEIGHT
  const foot = isDesk ? height : free.y + free.height
  const unit = Math.min((free.width - 34) / (H + 20), 1.35)
  const laneHigh = hasLane ? 2 * CUP_R * SLANT * unit + 30 : 0
  const room = (isDesk ? 0.86 * height : foot) - free.y - laneHigh
  // The narrowest of three limits wins: a share of the free width, a fixed cap, and the width at
  // which the title's height still leaves 14 pixels of the room.
  const wide = Math.min(0.82 * free.width, isDesk ? 620 : 345, (room - 14) / titleRatio)
  const title = {
    x: free.x + (free.width - wide) / 2,
    y: free.y + Math.max(4, (room - wide * titleRatio) / (isDesk ? 2.4 : 2)),
    width: wide,
  }
  const lane: Lane = {
    x: free.x + (free.width - H * unit) / 2,
    y: (isDesk ? 0.86 * height : foot) - laneHigh / 2 - 4,
    unit,
  }
  // The horizon is measured from the lane's middle, so moon and lane move together when the layout
  // changes.
  return { title, lane, hasLane, horizon: lane.y - (isDesk ? 0.16 * height : 0.6 * laneHigh) }
}

/** The tee on the left, the cup on the right. */
const seen = ({ x, y, unit }: Lane, at: Place): Place => ({
  x: x + (H - at.y) * unit,
  y: y + (at.x - W / 2) * SLANT * unit,
})

function drawLane(surface: Surface, lane: Lane) {
  const { unit } = lane
  const [tee, cup] = [seen(lane, FIRST.start), seen(lane, FIRST.hole)]
  // Tee, cup and the strip between them go into one path that is filled once. Filled one by one,
  // half-transparent styles would show darker where they overlap. Growth counts 0.7 in height,
  // which keeps the borders in line with the slant.
  const shape = (grow: number, down: number, style: string | CanvasGradient) => {
    surface.fillStyle = style
    surface.beginPath()
    for (const [{ x, y }, r] of [
      [tee, TEE_R],
      [cup, CUP_R],
    ] as const) {
      // An ellipse is joined by a line to the point before it, so the pen is moved first;
      // otherwise the cup's outline would hang on the tee's. The end angle 7 is more than a full
      // turn and closes the ellipse.
      surface.moveTo(x, y + down)
      surface.ellipse(x, y + down, (r + grow) * unit, (r * SLANT + 0.7 * grow) * unit, 0, 0, 7)
    }
    const high = (LANE_R * SLANT + 0.7 * grow) * unit
    surface.rect(tee.x, tee.y + down - high, cup.x - tee.x, 2 * high)
    surface.fill()
  }
  surface.save()
  surface.globalCompositeOperation = 'lighter'
  glow(surface, (tee.x + cup.x) / 2, tee.y + 20 * unit, 380 * unit, MAGENTA, 0.5, 0.32)
  surface.restore()
  shape(16, 34 * unit, 'rgba(8, 3, 24, 0.45)')
  // The side of the lane is ten copies, deepest first, so that each higher one covers the one
  // below. Those at 20 to 12 are dark, those at 10 to 2 lighter.
  for (let down = 20; down > 0; down -= 2) shape(12, down * unit, down > 10 ? '#5c0636' : '#8d0a50')
  surface.save()
  surface.shadowColor = MAGENTA
  surface.shadowBlur = 18
  shape(12, 0, '#ff4fa6')
  surface.restore()
  shape(8, 0, '#ffc4e1')
  shape(5, 0, MAGENTA)
  shape(
    0,
    2 * unit,
    gradient(surface, [tee.x, 0, cup.x, 0], [0, '#1c0c2e'], [0.7, '#1a0a28'], [1, '#0f2a2c']),
  )
}

function drawFlag(surface: Surface, { x, y }: Place, unit: number, now: number) {
  const high = 62 * unit
  surface.strokeStyle = '#f5e9f2'
  surface.lineWidth = 2
  surface.beginPath()
  surface.moveTo(x, y)
  surface.lineTo(x, y - high)
  surface.stroke()
  surface.fillStyle = MAGENTA
  surface.beginPath()
  surface.moveTo(x, y - high)
  surface.lineTo(x + 0.46 * high, y - 0.8 * high + 2 * Math.sin(now / 280))
  surface.lineTo(x, y - 0.6 * high)
  surface.fill()
}

/** The game's name above the first hole, on which a ball putts by itself. */
export function playLobby() {
  const lobby = makeLobbyBall()
  const fx = sparks()
  let place: ReturnType<typeof layout>
  let ball: HTMLCanvasElement
  const steps = fixedSteps(() => {
    // When this is true the sim has already been replaced by a new one at the tee, so the burst
    // takes its place from the hole and not from the ball.
    if (stepLobbyBall(lobby)) fx.burst('sink', FIRST.hole.x, FIRST.hole.y)
    if (lobby.sim.moving) fx.pushTrail(lobby.sim.ball.x, lobby.sim.ball.y)
    fx.step()
  })

  /** What lies flat on the green is drawn in its own units. */
  function drawFlat(surface: Surface) {
    const { x, y, unit } = place.lane
    surface.save()
    // The same mapping as in seen, written as a matrix: course y runs leftwards on the screen,
    // course x runs down and is flattened by SLANT. Change one and the other must follow.
    surface.transform(0, SLANT * unit, -unit, 0, x + H * unit, y - (W / 2) * SLANT * unit)
    surface.fillStyle = '#050208'
    surface.strokeStyle = '#34d399'
    surface.lineWidth = 3
    surface.beginPath()
    surface.arc(FIRST.hole.x, FIRST.hole.y, HOLE_R + 2, 0, 7)
    surface.fill()
    surface.stroke()
    fx.drawTrail(surface, BALL_R)
    const { aim, sim } = lobby
    const back = drawnBack(lobby)
    // The aim is there 900 ms before the putt, but the drawing back takes only the last 630, so
    // nothing shows at first. With 315 ms to go, back is 0.5: the finger is 35 units behind the
    // ball and half the power is shown.
    if (aim && back) {
      drawAim(surface, FIRST, sim.ball, { angle: aim.angle, power: aim.power * back }, 0)
      // The finger that pulls it back.
      const far = -70 * back
      // The finger fades in during the first third of the pull and then stays at 0.8.
      surface.globalAlpha = 0.8 * Math.min(1, 3 * back)
      surface.strokeStyle = '#fff'
      surface.fillStyle = 'rgba(255, 255, 255, 0.35)'
      surface.lineWidth = 3
      surface.beginPath()
      surface.arc(sim.ball.x + Math.cos(aim.angle) * far, sim.ball.y + Math.sin(aim.angle) * far, 15, 0, 7)
      surface.fill()
      surface.stroke()
    }
    fx.draw(surface)
    surface.restore()
  }

  lobbyScene({
    place(surface, stage, layer) {
      place = layout(stage)
      const { title, lane, hasLane, horizon } = place
      drawMoon(surface, stage.width, stage.height, {
        horizon,
        size: 0.3 * Math.min(stage.width, 800),
        lit: 0.5,
      })
      drawTitle(surface, title)
      layer.append(titleBall(title))
      if (hasLane) drawLane(surface, lane)
      const r = BALL_R * 1.25 * lane.unit
      // The picture is 4 * r wide with the ball in its middle, which leaves a margin of one radius
      // around it. As r is 1.25 * BALL_R * unit, this equals the size used in play, so it is drawn
      // unscaled.
      ball = picture(4 * r, 4 * r, on => drawBall(on, 2 * r, 2 * r, r))
    },
    playsIn({ width }) {
      const { y, unit } = place.lane
      // With unit 1 the band reaches from 86 pixels above the lane's middle to 66 below it; the
      // larger part above is for the flag, which is 62 high.
      const top = y - (CUP_R * SLANT + 40) * unit
      return { x: 0, y: top, width, height: (2 * CUP_R * SLANT + 60) * unit }
    },
    play(surface, _, ms) {
      // Without a lane the steps are skipped too, so the ball's clock stands still until there is
      // room again.
      if (!place.hasLane) return
      steps(ms)
      drawFlat(surface)
      const { lane } = place
      const [at, cup] = [seen(lane, lobby.sim.ball), seen(lane, FIRST.hole)]
      const size = 5 * BALL_R * lane.unit
      // Taking off 0.6 instead of half the size lifts the ball by 0.4 of its radius, so that it
      // sits on the green and not in it.
      const drawOwn = () => surface.drawImage(ball, at.x - size / 2, at.y - 0.6 * size, size, size)
      // The nearer one stands before the other.
      if (at.y < cup.y) drawOwn()
      drawFlag(surface, cup, lane.unit, lobby.now)
      if (at.y >= cup.y) drawOwn()
    },
  })
}
