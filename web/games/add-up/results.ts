import { element, icon } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'
import { scoreScene } from '../kit/score-scene.ts'
import { maxTile } from './board.ts'
import { drawCakes } from './cake.ts'
import { type Player, ranked } from './players.ts'

function row({ name, score, state }: Player, n: number) {
  const made = element(
    'li',
    '',
    element('span', 'place', `#${n + 1}`),
    element('span', 'name', name),
    state.hasLeft
      ? element('span', 'points', 'left')
      : element('span', 'points', element('b', '', String(score)), ` (max ${maxTile(state.cells)})`),
  )
  if (n) return made
  made.className = 'winner'
  made.children[1]!.after(icon('crown'))
  return made
}

/** Fills the panel with the scores of this moment. */
export function showResults(players: Player[], faceOf: (player: Player) => HTMLElement) {
  const order = ranked(players)
  byId('resultsList').replaceChildren(...order.map(row))
  const standings = order
    .filter(({ state }) => !state.hasLeft)
    .map(player => ({ score: player.score, face: faceOf(player) }))
  byId('gameOver').querySelector('.score-scene')!.replaceWith(scoreScene(drawCakes, standings))
}
