export type Zone = 'sky' | 'tree' | 'grass'
export interface Spot {
  x: number
  y: number
}
/** A square of the map, by its upper left corner. */
interface Cell {
  cx: number
  cy: number
  zone: Zone
}
/** Where which animals live, in page pixels. */
export interface Terrain {
  cells: Cell[]
  zones: Record<Zone, Spot[]>
  /** Where the grass begins, by the left edge of each column. */
  grassTop: Map<number, number>
}

export const CELL = 18

export const noTerrain = (): Terrain => ({
  cells: [],
  zones: { sky: [], tree: [], grass: [] },
  grassTop: new Map(),
})

/** Hue in degrees (0 for grey), saturation and lightness from 0 to 1. */
export function toHsl(red: number, green: number, blue: number): [h: number, s: number, l: number] {
  const [r, g, b] = [red / 255, green / 255, blue / 255]
  const [most, least] = [Math.max(r, g, b), Math.min(r, g, b)]
  const [spread, l] = [most - least, (most + least) / 2]
  if (!spread) return [0, 0, l]
  const sixth = most === r ? (g - b) / spread : most === g ? (b - r) / spread + 2 : (r - g) / spread + 4
  return [(60 * sixth + 360) % 360, spread / (1 - Math.abs(2 * l - 1)), l]
}

/** What a point of the photo shows, by its colour and by how far down it lies (0 to 1). */
export function classifyPixel(red: number, green: number, blue: number, relY: number): Zone {
  const [h, s, l] = toHsl(red, green, blue)
  if (l > 0.7 || relY < 0.27) return 'sky'
  if (h >= 185 && h <= 260 && s > 0.06 && l > 0.4) return 'sky'
  // Leaves, then trunks.
  if (h >= 76 && h <= 168 && s > 0.1 && l >= 0.1 && l <= 0.44 && relY < 0.65) return 'tree'
  if (h >= 16 && h <= 52 && s > 0.08 && l >= 0.18 && l <= 0.46 && relY >= 0.28 && relY < 0.65) return 'tree'
  if (relY > 0.44 && h >= 48 && h <= 152 && l >= 0.22) return 'grass'
  if (relY < 0.34) return 'sky'
  return relY < 0.62 ? 'tree' : 'grass'
}

function mapOut(width: number, height: number, look: (cx: number, cy: number) => [Spot, Zone]): Terrain {
  const terrain = noTerrain()
  for (let cy = 0; cy < height; cy += CELL)
    for (let cx = 0; cx < width; cx += CELL) {
      const [spot, zone] = look(cx, cy)
      terrain.cells.push({ cx, cy, zone })
      terrain.zones[zone].push(spot)
    }
  return terrain
}

/** Reads the terrain from a photo of this size; `colourAt` gives red, green and blue of a point. */
export function analyzeTerrain(
  width: number,
  height: number,
  colourAt: (x: number, y: number) => [number, number, number],
): Terrain {
  const terrain = mapOut(width, height, (cx, cy) => {
    const x = Math.min(cx + CELL / 2, width - 1)
    const y = Math.min(cy + CELL / 2, height - 1)
    return [{ x, y }, classifyPixel(...colourAt(x, y), y / height)]
  })
  for (const { cx, cy, zone } of terrain.cells)
    if (zone === 'grass' && !terrain.grassTop.has(cx))
      terrain.grassTop.set(cx, Math.min(cy + CELL / 2, height - 1))
  return terrain
}

/** Without a photo: sky, trees and grass one below the other. */
export function plainTerrain(width: number, height: number): Terrain {
  const terrain = mapOut(width, height, (cx, cy) => {
    const zone = cy / height < 0.28 ? 'sky' : cy / height < 0.6 ? 'tree' : 'grass'
    return [{ x: cx + CELL / 2, y: cy + CELL / 2 }, zone]
  })
  for (const { cx, cy, zone } of terrain.cells)
    if (zone === 'grass' && !terrain.grassTop.has(cx)) terrain.grassTop.set(cx, cy)
  return terrain
}

/** How much a ground animal leans where it stands, in degrees. */
export function slopeAt({ grassTop }: Pick<Terrain, 'grassTop'>, x: number): number {
  const column = (at: number) => grassTop.get(Math.round(at / CELL) * CELL)
  const [left, right] = [column(x - 3 * CELL), column(x + 3 * CELL)]
  if (left === undefined || right === undefined) return 0
  return (Math.atan2(right - left, 6 * CELL) * 180) / Math.PI
}
