/*
 * Draws the lobby's background with lake, title and a table seen from one side, and lets two bots
 * play on it. `layout` divides the free room; `place` keeps that, paints the still parts and makes
 * a stamp for each disc, and `play` moves the game on and sets the stamps over it. `place` has to
 * run before `playsIn` and `play`, which read what it left. The game here is the lobby's own,
 * apart from the page's match.
 */
import { lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import { fade, glow, gradient, picture, type Surface } from '../kit/paint.ts'
import { moveBot } from './bot.ts'
import { CYAN, MAGENTA, TABLE_COLOR } from './colours.ts'
import { beginMatch, checkWin, makeGame, simulatePuck } from './game.ts'
import { mirrored } from './guest.ts'
import { drawLake } from './lake.ts'
import { DT_REF, type Paddle } from './puck.ts'
import { drawMallet, drawPuck, SLANT } from './solids.ts'
import { GOAL_W, HALF_Y, PADDLE_R, type Place, PUCK_R, TABLE_H, TABLE_W } from './table.ts'
import { drawTitle, titlePuck, titleRatio } from './title.ts'

/** In so little room the players couldn't be told apart: then there is no table. */
const LEAST_HEIGHT = 190
/** Of the table's edge, in its units. */
const RAIL = 26

function layout({ width, height, free }: Stage) {
  const isDesk = free.width < width
  const wide = Math.min(free.width - 44, isDesk ? 620 : 345)
  const hasTable = free.height >= LEAST_HEIGHT
  const share = hasTable ? 0.46 : 0.85
  const title = { width: Math.min(wide, (share * free.height) / titleRatio), x: 0, y: 0 }
  title.x = free.x + (free.width - title.width) / 2
  title.y = free.y + (isDesk ? 0.08 * free.height : 4)
  const below = title.y + title.width * titleRatio
  const bottom = isDesk ? 0.9 * height : free.y + free.height
  const room = { width: free.width - (isDesk ? 110 : 28), height: bottom - below - 10 }
  // The table lies on its side, so its length has to fit the width and its slanted width the
  // height; the tighter of the two decides.
  const fits = Math.min(room.width / (TABLE_H + 2 * RAIL), room.height / (SLANT * TABLE_W + 110))
  // With little room the fit can be 0 or negative; the floor keeps the stamps made from it at a
  // real size.
  const unit = Math.max(0.05, fits)
  const table = { x: free.x + free.width / 2, y: below + 10 + room.height / 2, unit }
  return { title, table, hasTable, horizon: below + (isDesk ? 0.02 : 0.1) * height }
}

/** The table lies on its side and is seen from a seat: the own half on the left. */
const seen = ({ x, y, unit }: Place & { unit: number }, at: Place): Place => ({
  x: x + (HALF_Y - at.y) * unit,
  y: y + (at.x - TABLE_W / 2) * SLANT * unit,
})

function drawTable(surface: Surface, x: number, y: number, unit: number) {
  surface.save()
  surface.translate(x, y)
  surface.scale(unit, unit)
  const [half, deep] = [TABLE_H / 2, (SLANT * TABLE_W) / 2]
  const slab = (grow: number, down: number, colour: string | CanvasGradient, corner: number) => {
    surface.fillStyle = colour
    surface.beginPath()
    surface.roundRect(
      -half - grow,
      -deep - grow * 0.7 + down,
      2 * (half + grow),
      2 * (deep + grow * 0.7),
      corner,
    )
    surface.fill()
  }
  // Its light on the ice.
  for (const [side, colour] of [
    [-1, MAGENTA],
    [1, CYAN],
  ] as const)
    glow(surface, side * 0.8 * half, deep + 40, 420, colour, 0.5, 0.45)
  slab(40, 66, 'rgba(4, 8, 22, 0.35)', 70)
  // Eleven slabs, 4 units apart, stand for the thickness: 44 to 24 in the darker colour, 20 to 4
  // in the lighter.
  for (let down = 44; down > 0; down -= 4) slab(RAIL, down, down > 22 ? '#3f6f96' : '#6ea4c8', 40)
  const sides = gradient(
    surface,
    [-half, 0, half, 0],
    [0, '#ffd7ea'],
    [0.35, '#ffffff'],
    [0.65, '#ffffff'],
    [1, '#c4f3fb'],
  )
  slab(RAIL, 0, sides, 40)
  slab(0, 3, TABLE_COLOR, 10)
  surface.save()
  surface.beginPath()
  surface.roundRect(-half, -deep + 3, 2 * half, 2 * deep, 10)
  // Cuts the circles round the two goals to the halves that lie on the table.
  surface.clip()
  // Two stops at 0.5 set the colours hard against each other at the middle line.
  surface.fillStyle = gradient(
    surface,
    [-half, 0, half, 0],
    [0, fade(MAGENTA, 0.34)],
    [0.5, fade(MAGENTA, 0.04)],
    [0.5, fade(CYAN, 0.04)],
    [1, fade(CYAN, 0.32)],
  )
  surface.fillRect(-half, -deep, 2 * half, 2 * deep + 6)
  surface.strokeStyle = 'rgba(255, 255, 255, 0.4)'
  surface.lineWidth = 4
  surface.beginPath()
  surface.moveTo(0, -deep)
  surface.lineTo(0, deep + 6)
  for (const [at, r] of [
    [0, 90],
    [-half, 130],
    [half, 130],
  ] as const) {
    // Without the move a line would join each ellipse to the one before.
    surface.moveTo(at + r, 0)
    surface.ellipse(at, 0, r, r * SLANT, 0, 0, 7)
  }
  surface.stroke()
  surface.restore()
  for (const [side, colour] of [
    [-1, MAGENTA],
    [1, CYAN],
  ] as const) {
    surface.fillStyle = colour
    surface.fillRect(side * half - 7, (-SLANT * GOAL_W) / 2 + 3, 14, SLANT * GOAL_W)
  }
  surface.restore()
}

/** Two bots play under the title. */
export function playLobby() {
  let place: ReturnType<typeof layout>
  let now = 0
  let stamps: { image: HTMLCanvasElement; r: number }[] = []
  const game = makeGame()
  /** The one of the own half sees the table the other way round. */
  const left: Paddle = { x: 300, y: 120, prevX: 300, prevY: 120 }

  function step(ms: number) {
    now += ms
    const f = ms / DT_REF
    // Taken anew each step, since `beginMatch` puts new objects in their place.
    const { puck, hostPaddle, rivalPaddle } = game
    moveBot(rivalPaddle, puck, 0, f)
    // The left bot plays in a turned view, as if it had the far side too, so one `moveBot` serves
    // both.
    moveBot(left, { x: puck.x, y: mirrored(puck.y) }, 0, f)
    // The previous place is turned over with the new one; mixed views would look like a leap
    // across the table.
    Object.assign(hostPaddle, {
      x: left.x,
      y: mirrored(left.y),
      prevX: left.prevX,
      prevY: mirrored(left.prevY),
    })
    simulatePuck(game, f, now)
    // No clock runs here: `passTime` isn't called, so a match ends by goals alone.
    if (checkWin(game)) beginMatch(game, now)
  }
  // A square of 4 radii with the disc's centre at 2 and 2.6 of them; `play` takes off the same
  // offsets to hit the place.
  const stamp = (r: number, draw: (surface: Surface, x: number, y: number, r: number) => void) => ({
    r,
    image: picture(4 * r, 4 * r, surface => draw(surface, 2 * r, 2.6 * r, r)),
  })
  beginMatch(game, 0)

  lobbyScene({
    place(surface, stage, layer) {
      place = layout(stage)
      const { title, table, hasTable, horizon } = place
      drawLake(surface, stage.width, stage.height, {
        horizon,
        size: 0.34 * Math.min(stage.width, 700),
        lit: 0.6,
      })
      if (hasTable) drawTable(surface, table.x, table.y, table.unit)
      drawTitle(surface, title.x, title.y, title.width)
      layer.append(titlePuck(title.x, title.y, title.width))
      stamps = [
        stamp(PUCK_R * 1.25 * table.unit, drawPuck),
        stamp(PADDLE_R * 1.15 * table.unit, (...at) => drawMallet(...at, MAGENTA)),
        stamp(PADDLE_R * 1.15 * table.unit, (...at) => drawMallet(...at, CYAN)),
      ]
    },
    playsIn() {
      const { x, y, unit } = place.table
      // The strip reaches 60 units past each end of the table, 70 above it and 40 below.
      const [half, deep] = [(HALF_Y + 60) * unit, (SLANT * TABLE_W * unit) / 2]
      return { x: x - half, y: y - deep - 70 * unit, width: 2 * half, height: 2 * deep + 110 * unit }
    },
    play(surface, _, ms) {
      if (!place.hasTable) return
      step(ms)
      // `stamps` has to keep this order: puck, own side, rival.
      const things = [game.puck, game.hostPaddle, game.rivalPaddle].map((at, n) => ({
        ...seen(place.table, at),
        ...stamps[n]!,
      }))
      // The nearer one stands before the other.
      for (const { x, y, r, image } of things.sort((a, b) => a.y - b.y))
        surface.drawImage(image, x - 2 * r, y - 2.6 * r, 4 * r, 4 * r)
    },
  })
}
