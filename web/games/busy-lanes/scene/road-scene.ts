/*
 * Draws the road from pools of stamps, one pool for each shape, so a whole stretch of lanes takes
 * few draw calls. The pools are made once, front to back; `lay` then empties them all and walks
 * the lanes, adding places to the pools that fit. Small height steps keep flat layers from
 * flickering into each other: dashes at 0.2 and vehicle shadows at 0.6 over the road, meadows at
 * 6.2 and tree shadows at 6.4 over the grass.
 */
import type { BufferGeometry, Material, Scene } from 'three'
import { columnX, isBusy, type Lane, laneY, TILE, treeHeights, vehicleColors } from '../road.ts'
import { dark, painted } from './materials.ts'
import { shade, still } from './melt.ts'
import { stamps } from './stamps.ts'
import { bank, car, dashes, grassLane, meadow, roadLane, tree, truck } from './things.ts'

/**
 * Room is counted per lane: 3 vehicles of one type, colour and direction times 25 lanes makes 75
 * places. A pool that is full silently ignores further `add` calls.
 */
const MOST_LANES = 25

/** Ground, trees and traffic. Each kind of thing is drawn at once, however many there are. */
export function roadScene(scene: Scene) {
  const all: ReturnType<typeof stamps>[] = []
  const many = (shape: BufferGeometry, each = 1, material: Material = painted) => {
    const made = stamps(scene, shape, material, each * MOST_LANES)
    all.push(made)
    return made
  }
  // What stands in front comes first: the ground below it needs no painting then.
  const nameOf = (type: string, color: number, direction: boolean) => `${type} ${color} ${direction}`
  const vehicles = new Map<string, ReturnType<typeof stamps>>()
  // A stamp carries a place and a size but no colour or turn, so each mix of type, colour and
  // direction needs a pool of its own.
  for (const [type, shape] of Object.entries({ car, truck }))
    for (const color of vehicleColors)
      for (const direction of [true, false])
        vehicles.set(nameOf(type, color, direction), many(still(shape(color), !direction), 3))
  const trees = new Map(treeHeights.map(height => [height, many(still(tree(height)), 4)]))
  const [edge, road, ...grass] = [bank(), roadLane(), grassLane(0), grassLane(1)].map(shape =>
    many(still(shape)),
  )
  const [between, ...flowers] = [dashes(), meadow(1), meadow(2)].map(shape => many(still(shape)))
  const shades = {
    car: many(shade(120, 66, 60), 3, dark),
    truck: many(shade(210, 66, 100), 2, dark),
    trees: new Map(treeHeights.map(height => [height, many(shade(60, 60, 40 + 2 * height), 4, dark)])),
  }

  return {
    // Neighbours are looked up by their place in the array, so the lanes must come in road order
    // without gaps.
    lay(lanes: Lane[]) {
      for (const kind of all) kind.clear()
      lanes.forEach((lane, n) => {
        const y = laneY(lane.index)
        if (isBusy(lane)) {
          road!.add(0, y)
          // Half a tile on lies the border to the next lane. The earlier lane of a busy pair adds
          // the dashes, so they appear once.
          if (isBusy(lanes[n + 1])) between!.add(0, y + TILE / 2, 0.2)
          for (const { x, color } of lane.vehicles) {
            vehicles.get(nameOf(lane.type, color, lane.direction))!.add(x, y)
            shades[lane.type].add(x, y, 0.6)
          }
          return
        }
        grass[lane.index % 2]!.add(0, y)
        flowers[lane.index % 2]!.add(0, y, 6.2)
        if (isBusy(lanes[n - 1])) edge!.add(0, y)
        if (lane.type === 'field') return
        for (const { column, height } of lane.trees) {
          trees.get(height)!.add(columnX(column), y)
          shades.trees.get(height)!.add(columnX(column), y, 6.4)
        }
      })
    },
  }
}
