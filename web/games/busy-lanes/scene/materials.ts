import {
  ColorManagement,
  CustomBlending,
  DoubleSide,
  GreaterDepth,
  MeshBasicMaterial,
  MeshPhongMaterial,
  MinEquation,
} from 'three'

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

/** Drawn after the world, so that its own shape can be seen through what hides it. */
export const plumage = new MeshPhongMaterial({
  vertexColors: true,
  shininess: 14,
  specular: 0x222222,
  transparent: true,
})
/** What can be seen of a chicken through a truck. */
export const hidden = new MeshBasicMaterial({
  color: 0x4a5da8,
  depthFunc: GreaterDepth,
  depthWrite: false,
  transparent: true,
  blending: CustomBlending,
  // Where parts of it lie above each other, it gets no darker.
  blendEquation: MinEquation,
})
/** The shadow under it. */
export const blob = new MeshBasicMaterial({ color: 0, transparent: true, opacity: 0.28, depthWrite: false })
