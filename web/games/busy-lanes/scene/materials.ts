import { ColorManagement, DoubleSide, MeshBasicMaterial } from 'three'

// Colours are shown as they are written, and light multiplies them.
ColorManagement.enabled = false

/** The light is painted on: see `still`. */
export const painted = new MeshBasicMaterial({ vertexColors: true })
export const dark = new MeshBasicMaterial({
  color: 0x10204a,
  transparent: true,
  opacity: 0.24,
  depthWrite: false,
})
export const feather = new MeshBasicMaterial({ side: DoubleSide })
