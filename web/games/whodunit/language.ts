/*
 * Switches the game between English and Vietnamese and writes its texts anew without a reload.
 * toggleLang sets the language and hands over to applyLang, which reads the case, refreshes the
 * fixed texts, the button and the brief, and then redraws the current screen if it is one with
 * content of its own.
 */
import { byId } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import { renderBoard } from './board.ts'
import { state } from './game.ts'
import { renderHandoffText } from './handoff.ts'
import { renderInvestigation } from './investigation.ts'
import { renderVerdictDOM } from './reveal.ts'
import { currentScreen } from './screens.ts'
import { sfxClick } from './sound.ts'
import { renderBrief } from './suspects.ts'
import { applyStatic, readCase } from './texts.ts'

/** What the game itself has written on the screen that shows. */
function reRenderCurrent() {
  const phase = currentScreen()
  if (phase === 'handoffScreen') renderHandoffText()
  if (phase === 'investScreen') renderInvestigation()
  if (phase === 'boardScreen') renderBoard()
  // Null is a verdict too, the one for time running out, so only undefined means there is nothing
  // to draw.
  if (phase === 'revealScreen' && state.lastVerdict !== undefined) renderVerdictDOM(state.lastVerdict)
}

export function applyLang() {
  readCase()
  applyStatic()
  const language = window.WhodunitI18n!.lang()
  document.documentElement.lang = language
  byId('langBtn').textContent = language.toUpperCase()
  renderBrief()
  reRenderCurrent()
}

export function toggleLang() {
  const i18n = window.WhodunitI18n!
  i18n.setLang(i18n.lang() === 'en' ? 'vi' : 'en')
  applyLang()
  sfxClick(600)
  pulse('light')
}
