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

function fromLists(lists: Record<'position' | 'normal' | 'color', number[]>, corners: number[]) {
  const shape = new BufferGeometry().setIndex(corners)
  for (const [name, values] of Object.entries(lists))
    shape.setAttribute(name, new BufferAttribute(new Float32Array(values), 3))
  return shape
}

/** Melts parts of many colours into one shape: a thing is drawn at once, however much there is to it. */
export function melt(parts: Part[]): BufferGeometry {
  const lists = { position: [] as number[], normal: [] as number[], color: [] as number[] }
  const corners: number[] = []
  for (const { shape, color, at = [0, 0, 0], turn = [0, 0, 0], scale = [1, 1, 1], light = 1 } of parts) {
    const spin = new Quaternion().setFromEuler(new Euler(...turn))
    const own = shape
      .clone()
      .applyMatrix4(new Matrix4().compose(new Vector3(...at), spin, new Vector3(...scale)))
    const { position, normal } = own.attributes
    const before = lists.position.length / 3
    const tone = new Color(color).multiplyScalar(light)
    // One after the other: a long list is too much for a call's arguments.
    for (const value of position!.array) lists.position.push(value)
    for (const value of normal!.array) lists.normal.push(value)
    for (let n = 0; n < position!.count; n++) {
      lists.color.push(tone.r, tone.g, tone.b)
      if (!own.index) corners.push(before + n)
    }
    for (const corner of own.index?.array ?? []) corners.push(before + corner)
  }
  return fromLists(lists, corners)
}

/** Where the sun stands, and the light of sky and sun. */
export const SUN = new Vector3(-100, -100, 200)
export const LIGHT = 0.6

/**
 * A thing that only ever stands or drives on the road: its light is painted on, and the sides that nobody sees are left
 * out. That halves the work for a phone.
 */
export function still(shape: BufferGeometry, halfRound = false): BufferGeometry {
  if (halfRound) shape.rotateZ(Math.PI)
  const { normal, color } = shape.attributes
  const [side, sun] = [new Vector3(), SUN.clone().normalize()]
  for (let n = 0; n < normal!.count; n++) {
    side.fromBufferAttribute(normal!, n)
    const light = LIGHT + LIGHT * Math.max(0, side.dot(sun))
    color!.setXYZ(n, color!.getX(n) * light, color!.getY(n) * light, color!.getZ(n) * light)
  }
  // It is looked at from above, from the start and a little from the right.
  const viewer = new Vector3(0.2, -0.75, 0.63)
  const isSeen = (n: number) => side.fromBufferAttribute(normal!, n).dot(viewer) > 0
  const corners = [...shape.index!.array]
  return shape.setIndex(corners.filter((_, n) => isSeen(corners[n - (n % 3)]!)))
}

/** The shade of a box on the ground, away from the light at the lower left. */
export function shade(wide: number, deep: number, high: number): BufferGeometry {
  const [x, y, far] = [wide / 2, deep / 2, high * 0.32]
  const outline = new Shape()
  outline.moveTo(-x, -y)
  outline.lineTo(x, -y)
  outline.lineTo(x + far, -y + far)
  outline.lineTo(x + far, y + far)
  outline.lineTo(-x + far, y + far)
  outline.lineTo(-x, y)
  return new ShapeGeometry(outline)
}
