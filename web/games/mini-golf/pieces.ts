/*
 * Paints the parts of a hole that move or pulse, anew for each frame and without keeping anything
 * between calls. Positions follow from the time alone: the gate goes by the hole's own clock,
 * everything else by the running one. Water, ice and slopes are clipped to their zones. The
 * helpers expect full opacity on entry and leave it at 1 when they have changed it.
 */
import type { Surface } from '../kit/paint.ts'
import type { Gate, Hole, Place, Rect, Slope } from './course.ts'
import { MAGENTA } from './course-picture.ts'
import { type Sprite, type Sprites, stamp } from './sprites.ts'
import { gateRect } from './walls.ts'

const line = (surface: Surface, colour: string, width: number, ...points: [x: number, y: number][]) => {
  surface.strokeStyle = colour
  surface.lineWidth = width
  surface.beginPath()
  // On an empty path the first lineTo only sets the starting point, so no moveTo is needed.
  for (const [x, y] of points) surface.lineTo(x, y)
  surface.stroke()
}

function within(surface: Surface, { x, y, w, h }: Rect, draw: () => void) {
  // A clip can only be made smaller, never lifted, except by restoring the state saved before it.
  surface.save()
  surface.beginPath()
  surface.rect(x, y, w, h)
  surface.clip()
  draw()
  surface.restore()
}

/** How far a light that crosses a zone in `ms` has come; it starts and ends `margin` outside. */
const sweep = (now: number, ms: number, width: number, margin: number) =>
  ((now / ms) % 1) * (width + 2 * margin) - margin

function drawWater(surface: Surface, zone: Rect, now: number) {
  const { x, y, w, h } = zone
  // One crossing takes 1800 ms. At 900 the light has done half of w + 60, less the margin of 30,
  // and so stands at w / 2, the middle of the zone.
  const at = x + sweep(now, 1800, w, 30)
  within(surface, zone, () => {
    line(surface, 'rgba(165, 243, 252, 0.22)', 7, [at - 18, y + h], [at + 18, y])
    line(surface, 'rgba(165, 243, 252, 0.12)', 3, [at + 8, y + h], [at + 44, y])
  })
}

function drawIce(surface: Surface, zone: Rect, now: number) {
  const { x, y, w, h } = zone
  const at = x + sweep(now, 2400, w, 20)
  within(surface, zone, () => line(surface, 'rgba(200, 220, 255, 0.18)', 5, [at - 12, y + h], [at + 12, y]))
}

/** Chevrons that run downhill. */
function drawSlope(surface: Surface, zone: Slope, now: number) {
  const { x, y, w, h, ax, ay } = zone
  const angle = Math.atan2(ay, ax)
  // The chevrons are 26 apart and drift by 26 before they start again, after 1170 ms. Each then
  // stands where the next one was, so no jump is seen.
  const drift = (now / 45) % 26
  within(surface, zone, () => {
    // Five chevrons cover about 65 units to each side of the middle; the clip cuts off what goes
    // beyond a smaller zone.
    for (let i = -2; i <= 2; i++) {
      const far = i * 26 + drift - 13
      const [tipX, tipY] = [x + w / 2 + Math.cos(angle) * far, y + h / 2 + Math.sin(angle) * far]
      // The end of an arm, 10 units behind the tip and turned by 0.6 to either side of the slope's
      // direction.
      const arm = (turn: number): [number, number] => [
        tipX - 10 * Math.cos(angle + turn),
        tipY - 10 * Math.sin(angle + turn),
      ]
      line(surface, 'rgba(255, 255, 255, 0.28)', 2, arm(0.6), [tipX, tipY], arm(-0.6))
    }
  })
}

function drawGate(surface: Surface, gate: Gate, tHoleMs: number, sprite: Sprite) {
  const { x, y, w, h, axis, amp } = gate
  const [middleX, middleY] = [x + w / 2, y + h / 2]
  surface.setLineDash([4, 5])
  // The dashed track reaches amp beyond the gate's resting place at both ends, along its axis.
  const ends: [number, number][] =
    axis === 'x'
      ? [
          [x - amp, middleY],
          [x + w + amp, middleY],
        ]
      : [
          [middleX, y - amp],
          [middleX, y + h + amp],
        ]
  line(surface, 'rgba(236, 19, 128, 0.3)', 2, ...ends)
  // The dashes belong to the surface and would otherwise carry over to each line drawn later.
  surface.setLineDash([])
  // The place comes from the gateRect of the walls, so the picture has no formula of its own that
  // could part from theirs.
  const now = gateRect(gate, tHoleMs)
  stamp(surface, sprite, now.x + w / 2, now.y + h / 2)
}

export function drawCup(surface: Surface, { x, y }: Place, now: number, { cup, rim }: Sprites) {
  stamp(surface, cup, x, y)
  // The rim pulses between 0.25 and 0.85. The cup is stamped before that and stays solid.
  surface.globalAlpha = 0.55 + 0.3 * Math.sin(now / 350)
  stamp(surface, rim, x, y)
  surface.globalAlpha = 1
}

export function drawFlag(surface: Surface, { x, y }: Place, now: number) {
  line(surface, '#f5e9f2', 1.6, [x, y], [x, y - 32])
  surface.fillStyle = MAGENTA
  surface.beginPath()
  surface.moveTo(x, y - 32)
  surface.lineTo(x + 15, y - 26 + 2.5 * Math.sin(now / 280))
  surface.lineTo(x, y - 20)
  surface.fill()
}

/** What moves on a hole by itself. */
export function drawPieces(
  surface: Surface,
  hole: Hole,
  now: number,
  tHoleMs: number,
  sprites: Sprites,
  gate: Sprite | undefined,
) {
  for (const zone of hole.water ?? []) drawWater(surface, zone, now)
  for (const zone of hole.slopes ?? []) drawSlope(surface, zone, now)
  // A gate needs both its entry in the hole and its sprite; without either, nothing is drawn for
  // it.
  if (hole.gate && gate) drawGate(surface, hole.gate, tHoleMs, gate)
  for (const { x, y } of hole.bumpers ?? []) stamp(surface, sprites.peg, x, y)
  for (const zone of hole.ice ?? []) drawIce(surface, zone, now)
  // One opacity, from 0.05 to 0.75, for all mouths, so both ends of a portal pulse together. It
  // must be back at 1 before the cup is drawn.
  surface.globalAlpha = 0.4 + 0.35 * Math.sin(now / 400)
  for (const { x1, y1, x2, y2 } of hole.portals ?? []) {
    stamp(surface, sprites.mouth, x1, y1)
    stamp(surface, sprites.mouth, x2, y2)
  }
  surface.globalAlpha = 1
  drawCup(surface, hole.hole, now, sprites)
}
