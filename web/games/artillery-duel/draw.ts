/*
 * Paints one frame of what moves in the game. render sets the field's scale through inField and
 * then calls the painters from back to front, so shots, particles and floating words lie over the
 * tanks. Positions from the battle go through seenX, while those in fx and the player's pull are
 * already as seen. The painters share one canvas state, so whoever changes opacity, dashes or
 * blending sets it back for the next. render clears nothing itself.
 */
import type { Surface } from '../kit/paint.ts'
import { aimText } from './aim-text.ts'
import { type Battle, seenAngle, seenWind, seenX } from './battle.ts'
import { bulkOf, drawBarrel, drawTank } from './draw-tank.ts'
import { computeFlight, type Point } from './flight.ts'
import { type Fx, floaterFade } from './fx.ts'
import { inField } from './ground.ts'
import { drawWords, lightOf, pictures, stamp, stampWords } from './pictures.ts'
import { shotStart } from './tank.ts'
import { isTerrain } from './terrain.ts'
import { least, type View } from './view.ts'
import { gravityFactor, WEAPONS } from './weapons.ts'

const TURN = 2 * Math.PI
const YELLOW = 'rgba(250, 204, 21, 0.6)'

/**
 * `drift` and `aim` are in field units as the player sees them and are used without seenX.
 */
export interface Frame {
  battle: Battle
  fx: Fx
  view: View
  now: number
  /** The player aims: what helps is shown. */
  canAct: boolean
  /** How far the streaks have drifted. */
  drift: number
  /** Where the player pulls. */
  aim?: Point
}

/**
 * Begins a path of its own, so it must not be called while another path is being gathered.
 */
const disc = (surface: Surface, x: number, y: number, r: number) => {
  surface.beginPath()
  surface.arc(x, y, r, 0, TURN)
  surface.fill()
}

function drawWindStreaks(surface: Surface, { battle, view, drift }: Frame) {
  const wind = seenWind(battle, battle.wind)
  // In a near calm there are no streaks. Above that, their length tells the strength: a wind of 3
  // gives 21 units to the right, -3 the same to the left.
  if (Math.abs(wind) <= 0.4) return
  const long = (12 + 3 * Math.abs(wind)) * Math.sign(wind)
  surface.strokeStyle = 'rgba(255, 255, 255, 0.07)'
  surface.lineWidth = least(view, 1, 1)
  surface.beginPath()
  for (let n = 0; n < 14; n++) {
    // The double remainder keeps x between -100 and 1100 when drift is negative, since a remainder
    // in JavaScript keeps the sign: -50 becomes 1150 and then 1050. These are seen places, so the
    // terrain test below uses seenX to get back to the battle's own x.
    const [x, y] = [((((drift + 90 * n) % 1200) + 1200) % 1200) - 100, (47 * n) % 600]
    // They blow behind the hills.
    if (isTerrain(battle.terrain, seenX(battle, x), y)) continue
    surface.moveTo(x, y)
    surface.lineTo(x + long, y)
  }
  surface.stroke()
}

function drawDrops(surface: Surface, { battle, view, now }: Frame) {
  const bulk = bulkOf(view)
  const { health, shieldCrate, parachute } = pictures()
  for (const { x, y, kind, landed } of battle.drops) {
    surface.save()
    // The origin is the crate's lower edge, 9 units under its middle. Enlarged on a small screen,
    // a landed crate still stands on the ground, and a falling one sways about that point.
    surface.translate(seenX(battle, x), y + 9)
    surface.scale(bulk, bulk)
    if (!landed) surface.rotate(0.1 * Math.sin(now / 420))
    surface.translate(0, -9)
    if (!landed) stamp(surface, parachute, 0, 0)
    stamp(surface, kind === 'health' ? health : shieldCrate, 0, 0)
    surface.restore()
  }
}

/** Where the player's last shot exploded. */
function drawGhost(surface: Surface, { battle, view, now }: Frame) {
  const last = battle.lastImpact.host
  if (!last) return
  const x = seenX(battle, last.x)
  // The opacity swings between 0.1 and 0.7, which makes the mark pulse.
  surface.globalAlpha = 0.4 + 0.3 * Math.sin(now / 240)
  surface.strokeStyle = '#fff'
  surface.lineWidth = least(view, 1.5, 1.2)
  surface.setLineDash([3, 4].map(dash => least(view, dash, 2.4)))
  surface.beginPath()
  surface.arc(x, last.y, 11, 0, TURN)
  surface.stroke()
  // Without this the strokes that follow in the same frame, such as the ring of the aim preview,
  // would be dashed too.
  surface.setLineDash([])
  stampWords(surface, 'LAST', x, last.y - 15, least(view, 9, 9))
  surface.globalAlpha = 1
}

/** Gravity alone: reading the wind is left to the player. */
function drawAimPreview(surface: Surface, { battle, view }: Frame) {
  const tank = battle.tanks.host
  // The flight is computed afresh for each frame, with the same function and in the battle's own
  // coordinates; the points are mirrored only when drawn. The player's own tank is ignored so that
  // it can't end the line.
  const { points, hit } = computeFlight(battle, shotStart(tank, tank.angle, tank.power), {
    wind: 0,
    gravity: gravityFactor(tank.weapon),
    ignored: 'host',
  })
  surface.fillStyle = surface.strokeStyle = YELLOW
  const dot = least(view, 2.2, 1.4)
  surface.beginPath()
  // Dots stand at points 6, 13, 20 and so on, which leaves a gap at the muzzle.
  for (let n = 6; n < points.length; n += 7) {
    const { x, y } = points[n]!
    const at = seenX(battle, x)
    // Moving to the dot's rim first keeps the arcs apart; otherwise lines between them would
    // become part of the filled shape.
    surface.moveTo(at + dot, y)
    surface.arc(at, y, dot, 0, TURN)
  }
  surface.fill()
  // A flight that leaves the field or runs out of steps has no place to mark.
  if (hit.type !== 'miss') {
    surface.lineWidth = least(view, 2, 1.5)
    surface.beginPath()
    surface.arc(seenX(battle, hit.x), hit.y, least(view, 6, 5), 0, TURN)
    surface.stroke()
  }
  surface.save()
  // The same steps as in drawTank, so that the yellow barrel lies exactly on the tank's own at any
  // enlargement.
  surface.translate(seenX(battle, tank.x), tank.y + 10)
  surface.scale(bulkOf(view), bulkOf(view))
  surface.translate(0, -10)
  drawBarrel(surface, seenAngle(battle, tank.angle), YELLOW, 3)
  surface.restore()
}

/** The finger hides what stands below it: angle and power are read beside it. */
function drawPull(surface: Surface, { battle, view, aim }: Frame) {
  if (!aim) return
  const tank = battle.tanks.host
  surface.strokeStyle = 'rgba(255, 255, 255, 0.5)'
  surface.lineWidth = least(view, 2, 1.6)
  surface.setLineDash([6, 6].map(dash => least(view, dash, 4)))
  surface.beginPath()
  surface.moveTo(seenX(battle, tank.x), tank.y - 8)
  surface.lineTo(aim.x, aim.y)
  surface.stroke()
  surface.setLineDash([])
  drawWords(surface, aimText(battle), aim.x, aim.y - least(view, 34, 44), least(view, 16, 15))
}

function drawShots(surface: Surface, { battle, view }: Frame) {
  for (const { points, idx, radius, weapon, kind } of battle.shots) {
    const { colour } = WEAPONS[weapon]
    // idx may run past the end of the path; the shot then stays at its last point.
    const head = points[Math.min(idx, points.length - 1)]!
    const r = least(view, radius, 0.62 * radius)
    // A shot at its first point has no tail, and the loop is skipped before anything is divided by
    // zero.
    const tail = Math.min(12, idx)
    surface.fillStyle = colour
    for (let back = tail; back > 0; back--) {
      // Once idx has passed the end of a short path, going back can lead before its start: with
      // idx 10 and 6 points the first look is at -5. Such a disc falls on the head.
      const { x, y } = points[Math.min(idx, points.length - 1) - back] ?? head
      surface.globalAlpha = 1 - back / tail
      // The tail is drawn from its far end, fading and narrowing. Six steps back of 12, a disc has
      // opacity 0.5 and about 0.64 of the radius.
      disc(surface, seenX(battle, x), y, r * (1 - back / tail / 1.4))
    }
    const x = seenX(battle, head.x)
    surface.globalAlpha = 0.9
    surface.globalCompositeOperation = 'lighter'
    stamp(surface, lightOf(colour), x, head.y, (r + 12) / 24)
    surface.globalCompositeOperation = 'source-over'
    surface.globalAlpha = 1
    surface.fillStyle = colour
    disc(surface, x, head.y, r)
    surface.fillStyle = '#fff'
    // A roller turns.
    const spin = kind === 'roll' ? idx / 6 : 4
    // A white glint off the centre. The fixed angle of 4 puts it at the upper left; on a roller it
    // goes round once in about 38 steps.
    disc(surface, x + 0.4 * r * Math.cos(spin), head.y + 0.4 * r * Math.sin(spin), 0.36 * r)
  }
}

function drawParticles(surface: Surface, { fx, view }: Frame) {
  const { outerFlash, innerFlash, smoke } = pictures()
  // The width of 1.6 surface pixels in field units, so sparks don't vanish on a small screen. At a
  // scale of 0.4 it is 4 units.
  const finest = 1.6 / view.scale
  for (const { x, y, life, maxLife, size, colour, flash, smoke: isSmoke, image } of fx.particles) {
    // Runs from 0 towards 1 over a particle's life. Each kind below derives its opacity from it,
    // so nothing is set back between particles.
    const t = life / maxLife
    if (flash) {
      const r = size * (0.5 + 0.8 * t)
      surface.globalCompositeOperation = 'lighter'
      surface.globalAlpha = 0.7 * (1 - t)
      stamp(surface, outerFlash, x, y, (1.3 * r * 1.6) / 32)
      surface.globalAlpha = 1 - t
      stamp(surface, innerFlash, x, y, (0.6 * r * 1.8) / 32)
      surface.globalCompositeOperation = 'source-over'
    } else if (image) {
      // Stays solid for the first two thirds of its life and then fades: at 0.8 the opacity is
      // 0.6.
      surface.globalAlpha = Math.min(1, 3 * (1 - t))
      surface.save()
      surface.translate(x, y)
      surface.rotate(life / 12)
      surface.drawImage(image, -size / 2, -size / 2, size, size)
      surface.restore()
    } else {
      surface.globalAlpha = 1 - t
      if (isSmoke) stamp(surface, smoke, x, y, size / 10)
      else {
        const wide = Math.max(size, finest)
        // Neither flash, image nor smoke: what is left must have been added with a colour.
        surface.fillStyle = colour!
        surface.fillRect(x - wide / 2, y - wide / 2, wide, wide)
      }
    }
  }
  surface.globalAlpha = 1
}

function drawFloaters(surface: Surface, { fx, view }: Frame) {
  for (const floater of fx.floaters) {
    const { text, x, y, colour, big } = floater
    surface.globalAlpha = floaterFade(floater)
    stampWords(surface, text, x, y, big ? least(view, 20, 20) : least(view, 14, 15), colour)
  }
  surface.globalAlpha = 1
}

/** All of a moment that moves. Sky and ground have surfaces of their own, which stand still. */
export function render(surface: Surface, frame: Frame) {
  const { battle, view, canAct } = frame
  // The newest shot draws both tanks' eyes. Its index is held within the path as in drawShots, and
  // without a shot the tanks look at each other.
  const flying = battle.shots.at(-1)
  const shot = flying?.points[Math.min(flying.idx, flying.points.length - 1)]
  const looksAt = (other: Point): Point =>
    shot ? { x: seenX(battle, shot.x), y: shot.y } : { x: seenX(battle, other.x), y: other.y }
  inField(surface, view, () => {
    drawWindStreaks(surface, frame)
    drawDrops(surface, frame)
    drawTank(surface, 'host', { ...frame, target: looksAt(battle.tanks.rival) })
    drawTank(surface, 'rival', { ...frame, target: looksAt(battle.tanks.host) })
    // The aids are drawn over the tanks but under shots and effects.
    if (canAct) {
      drawGhost(surface, frame)
      drawAimPreview(surface, frame)
      drawPull(surface, frame)
    }
    drawShots(surface, frame)
    drawParticles(surface, frame)
    drawFloaters(surface, frame)
  })
}
