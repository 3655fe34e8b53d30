/** What lies on a tile. The ghosts' house and its door stop players like walls. */
export const tiles = { floor: 0, wall: 1, pellet: 2, power: 3, door: 4, house: 5 } as const

/** Codes of `tiles` by row, then column. */
export type Grid = number[][]
/** The middle of a tile, or a place between tiles: rows from the top, columns from the left. */
export interface Spot {
  r: number
  c: number
}

export const COLS = 17
export const ROWS = 23

export const LAYOUT = [
  '11111111111111111',
  '12222222222222221',
  '12112111211121121',
  '13212122222121231',
  '12112121112121121',
  '12222122122122221',
  '11112111211121111',
  '12222221212222221',
  '12111100000111121',
  '10111011411011101',
  '00000015551000000',
  '10111011111011101',
  '12112122022121121',
  '12222221112222221',
  '12112112221121121',
  '12222122222122221',
  '12112111211121121',
  '13212122222121231',
  '12112121112121121',
  '12222122122122221',
  '11212121112121211',
  '12222222022222221',
  '11111111111111111',
]

/** Open at both edges: who leaves on one side comes back on the other. */
export const TUNNEL_ROW = 10
export const DOOR: Spot = { r: 9, c: 8 }
/** Above the door: ghosts come out here, and the eyes of eaten ones go in. */
export const PORCH: Spot = { r: 8, c: 8 }
export const HOUSE: Spot[] = [7, 8, 9].map(c => ({ r: 10, c }))
export const PLAYER_SPAWN: Spot = { r: 21, c: 8 }
export const GUEST_SPAWN: Spot = { r: 1, c: 8 }
export const TREAT_TILE: Spot = { r: 12, c: 8 }

export const buildGrid = (): Grid => LAYOUT.map(row => [...row].map(Number))

export const isFood = (code: number) => code === tiles.pellet || code === tiles.power
export const countFood = (grid: Grid) => grid.flat().filter(isFood).length

/** One step beyond an edge is the other edge; above and below the maze is wall. */
export function cell(grid: Grid, r: number, c: number): number {
  const row = grid[r]
  return row ? row[(c + row.length) % row.length]! : tiles.wall
}

/** `homed` opens door and house: for ghosts on their way out or home. */
export function passable(grid: Grid, r: number, c: number, homed = false): boolean {
  const code = cell(grid, r, c)
  return code !== tiles.wall && (homed || (code !== tiles.door && code !== tiles.house))
}
