/*
 * Draws short labels by way of a cache of small canvases, one for each mix of text, colour and
 * size. Each stamp also marks its box in the view, so that it can be wiped before the next
 * picture.
 */
import { picture, type Surface } from '../kit/paint.ts'
import { mark, type View } from './walls.ts'

const made = new Map<string, HTMLCanvasElement>()

/** Writes a short text around a place. It is drawn once and stamped from then on: letters are slow. */
export function stampText(
  surface: Surface,
  view: View,
  text: string,
  colour: string,
  size: number,
  x: number,
  y: number,
) {
  const [width, height] = [(text.length + 2) * size, 1.5 * size]
  const key = `${text} ${colour} ${size}`
  let drawn = made.get(key)
  if (!drawn) {
    drawn = picture(width, height, letters => {
      letters.font = `800 ${size}px "Plus Jakarta Sans Variable", sans-serif`
      letters.textAlign = 'center'
      letters.textBaseline = 'middle'
      letters.lineJoin = 'round'
      // The outline goes first: the fill then covers its inner half and the letters keep their
      // full shape.
      letters.lineWidth = size / 4
      letters.strokeStyle = 'rgba(18, 5, 17, 0.85)'
      letters.strokeText(text, width / 2, height / 2)
      letters.fillStyle = colour
      letters.fillText(text, width / 2, height / 2)
    })
    made.set(key, drawn)
  }
  mark(view, x, y, width, height)
  surface.drawImage(drawn, x - width / 2, y - height / 2, width, height)
}
