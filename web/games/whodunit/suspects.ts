/*
 * Builds the suspects' cards and the one sheet that tells more about a suspect. A grid is made
 * anew from the current case and pins at each call, so it has to be drawn again after either
 * changes. Cards with a click handler pass their suspect on, and the brief's cards use it to open
 * the sheet.
 */
import type { WhodunitSuspect } from '#core/globals/whodunit.ts'
import { element } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import { sheet } from '../kit/sheet.ts'
import { state } from './game.ts'
import { portrait } from './pictures.ts'
import { sfxClick } from './sound.ts'
import { countPins, type Player } from './state.ts'
import { CASE, T } from './texts.ts'

interface GridOptions {
  /** Both detectives' pins. */
  showPins?: boolean
  /** Those of the detective whose turn it is, alone. */
  showCurrentPlayerPins?: boolean
  /**
   * Its presence also decides the card's element: with it a button with a hint to tap, without it
   * a plain div.
   */
  onClick?: (suspect: WhodunitSuspect, card: HTMLElement) => void
}

/** The pins of a detective throw that detective's light on a suspect; from six on it is as bright as can be. */
const BRIGHTEST = 6

function card(suspect: WhodunitSuspect, { showPins, showCurrentPlayerPins, onClick }: GridOptions) {
  const name = element('span', 'name', suspect.name)
  const photo = element('span', 'photo', portrait(suspect))
  const made = element(
    onClick ? 'button' : 'div',
    'suspect',
    photo,
    name,
    element('span', 'role', suspect.role),
  )
  // Both detectives win over the current one if both options are set; with neither, no light is
  // set and no dot is made.
  const players: Player[] = showPins ? [1, 2] : showCurrentPlayerPins ? [state.currentPlayer] : []
  const dots = players.flatMap(player => {
    const count = countPins(state, player, suspect.id)
    // Set even for no pins, as 0. Three pins give 3 / 6 = 0.5, and nine are held at 1.
    photo.style.setProperty(`--light-${player}`, String(Math.min(1, count / BRIGHTEST)))
    if (!count) return []
    const whose = element('span', 'unseen', T(player === 1 ? 'sheetDetAPins' : 'sheetDetBPins'))
    return element('span', `pin-dot p${player}`, String(count), whose)
  })
  if (dots.length) made.append(element('span', 'pin-dots', ...dots))
  if (!onClick) return made
  made.append(element('span', 'tap-hint', T('suspectTapHint')))
  made.addEventListener('click', () => onClick(suspect, made))
  return made
}

export function renderSuspectsGrid(containerId: string, options: GridOptions = {}) {
  // The old cards go, and their listeners with them.
  byId(containerId).replaceChildren(...CASE.suspects.map(suspect => card(suspect, options)))
}

const suspectSheet = sheet('suspectSheet')
export const closeSuspectSheet = suspectSheet.close

export function openSuspectSheet(suspect: WhodunitSuspect, { showPins = false } = {}) {
  byId('sheetPicture').replaceChildren(portrait(suspect))
  byId('sheetName').textContent = suspect.name
  byId('sheetRole').textContent = suspect.role
  byId('sheetMotive').textContent = suspect.motive
  byId('sheetAlibi').textContent = suspect.alibi
  byId('sheetPins').classList.toggle('hidden', !showPins)
  // The counts are written even while hidden, so the sheet never keeps those of the suspect
  // before.
  byId('sheetPinsA').textContent = String(countPins(state, 1, suspect.id))
  byId('sheetPinsB').textContent = String(countPins(state, 2, suspect.id))
  // Opened only once it is filled, since all suspects share its elements.
  suspectSheet.open()
  sfxClick(620)
  pulse('light')
}

/** The case's file, before anybody has pinned anything. */
export const renderBrief = () =>
  renderSuspectsGrid('briefSuspects', { onClick: suspect => openSuspectSheet(suspect) })
