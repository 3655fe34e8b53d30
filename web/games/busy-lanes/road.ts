/** Models are drawn so many times larger than they are given. */
export const zoom = 2
const positionWidth = 42
export const columns = 17
/** Side of a tile in units of the world; on the page that many pixels. */
export const TILE = positionWidth * zoom
export const boardWidth = positionWidth * columns
export const START_LANE = 9
export const MIDDLE = 8

export const columnX = (column: number) => (column - MIDDLE) * TILE
export const laneY = (index: number) => (index - START_LANE) * TILE

const laneTypes = ['car', 'truck', 'forest'] as const
const laneSpeeds = [2, 2.5, 3]
export const vehicleColors = [0xa52523, 0xbdb638, 0x78b14b]
export const treeHeights = [20, 45, 60]

/** How many vehicles a lane has, how far apart they stand in columns, and half their length. */
export const traffic = {
  car: { count: 3, stride: 2, half: 60 },
  truck: { count: 2, stride: 3, half: 105 },
}

interface Vehicle {
  color: number
  /** Of its middle. */
  x: number
}
interface Tree {
  column: number
  height: number
}
interface Grass {
  type: 'field'
  index: number
}
interface Forest {
  type: 'forest'
  index: number
  occupiedPositions: Set<number>
  trees: Tree[]
}
export interface Busy {
  type: keyof typeof traffic
  index: number
  /** True: towards −x. */
  direction: boolean
  vehicles: Vehicle[]
  speed: number
}
export type Lane = Grass | Forest | Busy

export const isBusy = (lane: Lane | undefined): lane is Busy => lane?.type === 'car' || lane?.type === 'truck'
export const hasTree = (lane: Lane | undefined, column: number) =>
  lane?.type === 'forest' && lane.occupiedPositions.has(column)

type Random = () => number
const pick = <T>(from: readonly T[], random: Random) => from[Math.floor(random() * from.length)]!

/** One of the columns that lie `stride` apart; draws again until it is free. */
function takeColumn(taken: Set<number>, stride: number, random: Random): number {
  let column: number
  do column = stride * Math.floor((random() * columns) / stride)
  while (taken.has(column))
  taken.add(column)
  return column
}

/**
 * A lane of a wanted kind. Both screens of a match draw the same numbers in the same order: a draw more or less and the
 * two roads are different from here on.
 */
export function layLane(index: number, type: Lane['type'], random: Random): Lane {
  if (type === 'field') return { type, index }
  if (type === 'forest') {
    const occupiedPositions = new Set<number>()
    const trees = Array.from({ length: 4 }, () => {
      const height = pick(treeHeights, random)
      return { height, column: takeColumn(occupiedPositions, 1, random) }
    })
    return { type, index, occupiedPositions, trees }
  }
  const { count, stride } = traffic[type]
  const direction = random() >= 0.5
  const taken = new Set<number>()
  const vehicles = Array.from({ length: count }, () => {
    const color = pick(vehicleColors, random)
    return { color, x: columnX(takeColumn(taken, stride, random)) }
  })
  return { type, index, direction, vehicles, speed: pick(laneSpeeds, random) }
}

/** Up to the start there is nothing but grass. */
export const buildLane = (index: number, random: Random): Lane =>
  layLane(index, index <= START_LANE ? 'field' : pick(laneTypes, random), random)

export interface Road {
  lanes: Lane[]
  /** Only the road takes numbers from it. */
  random: Random
}

function addLaneAtTop({ lanes, random }: Road) {
  lanes.push(buildLane(lanes.length, random))
}
export function generateInitialLanes(road: Road) {
  road.lanes = []
  while (road.lanes.length < 19) addLaneAtTop(road)
}
/** There is always more road than anybody can see. */
export function growRoad(road: Road, furthest: number) {
  while (road.lanes.length < Math.max(START_LANE, furthest) + 16) addLaneAtTop(road)
}

/** The lanes around somebody that are seen, and in which the traffic moves. */
export const lanesAround = ({ lanes }: Road, lane: number) => lanes.slice(Math.max(0, lane - 10), lane + 15)

/** Vehicles turn up again two tiles beyond the other edge. */
const EDGE = (boardWidth * zoom) / 2 + 2 * TILE

export function moveTraffic(lanes: Lane[], ms: number) {
  for (const lane of lanes) {
    if (!isBusy(lane)) continue
    const way = lane.direction ? -1 : 1
    for (const vehicle of lane.vehicles)
      if (vehicle.x * way > EDGE) vehicle.x = -way * EDGE
      else vehicle.x += (way * lane.speed * ms) / 16
  }
}
