/*
 * Offers four buttons for zero to three bots and remembers the choice, which starts at one. A
 * button's index is its number of bots, which draw relies on to mark the pressed one.
 */
import { element } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'

/** How many bots run along, from the next run on. */
export function botPicker(hens: HTMLElement[][]) {
  let chosenBots = 1
  const chips = [0, 1, 2, 3].map(bots => {
    const label = bots ? `${bots} BOT${bots === 1 ? '' : 'S'}` : 'SOLO'
    const chip = element('button', '', element('span', 'flock', ...(hens[bots] ?? [])), label)
    chip.type = 'button'
    chip.addEventListener('click', () => {
      chosenBots = bots
      draw()
    })
    return chip
  })
  const draw = () =>
    chips.forEach((chip, bots) => {
      chip.ariaPressed = String(bots === chosenBots)
    })
  byId('botPicker').append(...chips)
  draw()
  return {
    // A getter, so that each new match reads the latest choice.
    get count() {
      return chosenBots
    },
  }
}
