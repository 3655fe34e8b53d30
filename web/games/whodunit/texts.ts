import type { WhodunitCase } from '#core/globals/whodunit.ts'
import type { UiKey } from './content/ui-en.ts'
import { drawSigns } from './signs.ts'

const i18n = window.WhodunitI18n!

/** A text of the page in the active language. */
export const T = (key: UiKey) => i18n.t(key)

/** In the active language; `readCase` after every switch. */
export let CASE: WhodunitCase = i18n.getCase()
export function readCase() {
  CASE = i18n.getCase()
}

export const suspectName = (id: string | null) =>
  CASE.suspects.find(suspect => suspect.id === id)?.name ?? T('suspectUnknown')

/** Writes a text of the page; its signs are drawn. */
export function say(element: HTMLElement, key: UiKey) {
  element.textContent = T(key)
  drawSigns(element)
}
/** The same for texts that carry markup. */
export function sayMarkup(element: HTMLElement, markup: string) {
  element.innerHTML = markup
  drawSigns(element)
}

/** Every text that stands in the page's markup. */
export function applyStatic() {
  i18n.applyStatic(document)
  for (const element of document.querySelectorAll<HTMLElement>('[data-i18n], [data-i18n-html]'))
    drawSigns(element)
}
