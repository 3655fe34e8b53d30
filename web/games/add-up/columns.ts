/*
 * Gives a player a face, a name, two figures and a board, and sets these columns into the page. A
 * column holds on to its player and looks up the state at every draw, so whoever changes a player
 * has to call `draw` afterwards. `buildColumns` hands back a map by player, in which the caller
 * finds the column to draw.
 */
import { element, icon } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { ownFace } from '../kit/own-face.ts'
import { maxTile } from './board.ts'
import { boardView } from './board-view.ts'
import type { Player } from './players.ts'

/** Bots have a face, too: in their colour. */
export function faceOf({ kind, color }: Player): HTMLElement {
  if (kind === 'host') return ownFace()
  const face = element('span', 'game-face', icon('smart_toy'))
  face.style.background = color
  return face
}

export function buildPlayerColumn(player: Player, face: HTMLElement) {
  const isOwn = player.kind === 'host'
  const board = boardView(isOwn)
  const [score, max] = [element('dd', '', '0'), element('dd', '', '0')]
  const figure = (name: string, value: HTMLElement) => element('div', '', element('dt', '', name), value)
  const root = element(
    'section',
    'player',
    element('p', 'name-tag', face, player.name),
    // The own figures stand at the top of the page, as in every game.
    element('dl', isOwn ? 'game-hud' : 'figures', figure('Score', score), figure('Max', max)),
    board.root,
  )
  root.ariaLabel = player.name
  return {
    root,
    score,
    draw() {
      // `spawnPlayer` puts a new state into the same player, so the state is looked up here and
      // not kept from building.
      const { state } = player
      board.draw(state)
      setText(score, player.score)
      setText(max, maxTile(state.cells))
      root.classList.toggle('over', state.gameOver)
    },
  }
}
export type Column = ReturnType<typeof buildPlayerColumn>

/** A column for each player: the own one large, all others in the strip. */
export function buildColumns(players: Player[], faces: (player: Player) => HTMLElement): Map<Player, Column> {
  const columns = new Map(players.map(player => [player, buildPlayerColumn(player, faces(player))]))
  // A Map keeps the order of insertion: the first player given takes the large place, so the own
  // one must come first.
  const [own, ...others] = [...columns.values()].map(({ root }) => root)
  byId('boards').replaceChildren(own!)
  byId('botStrip').replaceChildren(...others)
  byId('opponentsWrap').classList.toggle('hidden', !others.length)
  byId('opponentsWrap').style.setProperty('--count', String(others.length))
  for (const column of columns.values()) column.draw()
  return columns
}
