/*
 * Covers the page until the opponent comes, and redraws the same few elements when nobody does or
 * the match is declined. All three pictures go through show, which swaps words and buttons
 * together. wait starts a timer that ends in a question, and "Keep waiting" starts it over.
 */
import { element, icon } from '#web/frame/dom.ts'
import { cover } from './cover.ts'
import { button } from './element.ts'
import { goToGames } from './ways-out.ts'

const NO_SHOW_MS = 15_000

/** Holds the game behind "Waiting for opponent…" and, when nobody comes, leaves the choice to the player. */
export function waitingScreen(startAnyway: () => void) {
  let noShow: ReturnType<typeof setTimeout> | undefined
  const screen = cover('mp-waiting', 'Waiting for opponent')
  const spinner = element('div', 'mp-spinner')
  const nobody = element('div', 'mp-nobody', icon('person_off'))
  const title = element('p', 'mp-title')
  const sub = element('p', 'mp-sub')
  const buttons = element('div', 'mp-buttons')
  const text = element('div', 'mp-text', title, sub)
  // Lets a screen reader tell each change of the words without moving the focus.
  text.role = 'status'
  screen.root.append(spinner, nobody, text, buttons)

  function show(isWaiting: boolean, words: string, line: string, ...ways: HTMLElement[]) {
    spinner.hidden = !isWaiting
    nobody.hidden = isWaiting
    title.textContent = words
    sub.textContent = line
    buttons.replaceChildren(...ways)
  }
  function wait(line: string) {
    show(true, 'Waiting for opponent…', line)
    noShow = setTimeout(askWhetherToWait, NO_SHOW_MS)
  }
  function askWhetherToWait() {
    show(
      false,
      "Your opponent hasn't shown up",
      'They may have lost connection. Start anyway and they can still join, or keep waiting.',
      button('Start anyway', startAnyway),
      button('Keep waiting', () => wait('Still holding your match open'), true),
    )
  }
  // Runs before lay: the 15 seconds count from the making of the screen.
  wait('They are loading the game')
  return {
    lay: screen.lay,
    lift() {
      // Without this the question would still be built on a screen that has gone.
      clearTimeout(noShow)
      screen.lift()
    },
    showDeclined() {
      // A late question would otherwise replace the refusal and offer a start.
      clearTimeout(noShow)
      const back = button('Back to Games', goToGames)
      // The app's player says it in words of its own, above this.
      if (window.parent !== window) show(false, '', '', back)
      else show(false, 'Your opponent declined', 'Somebody else may be up for a game.', back)
    },
  }
}
