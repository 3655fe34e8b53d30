import { byId } from '../kit/dom.ts'
import type { Move } from './board.ts'

/** A shorter way of the finger is a tap. */
const SWIPE_PX = 30

/** Which way a finger went; ways of the same length across and along count as along. */
export function readSwipe(dx: number, dy: number): Move | null {
  if (Math.max(Math.abs(dx), Math.abs(dy)) < SWIPE_PX) return null
  if (Math.abs(dx) > Math.abs(dy)) return dx > 0 ? 'right' : 'left'
  return dy > 0 ? 'down' : 'up'
}

/** One finger anywhere on the page; it is answered as soon as its direction is clear. */
export function attachSwipe(playing: () => boolean, push: (move: Move) => void) {
  let start: { x: number; y: number } | undefined
  const read = ({ changedTouches }: TouchEvent) => {
    if (!start || !playing()) return
    const { clientX, clientY } = changedTouches[0]!
    const move = readSwipe(clientX - start.x, clientY - start.y)
    if (!move) return
    start = undefined
    push(move)
  }
  const options = { passive: true }
  addEventListener(
    'touchstart',
    ({ touches }) => {
      const { clientX: x, clientY: y } = touches[0]!
      // A second finger is no swipe.
      start = touches.length === 1 ? { x, y } : undefined
    },
    options,
  )
  addEventListener('touchmove', read, options)
  addEventListener('touchend', read, options)
}

/** Buttons without a look, for those whom a screen reader reads the page to. */
export function wireButtons(push: (move: Move) => void) {
  for (const move of ['up', 'left', 'down', 'right'] as const)
    byId(`btn${move[0]!.toUpperCase()}${move.slice(1)}`).addEventListener('click', () => push(move))
}
