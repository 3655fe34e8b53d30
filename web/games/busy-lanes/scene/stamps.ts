import { type BufferGeometry, InstancedMesh, type Material, type Scene } from 'three'

/** Many equal things that are drawn at once. They are set anew for every picture. */
export function stamps(scene: Scene, shape: BufferGeometry, material: Material, most: number) {
  const all = new InstancedMesh(shape, material, most)
  all.frustumCulled = false
  scene.add(all)
  const matrix = all.instanceMatrix.array
  return {
    clear() {
      all.count = 0
      all.visible = false
    },
    add(x: number, y: number, z = 0, size = 1) {
      if (all.count === most) return
      const at = 16 * all.count++
      matrix[at] = matrix[at + 5] = matrix[at + 10] = size
      matrix[at + 12] = x
      matrix[at + 13] = y
      matrix[at + 14] = z
      all.visible = true
      all.instanceMatrix.needsUpdate = true
    },
  }
}
