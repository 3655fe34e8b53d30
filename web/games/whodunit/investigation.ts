/*
 * Draws the private clues of the detective whose turn it is and lets them be pinned on suspects.
 * `renderInvestigation` builds one card per clue with a row of suspect buttons inside; a tap on a
 * card opens it and closes the others, and a tap on a button goes to `togglePin`. The pins live in
 * the shared state, and the buttons, names, count and suspects grid are brought up to date from it
 * after each change.
 */
import type { WhodunitClue, WhodunitSuspect } from '#core/globals/whodunit.ts'
import { element, icon } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'
import { isCalm, leap } from '../kit/motion.ts'
import { pulse } from '../kit/pulse.ts'
import { clueCard } from './clue-card.ts'
import { state } from './game.ts'
import { portrait } from './pictures.ts'
import { sfxClick, sfxPin, sfxTypewriter } from './sound.ts'
import { cluesOf, isPinned, togglePin as toggle, totalPins } from './state.ts'
import { renderSuspectsGrid } from './suspects.ts'
import { CASE, say, T } from './texts.ts'
import { reportPins } from './versus.ts'

function updatePinCount() {
  byId('investPinCount').textContent = String(totalPins(state, state.currentPlayer))
}
const renderSuspects = () => renderSuspectsGrid('investSuspects', { showCurrentPlayerPins: true })

/** Faces alone are hard to tell apart at first. */
function nameThePinned(row: Element, clue: string) {
  const names = CASE.suspects.filter(({ id }) => isPinned(state, clue, id)).map(({ name }) => name)
  row.querySelector('.pinned-names')!.textContent = names.join(', ')
}

export function togglePin(clue: string, suspect: string, button: HTMLElement) {
  // The state changes first, and its answer sets the button; the names, the count and the grid
  // below are then read from the changed state.
  const pinned = toggle(state, clue, suspect)
  button.classList.toggle('pinned', pinned)
  button.ariaPressed = String(pinned)
  if (pinned) {
    sfxPin()
    leap(byId('investPinCount'))
  } else sfxClick(300)
  pulse('light')
  nameThePinned(button.closest('.pin-row')!, clue)
  updatePinCount()
  renderSuspects()
  // Passes on the count of player 1, whoever has just pinned.
  reportPins(totalPins(state, 1))
}

function pinButton(clue: string, suspect: WhodunitSuspect) {
  const button = element('button', 'pin', portrait(suspect, true), icon('keep', 'pin-mark'))
  // Read from the state, so pins made earlier are there again when the list is rebuilt.
  const pinned = isPinned(state, clue, suspect.id)
  button.classList.toggle('pinned', pinned)
  button.ariaPressed = String(pinned)
  button.title = button.ariaLabel = suspect.name
  button.addEventListener('click', () => togglePin(clue, suspect.id, button))
  return button
}

function pinRow({ id }: WhodunitClue) {
  const label = element('p', 'pin-label')
  say(label, 'cluePinLabel')
  const buttons = element('div', 'pins', ...CASE.suspects.map(suspect => pinButton(id, suspect)))
  const names = element('p', 'pinned-names')
  names.role = 'status'
  const row = element('div', 'pin-row', label, buttons, names)
  // The row lies inside the card, whose own click listener would otherwise take a tap on a pin as
  // a tap on the card and close it.
  row.addEventListener('click', event => event.stopPropagation())
  nameThePinned(row, id)
  return row
}

/** The clues of the detective whose turn it is, all closed. */
export function renderInvestigation() {
  const isA = state.currentPlayer === 1
  byId('investRole').className = `invest-role p${state.currentPlayer}`
  byId('investRoleLabel').textContent = T(isA ? 'investRoleA' : 'investRoleB')
  updatePinCount()
  const cards = cluesOf(CASE, state.currentPlayer).map(clue => clueCard(clue, pinRow(clue)))
  for (const { card, expand } of cards)
    card.addEventListener('click', () => {
      // Has to be read before the loop, which closes this card as well. A tap on the open card
      // thus finds `opens` false and leaves everything closed.
      const opens = !card.classList.contains('expanded')
      // Position before anything closes. If the card stood at 400 and one above it shrinks by 250,
      // it moves to 150; scrolling by 150 - 400 = -250 brings it back to 400.
      const before = card.getBoundingClientRect().top
      for (const other of cards) other.expand(false)
      // A card above that closes would pull this one away from under the finger.
      byId('investScreen').scrollBy(0, card.getBoundingClientRect().top - before)
      if (!opens) return
      expand(true)
      // `nearest` scrolls only as far as needed, and not at all if the opened card is already in
      // full view.
      card.scrollIntoView({ block: 'nearest', behavior: isCalm() ? 'auto' : 'smooth' })
      sfxTypewriter()
      pulse('light')
    })
  // Replaces the old cards, so the previous detective's clues leave the page.
  byId('clueList').replaceChildren(...cards.map(({ card }) => card))
  renderSuspects()
}
