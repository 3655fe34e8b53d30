import type { DrawScores } from '#core/globals/games.ts'
import { element, icon } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { scoreScene } from '../kit/score-scene.ts'
import { maxTile } from './board.ts'
import { drawCakes, drawPlainCakes } from './cake.ts'
import { type Player, ranked } from './players.ts'

type FaceOf = (player: Player) => HTMLElement

const points = ({ score, state }: Player) =>
  state.hasLeft
    ? element('span', 'points', 'left')
    : element('span', 'points', element('b', '', String(score)), ` (max ${maxTile(state.cells)})`)

function row(player: Player, n: number) {
  const name = element('span', 'name', player.name)
  const made = element('li', '', element('span', 'place', `#${n + 1}`), name, points(player))
  if (n) return made
  made.className = 'winner'
  name.after(icon('crown'))
  return made
}

function fill(words: string, isOpen: boolean, rows: HTMLElement[]) {
  setText(byId('overWords'), words)
  byId('overSub').classList.toggle('hidden', !isOpen)
  byId('gameOver').classList.toggle('is-open', isOpen)
  byId('resultsList').replaceChildren(...rows)
}

/** What the picture shows: it is made anew only for other scores, as the opponent's word comes again and again. */
let drawn = ''
function draw(drawScores: DrawScores, players: Player[], faceOf: FaceOf) {
  const scores = players.map(({ name, score }) => `${name} ${score}`).join()
  if (scores === drawn) return
  drawn = scores
  const standings = players.map(player => ({ score: player.score, face: faceOf(player) }))
  byId('gameOver').querySelector('.score-scene')!.replaceWith(scoreScene(drawScores, standings))
}

/** The own run is over, the opponent's isn't: their points still grow, and nobody has a place. */
export function showOpenResults(players: Player[], faceOf: FaceOf) {
  const rows = players.map(player => element('li', '', element('span', 'name', player.name), points(player)))
  fill('Not over yet', true, rows)
  draw(drawPlainCakes, players.slice(0, 1), faceOf)
}

/** Fills the panel with the final scores. */
export function showResults(players: Player[], faceOf: FaceOf) {
  const order = ranked(players)
  fill('Results', false, order.map(row))
  draw(
    drawCakes,
    order.filter(({ state }) => !state.hasLeft),
    faceOf,
  )
}
