import { fillPage, quality } from '../kit/canvas.ts'
import { byId } from '../kit/dom.ts'
import type { Arena } from './arena.ts'
import { startCamera, stepCamera } from './camera.ts'
import { drawArena, type View } from './draw.ts'
import { layGround } from './ground.ts'
import { drawMinimap } from './minimap.ts'

/** The window on the arena: a camera that follows the player, and the map. */
export function arenaScreen(arena: Arena) {
  const canvas = byId<HTMLCanvasElement>('arenaCanvas')
  const surface = canvas.getContext('2d')!
  let cam = startCamera()
  let view: View

  function draw() {
    layGround(canvas.parentElement!, cam, view)
    drawArena(surface, cam, view, arena)
  }
  let resize = () => {}
  const picture = quality('snakePerf', () => resize())
  resize = fillPage(
    canvas,
    () => picture.scale,
    (width, height) => {
      view = { width, height, at: { x: width / 2, y: height / 2 } }
      if (arena.host) draw()
    },
  )
  return {
    /** A match begins near and sees farther from there on. */
    begin() {
      cam = startCamera(arena.host!.head)
    },
    frame(ms: number, now: number) {
      // Only play says how fast this phone is.
      if (arena.phase === 'playing') picture.frame(now)
      stepCamera(cam, arena, Math.min(view.width, view.height), ms / 1000)
      draw()
      drawMinimap(arena, cam, view)
    },
  }
}
