/*
 * Builds a radio button with goal and stars for each level and remembers which one is chosen. The
 * cells are made once; render then brings stars, labels, the checked button and the scroll
 * position up to date, and has to be called from outside once before the stars show.
 */
import { element } from '#web/frame/dom.ts'
import { haptic } from '../kit/app.ts'
import { byId } from '../kit/dom.ts'
import { isCalm } from '../kit/motion.ts'
import { levelLabel, TOTAL_LVL } from './levels.ts'
import { starsOf } from './save.ts'

/** The grid of all levels; `level` is the chosen one. */
export function levelGrid() {
  const box = byId('lvlWrap')
  let chosen = 1
  const cells = Array.from({ length: TOTAL_LVL }, (_, n) => {
    const level = n + 1
    const input = element('input')
    Object.assign(input, { type: 'radio', name: 'level', value: String(level), autocomplete: 'off' })
    const { text, pace } = levelLabel(level)
    const stars = element('i')
    const cell = element(
      'label',
      'level',
      input,
      element('b', '', String(level)),
      element('small', pace, text),
      stars,
    )
    // Checking a button from render fires no change event, so the two do not call each other in a
    // circle.
    input.addEventListener('change', () => {
      chosen = level
      haptic('light')
      render()
    })
    return { level, input, stars, cell }
  })
  box.replaceChildren(...cells.map(({ cell }) => cell))

  function render() {
    for (const { level, input, stars, cell } of cells) {
      const earned = starsOf(level)
      stars.textContent = '★'.repeat(earned) + '☆'.repeat(3 - earned)
      input.ariaLabel = `Level ${level}, ${earned} of 3 stars`
      input.checked = level === chosen
      if (level !== chosen) continue
      // Only the grid moves, never the page around it.
      const [top, foot] = [cell.offsetTop, cell.offsetTop + cell.offsetHeight]
      const { scrollTop, clientHeight } = box
      // Scrolls just far enough: with 200 pixels in view from 100 on, a cell from 280 to 340 gives
      // 340 - 200 = 140.
      const to = top < scrollTop ? top : foot > scrollTop + clientHeight ? foot - clientHeight : scrollTop
      if (to !== scrollTop) box.scrollTo({ top: to, behavior: isCalm() ? 'auto' : 'smooth' })
    }
  }
  return {
    render,
    // A getter, so the caller reads the choice of now and not the 1 from the start.
    get level() {
      return chosen
    },
  }
}
