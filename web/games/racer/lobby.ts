/*
 * Shows the start screen: a demo drive under the painted title. layout() divides the window, and
 * place() paints the outlook and the title for it. play() then advances the same race object that
 * the match uses and draws it into the strip that place() has measured, so place() has to run
 * first.
 */
import { fixedSteps } from '../kit/frame-loop.ts'
import { lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import { picture } from '../kit/paint.ts'
import { simBots } from './bots.ts'
import { simStep } from './drive.ts'
import { type Race, startDemo } from './race.ts'
import { viewOf } from './scene/project.ts'
import type { Scene } from './scene/scene.ts'
import { drawTitle, drawTraffic, titleRatio } from './title.ts'
import { STEP } from './tuning.ts'
import { drawOutlook } from './world.ts'

/** Height of the line above the title. */
const EYEBROW = 26

/** Title, horizon and road for a window. */
function layout({ width, height, free }: Stage) {
  // Something stands beside the free area if that is narrower than the window. The road then runs
  // down to the window's edge, otherwise to the end of the free area.
  const onDesk = free.width < width
  const road = onDesk ? 0.42 * free.height : Math.min(120, 0.33 * free.height)
  // The name stands on the horizon.
  const wide = Math.min(0.8 * free.width, 620, (free.height - EYEBROW - 0.84 * road) / titleRatio)
  const x = free.x + free.width / 2
  const title = { x: x - wide / 2, y: free.y + EYEBROW + (onDesk ? 0.05 * free.height : 0), width: wide }
  const foot = onDesk ? height : free.y + free.height
  const horizon = Math.round(foot - road)
  // The road runs below the words, too.
  const half = Math.max(x, width - x)
  // The view is centred on x and reaches the farther edge. With a width of 1000 and x at 300, half
  // is 700: the view is 1400 wide and starts at -400, so it ends at 1000.
  const view = viewOf(2 * half, 2 * (foot - horizon))
  return { title, x, foot, horizon, left: x - half, view }
}

/** The demo drive below the game's name. */
export function playLobby(race: Race, { render }: Scene, seed: () => string) {
  let place: ReturnType<typeof layout>
  let title: HTMLCanvasElement
  let age = 0
  const steps = fixedSteps(() => {
    simStep(race)
    if (!race.inDuel) simBots(race, STEP)
  })

  return lobbyScene({
    place(surface, stage) {
      place = layout(stage)
      const { x, horizon } = place
      const { width, y } = place.title
      const middle = y + (width * titleRatio) / 2
      drawOutlook(surface, {
        ...stage,
        x,
        horizon,
        sun: { y: Math.min(middle + 0.12 * width, horizon), radius: 0.36 * width },
        night: race.rampT,
      })
      // Painted once for each placing; the frames just copy it.
      title = picture(width, width * titleRatio, on => drawTitle(on, 0, 0, width))
    },
    playsIn: ({ width, free }) => ({ x: 0, y: free.y, width, height: place.foot - free.y }),
    play(surface, _stage, ms) {
      // After a match the phase is 'over', so the first frame back here lays out a new demo. The
      // seed is asked for at that moment, not earlier.
      if (race.phase !== 'lobby') startDemo(race, seed())
      age += ms
      steps(ms)
      surface.save()
      // Puts the bottom edge of the view on the foot of the road.
      surface.translate(place.left, place.foot - place.view.height)
      render(surface, race, place.view, age, ms)
      surface.restore()
      const { x, y, width } = place.title
      surface.drawImage(title, x, y, width, width * titleRatio)
      if (age) drawTraffic(surface, x, y, width, age)
    },
  })
}
