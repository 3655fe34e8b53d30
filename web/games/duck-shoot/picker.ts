import { element } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'

/** A row of chips of which one is chosen; the choice lasts as long as the page. */
export function chipRow<Value>(
  row: string,
  className: string,
  chips: readonly (readonly [value: Value, label: string])[],
  first: Value,
  changed?: () => void,
) {
  let chosen = first
  const buttons = chips.map(([value, label]) => {
    const chip = element('button', className, label)
    chip.type = 'button'
    chip.addEventListener('click', () => {
      chosen = value
      show()
      changed?.()
    })
    return chip
  })
  const show = () =>
    buttons.forEach((chip, n) => {
      const isChosen = chips[n]![0] === chosen
      chip.classList.toggle('selected', isChosen)
      chip.ariaPressed = String(isChosen)
    })
  byId(row).append(...buttons)
  show()
  return {
    get chosen() {
      return chosen
    },
  }
}
