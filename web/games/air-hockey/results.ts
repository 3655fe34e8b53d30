/*
 * Fills the overlay at the end of a match. `resultOf` compares the two scores, and the outcome
 * picks the words and the side that is marked as winner. The scores also go to `scoreScene`, which
 * gets `drawStacks` to draw them, own side first.
 */
import { icon } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { face } from '../kit/faces.ts'
import { ownFace } from '../kit/own-face.ts'
import { scoreScene } from '../kit/score-scene.ts'
import type { Game } from './game.ts'
import { drawStacks } from './stacks.ts'

type Result = 'won' | 'draw' | 'lost'

export const resultOf = ({ scoreHost, scoreRival }: Game): Result =>
  scoreHost > scoreRival ? 'won' : scoreHost === scoreRival ? 'draw' : 'lost'

const WORDS: Record<Result, [title: string, line: string]> = {
  won: ['YOU WIN!', 'Smacked the puck home!'],
  draw: ['DRAW', 'Dead even — run it back?'],
  lost: ['GAME OVER', 'Better luck next match.'],
}

/** After a duel the overlay has the ways on. */
export function fillResults(game: Game, isDuel: boolean) {
  const result = resultOf(game)
  const [title, line] = WORDS[result]
  setText(byId('goTitle'), title)
  setText(byId('goSub'), line)
  setText(byId('finalHost'), game.scoreHost)
  setText(byId('finalRival'), game.scoreRival)
  // Both marks are set anew each time, so none is left from the match before; after a draw neither
  // side has one.
  byId('finalHost').parentElement!.classList.toggle('winner', result === 'won')
  byId('finalRival').parentElement!.classList.toggle('winner', result === 'lost')
  for (const id of ['rematchBtn', 'lobbyBtn']) byId(id).classList.toggle('hidden', isDuel)
  const rival = face('')
  rival.append(icon('smart_toy'))
  const scene = scoreScene(drawStacks, [
    { score: game.scoreHost, face: ownFace() },
    { score: game.scoreRival, face: rival },
  ])
  // The old scene is found by its class, so the new one has to carry `score-scene` too if this is
  // to work a second time.
  byId('gameOver').querySelector('.score-scene')!.replaceWith(scene)
}
