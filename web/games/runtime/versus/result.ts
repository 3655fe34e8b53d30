import { element } from '#web/frame/dom.ts'
import { cover } from './cover.ts'
import { avatar, button, initial } from './element.ts'
import type { Peer } from './peer.ts'
import { goToGames, openChat, rematch } from './ways-out.ts'

export interface Outcome {
  own: number
  theirs: number
  peer: Peer
}

/** More is better in every game. */
export const verdict = ({ own, theirs }: Pick<Outcome, 'own' | 'theirs'>) =>
  own > theirs ? 'YOU WIN!' : own === theirs ? 'TIE!' : 'YOU LOSE'

function rematchButton(peer: Peer, busy: string, quiet = false) {
  const made = button(
    'Rematch',
    () => {
      made.disabled = true
      made.textContent = busy
      void rematch(peer)
    },
    quiet,
  )
  return made
}

/** After the own run: waits for the opponent's, then turns into the result in place. */
export function endScreen(own: number, peerName: string) {
  const screen = cover('mp-end', 'Your run is over')
  const figure = element('div', 'mp-figure', element('span', '', String(own)))
  const label = element('p', 'mp-sub', 'Your score')
  const spinner = element('div', 'mp-spinner')
  const message = element('p', 'mp-message', `Waiting for ${peerName} to finish...`)
  message.role = 'status'
  const buttons = element('div', 'mp-buttons', button('Leave Game', goToGames, true))
  screen.root.append(figure, label, spinner, message, buttons)
  return {
    ...screen,
    showResult(outcome: Outcome) {
      const { own, theirs, peer } = outcome
      screen.root.ariaLabel = 'Result'
      figure.className = 'mp-verdict'
      figure.textContent = verdict(outcome)
      label.remove()
      spinner.remove()
      message.textContent = `You: ${own}  vs  ${peer.name}: ${theirs}`
      buttons.replaceChildren(rematchButton(peer, 'Sending...'), button('Leave', goToGames, true))
    },
  }
}

const scoreBox = (label: string, score: number) =>
  element('div', 'mp-box', element('span', 'mp-label', label), element('span', 'mp-number', String(score)))

/** The result for a player whose own run ended last, or whose opponent stayed away. */
export function resultCard(outcome: Outcome, reason: string) {
  const { own, theirs, peer } = outcome
  const screen = cover('mp-result', 'Result')
  const card = element(
    'div',
    'mp-card',
    element('p', 'mp-verdict', verdict(outcome)),
    element('p', 'mp-sub', reason || 'Match complete'),
    element('div', 'mp-boxes', scoreBox('You', own), scoreBox(peer.name, theirs)),
  )
  if (peer.secureId)
    card.append(
      element(
        'div',
        'mp-connect',
        avatar(initial(peer.name), peer.avatarUrl),
        button(`💬 Chat with ${peer.name}`, () => openChat(peer)),
      ),
    )
  card.append(
    element(
      'div',
      'mp-buttons',
      button('Leave', goToGames, true),
      rematchButton(peer, 'Sending…', !!peer.secureId),
    ),
  )
  screen.root.append(card)
  return screen
}
