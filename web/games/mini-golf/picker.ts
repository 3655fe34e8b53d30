/*
 * Builds one chip for each choice and keeps the chosen word both in a variable and in
 * localStorage. Readers get it from the variable, so a choice holds for this visit even if it
 * can't be stored.
 */
import { element, icon } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'
import { BOT_NAMES, BOTS, type BotChoice } from './bot.ts'

const KEY = 'golfBot'
const isChoice = (word: unknown): word is BotChoice => BOT_NAMES.includes(word as BotChoice)

function stored(): BotChoice {
  try {
    const word = localStorage.getItem(KEY)
    // An unknown or absent word ends in 'birdie', just like a storage that throws.
    return isChoice(word) ? word : 'birdie'
  } catch {
    return 'birdie'
  }
}

/** Who plays along, from the next round on. */
export function botPicker() {
  let choice = stored()
  const chips = BOT_NAMES.map(word => {
    const bot = word === 'none' ? undefined : BOTS[word]
    const chip = element('button', '', bot ? element('i') : icon('person'), bot?.name ?? 'Solo')
    chip.type = 'button'
    chip.dataset.haptic = 'light'
    if (bot) chip.style.setProperty('--tint', bot.tint)
    chip.addEventListener('click', () => selectBot(word))
    return chip
  })
  function selectBot(word: BotChoice) {
    choice = word
    try {
      localStorage.setItem(KEY, word)
    } catch {}
    // Outside the try, so the chips follow even when storing fails.
    show()
  }
  const show = () =>
    chips.forEach((chip, n) => {
      // Chips and names are matched by position, so both must keep the same order.
      chip.ariaPressed = String(BOT_NAMES[n] === choice)
    })
  byId('botPicker').append(...chips)
  show()
  return {
    /** Nothing for somebody who plays alone. */
    get bot() {
      return choice === 'none' ? undefined : choice
    },
  }
}
