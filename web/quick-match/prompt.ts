/*
 * Builds the dialog that offers a found match, adds it to the page and returns the element.
 * Pressing a button only runs the caller's later or play; the dialog stays until the caller
 * removes it.
 */
import { deafAtFirst } from '#core/page/deaf-at-first.ts'
import type { MatchReady } from '#core/records/games.ts'
import { element } from '../frame/dom.ts'
import { gameLabel } from '../games/game-page.ts'

/** Asks somebody who is busy with something else whether they want to play now. */
export function showPrompt(
  match: MatchReady,
  { later, play }: Record<'later' | 'play', () => void>,
): HTMLElement {
  const button = (label: string, className: string, press: () => void) => {
    const made = element('button', className, label)
    // Without this a button is a submit button, and would send a form around it.
    made.type = 'button'
    made.addEventListener('click', press)
    return made
  }
  // An empty name falls back too, not just a missing one.
  const who = match.opponent?.nick_name || 'Someone'
  const prompt = element(
    'div',
    '',
    element('p', 'title', 'Match found'),
    element('p', '', `${who} · ${gameLabel(match.game)}`),
    element('p', 'hint', "They're waiting in the game now."),
    element('div', 'choice', button('Not now', 'later', later), button('Play now', 'play', play)),
  )
  prompt.id = 'lu-qm-prompt'
  prompt.role = 'dialog'
  prompt.ariaLabel = 'Quick Match found'
  document.body.append(prompt)
  deafAtFirst(prompt)
  return prompt
}
