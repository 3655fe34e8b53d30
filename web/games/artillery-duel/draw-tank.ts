/*
 * Draws one tank with its pennant, barrel, eyes, shield and name, in field units on a surface that
 * inField has already scaled. drawTank works inside nested save and restore pairs: the outer one
 * enlarges around a point below the tank, the inner ones tilt with the ground or flip the picture
 * for the rival. Places and angles from the battle pass through seenX, seenAngle and seenWind
 * first, so a mirrored battle needs few special cases. The wreck, pennant, barrel and eye helpers
 * draw around the tank's middle and rely on the transform that drawTank has set.
 */
import { clamp } from '../kit/numbers.ts'
import type { Surface } from '../kit/paint.ts'
import { type Battle, type Key, seenAngle, seenWind, seenX } from './battle.ts'
import { HOST, nameOf, RIVAL } from './colours.ts'
import type { Point } from './flight.ts'
import type { Fx } from './fx.ts'
import { pictures, stamp, stampWords } from './pictures.ts'
import { CANNON_LEN, TANK_H, TANK_W } from './tank.ts'
import { topOfColumn } from './terrain.ts'
import { least, type View } from './view.ts'

const INK = '#160a24'

/** On a phone the tanks are drawn a little larger than what can be hit: a finger's width away they still have faces. */
export const bulkOf = ({ scale }: View) => clamp(0.62 / scale, 1, 1.6)

/** From a tank's middle up to where words stand. */
export const aboveTank = (view: View) => 52 * bulkOf(view) - 10

/**
 * The origin must be the tank's middle: the red cross finds the opposite corners simply by
 * changing the sign of left and top.
 */
function drawWreck(surface: Surface) {
  const [left, top] = [-TANK_W / 2, -TANK_H / 2]
  surface.fillStyle = '#161616'
  surface.beginPath()
  surface.roundRect(left, top, TANK_W, TANK_H, 3)
  surface.fill()
  surface.strokeStyle = '#ef4444'
  surface.lineWidth = 2
  surface.beginPath()
  surface.moveTo(left, top)
  surface.lineTo(-left, -top)
  surface.moveTo(-left, top)
  surface.lineTo(left, -top)
  surface.stroke()
}

/** It flies with the wind of the game. */
function drawPennant(surface: Surface, colour: string, wind: number, now: number) {
  const [foot, top] = [-15, -33]
  surface.strokeStyle = '#e9dff5'
  surface.lineWidth = 1.2
  surface.beginPath()
  surface.moveTo(foot, -8)
  surface.lineTo(foot, top)
  surface.stroke()
  // Full strength is reached at a wind of 5. At 2.5 it is 0.5, so the pennant sags by 6 of its 12
  // units.
  const strength = Math.min(1, Math.abs(wind) / 5)
  // Zero wind has no sign, so it counts as blowing to the right; otherwise the cloth would shrink
  // to nothing.
  const long = 15 * Math.sign(wind || 1)
  const wave = Math.sin(now / (260 - 22 * Math.abs(wind))) * (1.2 + 1.4 * strength)
  // Without wind it hangs down.
  const fall = 12 * (1 - strength)
  surface.fillStyle = colour
  surface.beginPath()
  surface.moveTo(foot, top)
  // The upper edge runs out to the tip. In still air the tip is 5.25 units from the pole and about
  // 16 below its top; at a wind of 5 it is 15 away and about 4 below.
  surface.quadraticCurveTo(
    foot + long * 0.5,
    top + wave + 0.3 * fall,
    foot + long * (0.35 + 0.65 * strength),
    top + 4 - wave + fall,
  )
  surface.quadraticCurveTo(foot + long * 0.5, top + 5 + wave + 0.6 * fall, foot, top + 8)
  surface.fill()
}

/**
 * The angle is counted upwards from the right, hence the minus for a y axis that points down.
 * `back` slides both ends along the barrel, so its length stays CANNON_LEN while it recoils.
 */
export function drawBarrel(surface: Surface, angle: number, colour: string, wide: number, back = 0) {
  const [right, up] = [Math.cos(angle), -Math.sin(angle)]
  const end = CANNON_LEN - back
  surface.strokeStyle = colour
  surface.lineWidth = wide
  surface.lineCap = 'round'
  surface.beginPath()
  surface.moveTo(-back * right, -8 - back * up)
  surface.lineTo(end * right, -8 + end * up)
  surface.stroke()
}

/**
 * The target's x is already as the player sees it, unlike the x of a tank in the battle.
 */
interface Look {
  battle: Battle
  view: View
  fx: Fx
  now: number
  /** What it looks at. */
  target: Point
}

export function drawTank(surface: Surface, key: Key, { battle, view, fx, now, target }: Look) {
  const { terrain, tanks, wind } = battle
  const { x, y, hp, shield, angle } = tanks[key]
  const at = seenX(battle, x)
  const colour = key === 'host' ? HOST : RIVAL
  const isHost = key === 'host'
  const faces = isHost ? 1 : -1
  const aim = seenAngle(battle, angle)
  const bulk = bulkOf(view)
  const { [key]: body, hostLight, rivalLight, shield: ring } = pictures()
  // Heights 13 units to either side give the tilt. Ground that lies 5 units lower on the right
  // gives atan2(5, 26), about 0.19, which turns the canvas clockwise. A mirrored battle needs the
  // opposite sign.
  const slope = Math.atan2(topOfColumn(terrain, x + 13) - topOfColumn(terrain, x - 13), 26)

  surface.save()
  // The origin lies 10 units under the tank's middle, so enlarging and tilting leave that point
  // where it is and the tank grows upwards, not into the ground.
  surface.translate(at, y + 10)
  surface.scale(bulk, bulk)
  surface.save()
  surface.rotate(clamp(battle.mirrored ? -slope : slope, -0.5, 0.5))
  surface.translate(0, -10)
  // A tank without hp gets no barrel, eyes, shield or name. Both saves made so far have to be
  // undone before leaving.
  if (!hp) {
    drawWreck(surface)
    surface.restore()
    return surface.restore()
  }
  surface.globalCompositeOperation = 'lighter'
  surface.globalAlpha = 0.4
  stamp(surface, isHost ? hostLight : rivalLight, 0, 0, 1.3)
  surface.globalCompositeOperation = 'source-over'
  surface.globalAlpha = 1
  surface.save()
  surface.scale(faces, 1)
  // The flip for the rival would also turn the wind round, so its sign is changed beforehand. A
  // seen wind of 3 is passed as -3 and still blows to the right.
  drawPennant(surface, colour, faces * seenWind(battle, wind), now)
  surface.restore()
  // This ends the tilt but keeps the enlargement: the barrel must show the true aim, whatever the
  // slope under the tank.
  surface.restore()

  surface.translate(0, -10)
  const back = 8 * fx.recoil[key]
  // The same line drawn wider in ink first leaves an outline of 1.5 units around the coloured one.
  drawBarrel(surface, aim, INK, 8, back)
  drawBarrel(surface, aim, colour, 5, back)
  surface.save()
  surface.translate(0, 10)
  surface.rotate(clamp(battle.mirrored ? -slope : slope, -0.5, 0.5))
  // The body gives way by a quarter of the recoil. At full recoil with a level aim to the right,
  // the barrel moves back 8 units and the body 2.
  surface.translate(-0.25 * back * Math.cos(aim), -10)
  surface.scale(faces, 1)
  stamp(surface, body, 0, 0)
  // The horizontal distance is flipped along with the body, or the rival would look away from its
  // target. The added 1700 keeps the two tanks from blinking together.
  drawEyes(surface, faces * (target.x - at), target.y - y, now + (isHost ? 0 : 1700), hp)
  surface.restore()
  if (shield) stamp(surface, ring, 0, -4)
  surface.restore()

  const [name, size] = [nameOf(key), least(view, 11, 10.5)]
  // At the window's edge the name stays in sight.
  const half = 0.45 * name.length * size
  // The window's edges in field units, moved inwards by half the name's estimated width. With
  // view.x 100, scale 0.5 and width 700 the edges are -200 and 1200.
  const [left, right] = [-view.x / view.scale + half, (view.width - view.x) / view.scale - half]
  stampWords(surface, name, clamp(at, left, right), y - aboveTank(view), size)
}

/** They follow what flies, and blink now and then. */
function drawEyes(surface: Surface, dx: number, dy: number, now: number, hp: number) {
  // A target exactly at the tank has distance zero; dividing by 1 then leaves the pupils centred.
  const far = Math.hypot(dx, dy) || 1
  const isBlinking = now % 3900 < 130
  for (const x of [-1, 5.6]) {
    surface.fillStyle = '#fff'
    surface.beginPath()
    // At 40 hp or less the eyes are half closed. The end angle of 7 is more than a full turn, so
    // the ellipse is closed.
    surface.ellipse(x, -10.3, 2.9, isBlinking ? 0.5 : hp <= 40 ? 2.2 : 3.1, 0, 0, 7)
    surface.fill()
    if (isBlinking) continue
    surface.fillStyle = INK
    surface.beginPath()
    surface.arc(x + (1.3 * dx) / far, -10.3 + (1.3 * dy) / far, 1.5, 0, 7)
    surface.fill()
  }
}
