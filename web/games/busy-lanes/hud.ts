/*
 * Shows the players' scores as rows of a list, and skips the rebuild while the scores and who is
 * alive stay the same.
 */
import { element } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'
import type { Player } from './chicken.ts'

const board = byId('scoreboard').querySelector('dl')!
let shown = ''

function row({ name, color, score, alive, kind }: Player) {
  const label = element('dt', '', element('i'), name)
  const made = element('div', alive ? '' : 'out', label, element('dd', '', String(score)))
  made.classList.toggle('own', kind === 'host')
  made.style.setProperty('--colour', color)
  return made
}

/** Who has come how far. Built anew only when that changes. */
export function updateHud(players: Player[]) {
  const state = players.map(({ score, alive }) => `${score}${alive}`).join()
  if (state === shown) return
  shown = state
  board.replaceChildren(...players.map(row))
}
export function resetHud(players: Player[]) {
  // New players can have the same scores as those shown, so the remembered state must go or their
  // names would be missing.
  shown = ''
  updateHud(players)
}
