/*
 * Holds a list of short-lived flakes, shared by the methods of the returned object: `puff` adds
 * some, `step` moves, slows and ages them, `draw` paints what is left. Each frame needs `step`
 * with the seconds gone by, or the flakes would neither move nor fade.
 */
import { glow, picture, type Surface } from '../kit/paint.ts'
import type { Place } from './table.ts'

interface Flake extends Place {
  /** Table units a second. */
  vx: number
  vy: number
  /** Seconds left, of `of`. */
  life: number
  of: number
  size: number
}
const MOST = 70

/** Ice dust that flies where the puck strikes something. */
export function frost(random = Math.random) {
  let flakes: Flake[] = []
  let dot: HTMLCanvasElement | undefined

  return {
    get isFlying() {
      return flakes.length > 0
    },
    /** `strength` 0 to 1; it flies mostly in the given direction. */
    puff({ x, y }: Place, strength: number, direction: Place = { x: 0, y: 0 }) {
      // From 3 flakes up to 12; at 70 in the air a puff stops short and the older ones stay.
      const count = Math.round(3 + 9 * strength)
      for (let n = 0; n < count && flakes.length < MOST; n++) {
        // 7 is a little more than a full turn. At strength 1 the speed lies between 96 and 416.
        const [angle, speed] = [7 * random(), (60 + 260 * strength) * (0.3 + random())]
        const life = 0.2 + 0.35 * random()
        flakes.push({
          x,
          y,
          vx: speed * (Math.cos(angle) + direction.x),
          vy: speed * (Math.sin(angle) + direction.y),
          life,
          of: life,
          size: 7 + 12 * random(),
        })
      }
    },
    step(seconds: number) {
      if (!flakes.length) return
      for (const flake of flakes) {
        flake.life -= seconds
        flake.x += flake.vx * seconds
        flake.y += flake.vy * seconds
        flake.vx *= 0.94
        flake.vy *= 0.94
      }
      // Leaves nothing at 0 or below, so the opacity `life / of` in `draw` stays above 0.
      flakes = flakes.filter(({ life }) => life > 0)
    },
    clear() {
      flakes = []
    },
    draw(surface: Surface) {
      if (!flakes.length) return
      dot ??= picture(32, 32, surface => glow(surface, 16, 16, 16, '#e6fbff', 1), 1)
      for (const { x, y, life, of, size } of flakes) {
        surface.globalAlpha = life / of
        surface.drawImage(dot, x - size / 2, y - size / 2, size, size)
      }
      surface.globalAlpha = 1
    },
  }
}
export type Frost = ReturnType<typeof frost>
