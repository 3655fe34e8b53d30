/*
 * Paints one frame of the hunt from back to front, reading the hunt and the view without changing
 * either. `draw` sets the order: what is painted later covers what came before, so the sky comes
 * first and the sight of the keys last. Sun, clouds, birds, orbs and words are ready-made stamps,
 * while rings, ovals, sparkles and strokes are drawn as paths. The helpers share the surface's
 * state, so those that change its opacity put it back to 1 for the next one, and `drawDuck` wraps
 * its turning and mirroring in save and restore.
 */
import { clamp } from '../kit/numbers.ts'
import type { Surface } from '../kit/paint.ts'
import { stampBird } from './bird-picture.ts'
import type { Duck } from './flock.ts'
import type { Hunt } from './hunt.ts'
import type { Ring } from './marks.ts'
import { SUN } from './scenery.ts'
import { CLOUD_MIDDLE, type Stamps, stamp } from './stamps.ts'
import { HAWK_HP } from './tables.ts'

const CLOUD = 0.85
const FULL_TURN = 2 * Math.PI

/** What the picture knows besides the hunt. */
export interface View {
  /** Time of day: 0 at noon, 1 at dusk. */
  day: number
  /**
   * Colours the opponent's shots; set at the start of a match between two.
   */
  peerColor: string
  /** Lights over the reeds, one for each bird that fell there: shares of the width and height. */
  fireflies: { x: number; y: number }[]
  /** Where the keys aim. */
  sight?: { x: number; y: number }
}

/**
 * Lays the path without painting it: the caller strokes or fills it with its own colours.
 */
const circle = (surface: Surface, x: number, y: number, r: number) => {
  surface.beginPath()
  surface.arc(x, y, r, 0, FULL_TURN)
}
/** Strokes outwards from a circle, by direction. */
function spokes(surface: Surface, x: number, y: number, from: number, to: number, angles: number[]) {
  // One path holds the strokes for all the angles, painted once with the caller's colour, width
  // and opacity.
  surface.beginPath()
  for (const angle of angles) {
    surface.moveTo(x + from * Math.cos(angle), y + from * Math.sin(angle))
    surface.lineTo(x + to * Math.cos(angle), y + to * Math.sin(angle))
  }
  surface.stroke()
}

function drawSky(surface: Surface, stamps: Stamps, hunt: Hunt, { day }: View) {
  const { width, height, clouds } = hunt
  // At noon the sun stands at `SUN.y`; by dusk it has gone down by `SUN.sinks` of the height.
  const [x, y] = [SUN.x * width, (SUN.y + SUN.sinks * day) * height]
  stamps.suns.forEach((sun, n) => {
    // The first sun fades out as the other fades in: with `day` at 0.25 they have 0.675 and 0.225.
    // `day` must stay within 0 and 1, because a canvas ignores an opacity outside that range and
    // would keep the last one.
    surface.globalAlpha = 0.9 * (n ? day : 1 - day)
    if (surface.globalAlpha > 0.01) stamp(surface, sun, x, y)
  })
  // The first picture thins out late, by the cube of `day`, so the clouds don't turn pale halfway:
  // at 0.5 it still has 0.85 × 0.875 = 0.74, with the evening's at 0.425 over it.
  stamps.clouds.forEach((picture, n) => {
    // The evening's comes over the other one, which stays as it is.
    surface.globalAlpha = n ? CLOUD * day : CLOUD * (1 - day ** 3)
    if (surface.globalAlpha > 0.01)
      for (const { x, y, s } of clouds)
        stamp(surface, picture, x + CLOUD_MIDDLE.x * s, y + CLOUD_MIDDLE.y * s, s)
  })
  surface.globalAlpha = 1
}

/** By day nobody sees them. */
function drawFireflies(
  surface: Surface,
  stamps: Stamps,
  { worldT, width, height }: Hunt,
  { day, fireflies }: View,
) {
  // Nothing until `day` is 0.4, half at 0.6, full from 0.8 on.
  const glow = clamp((day - 0.4) / 0.4, 0, 1)
  if (!glow) return
  fireflies.forEach(({ x, y }, n) => {
    // Each one pulses between a tenth and the whole of the glow; its index shifts the wave so that
    // they don't blink together.
    surface.globalAlpha = glow * (0.55 + 0.45 * Math.sin(1.7 * worldT + 2.4 * n))
    const [across, up] = [7 * Math.sin(0.6 * worldT + n), 5 * Math.sin(0.9 * worldT + 1.3 * n)]
    stamp(surface, stamps.firefly, x * width + across, y * height + up)
  })
  surface.globalAlpha = 1
}

/**
 * The order of the turns matters. A falling bird is turned before the mirroring, so `rot` means
 * the same direction on the screen for both values of `dir`. A flying one is tilted after it, so a
 * positive tilt lowers the beak whichever way it flies.
 */
function drawDuck(surface: Surface, stamps: Stamps, duck: Duck, worldT: number) {
  const { type, x, y, dir, size, state, rot, tilt, flutter, hp, flashT, bobPhase } = duck
  const flies = state === 'fly'
  surface.save()
  surface.translate(x, y)
  if (!flies) surface.rotate(rot)
  surface.scale(dir, 1)
  if (flies) surface.rotate(tilt)
  if (flies && flutter > 0) surface.translate(0, 1.5 * Math.sin(40 * worldT))
  stampBird(surface, stamps.birds, duck, size)
  // `flashT` runs down in flight, so the white oval fades: at 0.09 seconds it is half there.
  if (flashT > 0) {
    surface.globalAlpha = flashT / 0.18
    surface.fillStyle = '#ffffff'
    surface.beginPath()
    surface.ellipse(0, 0, 1.5 * size, 0.9 * size, 0, 0, FULL_TURN)
    surface.fill()
  }
  // Ends the mirroring, the tilt and the flash's opacity, so that the heart and the bar below
  // stand upright in plain sky pixels.
  surface.restore()
  if (!flies) return
  if (type === 'lovebird')
    stamp(surface, stamps.heart, x, y - 1.7 * size + 2 * Math.sin(4 * worldT + bobPhase))
  if (type !== 'hawk') return
  // A bar as wide as 1.8 sizes, centred over the hawk: for a size of 20 it is 36 wide and starts
  // 18 to the left.
  const [wide, left, top] = [1.8 * size, x - 0.9 * size, y - 1.8 * size]
  surface.fillStyle = 'rgba(0, 0, 0, 0.6)'
  surface.fillRect(left, top - 2, wide, 4)
  // Red means that one more hit brings it down.
  surface.fillStyle = hp > 1 ? '#22c55e' : '#ef4444'
  surface.fillRect(left, top - 2, (wide * hp) / HAWK_HP, 4)
  surface.lineWidth = 1
  surface.strokeStyle = '#ffffff'
  // Half a pixel further out, the thin line runs around the bar without covering its edge.
  surface.strokeRect(left - 0.5, top - 2.5, wide + 1, 5)
}

/** Thin ones, turned as they fly. */
function drawOvals(
  surface: Surface,
  things: Hunt['feathers'],
  rx: (n: number) => number,
  flat: number,
  alpha: (age: number) => number,
) {
  // `rx` gets the index because leaves have sizes of their own while feathers share one; `flat` is
  // the height as a share of that radius.
  things.forEach(({ x, y, rot, color, t, life }, n) => {
    surface.globalAlpha = alpha(t / life)
    surface.fillStyle = color
    surface.beginPath()
    surface.ellipse(x, y, rx(n), flat * rx(n), rot, 0, FULL_TURN)
    surface.fill()
  })
  surface.globalAlpha = 1
}

function drawSparkles(surface: Surface, { sparkles }: Hunt) {
  surface.fillStyle = '#fde047'
  for (const { x, y, r, t, life } of sparkles) {
    surface.globalAlpha = 0.9 * (1 - t / life)
    // Half the diagonal of a square with sides of 2r, standing on its corner. `fill` closes the
    // last side by itself.
    const half = r * Math.SQRT2
    surface.beginPath()
    surface.moveTo(x, y - half)
    surface.lineTo(x + half, y)
    surface.lineTo(x, y + half)
    surface.lineTo(x - half, y)
    surface.fill()
  }
  surface.globalAlpha = 1
}

/** The opponent's shots, where they were on their screen. */
function drawGhosts(surface: Surface, { ghostShots, width, height }: Hunt, colour: string) {
  surface.strokeStyle = surface.fillStyle = colour
  surface.lineWidth = 2
  for (const { nx, ny, hit, t, life } of ghostShots) {
    const age = t / life
    // Positions come as shares, so they fit a sky of another size. The circle grows from 8 to 38
    // pixels as it fades.
    const [x, y, r] = [nx * width, ny * height, 8 + 30 * age]
    surface.globalAlpha = 0.55 * (1 - age)
    surface.setLineDash([5, 5])
    circle(surface, x, y, r)
    surface.stroke()
    // Dashes stay set on the surface; without this the strokes of a hit and the rings drawn later
    // would be dashed too.
    surface.setLineDash([])
    if (!hit) continue
    circle(surface, x, y, 3.5)
    surface.fill()
    // The four diagonals, starting just outside the circle.
    spokes(
      surface,
      x,
      y,
      r + 3,
      r + 11,
      [1, 3, 5, 7].map(n => (n * Math.PI) / 4),
    )
  }
  surface.globalAlpha = 1
}

function drawRing(surface: Surface, { x, y, t, life, color, dirA }: Ring) {
  const age = t / life
  // Grows from 6 to 32 pixels over its life.
  const r = 6 + 26 * age
  surface.globalAlpha = 1 - age
  surface.strokeStyle = surface.fillStyle = color
  surface.lineWidth = 2.5
  circle(surface, x, y, r)
  surface.stroke()
  // Compared with undefined because 0 is a direction as well: straight to the right.
  if (dirA !== undefined) spokes(surface, x, y, r, r + 11, [dirA])
  circle(surface, x, y, 2)
  surface.fill()
  surface.globalAlpha = 1
}

function drawOrbs(surface: Surface, stamps: Stamps, { powerups, worldT }: Hunt) {
  for (const { type, x, y, t, life, phase } of powerups) {
    const { orb, halo } = stamps.orbs[type]
    // Whole for the first half of its life, then fading evenly: at three quarters it is half
    // there.
    const fade = Math.min(1, 2 * (1 - t / life))
    surface.globalAlpha = 0.6 * fade
    // The halo breathes between 0.72 and 1.2 of its size, each at its own `phase`.
    stamp(surface, halo, x, y, 1.2 * (0.8 + 0.2 * Math.sin(6 * worldT + phase)))
    surface.globalAlpha = fade
    stamp(surface, orb, x, y)
  }
  surface.globalAlpha = 1
}

function drawWind(surface: Surface, stamps: Stamps, { width, height, windT, windDir }: Hunt) {
  const [x, y] = [width / 2, 0.82 * height]
  // Fades during the last second of the wind.
  surface.globalAlpha = 0.7 * Math.min(1, windT)
  surface.strokeStyle = '#a3e635'
  surface.lineWidth = 3
  surface.lineCap = surface.lineJoin = 'round'
  surface.beginPath()
  // `windDir` mirrors every sideways distance, so one set of numbers draws the arrow in both
  // directions.
  surface.moveTo(x - 30 * windDir, y)
  surface.lineTo(x + 30 * windDir, y)
  surface.moveTo(x + 22 * windDir, y - 7)
  surface.lineTo(x + 30 * windDir, y)
  surface.lineTo(x + 22 * windDir, y + 7)
  surface.stroke()
  stamp(surface, stamps.text('WIND', '#a3e635', 11), x, y - 14)
  surface.globalAlpha = 1
}

/** A sight like the pointer's, for those who aim with keys. */
export function drawSight(surface: Surface, x: number, y: number, r = 15) {
  // A wide dark stroke goes first and a narrow white one over it, which leaves a dark edge that
  // shows against a bright sky.
  for (const [colour, wide] of [
    ['rgba(15, 43, 51, 0.6)', 5],
    ['#ffffff', 2.5],
  ] as const) {
    surface.strokeStyle = colour
    // Widths grow with the radius: at r = 30 the strokes are twice as thick as at 15.
    surface.lineWidth = (wide * r) / 15
    surface.lineCap = 'round'
    circle(surface, x, y, r)
    surface.stroke()
    spokes(
      surface,
      x,
      y,
      0.65 * r,
      1.45 * r,
      [0, 1, 2, 3].map(n => (n * Math.PI) / 2),
    )
  }
  surface.fillStyle = '#ec1380'
  circle(surface, x, y, 0.16 * r)
  surface.fill()
}

/** One moment of the hunt, above its place. */
export function draw(surface: Surface, stamps: Stamps, hunt: Hunt, view: View) {
  const { worldT, ducks, feathers, leaves, popups } = hunt
  drawSky(surface, stamps, hunt, view)
  drawFireflies(surface, stamps, hunt, view)
  drawSparkles(surface, hunt)
  // Those that fall never hide one that can still be shot.
  for (const state of ['fall', 'fly'])
    for (const duck of ducks) if (duck.state === state) drawDuck(surface, stamps, duck, worldT)
  drawOvals(
    surface,
    feathers,
    () => 5,
    0.4,
    age => 1 - age,
  )
  drawGhosts(surface, hunt, view.peerColor)
  for (const ring of hunt.rings) drawRing(surface, ring)
  for (const { x, y, text, color, t, life } of popups) {
    surface.globalAlpha = 1 - t / life
    const words = stamps.text(text, color)
    // Whole, also at the sky's edges.
    stamp(surface, words, clamp(x, words.width / 2, hunt.width - words.width / 2), y)
  }
  surface.globalAlpha = 1
  drawOrbs(surface, stamps, hunt)
  // Leaves pass in front of the birds. They keep an opacity of 0.75 for two thirds of their life
  // and fade in the last third.
  drawOvals(
    surface,
    leaves,
    n => leaves[n]!.size,
    0.4,
    age => 0.75 * Math.min(1, 3 * (1 - age)),
  )
  if (hunt.windT > 0) drawWind(surface, stamps, hunt)
  if (view.sight) drawSight(surface, view.sight.x, view.sight.y)
}
