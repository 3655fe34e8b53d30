/*
 * Scatters nine small drawings under the ground and picks out those that a blast uncovers. No list
 * of them is kept: treasuresOf works it out afresh whenever drawTreasures or unearthed asks, so
 * both rely on the same ground giving the same result. The painters in DRAWINGS work around the
 * origin and leave placing and restoring the surface to their caller.
 */
import { picture, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'
import { type Battle, seenX } from './battle.ts'
import type { Crater } from './terrain.ts'

/** What lies in the ground, 40 wide around its middle. A blast brings it to light; it changes nothing in the match. */
const DRAWINGS: readonly ((surface: Surface) => void)[] = [
  // A bone.
  surface => {
    surface.fillStyle = '#f3e4c6'
    surface.rotate(-0.5)
    surface.fillRect(-11, -3, 22, 6)
    for (const [x, y] of [
      [-12, -4],
      [-12, 4],
      [12, -4],
      [12, 4],
    ] as const)
      disc(surface, x, y, 4.4)
  },
  // An ammonite.
  surface => {
    surface.strokeStyle = '#e3bd8a'
    surface.lineWidth = 5
    surface.lineCap = 'round'
    surface.beginPath()
    // The radius grows with the angle, from 2.1 to about 15 after almost two full turns, so the
    // shell stays within 20 of its middle.
    for (let a = 0; a < 12.4; a += 0.2)
      surface.lineTo((2 + a) * 1.05 * Math.cos(a), (2 + a) * 1.05 * Math.sin(a))
    surface.stroke()
    surface.strokeStyle = 'rgba(94, 54, 28, 0.7)'
    surface.lineWidth = 1.2
    surface.beginPath()
    for (let a = 5; a < 12.4; a += 0.5) {
      surface.moveTo((a - 1) * Math.cos(a), (a - 1) * Math.sin(a))
      surface.lineTo((a + 4.6) * Math.cos(a), (a + 4.6) * Math.sin(a))
    }
    surface.stroke()
  },
  // A crystal.
  surface => {
    for (const [x, high, colour] of [
      [-8, 13, '#7dd3fc'],
      [7, 16, '#a5f3fc'],
      [0, 22, '#67e8f9'],
    ] as const) {
      surface.fillStyle = colour
      shape(surface, [x - 5, 8], [x - 5, 8 - high * 0.7], [x, 8 - high], [x + 5, 8 - high * 0.7], [x + 5, 8])
      surface.fillStyle = 'rgba(255, 255, 255, 0.5)'
      shape(surface, [x - 5, 8], [x - 5, 8 - high * 0.7], [x, 8 - high], [x - 1, 8])
    }
  },
  // A chest.
  surface => {
    surface.fillStyle = '#a8642c'
    surface.fillRect(-14, -3, 28, 13)
    surface.beginPath()
    surface.ellipse(0, -3, 14, 9, 0, Math.PI, 0)
    surface.fill()
    surface.fillStyle = '#ffd166'
    for (const x of [-11, 8]) surface.fillRect(x, -9, 3, 19)
    surface.fillRect(-14, -4.5, 28, 2.6)
    surface.fillRect(-3, -6, 6, 7)
  },
  // A heart that somebody has buried.
  surface => {
    surface.fillStyle = '#ff6b9f'
    surface.beginPath()
    surface.moveTo(0, 11)
    surface.bezierCurveTo(-22, -4, -10, -17, 0, -6)
    surface.bezierCurveTo(10, -17, 22, -4, 0, 11)
    surface.fill()
    surface.fillStyle = 'rgba(255, 255, 255, 0.55)'
    disc(surface, -6, -5, 2.6)
  },
  // A boot.
  surface => {
    surface.fillStyle = '#8a5b7d'
    surface.beginPath()
    surface.roundRect(-9, -14, 12, 24, 3)
    surface.roundRect(-9, 1, 24, 9, [3, 6, 2, 2])
    surface.fill()
    surface.fillStyle = '#3a2036'
    surface.fillRect(-9, 9, 24, 3)
  },
]

function disc(surface: Surface, x: number, y: number, r: number) {
  surface.beginPath()
  // 7 is more than 2π, so the circle closes.
  surface.arc(x, y, r, 0, 7)
  surface.fill()
}
function shape(surface: Surface, ...points: [number, number][]) {
  surface.beginPath()
  // After beginPath the first lineTo only sets the starting point; fill closes the outline.
  for (const [x, y] of points) surface.lineTo(x, y)
  surface.fill()
}

interface Treasure {
  x: number
  y: number
  kind: number
  turn: number
}

/** In the field's units; the same ones for the same ground. */
function treasuresOf({ terrain }: Battle): Treasure[] {
  // Seed and order of the draws decide everything: one more random() in between would move the
  // treasures after it.
  const random = mulberry32(Math.floor(997 * terrain.surface(500)))
  const first = Math.floor(DRAWINGS.length * random())
  return Array.from({ length: 9 }, (_, n) => {
    // The places run from 60 to 940 and stray by at most 25, so neighbours stay at least 60 apart.
    // With six drawings and first at 4, the kinds are 4, 5, 0, 1, 2, 3, 4, 5, 0.
    const x = 60 + 110 * n + 50 * (random() - 0.5)
    return {
      x,
      y: terrain.surface(x) + 34 + 70 * random(),
      kind: (first + n) % DRAWINGS.length,
      turn: random() - 0.5,
    }
  })
}

export function drawTreasures(surface: Surface, battle: Battle) {
  for (const { x, y, kind, turn } of treasuresOf(battle)) {
    // The bone turns the surface further by itself, so each treasure needs its own save and
    // restore.
    surface.save()
    surface.translate(seenX(battle, x), y)
    surface.rotate(turn)
    surface.globalAlpha = 0.62
    DRAWINGS[kind]!(surface)
    surface.restore()
  }
}

/**
 * By kind, painted when first needed and shared by all battles.
 */
const pictures: HTMLCanvasElement[] = []
/** Things that this crater has laid open, in the field's units. */
export function unearthed(battle: Battle, crater: Crater) {
  const isIn = ({ x, y }: Treasure, { x: cx, y: cy, r }: Crater) => (x - cx) ** 2 + (y - cy) ** 2 < r * r
  // Told apart by identity: a mere copy of a crater in the list would find its twin here and
  // uncover nothing.
  const earlier = battle.terrain.craters.filter(each => each !== crater)
  return treasuresOf(battle)
    .filter(one => isIn(one, crater) && !earlier.some(each => isIn(one, each)))
    .map(({ x, y, kind }) => {
      pictures[kind] ??= picture(40, 40, surface => {
        surface.translate(20, 20)
        DRAWINGS[kind]!(surface)
      })
      return { x, y, image: pictures[kind] }
    })
}
