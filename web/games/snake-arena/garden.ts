/*
 * Draws the night garden: a field of leaves that repeats without a seam, single flowers, and a
 * darkened backdrop made of the same leaves. The shapes are drawn around the origin after a move
 * and a turn, inside save and restore, so callers keep their transform. The leaves come from a
 * fixed seed, so equal sizes give equal pictures.
 */
import { fade, glow, gradient, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'

export const VOID = '#08040e'
const GROUND = '#120a1d'
const VEIN = 'rgba(160, 130, 220, 0.075)'
/**
 * The doubled first colour is picked for half of the leaves.
 */
const LEAVES = ['#26143a', '#26143a', '#181e34', '#3a1438']

function drawLeaf(surface: Surface, x: number, y: number, long: number, angle: number, colour: string) {
  surface.save()
  surface.translate(x, y)
  surface.rotate(angle)
  surface.fillStyle = colour
  surface.beginPath()
  surface.moveTo(0, 0)
  surface.bezierCurveTo(long * 0.22, -long * 0.34, long * 0.72, -long * 0.3, long, 0)
  surface.bezierCurveTo(long * 0.72, long * 0.3, long * 0.22, long * 0.34, 0, 0)
  surface.fill()
  surface.strokeStyle = VEIN
  surface.lineWidth = Math.max(1, long * 0.014)
  surface.beginPath()
  surface.moveTo(long * 0.04, 0)
  surface.lineTo(long * 0.94, 0)
  for (let n = 1; n < 6; n++) {
    // Five pairs of side veins, longest near the middle as the leaf is widest there. On a leaf of
    // 100 the third pair starts at 47 and ends at 60, about 20 to either side.
    const at = n / 6.4
    for (const side of [-0.2, 0.2]) {
      surface.moveTo(long * at, 0)
      surface.lineTo(long * (at + 0.13), long * side * Math.sin(Math.PI * at))
    }
  }
  surface.stroke()
  surface.restore()
}

const LONGEST = 180
/** Where a leaf has to be drawn so that it comes in again at the other edge. */
const around = (at: number, size: number) =>
  [at - size, at, at + size].filter(place => place > -LONGEST && place < size + LONGEST)

/** Leaves of a garden at night. What reaches over an edge comes in at the other one. */
export function drawLeaves(surface: Surface, width: number, height: number) {
  // The order of the draws below decides the picture: one more or one fewer changes every later
  // leaf.
  const random = mulberry32(5)
  surface.fillStyle = GROUND
  surface.fillRect(0, 0, width, height)
  for (let n = 0; n < (width * height) / 9000; n++) {
    const [x, y] = [width * random(), height * random()]
    const [long, angle] = [LONGEST - 110 * random(), 2 * Math.PI * random()]
    const colour = fade(LEAVES[Math.floor(LEAVES.length * random())]!, 0.42 + 0.2 * random())
    for (const left of around(x, width))
      for (const top of around(y, height)) drawLeaf(surface, left, top, long, angle, colour)
  }
}

export function drawFlower(surface: Surface, x: number, y: number, size: number, colour: string, turn = 0) {
  surface.save()
  surface.translate(x, y)
  surface.rotate(turn)
  surface.fillStyle = colour
  for (let petal = 0; petal < 5; petal++) {
    surface.rotate((2 * Math.PI) / 5)
    surface.beginPath()
    // A petal reaches from 0.04 to 1.2 sizes from the middle. At size 16 that is 19.2, which just
    // fits the cached picture of 40 by 40 in draw.ts.
    surface.ellipse(0, -size * 0.62, size * 0.38, size * 0.58, 0, 0, 2 * Math.PI)
    surface.fill()
  }
  surface.fillStyle = '#fff4cf'
  surface.beginPath()
  surface.arc(0, 0, size * 0.3, 0, 2 * Math.PI)
  surface.fill()
  surface.restore()
}

/** What is seen behind results and waiting screens: leaves, and in a good moment open flowers. */
export function drawNight(surface: Surface, width: number, height: number, lit: boolean) {
  drawLeaves(surface, width, height)
  glow(surface, width / 2, height * 0.4, Math.max(width, height) * 0.5, '#22c55e', lit ? 0.3 : 0.1)
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, height],
    [0, fade(VOID, 0.3)],
    [0.6, fade(VOID, 0.2)],
    [1, VOID],
  )
  surface.fillRect(0, 0, width, height)
}
