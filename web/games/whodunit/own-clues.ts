/*
 * Lets a detective look at their own clues again from the shared board. A first sheet asks which
 * of the two is looking, and the answer fills and opens a second sheet with that player's clues.
 */
import { byId } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import { sheet } from '../kit/sheet.ts'
import { openClue } from './clue-card.ts'
import { cluesOf, type Player } from './state.ts'
import { CASE, say } from './texts.ts'

const rolePicker = sheet('rolePickerModal')
const clueView = sheet('clueViewModal', undefined, { tapBeside: false })
export const closeRolePicker = rolePicker.close
export const hideMyClues = clueView.close

/** Nothing tells who holds the phone: the two trust each other. */
export function showMyClues() {
  rolePicker.open()
  pulse('light')
}

export function openMyClues(player: Player) {
  closeRolePicker()
  say(byId('clueViewTitle'), player === 1 ? 'myCluesTitleA' : 'myCluesTitleB')
  // The list is replaced as a whole, so nothing of the other detective's clues stays behind.
  byId('clueViewList').replaceChildren(...cluesOf(CASE, player).map(openClue))
  clueView.open()
  pulse('light')
}
