/*
 * Paints one frame's traffic and roadside sprites, walking from the farthest segment to the
 * nearest so that near things cover far ones. Car pictures are made once for each colour when
 * `things()` is called, and the returned function reuses them. Cars are first sorted into
 * segments; then each segment marked in `stretch.drawn` gets its cars and its sprite.
 */
import type { Surface } from '../../kit/paint.ts'
import type { Race } from '../race.ts'
import { TRAFFIC_COLORS } from '../traffic.ts'
import { DRAW_DIST } from '../tuning.ts'
import { drawCar, trafficPicture } from './cars.ts'
import { FOG, type Stretch, segmentsAhead, shareOfSegment, spotOn, type View } from './project.ts'
import { roadside } from './roadside.ts'

/** Half-width of a car, as a share of the road's. */
export const CAR_W = 0.21

/** What stands and drives on the road and beside it. */
export function things() {
  const traffic = new Map(TRAFFIC_COLORS.map(color => [color, trafficPicture(color)]))
  const side = roadside()

  return function drawThings(surface: Surface, stretch: Stretch, { track, cars }: Race, { width }: View) {
    /** By segment, so that the far ones come first. */
    const driving: (typeof cars)[] = []
    for (const car of cars) {
      const n = segmentsAhead(stretch, track, car.z)
      if (n !== undefined) driving[n] = [...(driving[n] ?? []), car]
    }
    // Stops at 1: what stands in the segment at the base itself is not painted.
    for (let n = DRAW_DIST - 1; n >= 1; n--) {
      if (!stretch.drawn[n]) continue
      const fog = FOG[n]!
      for (const car of driving[n] ?? []) {
        const spot = spotOn(stretch, n, shareOfSegment(track, car.z), car.offset)
        // With 0.21 as half-width, a car appears once `spot.w` reaches about 5.7.
        if (!spot || CAR_W * spot.w < 1.2) continue
        surface.globalAlpha = Math.max(0.25, fog)
        drawCar(surface, traffic.get(car.color)!, spot.x, spot.y, CAR_W * spot.w)
      }
      // The remainder carries the view over the seam of the loop, from the last segment on to the
      // first.
      const { sprite } = track.segments[(stretch.base.index + n) % track.segments.length]!
      const spot = sprite && spotOn(stretch, n, 0, sprite.off)
      if (!spot) continue
      const size = (sprite.kind === 'pylon' ? 0.1 : 0.12) * spot.w
      // A sprite's middle may lie up to four sizes outside the picture, so that wide ones don't
      // vanish while a part still shows.
      if (size < 1.5 || Math.abs(spot.x - width / 2) > width / 2 + 4 * size) continue
      surface.globalAlpha = Math.max(0.15, fog)
      if (sprite.kind === 'pylon') side.drawPylon(surface, spot.x, spot.y, size)
      else side.drawPalm(surface, spot.x, spot.y, size, sprite.lean)
    }
    surface.globalAlpha = 1
  }
}
