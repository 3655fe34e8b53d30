import { ease } from '../kit/numbers.ts'
import { type Duck, isTarget } from './flock.ts'
import type { Hunt } from './hunt.ts'
import { shoot } from './shots.ts'

export interface Sight {
  x: number
  y: number
  target?: Duck
}

/** Share of the way that it goes in a second, and how near a bird has to be. */
const SPEED = 7
const NEAR = 9

const inView = ({ width, top }: Hunt, { x, y }: Duck, right = width) => x > 20 && x < right - 20 && y > top

/** Follows one bird after the other and spares the lovebirds; tells when it has shot. `right` bounds its view. */
export function hunts(hunt: Hunt, sight: Sight, dt: number, now: number, right?: number): boolean {
  const { target } = sight
  if (!target || !isTarget(target) || !inView(hunt, target, right)) {
    sight.target = hunt.ducks
      .filter(duck => isTarget(duck) && duck.type !== 'lovebird' && inView(hunt, duck, right))
      .sort((a, b) => Math.hypot(a.x - sight.x, a.y - sight.y) - Math.hypot(b.x - sight.x, b.y - sight.y))[0]
    return false
  }
  // A little ahead of it, as it flies on meanwhile.
  const ahead = target.x + target.vx / SPEED
  sight.x = ease(sight.x, ahead, SPEED * dt)
  sight.y = ease(sight.y, target.y, SPEED * dt)
  if (Math.hypot(target.x - sight.x, target.y - sight.y) > NEAR) return false
  shoot(hunt, sight.x, sight.y, now)
  return true
}
