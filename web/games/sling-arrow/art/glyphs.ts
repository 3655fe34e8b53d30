import { picture, type Surface } from '../../kit/paint.ts'
import type { Target } from '../targets.ts'

/** Emoji by the size in which they were drawn: letters are costly in every frame. */
const glyphs = new Map<string, HTMLCanvasElement>()
function glyph(text: string, size: number): HTMLCanvasElement {
  const key = text + size
  const known = glyphs.get(key)
  if (known) return known
  const made = picture(2 * size, 2 * size, surface => {
    surface.font = `${size}px serif`
    surface.textAlign = 'center'
    surface.textBaseline = 'middle'
    surface.fillText(text, size, size)
  })
  glyphs.set(key, made)
  return made
}
const stamp = (surface: Surface, text: string, size: number) =>
  surface.drawImage(glyph(text, size), -size, -size, 2 * size, 2 * size)

export function drawEmojiTarget(surface: Surface, { x, y, r, type }: Target) {
  surface.save()
  surface.translate(x, y)
  stamp(surface, type.e, (36 * r) / 20)
  surface.restore()
}

/** A ball rolls the way it flies, and back when it turns. */
export function drawBall(surface: Surface, { x, y, r, vx, t, type }: Target) {
  surface.save()
  surface.translate(x, y)
  surface.rotate(0.5 * t * vx)
  stamp(surface, type.e, Math.floor(1.7 * r))
  surface.restore()
}
