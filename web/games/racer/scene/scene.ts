import type { Surface } from '../../kit/paint.ts'
import type { Race } from '../race.ts'
import { MAX_SPEED } from '../tuning.ts'
import { ownCar } from './own-car.ts'
import { newStretch, project, type View } from './project.ts'
import { rivals } from './rivals.ts'
import { drawRoad } from './road.ts'
import { drawHudTexts, drawScreenFX } from './screen-effects.ts'
import { lightOf, type SkyView } from './sky.ts'
import { things } from './things.ts'

/** Draws a race from behind the player's car. */
export function scene() {
  const stretch = newStretch()
  const drawThings = things()
  const others = rivals()
  const drawOwnCar = ownCar()

  return {
    showFace: others.showFace,
    /** One moment of it, `ms` after the last one. Without a sky, whatever was drawn before is seen behind it. */
    render(surface: Surface, race: Race, view: View, now: number, ms: number, drawBackground?: SkyView) {
      project(stretch, race, view)
      // The sky turns with the road, at the same pace on every display.
      race.skyOffset -= (stretch.base.curve * race.player.speed * 0.45 * ms) / (MAX_SPEED * (1000 / 60))
      drawBackground?.(surface, race, stretch.top, now)
      drawRoad(surface, stretch, race, view, lightOf(race.rampT))
      drawThings(surface, stretch, race, view)
      if (!race.inDuel) others.drawBots(surface, stretch, race, now)
      others.drawGhost(surface, stretch, race)
      drawOwnCar(surface, race, view, now, ms)
      drawScreenFX(surface, race, view, now)
      drawHudTexts(surface, race, view)
    },
  }
}
export type Scene = ReturnType<typeof scene>
