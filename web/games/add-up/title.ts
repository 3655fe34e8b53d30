import { element } from '#web/frame/dom.ts'
import { put, tileClass } from './board-view.ts'

/** The name, and the value whose colour each letter has. The two equal ones stand together. */
const LETTERS = [
  ['A', 8, 0, 0],
  ['D', 32, 1, 0],
  ['D', 32, 2, 0],
  ['U', 128, 0, 1],
  ['P', 256, 1, 1],
] as const
const MOST = 2048
/** Beats from one sum to the next. */
const PAUSE = 4

const tile = (text: string | number, value: number, x: number, y: number, look = '') => {
  const made = element('b', `tile ${tileClass(value)} ${look}`, String(text))
  put(made, x, y)
  return made
}

/** The name in tiles. In its last cell a sum grows: an equal tile comes from the right, again and again. */
export function title() {
  const hole = element('i')
  put(hole, 2, 1)
  const letters = LETTERS.map(([text, value, x, y]) => tile(text, value, x, y, 'letter'))
  let value = 4
  let sum = tile(value, value, 2, 1)
  let next: HTMLElement | undefined
  let beats = 0
  const root = element('div', 'title', hole, ...letters, sum)

  function merge() {
    value = value === MOST ? 2 : 2 * value
    next?.remove()
    const made = tile(value, value, 2, 1, 'merged')
    sum.replaceWith(made)
    sum = made
  }
  return {
    root,
    beat() {
      beats = (beats + 1) % PAUSE
      if (beats === PAUSE - 1) {
        next = tile(value, value, 2, 1, 'coming')
        root.append(next)
      } else if (beats === 0) merge()
    },
  }
}
