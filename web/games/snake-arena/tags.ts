/*
 * Draws the name tag above a snake from a small picture that is painted once and then reused.
 * `drawTag` asks `tagOf` for it, which keeps the pictures by name and by whether the snake is a
 * peer. A photo loaded through `showFace` appears on peers' tags only; pictures made earlier lack
 * it, so its arrival empties the store.
 */
import { photoAddress } from '#web/person/avatar-address.ts'
import { picture, type Surface } from '../kit/paint.ts'
import type { Snake } from './snake.ts'

const WIDTH = 160
const FACE = 38
const HEIGHT = FACE + 20
const made = new Map<string, HTMLCanvasElement>()
let photo: HTMLImageElement | undefined

/** The opponent of a duel carries their face above the name. */
export function showFace(url: string) {
  const image = new Image()
  image.onload = () => {
    photo = image
    made.clear()
  }
  image.src = photoAddress(url) ?? ''
}

function drawFace(surface: Surface, image: HTMLImageElement, color: string) {
  // The radius of 17.5 leaves room for half of the ring's width of 3, so the ring ends exactly at
  // the edge of the face area.
  const [x, y, r] = [WIDTH / 2, FACE / 2, FACE / 2 - 1.5]
  surface.save()
  surface.beginPath()
  surface.arc(x, y, r, 0, 2 * Math.PI)
  surface.clip()
  // The largest square from the top of the photo, centred sideways: 400 by 300 gives a side of 300
  // that starts at 50.
  const side = Math.min(image.naturalWidth, image.naturalHeight)
  surface.drawImage(image, (image.naturalWidth - side) / 2, 0, side, side, x - r, y - r, 2 * r, 2 * r)
  // Ends the clip before the ring is drawn, or its outer half would be cut away.
  surface.restore()
  surface.strokeStyle = color
  surface.lineWidth = 3
  surface.beginPath()
  surface.arc(x, y, r, 0, 2 * Math.PI)
  surface.stroke()
}

function tagOf({ name, isPeer, colorA }: Snake) {
  const key = name + isPeer
  const known = made.get(key)
  if (known) return known
  const tag = picture(WIDTH, HEIGHT, surface => {
    if (isPeer && photo) drawFace(surface, photo, colorA)
    surface.font = '700 11px "Plus Jakarta Sans Variable", sans-serif'
    surface.textAlign = 'center'
    surface.lineJoin = 'round'
    surface.lineWidth = 3
    surface.strokeStyle = 'rgba(10, 4, 16, 0.9)'
    // The last argument squeezes a long name into 152 pixels instead of letting it run off the
    // picture.
    surface.strokeText(name, WIDTH / 2, HEIGHT - 6, WIDTH - 8)
    surface.fillStyle = 'rgba(255, 255, 255, 0.92)'
    surface.fillText(name, WIDTH / 2, HEIGHT - 6, WIDTH - 8)
  })
  made.set(key, tag)
  return tag
}

/** Names are pictures: text is slow to draw sixty times a second. */
export function drawTag(surface: Surface, snake: Snake, r: number) {
  const { x, y } = snake.head
  surface.drawImage(tagOf(snake), x - WIDTH / 2, y - r - HEIGHT - 4, WIDTH, HEIGHT)
}
