import { fade, glow, gradient, picture, type Surface } from '../kit/paint.ts'

/** Pixels; the cap is wider than what a bird can hit. */
const CAP = 22
const RIM = 6
const GLOW = 14
const CORNER = 8
/** What a pipe's picture takes beside its body. */
export const PIPE_EDGE = RIM + GLOW + 6

const LAMP = '#ffe08a'

/** A pipe that hangs from above: its mouth is at the foot of the picture. `lit` is how it looks once it was passed. */
function drawPipe(surface: Surface, width: number, length: number, lit: boolean) {
  const [left, foot] = [PIPE_EDGE, length - PIPE_EDGE]
  const pink = gradient(
    surface,
    [left - RIM, 0, left + width + RIM, 0],
    [0, '#ec1380'],
    [0.5, '#ff4da6'],
    [1, '#a8126b'],
  )
  surface.shadowColor = 'rgba(236, 19, 128, 0.55)'
  // Shadows keep device pixels.
  surface.shadowBlur = GLOW * surface.getTransform().a
  surface.fillStyle = pink
  surface.fillRect(left, -GLOW * 4, width, foot + GLOW * 4 - CAP / 2)
  surface.beginPath()
  surface.roundRect(left - RIM, foot - CAP, width + 2 * RIM, CAP, CORNER)
  surface.fill()
  surface.shadowColor = 'transparent'

  // Light along the left, shade at the right and under the cap.
  surface.fillStyle = 'rgba(255, 255, 255, 0.3)'
  surface.fillRect(left + width * 0.14, 0, width * 0.08, foot - CAP)
  surface.fillStyle = 'rgba(60, 4, 48, 0.22)'
  surface.fillRect(left + width * 0.8, 0, width * 0.2, foot - CAP)
  surface.fillStyle = gradient(
    surface,
    [0, foot - CAP - 10, 0, foot - CAP],
    [0, 'rgba(60, 4, 48, 0)'],
    [1, 'rgba(60, 4, 48, 0.4)'],
  )
  surface.fillRect(left, foot - CAP - 10, width, 10)
  surface.fillStyle = 'rgba(255, 255, 255, 0.36)'
  surface.beginPath()
  surface.roundRect(left, foot - CAP + 4, width * 0.5, 4, 2)
  surface.fill()

  // Three lamps in the cap; a bird that comes through lights them.
  for (const at of [0.2, 0.5, 0.8]) {
    const [x, y] = [left + width * at, foot - CAP / 2 + 2]
    if (lit) glow(surface, x, y, 20, LAMP, 0.9)
    surface.fillStyle = lit ? '#fff6d6' : fade('#3c0430', 0.45)
    surface.beginPath()
    surface.arc(x, y, 3.2, 0, 2 * Math.PI)
    surface.fill()
  }
}

interface PipePictures {
  length: number
  hanging: HTMLCanvasElement
  standing: HTMLCanvasElement
}

/** Both halves of a pipe, as long as the longest. */
export function pipePictures(width: number, longest: number, scale: number, lit: boolean): PipePictures {
  const [wide, length] = [width + 2 * PIPE_EDGE, Math.ceil(longest) + 2 * PIPE_EDGE]
  const hanging = picture(wide, length, surface => drawPipe(surface, width, length, lit), scale)
  const standing = picture(
    wide,
    length,
    surface => {
      surface.translate(0, length)
      surface.scale(1, -1)
      drawPipe(surface, width, length, lit)
    },
    scale,
  )
  return { length, hanging, standing }
}
