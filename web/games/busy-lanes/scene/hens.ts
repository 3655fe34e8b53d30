import {
  CircleGeometry,
  CustomBlending,
  GreaterDepth,
  Group,
  Mesh,
  MeshBasicMaterial,
  MeshPhongMaterial,
  MinEquation,
  type Scene,
} from 'three'
import type { Player } from '../chicken.ts'
import { isBusy, type Lane } from '../road.ts'
import './materials.ts'
import { chickenBody, chickenWing } from './chicken-model.ts'

/** Drawn after the world, so that its own shape can be seen through what hides it. */
const feathers = new MeshPhongMaterial({
  vertexColors: true,
  shininess: 14,
  specular: 0x222222,
  transparent: true,
})
const hidden = new MeshBasicMaterial({
  color: 0x4a5da8,
  depthFunc: GreaterDepth,
  depthWrite: false,
  transparent: true,
  blending: CustomBlending,
  // Where parts of it lie above each other, it gets no darker.
  blendEquation: MinEquation,
})
const blob = new MeshBasicMaterial({ color: 0, transparent: true, opacity: 0.28, depthWrite: false })
const disc = new CircleGeometry(28, 20)
const HOP_HEIGHT = 16

const models = new Map<string, ReturnType<typeof chickenBody>[]>()
function modelOf(color: string) {
  const made = models.get(color) ?? [chickenBody(color), chickenWing(color, -1), chickenWing(color, 1)]
  models.set(color, made)
  return made
}

export function makeHen(color: string) {
  const root = new Group()
  const [body, ...wings] = modelOf(color).map(shape => new Mesh(shape, feathers))
  wings.forEach((wing, n) => {
    wing.position.set(n ? 15 : -15, -2, 36)
  })
  root.add(body!, ...wings)
  for (const part of root.children) part.renderOrder = 2
  return { root, body, wings }
}

/** The chickens of a run with the shadows under them. */
export function hens(scene: Scene) {
  let all: (ReturnType<typeof makeHen> & { player: Player; shadow: Mesh })[] = []
  return {
    show(players: Player[]) {
      for (const { root, shadow } of all) scene.remove(root, shadow)
      all = players.map(player => {
        const hen = { ...makeHen(player.color), player, shadow: new Mesh(disc, blob) }
        scene.add(hen.root, hen.shadow)
        if (player.kind === 'host') {
          const outline = new Mesh(hen.body!.geometry, hidden)
          outline.renderOrder = 1
          hen.root.add(outline)
        }
        return hen
      })
    },
    follow(lanes: Lane[]) {
      for (const { root, wings, shadow, player } of all) {
        const { x, y, z, lean, wings: swing, lane } = player.state
        root.position.set(x, y, z)
        root.rotation.set(lean[0], lean[1], 0)
        wings.forEach((wing, n) => {
          wing.rotation.y = (n ? -1 : 1) * swing * 4
        })
        shadow.visible = player.alive
        shadow.position.set(x, y, isBusy(lanes[lane]) ? 0.4 : 6.4)
        shadow.scale.setScalar(1 - (0.35 * Math.min(z, HOP_HEIGHT)) / HOP_HEIGHT)
      }
    },
  }
}
