import { fade, gradient, picture as paint, type Surface } from '../kit/paint.ts'
import { picture } from './pictures.ts'
import { CASE } from './texts.ts'
import { WINDOWS } from './villa.ts'

/** Light of the detectives' torches. */
export const TORCHES = ['#ff3d9e', '#38bdf8'] as const

export interface Sitter {
  /** Before any light falls on them, in the light of each torch, and in that of both. */
  dark: HTMLCanvasElement
  lit: [HTMLCanvasElement, HTMLCanvasElement]
  caught: HTMLCanvasElement
}

const { width, height } = WINDOWS[0]!
/** Pixels for each unit of the villa. */
const SCALE = 2

/** The suspects as they stand at their windows. */
export async function sitters(): Promise<Sitter[]> {
  const draw = async (id: string): Promise<Sitter> => {
    const image = picture(id)
    await image.decode()
    const tinted = (tint: string, share: number) =>
      paint(
        width,
        height,
        surface => {
          surface.drawImage(image, -3, height - width - 5, width + 6, width + 6)
          surface.globalCompositeOperation = 'source-atop'
          surface.fillStyle = fade(tint, share)
          surface.fillRect(0, 0, width, height)
        },
        SCALE,
      )
    return {
      dark: tinted('#080510', 0.88),
      lit: [tinted('#b0005e', 0.42), tinted('#0369a1', 0.42)],
      caught: tinted('#ffffff', 0),
    }
  }
  return Promise.all(CASE.suspects.map(({ id }) => draw(id)))
}

/** Length of a beam's picture. */
export const BEAM = 200
/** A cone of light that leaves the left edge's middle and reaches the right edge. */
export const beamOf = (colour: string) =>
  paint(
    BEAM,
    80,
    surface => {
      // Several cones in each other, so that the edges are soft.
      for (const half of [40, 33, 26, 19]) {
        surface.fillStyle = gradient(
          surface,
          [0, 0, BEAM, 0],
          [0, fade(colour, 0.2)],
          [0.8, fade(colour, 0.07)],
          [1, fade(colour, 0)],
        )
        surface.beginPath()
        surface.moveTo(0, 38)
        surface.lineTo(BEAM, 40 - half)
        surface.lineTo(BEAM, 40 + half)
        surface.lineTo(0, 42)
        surface.fill()
      }
    },
    1,
  )

/** Two raised hands, on both sides of a head. */
export const hands = () =>
  paint(
    width,
    26,
    surface => {
      for (const side of [-1, 1]) {
        surface.save()
        surface.translate(width / 2 + side * 21, 0)
        surface.scale(side, 1)
        drawHand(surface)
        surface.restore()
      }
    },
    SCALE,
  )
function drawHand(surface: Surface) {
  surface.strokeStyle = surface.fillStyle = '#f1cbaf'
  surface.lineCap = 'round'
  surface.lineWidth = 2.6
  surface.beginPath()
  for (const [x, y] of [
    [-3.6, 4],
    [-1.2, 2.2],
    [1.2, 2.4],
    [3.6, 4.4],
    [-7, 10],
  ] as const) {
    surface.moveTo(x * 0.7, 12)
    surface.lineTo(x, y)
  }
  surface.stroke()
  surface.beginPath()
  surface.roundRect(-4.4, 8, 8.8, 9, 3.5)
  surface.fill()
  surface.fillStyle = '#faf7f3'
  surface.fillRect(-4, 17, 8, 9)
}
