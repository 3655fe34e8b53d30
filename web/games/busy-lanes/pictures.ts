import { Mesh, MeshLambertMaterial, type Object3D } from 'three'
import { vehicleColors } from './road.ts'
import { makeHen } from './scene/hens.ts'
import type { Stage } from './scene/stage.ts'
import { car as carShape, tree as treeShape } from './scene/things.ts'

/** Everybody but the player, in the order in which bots join. */
const BOTS = ['#3b82f6', '#10b981', '#f59e0b']

const hen = (color: string) => makeHen(color).root
const thing = (shape: ReturnType<typeof carShape>) =>
  new Mesh(shape, new MeshLambertMaterial({ vertexColors: true }))

/**
 * The game's own things stand among the words: in the rules, and on the buttons that choose the bots, by their number.
 */
export function pictures(stage: Stage): HTMLElement[][] {
  const take = (what: Object3D, turn: number, width: number, height: number, scale: number) => {
    what.rotation.z = turn
    return stage.portrait(what, width, height, scale)
  }
  const put = (name: string, picture: HTMLElement) =>
    document.querySelector(`[data-of="${name}"]`)!.append(picture)
  put('chicken', take(hen('#ffffff'), 2.6, 34, 40, 0.54))
  put('car', take(thing(carShape(vehicleColors[0]!)), 0.5, 44, 36, 0.33))
  put('tree', take(thing(treeShape(45)), 0.5, 34, 40, 0.27))
  const small = (color: string) => take(hen(color), 2.6, 20, 26, 0.35)
  return [['#ffffff'], ...BOTS.map((_, n) => BOTS.slice(0, n + 1))].map(flock => flock.map(small))
}
