/*
 * Puts a chicken and a shadow into the scene for each player and keeps them in step with the
 * player's state. show replaces the whole set when the players change; follow then copies
 * position, lean and wing swing from the state and changes nothing in it.
 */
import { CircleGeometry, Group, Mesh, type Scene } from 'three'
import { HOP_HEIGHT, type Player } from '../chicken.ts'
import { isBusy, type Lane } from '../road.ts'
import { chickenBody, chickenWing } from './chicken-model.ts'
import { blob, hidden, plumage } from './materials.ts'

const disc = new CircleGeometry(28, 20)

/**
 * Shapes are built once per colour and shared by every hen that wears it, so altering or disposing
 * of one hen's shape would hit the others.
 */
const models = new Map<string, ReturnType<typeof chickenBody>[]>()
function modelOf(color: string) {
  const made = models.get(color) ?? [chickenBody(color), chickenWing(color, -1), chickenWing(color, 1)]
  models.set(color, made)
  return made
}

export function makeHen(color: string) {
  const root = new Group()
  const [body, ...wings] = modelOf(color).map(shape => new Mesh(shape, plumage))
  // Index 0 is the left wing and 1 the right, as modelOf lists them; follow relies on it to mirror
  // the swing.
  wings.forEach((wing, n) => {
    wing.position.set(n ? 15 : -15, -2, 36)
  })
  root.add(body!, ...wings)
  for (const part of root.children) part.renderOrder = 2
  const outline = new Mesh(body!.geometry, hidden)
  // The outline has to come before the body: it is drawn where something nearer is already in the
  // depth buffer, and after the body it would show through the hen's own front.
  outline.renderOrder = 1
  outline.visible = false
  root.add(outline)
  return { root, wings, outline }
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
        return hen
      })
    },
    follow(lanes: Lane[]) {
      for (const { root, wings, outline, shadow, player } of all) {
        const { x, y, z, lean, wings: swing, lane } = player.state
        root.position.set(x, y, z)
        root.rotation.set(lean[0], lean[1], 0)
        wings.forEach((wing, n) => {
          wing.rotation.y = (n ? -1 : 1) * swing
        })
        shadow.visible = player.alive
        // The own one is never lost behind a truck.
        outline.visible = player.alive && player.kind === 'host'
        // Just above the ground, which is lower on lanes with traffic than on grass and in
        // forests.
        shadow.position.set(x, y, isBusy(lanes[lane]) ? 0.4 : 6.4)
        // Full size on the ground, 0.825 at half the hop's height and 0.65 at the top, and no
        // smaller beyond that.
        shadow.scale.setScalar(1 - (0.35 * Math.min(z, HOP_HEIGHT)) / HOP_HEIGHT)
      }
    },
  }
}
