import { fixedSteps } from '../kit/frame-loop.ts'
import { lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import { clamp } from '../kit/numbers.ts'
import { glow, picture } from '../kit/paint.ts'
import { type Arena, STEP, WORLD } from './arena.ts'
import { startCamera, stepCamera } from './camera.ts'
import { CLOSED_MS, drawClosingSnake } from './closing-snake.ts'
import { drawArena, type View } from './draw.ts'
import { layGround } from './ground.ts'
import { startDemo } from './match.ts'
import { stepEffects } from './sparks.ts'
import { simStep } from './step.ts'
import { drawTitle, ringOf, titleRatio } from './title.ts'

/** Nothing dies here: after a while the snakes would fill the garden. */
const RENEW_MS = 90_000
/** So far into the play it begins, with long snakes. */
const AHEAD_SEC = 8
/** Height of the line above the title. */
const EYEBROW = 26

/** Title and garden for a window. The words' ground fades in over the last pixels of the garden. */
function layout({ width, height, free }: Stage) {
  const onDesk = free.width < width
  const play = onDesk ? 0.38 * free.height : Math.min(62, 0.25 * free.height)
  const wide = Math.min(0.8 * free.width, 690, (free.height - EYEBROW - play) / titleRatio)
  const title = {
    x: free.x + (free.width - wide) / 2,
    y: free.y + EYEBROW + (onDesk ? 0.08 * free.height : 0),
    width: wide,
    height: wide * titleRatio,
  }
  const foot = title.y + title.height
  const view: View = {
    width,
    height: onDesk ? height : free.y + free.height,
    // The leader is seen below the name.
    at: { x: free.x + 0.7 * free.width, y: foot + (onDesk ? 0.16 * free.height : 26) },
  }
  return { title, view }
}

/** Bots among themselves around the game's name. */
export function playLobby(arena: Arena) {
  let cam = startCamera()
  let place: ReturnType<typeof layout>
  let ground: Element
  let age = 0
  let renewed = 0
  const steps = fixedSteps(() => simStep(arena))

  function renew() {
    renewed = age
    startDemo(arena)
    for (let n = 0; n < AHEAD_SEC / STEP; n++) simStep(arena)
    cam = startCamera(arena.snakes[0]!.head, 0.9)
  }
  /** The garden fills the picture, whoever goes to its border. */
  function stayInside({ width, height, at }: View) {
    cam.x = clamp(cam.x, at.x / cam.zoom, WORLD - (width - at.x) / cam.zoom)
    cam.y = clamp(cam.y, at.y / cam.zoom, WORLD - (height - at.y) / cam.zoom)
  }

  lobbyScene({
    place(_, stage, layer) {
      place = layout(stage)
      ground = layer
      const { x, y, width, height } = place.title
      const title = picture(stage.width, y + height + 0.4 * width, surface => {
        glow(surface, x + width / 2, y + height / 2, 0.8 * width, '#22c55e', 0.2, 0.7)
        drawTitle(surface, x, y, width)
      })
      title.className = 'title'
      title.style.width = `${stage.width}px`
      layer.append(title)
    },
    playsIn: () => ({ x: 0, y: 0, ...place.view }),
    play(surface, { width, height }, ms) {
      if (arena.phase !== 'lobby' || !arena.snakes.length || age - renewed > RENEW_MS) renew()
      age += ms
      steps(ms)
      stepEffects(arena, ms / 1000)
      stepCamera(cam, arena, Math.min(width, height), ms / 1000)
      stayInside(place.view)
      layGround(ground, cam, place.view)
      drawArena(surface, cam, place.view, arena)
      // Where nothing moves, the name is complete.
      drawClosingSnake(surface, ringOf(place.title), age || CLOSED_MS)
    },
  })
}
