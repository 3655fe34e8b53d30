import { element, icon } from '#web/frame/dom.ts'
import { cover } from './cover.ts'
import { button } from './element.ts'

/** Holds the game behind "Waiting for opponent…" and, when nobody comes, leaves the choice to the player. */
export function waitingScreen(startAnyway: () => void, keepWaiting: () => void) {
  const screen = cover('mp-waiting', 'Waiting for opponent')
  const spinner = element('div', 'mp-spinner')
  const nobody = element('div', 'mp-nobody', icon('person_off'))
  const title = element('p', 'mp-title')
  const sub = element('p', 'mp-sub')
  const buttons = element('div', 'mp-buttons')
  const text = element('div', 'mp-text', title, sub)
  text.role = 'status'
  screen.root.append(spinner, nobody, text, buttons)

  const showWaiting = (line: string) => {
    spinner.hidden = false
    nobody.hidden = true
    title.textContent = 'Waiting for opponent…'
    sub.textContent = line
    buttons.replaceChildren()
  }
  showWaiting('They are loading the game')
  return {
    ...screen,
    askWhetherToWait() {
      spinner.hidden = true
      nobody.hidden = false
      title.textContent = "Your opponent hasn't shown up"
      sub.textContent =
        'They may have lost connection. Start anyway and they can still join, or keep waiting.'
      buttons.replaceChildren(
        button('Start anyway', startAnyway),
        button(
          'Keep waiting',
          () => {
            showWaiting('Still holding your match open')
            keepWaiting()
          },
          true,
        ),
      )
    },
  }
}
