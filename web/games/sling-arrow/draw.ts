/*
 * Paints one frame of a field onto a canvas that already holds its background. drawField is the
 * way in and hands the surface from one painter to the next, so what comes later covers what came
 * before: targets, slings, arrows, ghosts, then sparks and words. Those that change the alpha or
 * turn the canvas save its state first and restore it, so nothing leaks into the next painter.
 */
import type { Surface } from '../kit/paint.ts'
import { ARROW_R, type Arrow } from './arrows.ts'
import { drawRock } from './art/arrow.ts'
import { disc } from './art/pen.ts'
import { drawSling } from './art/sling.ts'
import { drawTarget } from './art/target.ts'
import type { Field } from './field.ts'

const [GOLD, GOLD_HI, VIOLET] = ['#ffc933', '#ffe680', '#c084fc']
const FONT = "'Plus Jakarta Sans', system-ui, sans-serif"

const drawArrow = (surface: Surface, { x, y, spin, trail }: Arrow) =>
  drawRock(surface, x, y, ARROW_R, spin, trail)

function drawGhost(surface: Surface, ghost: Arrow) {
  surface.save()
  surface.globalAlpha = 0.55
  drawArrow(surface, ghost)
  surface.globalAlpha = 0.35
  disc(surface, ghost.x, ghost.y, 16, VIOLET)
  surface.restore()
}

function drawSparks(surface: Surface, { particles, floats }: Field) {
  surface.save()
  for (const { x, y, vx, vy, life, r, ft } of particles) {
    // The canvas ignores an alpha below 0 and would keep the one set before it.
    surface.globalAlpha = Math.max(0, life)
    if (!ft) {
      disc(surface, x, y, r * life, GOLD)
      continue
    }
    surface.save()
    surface.translate(x, y)
    // Turns the streak along its flight: vx 3 and vy 3 give 45 degrees, down to the right.
    surface.rotate(Math.atan2(vy, vx))
    surface.fillStyle = 'rgba(255, 255, 255, 0.8)'
    surface.fillRect(-6, -1.2, 12, 2.4)
    surface.restore()
  }
  surface.textAlign = 'center'
  surface.lineJoin = 'round'
  surface.strokeStyle = 'rgba(26, 11, 20, 0.85)'
  for (const { x, y, txt, life, isName } of floats) {
    surface.globalAlpha = Math.max(0, life)
    surface.font = `800 ${isName ? 13 : 18}px ${FONT}`
    surface.lineWidth = isName ? 2.5 : 3
    surface.fillStyle = isName ? '#fff' : GOLD_HI
    // Outline first: the fill then covers its inner half, so of a width of 3 about 1.5 stays
    // visible around the letters.
    surface.strokeText(txt, x, y)
    surface.fillText(txt, x, y)
  }
  surface.restore()
}

/** All that plays, above its place. */
export function drawField(surface: Surface, field: Field) {
  for (const target of field.targets) if (target.alive) drawTarget(surface, field.theme, target)
  field.players.forEach((_, n) => {
    drawSling(surface, field, n)
  })
  for (const arrow of field.projectiles) drawArrow(surface, arrow)
  for (const ghost of field.ghostArrows) drawGhost(surface, ghost)
  drawSparks(surface, field)
}
