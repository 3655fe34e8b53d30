import type { Scene } from 'three'
import { isBusy, type Lane, laneY } from '../road.ts'
import { painted } from './materials.ts'
import { stamps } from './stamps.ts'
import { blossoms, crossing } from './things.ts'

const GROW_MS = 320

/** Beyond its size and back. */
const spring = (t: number) => 1 + 2.7 * (t - 1) ** 3 + 1.7 * (t - 1) ** 2

/** What a chicken leaves behind: a crossing on every road, flowers in the grass. */
export function trail(scene: Scene) {
  const [crossings, flowers] = [crossing(), blossoms()].map(shape => stamps(scene, shape, painted, 25))
  const steps = new Map<number, { x: number; age: number }>()
  return {
    /** The first step into a lane. */
    leave(lane: number, x: number) {
      steps.set(lane, { x, age: 0 })
    },
    clear: () => steps.clear(),
    lay(lanes: Lane[], ms: number) {
      crossings!.clear()
      flowers!.clear()
      for (const lane of lanes) {
        const step = steps.get(lane.index)
        if (!step) continue
        step.age += ms
        const size = spring(Math.min(1, step.age / GROW_MS))
        if (isBusy(lane)) crossings!.add(step.x, laneY(lane.index), 0.4, size)
        else flowers!.add(step.x, laneY(lane.index), 6.3, size)
      }
    },
  }
}
