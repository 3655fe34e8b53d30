/*
 * Offers the number of bots as a row of buttons and remembers the choice in local storage. A click
 * sets the shared `count`, tries to store it and redraws, so that one button is pressed. Callers
 * read `count` through a getter and get the choice as it is then.
 */
import { element, icon } from '#web/frame/dom.ts'
import { haptic } from '../kit/app.ts'
import { byId } from '../kit/dom.ts'
import { clamp } from '../kit/numbers.ts'
import { picture } from '../kit/paint.ts'
import { drawBird } from './bird-picture.ts'
import { lineUp } from './bot.ts'

const KEY = 'radevadoBots'
const CHOICES = [0, 1, 2, 3]

function smallBird(tint: string) {
  const bird = picture(36, 24, surface => {
    surface.translate(19, 12)
    drawBird(surface, 11, 1, tint)
  })
  bird.ariaHidden = 'true'
  return bird
}

function stored(): number {
  try {
    // Nothing stored gives 1, '7' gives 3 and '2.9' gives 2; 'abc' becomes NaN, which `|| 0` turns
    // into 0.
    return clamp(Math.floor(Number(localStorage.getItem(KEY) ?? 1)) || 0, 0, 3)
  } catch {
    return 1
  }
}

/** How many bots fly along, from the next flight on. */
export function botPicker() {
  let count = stored()
  const buttons = CHOICES.map(bots => {
    const flock = lineUp(bots, '').map(({ tint }) => smallBird(tint))
    const shown = element('span', 'flock', ...(bots ? flock : [icon('person')]))
    const label = bots ? `${bots} BOT${bots === 1 ? '' : 'S'}` : 'SOLO'
    const button = element('button', '', shown, label)
    button.type = 'button'
    button.addEventListener('click', () => {
      count = bots
      // When storing throws, the choice still holds until the page is left.
      try {
        localStorage.setItem(KEY, String(bots))
      } catch {}
      haptic('light')
      draw()
    })
    return button
  })
  const draw = () =>
    buttons.forEach((button, bots) => {
      button.ariaPressed = String(bots === count)
    })
  byId('botRow').append(...buttons)
  draw()
  return {
    get count() {
      return count
    },
  }
}
