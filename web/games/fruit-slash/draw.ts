/*
 * Paints one moment of a run from ready-made stamps, and changes nothing in the run. render goes
 * from the back to the front: stains, halves, flyers, drops, sparks, glints, the blade, and the
 * popups on top. The surface carries its alpha and blend mode from one step to the next, so render
 * sets them back between the layers. drawTip stands apart, for a blade that is led by keys.
 */
import { clamp } from '../kit/numbers.ts'
import type { Surface } from '../kit/paint.ts'
import { GLINT_LIFE, type Half, type Particle, type Popup } from './marks.ts'
import type { Flyer, Run } from './run.ts'
import { type Stamps, stamp, stampTurned } from './stamps.ts'
import { TRAIL_MS } from './update.ts'

function drawFlyer(surface: Surface, stamps: Stamps, flyer: Flyer, now: number) {
  const { type, powerType, x, y, r, rot, golden } = flyer
  if (powerType) {
    const size = r * (0.88 + 0.12 * Math.sin(0.006 * now))
    stamp(surface, stamps.halo(powerType.glow), x, y, 2.1 * r)
    // Its sign stays readable.
    stampTurned(surface, stamps.power(powerType), x, y, size, 0.3 * Math.sin(rot))
  } else if (type) {
    // The ball and the gloss are stamped without a turn and only the skin between them follows
    // rot, so the light stays in its place.
    const { ball, skin } = stamps.fruit(type)
    if (golden) stamp(surface, stamps.halo('#fde047'), x, y, 2.3 * r)
    stamp(surface, ball, x, y, r)
    stampTurned(surface, skin, x, y, r, rot)
    stamp(surface, stamps.gloss, x, y, r)
    if (!golden) return
    surface.strokeStyle = '#fde047'
    surface.lineWidth = 2
    surface.beginPath()
    surface.arc(x, y, r + 3.5, 0, 2 * Math.PI)
    surface.stroke()
  } else {
    stamp(surface, stamps.halo('#ec1380'), x, y, 1.9 * r)
    stampTurned(surface, stamps.bomb, x, y, r, rot)
  }
}

function drawHalf(surface: Surface, stamps: Stamps, { type, x, y, r, rot, flip, life }: Half) {
  // Opaque until life falls below 0.5, then it fades out.
  surface.globalAlpha = Math.min(1, 2 * life)
  // One picture serves both halves: flip turns it by half a circle.
  stampTurned(surface, stamps.fruit(type).half, x, y, r, flip ? rot + Math.PI : rot)
}

/** A drop is the longer, the faster it flies. */
function drawDrop(surface: Surface, stamps: Stamps, { x, y, vx, vy, r, color, life }: Particle) {
  // At a speed of 420 a drop is twice as long and about 0.7 times as high; the length ends at 2.2
  // times.
  const stretch = 1 + Math.min(1.2, Math.hypot(vx, vy) / 420)
  surface.save()
  surface.globalAlpha = Math.min(1, 2.2 * life)
  surface.translate(x, y)
  surface.rotate(Math.atan2(vy, vx))
  surface.scale(stretch, 1 / Math.sqrt(stretch))
  stamp(surface, stamps.drop(color), 0, 0, r)
  surface.restore()
}

function drawPopup(surface: Surface, stamps: Stamps, popup: Popup, width: number) {
  const image = stamps.text(popup)
  // The image has stamps.scale pixels for each one of the surface.
  const [wide, high] = [image.width / stamps.scale, image.height / stamps.scale]
  // Whole, also beside the edge of the window.
  const x = wide < width ? clamp(popup.x, wide / 2 - 12, width - wide / 2 + 12) : width / 2
  surface.globalAlpha = Math.min(1, 1.8 * popup.life)
  surface.drawImage(image, x - wide / 2, popup.y - high / 2, wide, high)
}

/** The blade is widest at the finger, and gone where the finger was a moment ago. */
function drawBlade(surface: Surface, { trail }: Pick<Run, 'trail'>, now: number) {
  if (trail.length < 2) return
  const edge = trail.map(({ x, y, t }, n) => {
    // The direction at a point comes from its two neighbours; the first and the last point stand
    // in for the neighbour they lack.
    const [from, to] = [trail[Math.max(0, n - 1)]!, trail[Math.min(trail.length - 1, n + 1)]!]
    const far = Math.hypot(to.x - from.x, to.y - from.y) || 1
    // Grows from 0 at the tail towards 0.5 at the tip, and shrinks with age. The newest of 14
    // points has 13 / 14 / 2 = 0.46, which makes the pink layer about 6 pixels wide on each side.
    const half = (clamp(1 - (now - t) / TRAIL_MS, 0, 1) * n) / trail.length / 2
    return { x, y, half, dx: (half * (from.y - to.y)) / far, dy: (half * (to.x - from.x)) / far }
  })
  const tip = edge.at(-1)!
  // The white core comes second, and its source-over is also what the popups after the blade are
  // drawn with.
  for (const [wide, colour, how] of [
    [13, 'rgba(236, 19, 128, 0.6)', 'lighter'],
    [4.5, 'rgba(255, 255, 255, 0.9)', 'source-over'],
  ] as const) {
    surface.globalCompositeOperation = how
    surface.fillStyle = colour
    surface.beginPath()
    // Up one side, round the tip and back along the other, as one closed shape.
    for (const { x, y, dx, dy } of edge) surface.lineTo(x + wide * dx, y + wide * dy)
    const way = Math.atan2(tip.dy, tip.dx)
    // Begins where the first side ended and runs over the front of the tip, which rounds it.
    surface.arc(tip.x, tip.y, wide * tip.half, way, way + Math.PI, true)
    for (const { x, y, dx, dy } of edge.toReversed()) surface.lineTo(x - wide * dx, y - wide * dy)
    surface.fill()
  }
}

/** The point of a blade that is led by keys. */
export function drawTip(surface: Surface, stamps: Stamps, { x, y }: { x: number; y: number }) {
  stamp(surface, stamps.halo('#ec1380'), x, y, 20)
  stamp(surface, stamps.drop('#ffffff'), x, y, 5)
}

/** One moment of a run, on an empty surface. `now` is the blade's clock, in milliseconds. */
export function render(surface: Surface, stamps: Stamps, run: Run, now: number) {
  surface.globalCompositeOperation = 'lighter'
  for (const stain of run.stains) {
    surface.globalAlpha = Math.min(0.22, (0.22 * stain.life) / stain.max)
    stamp(surface, stamps.blot(stain), stain.x, stain.y, stain.r)
  }
  surface.globalCompositeOperation = 'source-over'
  for (const half of run.halves) drawHalf(surface, stamps, half)
  // drawHalf leaves its own alpha behind, and the flyers don't set one.
  surface.globalAlpha = 1
  for (const flyer of run.fruits) drawFlyer(surface, stamps, flyer, now)
  for (const particle of run.particles) drawDrop(surface, stamps, particle)
  for (const { x, y, r, life } of run.sparks) {
    surface.globalAlpha = Math.min(1, 4 * life)
    stamp(surface, stamps.drop('#fde047'), x, y, r)
  }
  for (const { x, y, r, rot, life } of run.glints) {
    // As life runs out, a glint grows from 2 to 4 radii in length while its height and its alpha
    // go to 0.
    const age = 1 - life / GLINT_LIFE
    surface.save()
    surface.globalAlpha = 1 - age
    surface.translate(x, y)
    surface.rotate(rot)
    surface.scale(2 + 2 * age, 0.12 * (1 - age))
    stamp(surface, stamps.drop('#ffffff'), 0, 0, r)
    surface.restore()
  }
  surface.globalAlpha = 1
  drawBlade(surface, run, now)
  for (const popup of run.popups) drawPopup(surface, stamps, popup, run.width)
  surface.globalAlpha = 1
}
