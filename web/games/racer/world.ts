/*
 * Paints still scenery: sky, stars, sun, mountains and plain, and on request an empty road with a
 * dark veil. `drawEvening` builds on `drawOutlook` and then lays a projected road over the plain,
 * its horizon at the same height. `ROAD_END` is shared with the trails, which start from it.
 */
import { gradient, picture, type Surface } from '../kit/paint.ts'
import { mulberry32 } from '../kit/random.ts'
import { makeRace } from './race.ts'
import { newStretch, project, viewOf } from './scene/project.ts'
import { drawRoad, mistAt } from './scene/road.ts'
import { drawHalo, drawRanges, drawSky, drawStars, lightOf, makeSun } from './scene/sky.ts'
import { buildMountains } from './traffic.ts'

interface Outlook {
  width: number
  height: number
  /** Where the road leads to. */
  x: number
  horizon: number
  sun: { y: number; radius: number }
  /** 0 to 1. */
  night?: number
}

/** Sky, sun and mountains, and the plain below them. */
export function drawOutlook(surface: Surface, { width, height, x, horizon, sun, night = 0 }: Outlook) {
  drawSky(surface, width, horizon)
  // The second sky is laid over the first as strongly as it is night: at 0 it can't be seen, at 1
  // it counts fully.
  surface.globalAlpha = night
  const stars = picture(width, horizon, on => drawSky(on, width, horizon, true))
  surface.drawImage(stars, 0, 0, width, horizon)
  surface.globalAlpha = 1
  drawStars(surface, width, 2 * horizon, Math.max(0.6, night), 0)
  drawHalo(surface, x, sun.y, sun.radius, 0.7 * (1 - 0.6 * night))
  // At full night the sun keeps 0.45 of its strength.
  surface.globalAlpha = 1 - 0.55 * night
  surface.drawImage(makeSun(sun.radius), x - sun.radius, sun.y - sun.radius, 2 * sun.radius, 2 * sun.radius)
  surface.globalAlpha = 1
  const size = Math.min(1.2 * width, 1.6 * horizon)
  // A fixed seed gives the same peaks at every drawing, so that they don't jump when the picture
  // is painted again.
  drawRanges(surface, buildMountains(mulberry32(5)), { width, height: size, horizon }, 0)
  surface.fillStyle = mistAt(lightOf(night))
  // After the sun and the ranges, so that the plain lies over what reaches below the horizon.
  surface.fillRect(0, horizon, width, height - horizon)
}

/** Where the road ends behind a result, as a share of the window's height. */
export const ROAD_END = 0.3

/** The empty road, behind waiting and results. */
export function drawEvening(surface: Surface, width: number, height: number, lit: boolean) {
  const horizon = Math.round(height * (lit ? ROAD_END : 0.5))
  const radius = (lit ? 0.15 : 0.2) * Math.min(width, height)
  // Lit, the middle of the sun is only 0.2 of its radius above the horizon, so it is partly set.
  const sun = { y: horizon - (lit ? 0.2 : 0.8) * radius, radius }
  drawOutlook(surface, { width, height, x: width / 2, horizon, sun })
  const race = makeRace()
  // Twice the plain's height, so that the middle of the road's view meets the horizon. At a height
  // of 1000, lit, the horizon is 300 and `deep` 1400; moved by -400, its middle 700 lands on 300.
  const deep = 2 * (height - horizon)
  const view = viewOf(width, deep)
  const stretch = newStretch()
  surface.save()
  surface.translate(0, height - deep)
  race.player.pos = 2000
  // Needs the position set above, and must come before `drawRoad`, which reads the stretch.
  project(stretch, race, view)
  drawRoad(surface, stretch, race, view, 1)
  surface.restore()
  // The veil is thinnest at `ROAD_END` and darkens towards top and bottom.
  surface.fillStyle = gradient(
    surface,
    [0, 0, 0, height],
    [0, 'rgba(18, 10, 36, 0.6)'],
    [ROAD_END, 'rgba(18, 10, 36, 0.1)'],
    [1, 'rgba(18, 10, 36, 0.8)'],
  )
  surface.fillRect(0, 0, width, height)
}
