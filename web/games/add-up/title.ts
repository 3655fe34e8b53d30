import { element } from '#web/frame/dom.ts'
import { isCalm } from '../kit/motion.ts'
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
const PAUSE_MS = 900
const GLIDE_MS = 220

const tile = (text: string | number, value: number, x: number, y: number) => {
  const made = element('b', `tile ${tileClass(value)}`, String(text))
  put(made, x, y)
  return made
}

/** The name in tiles. In its last cell a sum grows: an equal tile comes from the right, again and again. */
export function title() {
  const hole = element('i')
  put(hole, 2, 1)
  const root = element('div', 'title', hole, ...LETTERS.map(([text, value, x, y]) => tile(text, value, x, y)))
  let value = 2
  let [sum, next] = [tile(2, 2, 2, 1), tile(2, 2, 2, 1)]
  let ms = 0
  root.append(sum)

  function come() {
    next = tile(value, value, 2, 1)
    root.append(next)
    next.animate([{ translate: `${innerWidth}px calc(100% + var(--gap))` }, {}], {
      duration: GLIDE_MS,
      easing: 'ease-in',
    })
  }
  function merge() {
    value = value === MOST ? 2 : 2 * value
    const made = tile(value, value, 2, 1)
    made.classList.add('merged')
    sum.remove()
    next.remove()
    sum = made
    root.append(made)
  }
  return {
    root,
    step(passed: number) {
      if (isCalm()) return
      const before = ms
      ms += passed
      if (before < PAUSE_MS && ms >= PAUSE_MS) come()
      if (ms < PAUSE_MS + GLIDE_MS) return
      merge()
      ms = 0
    },
  }
}
