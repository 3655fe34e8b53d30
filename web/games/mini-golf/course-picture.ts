/*
 * Paints the still part of a hole: felt, specks, mural, frame, zones, portals and walls.
 * `drawCourse` works from the bottom up, so each layer covers what came before it, and the frame
 * is stroked a second time at the end. Chance comes from `speckleRng`, seeded by the hole's index,
 * so a hole that is laid out again after a change of size looks the same. Lengths are in course
 * units; only shadows need `density`. The helpers put back the dashes, shadows and alpha they set,
 * as the next layer draws on the same surface.
 */
import { fade, glow, mix, type Surface } from '../kit/paint.ts'
import { PORTAL_R } from './ball.ts'
import { H, type Hole, type Rect, W } from './course.ts'

const TURN = 2 * Math.PI
export const MAGENTA = '#ec1380'

/** The same grains for a hole whenever it is drawn. */
export function speckleRng(seed: number): () => number {
  // The seed must not be 0: the state would then stay at 0 for good. The callers here add 7 or 101
  // to an index that starts at 0.
  let state = (seed * 2654435761) % 2147483647
  return () => {
    state = (state * 16807) % 2147483647
    // The state runs from 1 to 2147483646, so the result starts at 0 and stays below 1.
    return (state - 1) / 2147483646
  }
}

/** Shadows don't grow with a drawing: `density` is surface pixels of a course unit. */
export const shine = (surface: Surface, colour: string, blur: number, density: number) => {
  // The shadow stays on until the surface is restored, so the callers here put it between `save`
  // and `restore`.
  surface.shadowColor = colour
  surface.shadowBlur = blur * density
}

/** A ringed planet, a comet, a rocket, stars, a crescent, a galaxy, an orbit. */
const MURALS = [
  'M-28 0A28 28 0 1 0 28 0A28 28 0 1 0 -28 0M-27 9C-54 20 -54 28 -34 24C-8 19 34 2 48 -12C56 -21 46 -22 27 -11',
  'M14 -14A16 16 0 1 0 15 -13M-4 12L-46 40M-10 2L-58 18M6 17L-18 52',
  'M0 -46C18 -28 18 2 10 18H-10C-18 2 -18 -28 0 -46M-10 18L-22 32V10M10 18L22 32V10M0 -14A6 6 0 1 0 0.1 -14M-5 26V40M5 26V46',
  'M0 -26L7 -7L26 0L7 7L0 26L-7 7L-26 0L-7 -7ZM38 -34V-20M31 -27H45M-36 24V34M-41 29H-31',
  'M12 -34A34 34 0 1 0 30 16A28 28 0 0 1 12 -34Z',
  'M0 0C6 -8 18 -2 14 10C8 26 -18 22 -24 2C-30 -24 -2 -40 22 -32M0 0C-6 8 -18 2 -14 -10',
  'M-50 0A50 20 0 1 0 50 0A50 20 0 1 0 -50 0M-9 0A9 9 0 1 0 9 0A9 9 0 1 0 -9 0M34 -14A5 5 0 1 0 34.1 -14',
]

interface Zone {
  fill: string
  edge?: string
  /** Lengths of its dashes. */
  dash?: number[]
  alpha?: number
}
function drawZone(surface: Surface, { x, y, w, h }: Rect, { fill, edge, dash = [], alpha = 1 }: Zone) {
  surface.fillStyle = fill
  surface.fillRect(x, y, w, h)
  if (!edge) return
  // Brighter towards its rim.
  surface.save()
  // The clip cuts off the outer half of each stroke, which keeps the glow inside the zone.
  surface.beginPath()
  surface.rect(x, y, w, h)
  surface.clip()
  surface.strokeStyle = fade(edge, 0.028)
  // Fifteen faint strokes lie on top of each other, and a stroke reaches inwards by half its
  // width. The rim gets all fifteen; a point 10 units in gets just the five from 22 to 30 wide.
  for (let wide = 2; wide <= 30; wide += 2) {
    surface.lineWidth = wide
    surface.strokeRect(x, y, w, h)
  }
  surface.restore()
  surface.globalAlpha = alpha
  surface.strokeStyle = edge
  surface.lineWidth = 1.5
  surface.setLineDash(dash)
  surface.strokeRect(x, y, w, h)
  // Set back by hand, as this part runs after `restore`: the frame and later zones would be dashed
  // too.
  surface.setLineDash([])
  surface.globalAlpha = 1
}

/** Everything of a hole that doesn't move, in course units. */
export function drawCourse(surface: Surface, hole: Hole, holeIdx: number, density: number) {
  // One generator serves the specks, the sand and the ice in turn, so one more call in an earlier
  // layer moves all grains after it.
  const random = speckleRng(holeIdx + 7)
  surface.fillStyle = '#120511'
  surface.fillRect(0, 0, W, H)
  // The black light above it.
  glow(surface, W / 2, H / 2, 420, '#5b3df5', 0.16)
  glow(surface, hole.hole.x, hole.hole.y, 110, '#34d399', 0.13)
  for (let n = 0; n < 150; n++) {
    const [x, y] = [random() * W, random() * H]
    surface.fillStyle = random() > 0.7 ? 'rgba(255, 106, 184, 0.07)' : 'rgba(250, 248, 252, 0.045)'
    surface.fillRect(x, y, 1.6, 1.6)
  }
  drawMural(surface, holeIdx)
  const drawFrame = () => {
    surface.strokeStyle = MAGENTA
    surface.lineWidth = 5
    // Set in by half of its width, the line covers the outermost 5 units and none of it is cut
    // off.
    surface.strokeRect(2.5, 2.5, W - 5, H - 5)
  }
  surface.save()
  shine(surface, MAGENTA, 16, density)
  drawFrame()
  surface.restore()

  for (const zone of hole.sand ?? []) {
    drawZone(surface, zone, { fill: 'rgba(245, 158, 11, 0.13)', edge: '#f59e0b', dash: [5, 4], alpha: 0.4 })
    // One grain for each 220 square units: a bunker of 180 by 40 gets 7200 / 220, rounded down to
    // 32.
    for (let n = Math.floor((zone.w * zone.h) / 220); n > 0; n--) {
      surface.fillStyle = `rgba(245, 158, 11, ${0.12 + random() * 0.18})`
      // Taking the grain's own 1.8 off the range keeps it whole inside the zone.
      surface.fillRect(zone.x + random() * (zone.w - 1.8), zone.y + random() * (zone.h - 1.8), 1.8, 1.8)
    }
  }
  for (const zone of hole.water ?? [])
    drawZone(surface, zone, { fill: 'rgba(34, 211, 238, 0.14)', edge: '#22d3ee', alpha: 0.45 })
  for (const zone of hole.slopes ?? []) drawZone(surface, zone, { fill: 'rgba(255, 255, 255, 0.04)' })
  for (const zone of hole.ice ?? []) {
    drawZone(surface, zone, { fill: 'rgba(165, 243, 252, 0.1)', edge: '#a5f3fc', dash: [6, 4], alpha: 0.35 })
    // Sparser than sand: 240 by 280 units of ice get 224 splinters.
    for (let n = Math.floor((zone.w * zone.h) / 300); n > 0; n--) {
      surface.fillStyle = `rgba(224, 251, 255, ${0.1 + random() * 0.15})`
      const [x, y] = [zone.x + random() * zone.w, zone.y + random() * zone.h]
      surface.beginPath()
      surface.moveTo(x, y - 2.5)
      surface.lineTo(x + 1.5, y + 1.5)
      surface.lineTo(x - 1.5, y + 1.5)
      surface.fill()
    }
  }
  for (const portal of hole.portals ?? []) drawPortal(surface, portal, density)
  for (const wall of hole.walls ?? []) drawWall(surface, wall, MAGENTA, 12, density)
  // No wall's shade lies on it.
  drawFrame()
}

function drawPortal(surface: Surface, { x1, y1, x2, y2 }: NonNullable<Hole['portals']>[0], density: number) {
  surface.save()
  surface.strokeStyle = 'rgba(167, 139, 250, 0.25)'
  surface.lineWidth = 1.5
  surface.setLineDash([4, 6])
  surface.beginPath()
  surface.moveTo(x1, y1)
  surface.lineTo(x2, y2)
  surface.stroke()
  // The line between the mouths is dashed, their rings are not.
  surface.setLineDash([])
  shine(surface, '#a78bfa', 10, density)
  surface.strokeStyle = '#a78bfa'
  surface.fillStyle = 'rgba(167, 139, 250, 0.12)'
  surface.lineWidth = 2.5
  for (const [x, y] of [
    [x1, y1],
    [x2, y2],
  ] as const) {
    surface.beginPath()
    surface.arc(x, y, PORTAL_R, 0, TURN)
    surface.fill()
    surface.stroke()
  }
  surface.restore()
}

/** Painted on the felt, for the black light to bring out: something else on every hole. */
function drawMural(surface: Surface, holeIdx: number) {
  // Has its own generator, so that changes to the murals leave the specks and grains where they
  // are.
  const random = speckleRng(holeIdx + 101)
  surface.save()
  surface.lineCap = surface.lineJoin = 'round'
  surface.lineWidth = 3
  for (let n = 0; n < 4; n++) {
    // The four pictures go down the field, roughly 150 units apart. The first is at y 75 whatever
    // the chance; the last could come to 592, and the cap below holds it at 530.
    const [x, y] = [60 + 280 * random(), 75 + 150 * n * (0.85 + 0.3 * random())]
    surface.save()
    surface.translate(x, Math.min(y, H - 70))
    surface.rotate(random() - 0.5)
    surface.scale(0.8 + 0.6 * random(), 0.8 + 0.6 * random())
    surface.strokeStyle = ['#7c5cff', '#3f8cff', '#b45cff'][n % 3]!
    surface.globalAlpha = 0.2
    // Steps of 5 through seven murals never repeat within four: the first hole gets 0, 5, 3 and 1.
    surface.stroke(new Path2D(MURALS[(holeIdx + 5 * n) % MURALS.length]))
    surface.restore()
  }
  surface.restore()
}

/** A tube of light. */
export function drawWall(
  surface: Surface,
  { x, y, w, h }: Rect,
  colour: string,
  blur: number,
  density: number,
) {
  surface.save()
  // It stands on the felt.
  surface.fillStyle = 'rgba(0, 0, 0, 0.45)'
  surface.fillRect(x + 2, y + 4, w, h + 6)
  surface.fillStyle = mix(colour, '#1a0420', 0.55)
  surface.fillRect(x, y + 2, w, h + 2)
  shine(surface, colour, blur, density)
  surface.fillStyle = colour
  surface.fillRect(x, y, w, h)
  surface.restore()
  // Its gas glows along the middle, the glass at the upper edge.
  surface.fillStyle = 'rgba(255, 214, 236, 0.5)'
  // Leaves a strip 3 units thick along the longer side: a wall of 260 by 16 gets one of 250 by 3,
  // a wall of 16 by 280 one of 3 by 270.
  const [dx, dy] = w > h ? [5, h / 2 - 1.5] : [w / 2 - 1.5, 5]
  surface.beginPath()
  surface.roundRect(x + dx, y + dy, w - 2 * dx, h - 2 * dy, 1.5)
  surface.fill()
}
