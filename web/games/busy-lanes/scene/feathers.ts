/*
 * Throws a burst of feathers at a crash and lets them slow, sink and fade out by shrinking. All of
 * them share one instanced mesh with room for 104. The list of flying feathers is the state behind
 * it, and a feather's index there is its slot in the mesh. burst changes the list alone, so
 * nothing new shows until the next step writes it out.
 */
import { Color, Euler, InstancedMesh, Matrix4, PlaneGeometry, Quaternion, type Scene, Vector3 } from 'three'
import { feather } from './materials.ts'

const EACH = 26
const MOST = 4 * EACH
const LIFE_MS = 1500

interface Feather {
  at: Vector3
  speed: Vector3
  turn: Euler
  spin: number
  left: number
  size: number
}

/** One wrong step, and they are everywhere. */
export function feathers(scene: Scene) {
  const shape = new PlaneGeometry(6, 17)
  const all = new InstancedMesh(shape, feather, MOST)
  // Instances fly far from where the mesh itself stands, so culling by its bounds could drop
  // feathers that are in view.
  all.frustumCulled = false
  all.count = 0
  // Colours that came with the first crash would hold it up.
  all.setColorAt(0, new Color())
  scene.add(all)
  let flying: (Feather & { color: Color })[] = []
  const [matrix, spin, size] = [new Matrix4(), new Quaternion(), new Vector3()]

  return {
    burst(x: number, y: number, color: string) {
      const tone = new Color(color)
      for (let n = 0; n < EACH; n++) {
        const [angle, out, up] = [7 * Math.random(), 60 + 170 * Math.random(), 110 + 220 * Math.random()]
        flying.push({
          at: new Vector3(x, y, 30),
          speed: new Vector3(Math.cos(angle) * out, Math.sin(angle) * out, up),
          turn: new Euler(7 * Math.random(), 7 * Math.random(), 7 * Math.random()),
          spin: 2 + 5 * Math.random(),
          left: LIFE_MS * (0.6 + 0.4 * Math.random()),
          size: 0.6 + 0.7 * Math.random(),
          color: tone,
        })
      }
      // A fifth burst in quick succession pushes out the oldest 26.
      flying = flying.slice(-MOST)
    },
    /** Tells whether any still fly. */
    step(ms: number): boolean {
      const dt = ms / 1000
      for (const one of flying) one.left -= ms
      // The dead go before the slots are written, so the living fill 0 to count − 1 without gaps.
      flying = flying.filter(({ left }) => left > 0)
      flying.forEach((one, n) => {
        // They slow down at once and then sink.
        one.speed.multiplyScalar(Math.exp(-3 * dt))
        // Braking leaves about 5 % of the speed after a second, whatever the frame rate. Against
        // this pull, sinking settles near 43 units a second.
        one.speed.z -= 130 * dt
        one.at.addScaledVector(one.speed, dt)
        one.at.z = Math.max(8, one.at.z)
        // At height 8 a feather lies on the ground and stops turning.
        if (one.at.z > 8) one.turn.x += one.spin * dt
        // Full size until 250 ms are left, half of it at 125.
        size.setScalar(one.size * Math.min(1, one.left / 250))
        all.setMatrixAt(n, matrix.compose(one.at, spin.setFromEuler(one.turn), size))
        all.setColorAt(n, one.color)
      })
      all.count = flying.length
      all.instanceMatrix.needsUpdate = true
      if (all.instanceColor) all.instanceColor.needsUpdate = true
      return flying.length > 0
    },
    clear() {
      flying = []
      all.count = 0
    },
  }
}
