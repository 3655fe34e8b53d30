import type { Scene } from 'three'
import { isBusy, type Lane, laneY } from '../road.ts'
import { plain } from './materials.ts'
import { stamps } from './stamps.ts'
import { blossoms, crossing } from './things.ts'

const GROW_MS = 320

/** Beyond its size and back. */
const spring = (t: number) => 1 + 2.7 * (t - 1) ** 3 + 1.7 * (t - 1) ** 2

/** What a chicken leaves behind: a crossing on every road, flowers in the grass. */
export function trail(scene: Scene) {
  const [painted, grown] = [stamps(scene, crossing(), plain, 25), stamps(scene, blossoms(), plain, 25)]
  const steps = new Map<number, { x: number; age: number }>()
  return {
    /** The first step into a lane. */
    leave(lane: number, x: number) {
      steps.set(lane, { x, age: 0 })
    },
    clear: () => steps.clear(),
    lay(lanes: Lane[], ms: number) {
      painted.clear()
      grown.clear()
      for (const lane of lanes) {
        const step = steps.get(lane.index)
        if (!step) continue
        step.age += ms
        const size = spring(Math.min(1, step.age / GROW_MS))
        if (isBusy(lane)) painted.add(step.x, laneY(lane.index), 0.4, 1, size)
        else grown.add(step.x, laneY(lane.index), 6.3, 1, size)
      }
    },
  }
}
