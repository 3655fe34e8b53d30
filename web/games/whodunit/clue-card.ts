import type { WhodunitClue } from '#core/globals/whodunit.ts'
import { element, icon } from '#web/frame/dom.ts'
import { picture } from './pictures.ts'

/** The front of a clue: its drawing, its heading, and its number as a stamp. */
const front = ({ id, icon: sign, title, type }: WhodunitClue) => [
  element('span', 'clue-picture', picture(id, { alt: sign })),
  element('span', 'clue-title', title),
  element('span', 'clue-type', type),
  element('span', 'clue-stamp', id),
]

const description = ({ desc }: WhodunitClue) => element('p', 'clue-text', desc)

/** A clue to read, which takes no taps. */
export const openClue = (clue: WhodunitClue) =>
  element('article', 'paper clue expanded', element('h3', 'clue-front', ...front(clue)), description(clue))

/** A clue that opens and closes; `inside` stands below its text. */
export function clueCard(clue: WhodunitClue, inside: HTMLElement) {
  const head = element('button', 'clue-front', ...front(clue), icon('expand_more', 'chevron'))
  const card = element('article', 'paper clue', head, description(clue), inside)
  const expand = (open: boolean) => {
    card.classList.toggle('expanded', open)
    head.ariaExpanded = String(open)
  }
  expand(false)
  return { card, expand }
}
