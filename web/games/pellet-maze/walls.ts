import { type Box, fade, glow, type Surface } from '../kit/paint.ts'
import { type Grid, type Spot, tiles } from './maze.ts'

export interface View {
  /** Pixels of a tile. */
  tile: number
  /** Where the middle of the first tile lies. */
  x: number
  y: number
  /** How much larger than its tile everybody is, where tiles are small; 1 without it. */
  grown?: number
  /** Where something was drawn that moves on: only these boxes are wiped before the next picture. */
  marks?: Box[]
}
export const at = ({ tile, x, y }: View, { r, c }: Spot) => ({ x: x + c * tile, y: y + r * tile })

/** Says that something was drawn around a place. */
export function mark({ marks }: View, x: number, y: number, width: number, height = width) {
  marks?.push({ x: x - width / 2, y: y - height / 2, width, height })
}

/** The outer walls stand a little inside the middle of their tiles, where the picture ends. */
const INSET = 0.2

/** Lines from wall to wall, and the squares that four walls enclose. */
export function wallPaths(grid: Grid, view: View) {
  const lines = new Path2D()
  const squares = new Path2D()
  const inside = (n: number, last: number) => Math.min(last - INSET, Math.max(INSET, n))
  const corner = (r: number, c: number) =>
    at(view, { r: inside(r, grid.length - 1), c: inside(c, grid[0]!.length - 1) })
  const isWall = (r: number, c: number) => grid[r]?.[c] === tiles.wall
  grid.forEach((row, r) => {
    row.forEach((code, c) => {
      if (code !== tiles.wall) return
      const here = corner(r, c)
      const [right, down] = [isWall(r, c + 1), isWall(r + 1, c)]
      for (const there of [right && corner(r, c + 1), down && corner(r + 1, c)]) {
        if (!there) continue
        lines.moveTo(here.x, here.y)
        lines.lineTo(there.x, there.y)
      }
      if (right && down && isWall(r + 1, c + 1)) squares.rect(here.x, here.y, view.tile, view.tile)
    })
  })
  return { lines, squares }
}

export interface Glass {
  /** The light of the tube, its brightest line, and what is inside. */
  light: string
  bright: string
  core: string
  /** Of a tile. */
  width?: number
}
export const PINK: Glass = { light: '#ec1380', bright: '#ff86c6', core: '#1d0719' }

/** Neon tubes along the paths: light around a dark core. Drawn once, for its glow is slow. */
export function drawTubes(
  surface: Surface,
  { lines, squares }: ReturnType<typeof wallPaths>,
  tile: number,
  { light, bright, core, width = 0.5 }: Glass,
) {
  const edge = Math.max(1.5, 0.085 * tile)
  const wide = width * tile
  surface.save()
  surface.lineCap = 'round'
  surface.lineJoin = 'round'
  const stroke = (colour: string, lineWidth: number) => {
    surface.strokeStyle = colour
    surface.lineWidth = lineWidth
    surface.stroke(lines)
  }
  surface.shadowColor = fade(light, 0.9)
  surface.shadowBlur = 0.7 * tile * (surface.getTransform().a || 1)
  stroke(light, wide)
  surface.shadowColor = 'transparent'
  stroke(bright, wide - 0.9 * edge)
  stroke(core, wide - 2 * edge)
  surface.fillStyle = core
  surface.fill(squares)
  surface.restore()
}

/** The ghosts' door: a dashed line that only they can pass. */
export function drawDoor(surface: Surface, view: View, door: Spot) {
  const { x, y } = at(view, door)
  const half = view.tile / 2 + 1
  glow(surface, x, y, view.tile, '#ff9ed4', 0.4)
  surface.save()
  surface.strokeStyle = '#ff9ed4'
  surface.lineWidth = 3
  surface.setLineDash([5, 4])
  surface.beginPath()
  surface.moveTo(x - half, y)
  surface.lineTo(x + half, y)
  surface.stroke()
  surface.restore()
}
