import type { Surface } from '../kit/paint.ts'
import { type Grid, type Spot, tiles } from './maze.ts'
import { drawTubes, PINK, type View, wallPaths } from './walls.ts'

const LINES = ['REVODE', 'VIDIZ']
/** Tiles of a letter with the lane behind it, and from one line to the next. */
const [PITCH, RISE] = [4, 6]
const COLS = LINES[0]!.length * PITCH + 3
const ROWS = LINES.length * RISE + 3

/** Middle lines of the letters' tubes, 2 tiles wide and 4 high. */
const TUBES: Record<string, string> = {
  D: 'M0 0H.7A1.3 1.3 0 0 1 2 1.3V2.7A1.3 1.3 0 0 1 .7 4H0Z',
  E: 'M2 0H0V4H2M0 2H1.6',
  I: 'M1 0V4',
  O: 'M1 0A1 1 0 0 1 2 1V3A1 1 0 0 1 0 3V1A1 1 0 0 1 1 0Z',
  R: 'M0 4V0H1A1 1 0 0 1 1 2H0M1 2L2 4',
  V: 'M0 0L1 4L2 0',
  Z: 'M0 0H2L0 4H2',
}
const HOT = { light: '#ec1380', bright: '#ff8ec6', core: '#fff8fc', width: 0.72 }

interface Letter extends Spot {
  letter: string
}
const letters: Letter[] = LINES.flatMap((line, l) =>
  [...line].map((letter, n) => ({
    letter,
    r: 2 + l * RISE,
    c: 2 + ((LINES[0]!.length - line.length) * PITCH) / 2 + n * PITCH,
  })),
)

/** A small maze whose walls are the game's name: lanes with pellets lead around every letter. */
export function signGrid(): Grid {
  const isEdge = (n: number, count: number) => n === 0 || n === count - 1
  const grid = Array.from({ length: ROWS }, (_, r) =>
    Array.from({ length: COLS }, (_, c): number =>
      isEdge(r, ROWS) || isEdge(c, COLS) ? tiles.wall : tiles.pellet,
    ),
  )
  // Nobody crosses a letter, and it is no wall to draw.
  for (const { r, c } of letters)
    for (let n = 0; n < 15; n++) grid[r + Math.floor(n / 3)]![c + (n % 3)] = tiles.house
  // The shorter line has a wall on either side.
  for (let n = 0; n < 5; n++) for (const c of [2, COLS - 3]) grid[2 + RISE + n]![c] = tiles.wall
  for (const r of [1, ROWS - 2]) for (const c of [1, COLS - 2]) grid[r]![c] = tiles.power
  return grid
}

export const signSize = (tile: number) => ({ width: (COLS - 1) * tile, height: (ROWS - 1) * tile })

export function drawSign(surface: Surface, view: View) {
  const { tile, x, y } = view
  const { width, height } = signSize(tile)
  surface.fillStyle = 'rgba(18, 5, 17, 0.94)'
  surface.beginPath()
  surface.roundRect(x, y, width, height, 0.5 * tile)
  surface.fill()
  drawTubes(surface, wallPaths(signGrid(), view), tile, { ...PINK, width: 0.4 })
  const lines = new Path2D()
  for (const { letter, r, c } of letters)
    lines.addPath(new Path2D(TUBES[letter]), new DOMMatrix([tile, 0, 0, tile, x + c * tile, y + r * tile]))
  drawTubes(surface, { lines, squares: new Path2D() }, tile, HOT)
}
