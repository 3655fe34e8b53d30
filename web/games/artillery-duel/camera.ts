import { isCalm } from '../kit/motion.ts'
import { clamp } from '../kit/numbers.ts'
import { type Battle, seenX } from './battle.ts'
import type { Point } from './flight.ts'
import type { Fx } from './fx.ts'
import { H, W } from './terrain.ts'
import type { View } from './view.ts'

/** Page pixels of a unit from which an explosion is seen well enough. */
const NEAR = 0.66
/** Points of a path before its end at which the camera goes there. */
const AHEAD = 130

/** On a small window the camera goes to where a shot comes down, and back for the next turn. */
export function camera(field: HTMLElement) {
  const world = document.querySelector<HTMLElement>('.game-world')!
  let closest = ''
  let wasShaking = false

  function goTo(to: Point | undefined, { x, y, width, scale, top: above }: View) {
    const zoom = Math.min(1.9, NEAR / scale)
    let transform = ''
    if (to && zoom > 1.25 && !isCalm()) {
      const bottom = y + H * scale
      const left = clamp(x + (W / 2) * scale - zoom * to.x, width - zoom * width, 0)
      // The ground goes on down to the buttons.
      const top = clamp(above + 0.45 * (bottom - above) - zoom * to.y, bottom - zoom * bottom, 0)
      transform = `translate(${left.toFixed(1)}px, ${top.toFixed(1)}px) scale(${zoom})`
    }
    if (transform === closest) return
    closest = transform
    field.style.transform = transform
  }

  return {
    follow(battle: Battle, view: View) {
      const { shots, phase } = battle
      if (phase === 'aiming') return goTo(undefined, view)
      if (phase !== 'flying' || !shots.length) return
      if (!shots.every(({ points, idx }) => points.length - idx < AHEAD)) return
      const ends = shots.map(({ points }) => points.at(-1)!)
      // Nothing to see where they leave the field.
      if (ends.some(({ x, y }) => x < 0 || x > W || y > H || y < 0)) return
      const middle = (axis: keyof Point) => ends.reduce((sum, end) => sum + end[axis], 0) / ends.length
      goTo(
        { x: view.x + seenX(battle, middle('x')) * view.scale, y: view.y + middle('y') * view.scale },
        view,
      )
    },
    shake({ shake: { mag, x, y } }: Fx) {
      if (!mag && !wasShaking) return
      wasShaking = mag > 0
      field.style.translate = `${x.toFixed(1)}px ${y.toFixed(1)}px`
      world.style.translate = `${(x / 2).toFixed(1)}px ${(y / 2).toFixed(1)}px`
    },
  }
}
