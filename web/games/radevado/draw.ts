import { clamp } from '../kit/numbers.ts'
import { mix, picture, type Surface } from '../kit/paint.ts'
import { BIRD_R, type Bird, GONE_Y } from './bird.ts'
import { birdPictures, stampBird } from './bird-picture.ts'
import { FIRST_PIPE_X, gapFor, gapSize, PIPE_SPACING, PIPE_W, pipeX } from './course.ts'
import { cloudPictures, drawFar, drawGround, type View } from './far.ts'
import { PIPE_EDGE, pipePictures } from './pipe-picture.ts'
import { guess } from './rivals.ts'
import type { Run } from './run.ts'
import type { Sky } from './sky.ts'

/** Share of the width at which the player's bird stays. */
export const BIRD_X = 0.3
/** More than the widest window shows. */
const PIPES = 7
/** A pipe's lamps go on within so many milliseconds. */
const LIGHTING_MS = 260
const TAG = { width: 200, height: 20 }

export const screenX = ({ width, height, at }: View, d: number) => BIRD_X * width + (d - at) * height

/** What is stamped in a flight's frames: for one height of the course, below `top`, and one fineness of its surface. */
function makePictures(height: number, top: number, scale: number) {
  const [wide, longest] = [PIPE_W * height, 0.7 * height + top]
  return {
    scale,
    pipes: pipePictures(wide, longest, scale, false),
    lit: pipePictures(wide, longest, scale, true),
    // What can be hit is a little smaller than what is seen.
    birds: birdPictures((BIRD_R * height) / 0.85, scale),
    tags: new Map<string, HTMLCanvasElement>(),
  }
}

/** Draws moments of a run above the sky. */
export function painter() {
  let clouds: ReturnType<typeof cloudPictures>
  let pictures: ReturnType<typeof makePictures>
  let isOld = true
  let [top, fineness] = [0, 1]
  /** When each pipe's lamps went on. */
  let litAt = new Map<number, number>()

  /** Somebody's name as a picture: letters are slow to draw. */
  function tagOf({ name, tint, alive }: Bird & { name: string; tint: string }) {
    const text = alive ? name : `💀 ${name}`
    const key = text + tint
    let tag = pictures.tags.get(key)
    if (!tag) {
      tag = picture(TAG.width, TAG.height, surface => drawTag(surface, text, tint), pictures.scale)
      pictures.tags.set(key, tag)
    }
    return tag
  }

  function drawPipe(surface: Surface, view: View, run: Run, pipe: number, now: number) {
    const { height } = view
    // On whole pixels of the surface a picture is copied, elsewhere it is calculated.
    const whole = (value: number) => Math.round(value * pictures.scale) / pictures.scale
    const wide = PIPE_W * height + 2 * PIPE_EDGE
    const left = whole(screenX(view, pipeX(pipe)) - wide / 2)
    const middle = gapFor(run.course, pipe) * height
    const half = (gapSize(pipe) * height) / 2
    const put = ({ hanging, standing, length }: typeof pictures.pipes) => {
      const [w, h] = [hanging.width / pictures.scale, hanging.height / pictures.scale]
      surface.drawImage(hanging, left, whole(middle - half - length + PIPE_EDGE), w, h)
      surface.drawImage(standing, left, whole(middle + half - PIPE_EDGE), w, h)
    }
    const on = litAt.get(pipe)
    const share = on === undefined ? 0 : clamp((now - on) / LIGHTING_MS, 0, 1)
    if (share < 1) put(pictures.pipes)
    if (!share) return
    surface.globalAlpha = share
    put(pictures.lit)
    surface.globalAlpha = 1
  }

  function drawPipes(surface: Surface, view: View, run: Run, now: number) {
    const first = Math.max(0, Math.floor((view.at - FIRST_PIPE_X) / PIPE_SPACING) - 1)
    for (let pipe = first; pipe < first + PIPES; pipe++) {
      const x = screenX(view, pipeX(pipe))
      if (x > view.width + 80) break
      if (x >= -80) drawPipe(surface, view, run, pipe, now)
    }
  }

  function drawOther(surface: Surface, view: View, bird: Bird & { name: string; tint: string }, now: number) {
    const [x, y] = [screenX(view, bird.d), bird.y * view.height]
    if ((!bird.alive && bird.y > GONE_Y) || x < -60 || x > view.width + 60) return
    surface.globalAlpha = 0.55
    stampBird(surface, pictures.birds, { x, y, rot: bird.rot }, now - bird.flapAt, bird.tint)
    surface.globalAlpha = 0.9
    const top = y - pictures.birds.size - 10
    surface.drawImage(tagOf(bird), x - TAG.width / 2, top - 14, TAG.width, TAG.height)
    surface.globalAlpha = 1
  }

  return {
    /** `above` are the window's pixels over the course: pipes hang down from there. */
    size(width: number, height: number, scale: number, above = 0) {
      clouds = cloudPictures(width, height, scale)
      ;[top, fineness] = [above, scale]
      // Made with the next flight: the start screen doesn't wait for them.
      isOld = true
    },
    /** A new flight: no pipe is lit yet. */
    begin() {
      litAt = new Map()
    },
    light(pipe: number, now: number) {
      if (!litAt.has(pipe)) litAt.set(pipe, now)
    },
    /** The place alone, as it is behind a result. */
    drawPlace(surface: Surface, view: View, sky: Sky, now: number) {
      drawFar(surface, view, sky, clouds, now)
      drawGround(surface, view)
    },
    draw(surface: Surface, view: View, run: Run, sky: Sky, now: number) {
      if (isOld) pictures = makePictures(view.height, top, fineness)
      isOld = false
      drawFar(surface, view, sky, clouds, now)
      drawPipes(surface, view, run, now)
      drawGround(surface, view)
      for (const bot of run.bots) drawOther(surface, view, bot, now)
      for (const ghost of run.ghosts.values())
        drawOther(surface, view, { ...ghost, ...guess(ghost, now) }, now)
      const { rot, flapAt, y, alive } = run.bird
      if (!alive && y > GONE_Y) return
      const place = { x: BIRD_X * view.width, y: y * view.height, rot }
      stampBird(surface, pictures.birds, place, now - flapAt)
    },
  }
}

function drawTag(surface: Surface, text: string, tint: string) {
  surface.font = '700 11px "Plus Jakarta Sans Variable", sans-serif'
  surface.textAlign = 'center'
  surface.lineWidth = 3
  surface.lineJoin = 'round'
  surface.strokeStyle = 'rgba(28, 10, 30, 0.7)'
  surface.fillStyle = mix(tint, '#ffffff', 0.45)
  surface.strokeText(text, TAG.width / 2, 14)
  surface.fillText(text, TAG.width / 2, 14)
}
