/*
 * Lets the spy name the place or skip it, late in a group round. The choice lives in
 * sfState.spyGuess, where an empty string means none. Confirming and skipping both settle the
 * guess first and then show the results, which are drawn from the settled state.
 */
import { element } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import { settleGuess } from './group.ts'
import { stampContent } from './pictures.ts'
import { goScreen, isShown } from './screens.ts'
import { sfxBlip } from './sound.ts'
import { sfState } from './state.ts'
import { inEveryLanguage, LOCATIONS } from './texts.ts'
import { showPassPlayResults } from './verdict.ts'

const confirm = byId<HTMLButtonElement>('spyGuessConfirm')

function drawPick() {
  for (const option of byId('locGuessGrid').querySelectorAll('button'))
    option.ariaPressed = String(option.dataset.id === sfState.spyGuess)
  confirm.disabled = !sfState.spyGuess
}
/**
 * Runs again when the language changes. The choice survives the new buttons because it is kept as
 * an id, and drawPick marks it anew.
 */
function draw() {
  const options = LOCATIONS.map(location => {
    const option = element('button', 'stamp', ...stampContent(location))
    option.type = 'button'
    option.dataset.id = location.id
    option.addEventListener('click', () => selectLocGuess(location.id))
    return option
  })
  byId('locGuessGrid').replaceChildren(...options)
  drawPick()
}

/** The spy's last chance. */
export function renderLocGuessGrid() {
  // A choice from an earlier round would otherwise be marked already, with the confirm button
  // open.
  sfState.spyGuess = ''
  draw()
  goScreen('spyGuessScreen')
}

function selectLocGuess(id: string) {
  sfState.spyGuess = id
  drawPick()
  sfxBlip(800, 0.08)
  pulse('light')
}

function confirmSpyGuess() {
  if (!sfState.spyGuess) return
  pulse('heavy')
  settleGuess(sfState, sfState.spyGuess)
  showPassPlayResults()
}
function skipSpyGuess() {
  settleGuess(sfState)
  showPassPlayResults()
}

confirm.addEventListener('click', confirmSpyGuess)
byId('spyGuessSkip').addEventListener('click', skipSpyGuess)
inEveryLanguage(() => isShown('spyGuessScreen') && draw())
