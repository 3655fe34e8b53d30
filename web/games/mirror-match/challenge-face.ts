import { element } from '#web/frame/dom.ts'
import { picture } from '../kit/paint.ts'
import type { Challenge } from './challenges.ts'
import { drawFace, pose } from './face.ts'

/** The colour of what both have to show. */
export const GOLD = '#ffd479'

/** Hats and hands reach beyond the head: a part of the side that it takes. */
const HEAD = 0.37

/** A challenge as a drawn face, a square of that side. Its text is the emoji. */
export function challengeFace({ emoji, pose: given }: Challenge, side: number, colour = GOLD): HTMLElement {
  const drawn = picture(side, side, surface => {
    surface.translate(side / 2, side * 0.54)
    drawFace(surface, side * HEAD, colour, pose(given))
  })
  Object.assign(drawn.style, { width: `${side}px`, height: `${side}px` })
  const root = element('span', 'challenge-face', drawn)
  root.role = 'img'
  root.ariaLabel = emoji
  return root
}
