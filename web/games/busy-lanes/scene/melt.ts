import {
  BoxGeometry,
  BufferAttribute,
  BufferGeometry,
  Color,
  Euler,
  Matrix4,
  PlaneGeometry,
  Quaternion,
  Shape,
  ShapeGeometry,
  Vector3,
} from 'three'

export type Triple = [x: number, y: number, z: number]

export interface Part {
  shape: BufferGeometry
  color: number
  at?: Triple
  /** Radians about x, y and z. */
  turn?: Triple
  scale?: Triple
  /** Brighter than its colour. */
  light?: number
}

/** Melts parts of many colours into one shape: a thing is drawn at once, however much there is to it. */
export function melt(parts: Part[]): BufferGeometry {
  const [points, normals, colors]: [number[], number[], number[]] = [[], [], []]
  for (const { shape, color, at = [0, 0, 0], turn = [0, 0, 0], scale = [1, 1, 1], light = 1 } of parts) {
    const spin = new Quaternion().setFromEuler(new Euler(...turn))
    const place = new Matrix4().compose(new Vector3(...at), spin, new Vector3(...scale))
    const own = (shape.index ? shape.toNonIndexed() : shape.clone()).applyMatrix4(place)
    const { position, normal } = own.attributes
    // One after the other: a long list is too much for a call's arguments.
    for (const value of position!.array) points.push(value)
    for (const value of normal!.array) normals.push(value)
    const tone = new Color(color).multiplyScalar(light).toArray()
    for (let n = 0; n < position!.count; n++) colors.push(...tone)
  }
  const whole = new BufferGeometry()
  for (const [name, values] of Object.entries({ position: points, normal: normals, color: colors }))
    whole.setAttribute(name, new BufferAttribute(new Float32Array(values), 3))
  return whole
}

const cube = new BoxGeometry(1, 1, 1)
const flat = new PlaneGeometry(1, 1)
/** Its middle and its sizes. */
export const box = (color: number, at: Triple, scale: Triple): Part => ({ shape: cube, color, at, scale })
export const sheet = (color: number, at: Triple, wide: number, deep: number): Part => ({
  shape: flat,
  color,
  at,
  scale: [wide, deep, 1],
})

/** The shade of a box on the ground, away from the light at the lower left. */
export function shade(wide: number, deep: number, high: number, at = 0): BufferGeometry {
  const [x, y, far] = [wide / 2, deep / 2, high * 0.32]
  const outline = new Shape()
  outline.moveTo(at - x, -y)
  outline.lineTo(at + x, -y)
  outline.lineTo(at + x + far, -y + far)
  outline.lineTo(at + x + far, y + far)
  outline.lineTo(at - x + far, y + far)
  outline.lineTo(at - x, y)
  return new ShapeGeometry(outline)
}
