import { Mesh, type Object3D } from 'three'
import { picture } from '../kit/paint.ts'
import { vehicleColors } from './road.ts'
import { makeHen } from './scene/hens.ts'
import { painted } from './scene/materials.ts'
import { still } from './scene/melt.ts'
import type { Stage } from './scene/stage.ts'
import { car, tree } from './scene/things.ts'

/** The player, then everybody else in the order in which they join. */
const HENS = ['#ffffff', '#3b82f6', '#10b981', '#f59e0b']
const SIDE = 44

function turned(thing: Object3D, turn: number, size: number) {
  thing.rotation.z = turn
  thing.scale.setScalar(size)
  return thing
}

/**
 * The game's own things stand among the words: in the rules, and on the buttons that choose the bots, by their number.
 */
export function pictures(stage: Stage): HTMLElement[][] {
  const things = [still(car(vehicleColors[0]!), true), still(tree(45))].map(shape => new Mesh(shape, painted))
  const [ofCar, ofTree, ...hens] = stage.portraits(
    [
      turned(things[0]!, -0.5, 0.31),
      turned(things[1]!, -0.5, 0.29),
      ...HENS.map(color => turned(makeHen(color).root, 2.6, 0.58)),
    ],
    SIDE,
  )
  const copy = (of: HTMLCanvasElement) =>
    picture(SIDE, SIDE, surface => surface.drawImage(of, 0, 0, SIDE, SIDE), 2)
  for (const [name, shown] of Object.entries({ car: ofCar!, tree: ofTree!, chicken: copy(hens[0]!) }))
    document.querySelector(`[data-of="${name}"]`)!.append(shown)
  return HENS.map((_, bots) => (bots ? hens.slice(1, bots + 1) : hens.slice(0, 1)).map(copy))
}
