import type { Material, Scene } from 'three'
import { columnX, isBusy, type Lane, laneY, TILE, traffic, treeHeights, vehicleColors } from '../road.ts'
import { dark, plain, solid } from './materials.ts'
import { shade } from './melt.ts'
import { stamps } from './stamps.ts'
import { bank, car, dashes, grassLane, meadow, roadLane, tree, truck } from './things.ts'

const MOST_LANES = 25

/** Ground, trees and traffic. Each kind of thing is drawn at once, however many there are. */
export function roadScene(scene: Scene) {
  const all: ReturnType<typeof stamps>[] = []
  const many = (shape: Parameters<typeof stamps>[1], each = 1, material: Material = solid) => {
    const made = stamps(scene, shape, material, each * MOST_LANES)
    all.push(made)
    return made
  }
  const [grass, edge, road] = [many(grassLane()), many(bank()), many(roadLane())]
  const between = many(dashes(), 1, plain)
  const flowers = [1, 2].map(seed => many(meadow(seed), 1, plain))
  const vehicles = { car, truck }
  const kinds = (['car', 'truck'] as const).map(type => {
    const { count, half } = traffic[type]
    const byColor = new Map(vehicleColors.map(color => [color, many(vehicles[type](color), count)]))
    return [type, { byColor, shade: many(shade(2 * half, 66, half), count, dark) }] as const
  })
  const vehicleOf = new Map(kinds)
  const trees = new Map(
    treeHeights.map(height => [
      height,
      [many(tree(height), 4), many(shade(60, 60, 40 + 2 * height), 4, dark)],
    ]),
  )

  return {
    lay(lanes: Lane[]) {
      for (const kind of all) kind.clear()
      lanes.forEach((lane, n) => {
        const y = laneY(lane.index)
        if (!isBusy(lane)) {
          grass.add(0, y)
          if (isBusy(lanes[n - 1])) edge.add(0, y)
          flowers[lane.index % flowers.length]!.add(0, y, 6.2)
          if (lane.type === 'forest')
            for (const { column, height } of lane.trees) {
              const [standing, lying] = trees.get(height)!
              standing!.add(columnX(column), y)
              lying!.add(columnX(column), y, 6.4)
            }
          return
        }
        road.add(0, y)
        if (isBusy(lanes[n + 1])) between.add(0, y + TILE / 2, 0.2)
        const { byColor, shade } = vehicleOf.get(lane.type)!
        for (const { x, color } of lane.vehicles) {
          byColor.get(color)!.add(x, y, 0, lane.direction ? 1 : -1)
          shade.add(x, y, 0.6)
        }
      })
    },
  }
}
