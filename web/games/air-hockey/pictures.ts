/*
 * Paints the table and the discs into pictures of their own. Drawing is done in table units, and
 * `density` tells how many surface pixels one of them takes; only shadows have to be multiplied by
 * it here. `makeTable` lays ground, light, holes, lines, goals and words over each other in that
 * order, while `makeDisc` serves puck and paddles alike. The colours are read at each call, so
 * after a change of colours the pictures have to be made again.
 */
import { fade, glow, gradient, picture, type Surface } from '../kit/paint.ts'
import { colours, PUCK_COLOR, TABLE_COLOR } from './colours.ts'
import { GOAL_W, GOAL_X1, GOAL_X2, HALF_Y, PADDLE_R, PUCK_R, TABLE_H, TABLE_W } from './table.ts'

const TURN = 2 * Math.PI
const MIDDLE = TABLE_W / 2
/** Room for the light around a disc. */
const MARGIN = 26

const disc = (surface: Surface, x: number, y: number, r: number, colour: string) => {
  surface.fillStyle = colour
  surface.beginPath()
  surface.arc(x, y, r, 0, TURN)
  surface.fill()
}
const ring = (surface: Surface, x: number, y: number, r: number, width: number, colour: string) => {
  surface.strokeStyle = colour
  surface.lineWidth = width
  surface.beginPath()
  surface.arc(x, y, r, 0, TURN)
  surface.stroke()
}
/** `density`: surface pixels of a table unit. Shadows don't grow with the drawing. */
const shine = (surface: Surface, colour: string, blur: number, density: number) => {
  // A blur of 26 units at a density of 2 is set as 52. It stays on for later drawing, so callers
  // put it between `save` and `restore`.
  surface.shadowColor = colour
  surface.shadowBlur = blur * density
}

/** The empty table, lit by its two sides. */
export const makeTable = (density: number) =>
  picture(
    TABLE_W,
    TABLE_H,
    surface => {
      const { own, rival } = colours
      const fill = (colour: string, y: number, height: number) => {
        surface.fillStyle = colour
        surface.fillRect(0, y, TABLE_W, height)
      }
      // The ground comes first; the two faint tints over it mark the rival's upper half and the
      // own lower one.
      fill(TABLE_COLOR, 0, TABLE_H)
      fill(fade(rival, 0.045), 0, HALF_Y)
      fill(fade(own, 0.05), HALF_Y, HALF_Y)
      for (const [colour, y] of [
        [rival, 0],
        [own, TABLE_H],
      ] as const)
        glow(surface, MIDDLE, y, 330, colour, 0.3, 0.8)
      // The sky in the polish.
      surface.fillStyle = gradient(
        surface,
        [0, 160, TABLE_W, 660],
        [0.3, 'rgba(190, 226, 255, 0)'],
        [0.42, 'rgba(190, 226, 255, 0.055)'],
        [0.5, 'rgba(190, 226, 255, 0.02)'],
        [0.56, 'rgba(190, 226, 255, 0.045)'],
        [0.66, 'rgba(190, 226, 255, 0)'],
      )
      surface.fillRect(0, 0, TABLE_W, TABLE_H)
      // The holes that the air comes from.
      for (let y = 15; y < TABLE_H; y += 30)
        for (let x = 15; x < TABLE_W; x += 30) disc(surface, x, y, 1.3, 'rgba(255, 255, 255, 0.1)')

      surface.strokeStyle = 'rgba(255, 255, 255, 0.35)'
      surface.lineWidth = 3
      surface.setLineDash([12, 12])
      surface.beginPath()
      surface.moveTo(0, HALF_Y)
      surface.lineTo(TABLE_W, HALF_Y)
      surface.stroke()
      // Back to unbroken lines, or the rings below would be dashed too.
      surface.setLineDash([])
      ring(surface, MIDDLE, HALF_Y, 90, 2, 'rgba(255, 255, 255, 0.22)')
      disc(surface, MIDDLE, HALF_Y, 9, 'rgba(255, 255, 255, 0.35)')
      // Centred on the end lines, so half of each ring falls outside the picture and a half circle
      // stays, from x = 170 to 430.
      for (const y of [0, TABLE_H]) ring(surface, MIDDLE, y, 130, 2, 'rgba(255, 255, 255, 0.13)')

      for (const [colour, mouth, post] of [
        [rival, 0, 4],
        [own, TABLE_H - 6, TABLE_H - 4],
      ] as const) {
        // Only the bar in the goal's mouth shines: after `restore` the posts are drawn without a
        // shadow.
        surface.save()
        shine(surface, colour, 26, density)
        surface.fillStyle = colour
        surface.fillRect(GOAL_X1, mouth, GOAL_W, 6)
        surface.restore()
        for (const x of [GOAL_X1, GOAL_X2]) disc(surface, x, post, 5, colour)
      }

      // No side is told by its colour alone.
      surface.textAlign = 'center'
      surface.font = `800 18px ${FONT}`
      surface.fillStyle = fade(rival, 0.16)
      surface.fillText('R I V A L', MIDDLE, 150)
      surface.fillStyle = fade(own, 0.18)
      surface.fillText('Y O U', MIDDLE, 758)
    },
    density,
  )

/**
 * `makeTable` reads this when it is called, so it must not be called before this line has run.
 */
export const FONT = '"Plus Jakarta Sans Variable", sans-serif'

export interface Sprite {
  image: HTMLCanvasElement
  /** Of the square, in table units. */
  size: number
}

/** A disc with its light: with a core it is a paddle, without one the puck. */
export function makeDisc(r: number, colour: string, density: number, withCore = false): Sprite {
  // A puck of 20 gets a square of 2 * (20 + 26) = 92, a paddle of 38 one of 128. The light has to
  // fade out within it.
  const size = 2 * (r + MARGIN)
  const middle = size / 2
  const image = picture(
    size,
    size,
    surface => {
      surface.save()
      shine(surface, colour, 22, density)
      disc(surface, middle, middle, r, colour)
      surface.restore()
      if (withCore) {
        disc(surface, middle, middle, 0.55 * r, TABLE_COLOR)
        disc(surface, middle, middle, 0.18 * r, colour)
      } else ring(surface, middle, middle, 0.6 * r, 2, 'rgba(21, 10, 19, 0.85)')
      // Lamplight on the rim.
      surface.lineCap = 'round'
      surface.strokeStyle = 'rgba(255, 255, 255, 0.55)'
      surface.lineWidth = 0.07 * r
      surface.beginPath()
      // Angles run clockwise from the right, so this is the upper left of the rim, ending at the
      // very top.
      surface.arc(middle, middle, 0.84 * r, Math.PI * 1.05, Math.PI * 1.5)
      surface.stroke()
    },
    density,
  )
  return { image, size }
}

export const makeDiscs = (density: number) => ({
  puck: makeDisc(PUCK_R, PUCK_COLOR, density),
  own: makeDisc(PADDLE_R, colours.own, density, true),
  rival: makeDisc(PADDLE_R, colours.rival, density, true),
})
