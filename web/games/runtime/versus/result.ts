import type { DrawScores } from '#core/globals/games.ts'
import { element, icon } from '#web/frame/dom.ts'
import { face, initial } from '../../kit/faces.ts'
import { ownFace } from '../../kit/own-face.ts'
import { scoreScene } from '../../kit/score-scene.ts'
import { cover } from './cover.ts'
import { button } from './element.ts'
import type { Peer } from './peer.ts'
import { goToGames, openChat, rematch } from './ways-out.ts'

export interface Outcome {
  own: number
  theirs: number
  peer: Peer
  /** How the game shows scores as a thing of its own. */
  draw?: DrawScores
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

function scene({ own, theirs, peer, draw }: Outcome): HTMLElement[] {
  if (!draw) return []
  const faces = [ownFace(), face(initial(peer.name), peer.avatarUrl)] as const
  return [
    scoreScene(draw, [
      { score: own, face: faces[0] },
      { score: theirs, face: faces[1] },
    ]),
  ]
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
      screen.root.classList.add('has-result')
      figure.className = 'mp-verdict'
      figure.textContent = verdict(outcome)
      label.remove()
      spinner.remove()
      message.textContent = `You: ${own}  vs  ${peer.name}: ${theirs}`
      message.after(...scene(outcome))
      buttons.replaceChildren(rematchButton(peer, 'Sending...'), button('Leave', goToGames, true))
    },
  }
}

const scoreBox = (label: string, score: number) =>
  element('div', 'mp-box', element('span', 'mp-label', label), element('span', 'mp-number', String(score)))

/** The result for a player whose own run ended last, or whose opponent stayed away. */
export function resultCard(outcome: Outcome, reason: string) {
  const { own, theirs, peer } = outcome
  const screen = cover('mp-result has-result', 'Result')
  const buttons = element('div', 'mp-buttons')
  if (peer.secureId) {
    const chat = button(`Chat with ${peer.name}`, () => openChat(peer))
    chat.prepend(icon('chat_bubble'))
    buttons.append(chat)
  }
  buttons.append(button('Leave', goToGames, true), rematchButton(peer, 'Sending…', !!peer.secureId))
  screen.root.append(
    element('p', 'mp-verdict', verdict(outcome)),
    element('p', 'mp-sub', reason || 'Match complete'),
    ...scene(outcome),
    element('div', 'mp-boxes', scoreBox('You', own), scoreBox(peer.name, theirs)),
    buttons,
  )
  return screen
}
