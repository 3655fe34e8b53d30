/*
 * Draws each thing once on a canvas of its own, so that a frame only has to copy images. stampsFor
 * builds the set for one scale and window size; most of its members are functions that draw at the
 * first request for a fruit, colour or power-up and hand back the same picture afterwards. stamp
 * and stampTurned then place a picture by its middle and radius. Sharpness is fixed when a set is
 * made, so another scale or size needs a new set.
 */
import { fade, glow, mix, picture, type Surface } from '../kit/paint.ts'
import { drawBall, drawGloss, drawHalf, drawSkin } from './fruit-picture.ts'
import type { Popup, Stain } from './marks.ts'
import { BOMB_R, FRUIT_TYPES, type Fruit, GOLDEN, POWERUP_R, POWERUP_TYPES, type Powerup } from './tables.ts'
import { drawBomb, drawPowerup, drawSign } from './thing-picture.ts'

const FONT = '"Plus Jakarta Sans Variable", system-ui, sans-serif'
/**
 * The texts kept at one time; at this number all are dropped and drawn again when next asked for.
 */
const MOST_TEXTS = 60
const BLOTS = 7

type Text = Pick<Popup, 'text' | 'color' | 'size' | 'glow'>
type Draw = (surface: Surface) => void

/** A picture of something with a radius of 1, `reach` radii from its middle to each edge. */
interface Stamp {
  image: HTMLCanvasElement
  reach: number
}
/** `r` is the radius in pixels of the surface at which it is sharp. */
const stampOf = (r: number, reach: number, draw: Draw): Stamp => {
  const image = picture(
    2 * reach,
    2 * reach,
    surface => {
      // Moves the origin to the middle, so that drawings can work around (0, 0) with a radius of
      // 1.
      surface.translate(reach, reach)
      draw(surface)
    },
    r,
  )
  return { image, reach }
}
export function stamp(surface: Surface, { image, reach }: Stamp, x: number, y: number, r: number) {
  // The image is wider than the thing itself: with a reach of 1.04 and r = 25 it spans 52 pixels,
  // and the drawing's radius of 1 comes out as 25.
  const half = reach * r
  surface.drawImage(image, x - half, y - half, 2 * half, 2 * half)
}
export function stampTurned(surface: Surface, what: Stamp, x: number, y: number, r: number, turn: number) {
  surface.save()
  surface.translate(x, y)
  surface.rotate(turn)
  stamp(surface, what, 0, 0, r)
  surface.restore()
}

/**
 * Keys are compared as a Map does: strings by value, but a Fruit or Powerup by identity, so a
 * copied object would get pictures of its own.
 */
const once = <Key, T>(make: (key: Key) => T) => {
  const made = new Map<Key, T>()
  return (key: Key) => {
    if (!made.has(key)) made.set(key, make(key))
    return made.get(key)!
  }
}

/** Three discs over each other, and what has splashed off them. */
function drawBlot(surface: Surface, color: string, seed: number) {
  surface.fillStyle = color
  const dot = (x: number, y: number, r: number) => {
    surface.beginPath()
    surface.arc(x, y, r, 0, 2 * Math.PI)
    surface.fill()
  }
  // The discs shrink from 0.55 to 0.43 and 0.31. Sines of the seed stand in for chance, so a seed
  // gives the same blot whenever it is drawn.
  for (const n of [0, 1, 2])
    dot(0.45 * Math.sin(seed + 2.4 * n), 0.4 * Math.cos(1.7 * seed + 1.9 * n), 0.55 - 0.12 * n)
  for (let n = 0; n < 14; n++) {
    // Even drops are large and sit at 0.56, on the rim of the discs; odd ones are small and fly
    // out to between 0.9 and 1.2, which is why blots need a reach of 1.3.
    const [way, far] = [seed + 0.9 * n, n % 2 ? 0.9 + 0.3 * Math.abs(Math.sin(3 * seed + 5 * n)) : 0.56]
    dot(
      far * Math.cos(way),
      far * Math.sin(way),
      (n % 2 ? 0.05 : 0.14) + 0.07 * Math.abs(Math.sin(seed + 7 * n)),
    )
  }
}

function textPicture({ text, color, size, glow: glows }: Text, scale: number) {
  // The width is estimated from the number of characters, not measured: "MISS" at size 40 gets 4 ×
  // 40 × 0.72 + 32 = 147.2 by 76. Whatever goes beyond that is cut off at the edge of the canvas.
  const [width, height] = [text.length * size * 0.72 + 32, size + 36]
  return picture(
    width,
    height,
    surface => {
      surface.font = `900 ${size}px ${FONT}`
      surface.textAlign = 'center'
      surface.textBaseline = 'middle'
      surface.lineJoin = 'round'
      if (glows) {
        surface.shadowColor = color
        // A canvas doesn't scale shadow blur with its transform, hence the factor.
        surface.shadowBlur = 14 * scale
        surface.fillStyle = color
        surface.fillText(text, width / 2, height / 2)
        // Otherwise the outline and the final fill would cast the glow again.
        surface.shadowBlur = 0
      }
      // Readable above the sun, too.
      surface.lineWidth = 0.16 * size
      surface.strokeStyle = 'rgba(3, 22, 28, 0.72)'
      surface.strokeText(text, width / 2, height / 2)
      surface.fillStyle = color
      // Filled after the outline, covering its inner half; 0.08 of the size stays visible around
      // the letters.
      surface.fillText(text, width / 2, height / 2)
    },
    scale,
  )
}

/**
 * Everything that a frame is put together from. `scale` is pixels of the surface for one of the page, `size` how large
 * the window makes things.
 */
export function stampsFor(scale: number, size: number) {
  // At scale 4 and size 0.5 a radius of 36 is drawn with 72 pixels. Small things still get at
  // least 8.
  const sharp = (r: number) => Math.max(8, r * size * scale)
  const fruit = once(
    (type: Fruit) =>
      ({
        ball: stampOf(sharp(type.r), 1.04, surface => drawBall(surface, type)),
        skin: stampOf(sharp(type.r), 1.5, surface => drawSkin(surface, type)),
        half: stampOf(sharp(type.r), 1.04, surface => drawHalf(surface, type)),
      }) as const,
  )
  const halo = once((color: string) => stampOf(24, 1, surface => glow(surface, 0, 0, 1, color, 1)))
  const drop = once((color: string) =>
    stampOf(12, 1.1, surface => {
      surface.fillStyle = color
      surface.beginPath()
      surface.arc(0, 0, 1, 0, 2 * Math.PI)
      surface.fill()
      surface.fillStyle = fade(mix(color, '#ffffff', 0.7), 0.8)
      surface.beginPath()
      surface.arc(-0.3, -0.3, 0.34, 0, 2 * Math.PI)
      surface.fill()
    }),
  )
  const blots = once((color: string) =>
    Array.from({ length: BLOTS }, (_, n) => stampOf(34, 1.3, surface => drawBlot(surface, color, n))),
  )
  const texts = new Map<string, HTMLCanvasElement>()
  const all = {
    scale,
    size,
    fruit,
    halo,
    drop,
    gloss: stampOf(sharp(30), 1.04, drawGloss),
    bomb: stampOf(sharp(BOMB_R), 1.4, drawBomb),
    power: once((type: Powerup) => stampOf(sharp(POWERUP_R), 1.2, surface => drawPowerup(surface, type))),
    sign: once((id: Powerup['id']) => stampOf(14 * scale, 1.2, surface => drawSign(surface, id, 1))),
    // A seed of 16.8 gives 16 % 7 = 2, so a stain keeps its shape from frame to frame. Seeds must
    // not be negative, as the index would be too.
    blot: ({ color, seed }: Stain) => blots(color)[Math.floor(seed) % BLOTS]!,
    text(popup: Text) {
      const key = `${popup.text} ${popup.color} ${popup.size}`
      const known = texts.get(key)
      if (known) return known
      if (texts.size >= MOST_TEXTS) texts.clear()
      const made = textPicture(popup, scale)
      texts.set(key, made)
      return made
    },
  }
  // Drawn now and not in the frame in which the first of them flies in.
  for (const type of [...FRUIT_TYPES, GOLDEN]) {
    // Called only to fill the caches. Lemon and golden fruit have the same juice and so share
    // drops and blots.
    fruit(type)
    drop(type.juice)
    blots(type.juice)
  }
  for (const type of POWERUP_TYPES) all.power(type)
  return all
}
export type Stamps = ReturnType<typeof stampsFor>
