import { ColorManagement, DoubleSide, MeshBasicMaterial, MeshLambertMaterial } from 'three'

// Colours are shown as they are written, and light multiplies them.
ColorManagement.enabled = false

export const solid = new MeshLambertMaterial({ vertexColors: true })
/** Paint on the ground and flowers: as bright as they are, whatever the light. */
export const plain = new MeshBasicMaterial({ vertexColors: true })
export const dark = new MeshBasicMaterial({
  color: 0x10204a,
  transparent: true,
  opacity: 0.24,
  depthWrite: false,
})
export const feather = new MeshBasicMaterial({ side: DoubleSide })
