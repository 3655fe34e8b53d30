/*
 * Paints a saucer whose bob, lamps and beam follow from the target's clock `t` alone, so only the
 * four shades outlast a frame. These are laid out in the frame of `figure`, where the radius is
 * 100 long, and so fit a target of any size. Parts go on from back to front, ending with the glass
 * over the pilot.
 */
import type { Surface } from '../../kit/paint.ts'
import type { Target } from '../targets.ts'
import { ball, disc, figure, fill, line, oval, slope } from './pen.ts'

const beam = slope(0, 20, 0, 150, [0, 'rgba(134, 255, 170, 0.62)'], [1, 'rgba(134, 255, 170, 0)'])
const glow = ball(
  0,
  0,
  120,
  [0, 'rgba(110, 255, 160, 0.42)'],
  [0.6, 'rgba(110, 255, 160, 0.12)'],
  [1, 'rgba(110, 255, 160, 0)'],
)
const hull = slope(0, -24, 0, 36, [0, '#dfe9f5'], [0.4, '#8ea3bd'], [1, '#43566f'])
const glass = ball(
  -12,
  -46,
  62,
  [0, 'rgba(220, 255, 226, 0.3)'],
  [0.6, 'rgba(92, 226, 138, 0.28)'],
  [1, 'rgba(24, 128, 78, 0.7)'],
)

export function drawUFO(surface: Surface, target: Target) {
  const { t, r } = target
  // The bob is divided by `r` because `figure` scales by r / 100: for r = 25 a lift of 16 comes
  // out as 4 pixels.
  figure(
    surface,
    target,
    () => {
      if (Math.sin(1.8 * t) > 0.2) fill(surface, 'M-26 20L-62 150L62 150L26 20Z', beam)
      disc(surface, 0, 6, 120, glow)
      oval(surface, 0, 8, 98, 30, hull)
      fill(surface, 'M-62 26C-40 42 40 42 62 26C40 34-40 34-62 26Z', '#2f3f55')
      line(surface, 'M-97 6C-80-18 80-18 97 6', 'rgba(255, 255, 255, 0.5)', 3)
      line(surface, 'M-98 9C-80 36 80 36 98 9', '#35e6ff', 5)
      for (let n = 0; n < 10; n++) {
        const angle = (n * Math.PI) / 5 + 2.5 * t
        const near = Math.sin(angle)
        // Multiplied here and divided by the same factor below, so that an alpha set by the caller
        // survives the loop. The factor runs from 0.3 at the back to 1 in front, never zero.
        surface.globalAlpha *= 0.65 + 0.35 * near
        disc(
          surface,
          84 * Math.cos(angle),
          10 + 15 * near,
          6 + 1.5 * near,
          `hsl(${(36 * n + 120 * t) % 360} 100% 66%)`,
        )
        surface.globalAlpha /= 0.65 + 0.35 * near
      }
      // Who flies it looks out.
      fill(surface, 'M-15-8C-22-28-16-46 0-46C16-46 22-28 15-8Z', '#0f5132')
      const wide = 1 + 0.16 * Math.sin(4 * t)
      for (const side of [-1, 1]) oval(surface, 7.5 * side, -29, 5 * wide, 7.5 * wide, '#8dffb0', 0.35 * side)
      fill(surface, 'M-44-4C-46-46-24-68 0-68C24-68 46-46 44-4C24 4-24 4-44-4Z', glass, '#1d7a4c', 3)
      line(surface, 'M-30-24C-29-42-20-54-8-59', 'rgba(255, 255, 255, 0.85)', 6)
    },
    // Pixels, whatever its size.
    { lift: (4 * Math.sin(2.5 * t) * 100) / r, bothWays: true },
  )
}
