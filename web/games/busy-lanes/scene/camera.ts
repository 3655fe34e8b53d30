import { MathUtils, OrthographicCamera, Vector3 } from 'three'
import type { Point } from '../../kit/effects.ts'

const HIGH = 500
/** Ten lanes behind the player the road ends: pixels below the middle of the page, less to the left. */
const ROAD_BELOW = 560
const ROAD_FALLS = 0.088

/** How a place is looked at. */
export interface Look {
  /** Degrees about x, y and z. */
  turn: [number, number, number]
  /** Where on the page the ground point stands, and how many pixels a unit takes. */
  at?: Point
  scale?: number
  /** So much of the page is seen; the rest is covered. */
  height?: number
}
/** From behind and above, a little from the right. */
export const PLAY: Look = { turn: [50, 20, 10] }

export function slantedCamera() {
  const camera = new OrthographicCamera(-1, 1, 1, -1, -5000, 10_000)
  const back = new Vector3()
  return {
    camera,
    /** Puts a point of the ground at its place on a page of this size. */
    aim(x: number, y: number, width: number, height: number, look: Look) {
      // A unit takes a pixel, and more where the road wouldn't fill the window.
      const fill = Math.max(1, (height / 2 + ROAD_FALLS * width) / ROAD_BELOW)
      const { at = { x: width / 2, y: height / 2 }, scale = fill } = look
      const [rx, ry, rz] = look.turn.map(MathUtils.degToRad) as [number, number, number]
      camera.rotation.set(rx, ry, rz)
      camera.left = -at.x / scale
      camera.right = (width - at.x) / scale
      camera.top = at.y / scale
      camera.bottom = (at.y - height) / scale
      camera.updateProjectionMatrix()
      back.set(0, 0, 1).applyEuler(camera.rotation)
      camera.position.copy(back.multiplyScalar(HIGH / back.z))
      camera.position.x += x
      camera.position.y += y
    },
  }
}
