import type { DrawScores } from '#core/globals/games.ts'
import { initials } from '#core/text/initials.ts'
import { element, icon } from '#web/frame/dom.ts'
import { face } from '../../kit/faces.ts'
import { ownFace } from '../../kit/own-face.ts'
import { scoreScene } from '../../kit/score-scene.ts'
import { cover } from './cover.ts'
import { button } from './element.ts'
import type { Peer } from './peer.ts'
import type { Standing } from './standing.ts'
import { goToGames, leaveResult, openChat, rematch } from './ways-out.ts'

export interface Outcome extends Standing {
  peer: Peer
  reason: string
  /** How the game shows scores as a thing of its own. */
  draw?: DrawScores
}

const figureOf = (score: number | null) => String(score ?? '–')
const isWalkover = ({ own, theirs }: Standing) => own === null || theirs === null
const inWords = ({ own, theirs, peer }: Outcome) =>
  `You: ${figureOf(own)}  vs  ${peer.name}: ${figureOf(theirs)}`

/** What comes next, in the order and place of the app's own result, which may follow this one. */
export function ways(peer: Peer, busy: string) {
  const again = button(
    'Rematch',
    () => {
      again.disabled = true
      again.textContent = busy
      void rematch(peer)
    },
    !!peer.secureId,
  )
  const leave = button('Leave', leaveResult, true)
  if (!peer.secureId) return [again, leave]
  const chat = button(`Chat with ${peer.name}`, () => openChat(peer))
  chat.prepend(icon('chat_bubble'))
  return [chat, again, leave]
}

function scene({ own, theirs, peer, draw }: Outcome): HTMLElement[] {
  if (!draw || own === null) return []
  const players = [{ score: own, face: ownFace() }]
  if (theirs !== null) players.push({ score: theirs, face: face(initials(peer.name), peer.avatarUrl) })
  return [scoreScene(draw, players)]
}

/** After the own run: waits for the opponent's, then turns into the result in place. */
export function endScreen(own: number, waiting: string) {
  const screen = cover('mp-end', 'Your run is over')
  const figure = element('div', 'mp-figure', element('span', '', String(own)))
  const label = element('p', 'mp-sub', 'Your score')
  const spinner = element('div', 'mp-spinner')
  const message = element('p', 'mp-message', waiting)
  message.role = 'status'
  const buttons = element('div', 'mp-buttons', button('Leave Game', goToGames, true))
  screen.root.append(figure, label, spinner, message, buttons)
  return {
    ...screen,
    /** What is waited for now. */
    say(waiting: string) {
      if (message.textContent !== waiting) message.textContent = waiting
    },
    showResult(outcome: Outcome) {
      const { verdict, peer, reason } = outcome
      screen.root.ariaLabel = 'Result'
      screen.root.classList.add('has-result')
      figure.className = 'mp-verdict'
      figure.textContent = verdict
      label.remove()
      spinner.remove()
      // Scores alone don't say why somebody has won who was behind.
      message.textContent = isWalkover(outcome) ? `${reason}\n${inWords(outcome)}` : inWords(outcome)
      message.after(...scene(outcome))
      buttons.replaceWith(element('div', 'mp-buttons', ...ways(peer, 'Sending...')))
    },
  }
}

const scoreBox = (label: string, score: number | null) =>
  element('div', 'mp-box', element('span', 'mp-label', label), element('span', 'mp-number', figureOf(score)))

/** The result for a player whose own run ended last, or whose opponent stayed away. */
export function resultCard(outcome: Outcome) {
  const { verdict, own, theirs, peer, reason } = outcome
  const screen = cover('mp-result has-result', 'Result')
  const picture = scene(outcome)
  screen.root.append(
    element('p', 'mp-verdict', verdict),
    element('p', 'mp-sub', reason),
    // Not every picture of a single player has a figure.
    ...(picture.length && isWalkover(outcome) ? [element('p', 'mp-sub', inWords(outcome))] : []),
    ...picture,
    element('div', 'mp-boxes', scoreBox('You', own), scoreBox(peer.name, theirs)),
    element('div', 'mp-buttons', ...ways(peer, 'Sending…')),
  )
  return screen
}
