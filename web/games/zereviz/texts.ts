import type { ZerevizLocation } from '#core/globals/games.ts'
import { byId } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import { sfxBlip } from './sound.ts'
import type { UiKey } from './words/en.ts'

const i18n = window.ZerevizI18n!

/** Places and cards in the page's language. */
export let LOCATIONS = i18n.getLocations()
export let QUESTION_CARDS = i18n.getQuestions()

/** A text of the page, with its placeholders filled: `T('minTmpl', { n: 6 })`. */
export const T = (key: UiKey, values: Record<string, string | number> = {}): string =>
  Object.entries(values).reduce(
    (text, [name, value]) => text.replace(`{${name}}`, () => String(value)),
    i18n.t(key),
  )

export const locationOf = (id: string): ZerevizLocation | undefined =>
  LOCATIONS.find(place => place.id === id)
export const cardText = (id: string): string => QUESTION_CARDS.find(card => card.id === id)?.text ?? id
/** Who somebody is at a place, by the place in its list of roles. */
export const roleAt = (id: string, role: number): string => locationOf(id)?.roles[role] ?? ''

const drawn: (() => void)[] = []
/** Draws what the game itself has written on the page: now, and in every language that is chosen later. */
export function inEveryLanguage(draw: () => void) {
  drawn.push(draw)
}

export function applyLang() {
  LOCATIONS = i18n.getLocations()
  QUESTION_CARDS = i18n.getQuestions()
  i18n.applyStatic(document)
  document.documentElement.lang = i18n.lang()
  updateLangBtn()
  for (const draw of drawn) draw()
}

function updateLangBtn() {
  byId('langBtn').textContent = i18n.lang().toUpperCase()
}

export function toggleLang() {
  i18n.setLang(i18n.lang() === 'en' ? 'vi' : 'en')
  applyLang()
  sfxBlip(650, 0.08)
  pulse('light')
}
