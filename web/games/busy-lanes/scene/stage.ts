import {
  DirectionalLight,
  HemisphereLight,
  LinearSRGBColorSpace,
  type Object3D,
  Scene,
  WebGLRenderer,
} from 'three'
import type { Point } from '../../kit/effects.ts'
import { isCalm } from '../../kit/motion.ts'
import { picture } from '../../kit/paint.ts'
import type { Player } from '../chicken.ts'
import { lanesAround, type Road } from '../road.ts'
import { type Look, PLAY, slantedCamera } from './camera.ts'
import { feathers } from './feathers.ts'
import { hens } from './hens.ts'
import { painted } from './materials.ts'
import { LIGHT, SUN } from './melt.ts'
import { roadScene } from './road-scene.ts'
import { trail } from './trail.ts'

const FLASH_MS = 900

/** The 3D surface that fills the page, and all that stands on the road. */
export function makeStage(canvas: HTMLCanvasElement) {
  const renderer = new WebGLRenderer({ canvas, alpha: true, antialias: false })
  renderer.outputColorSpace = LinearSRGBColorSpace
  // Asking for them would hold up the start.
  renderer.debug.checkShaderErrors = false
  const scene = new Scene()
  const sky = new HemisphereLight(0xffffff, 0xffffff, LIGHT * Math.PI)
  const sun = new DirectionalLight(0xffffff, LIGHT * Math.PI)
  sun.position.copy(SUN)
  scene.add(sky, sun)
  const { camera, aim } = slantedCamera()
  const [ground, flock, steps, fluff] = [roadScene(scene), hens(scene), trail(scene), feathers(scene)]
  const page = { width: 0, height: 0 }
  let road: Road | undefined
  let guest: Object3D | undefined
  let flash = 0
  const size = (width: number, height: number, scale: number) => {
    Object.assign(page, { width, height })
    renderer.setPixelRatio(scale)
    renderer.setSize(width, height, false)
  }

  return {
    leave: steps.leave,
    burst({ state, color }: Player) {
      if (!isCalm()) fluff.burst(state.x, state.y, color)
    },
    /** The sun comes out for a moment. */
    shine() {
      if (!isCalm()) flash = FLASH_MS
    },
    size,
    /** A new run, or the lobby's with the sign that stands at its road. */
    show(next: Road, players: Player[], also?: Object3D) {
      road = next
      flock.show(players)
      steps.clear()
      fluff.clear()
      if (guest) scene.remove(guest)
      guest = also
      if (guest) scene.add(guest)
    },
    /**
     * Single things as small pictures, `side` pixels wide and high, to stand among words. All are taken at once, since
     * every look at the surface waits for it. Its size must be set anew afterwards.
     */
    portraits(things: Object3D[], side: number): HTMLCanvasElement[] {
      const studio = new Scene().add(sky.clone(), sun.clone(), ...things)
      const width = side * things.length
      things.forEach((thing, n) => {
        thing.position.x = (n + 0.5) * side
      })
      size(width, side, 3)
      aim(0, 0, width, side, { turn: [72, 0, 0], at: { x: 0, y: 0.94 * side }, scale: 1 })
      renderer.render(studio, camera)
      const all = picture(width, side, surface => surface.drawImage(canvas, 0, 0, width, side), 3)
      return things.map((_, n) =>
        picture(side, side, surface => surface.drawImage(all, -n * side, 0, width, side), 3),
      )
    },
    /** Looks at a point of the ground. Tells whether anything but the run still moves. */
    draw(lane: number, { x, y }: Point, ms: number, look: Look = PLAY): boolean {
      if (!road || !page.width) return false
      const lanes = lanesAround(road, lane)
      ground.lay(lanes)
      steps.lay(lanes, ms)
      flock.follow(road.lanes)
      const moves = fluff.step(ms)
      flash = Math.max(0, flash - ms)
      const brighter = 1 + 0.4 * (flash / FLASH_MS) ** 2
      sky.intensity = LIGHT * Math.PI * brighter
      painted.color.setScalar(brighter)
      aim(x, y, page.width, page.height, look)
      const seen = look.height ?? page.height
      renderer.setScissorTest(seen < page.height)
      renderer.setScissor(0, page.height - seen, page.width, seen)
      renderer.render(scene, camera)
      return moves || flash > 0
    },
  }
}
export type Stage = ReturnType<typeof makeStage>
