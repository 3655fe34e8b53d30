/*
 * Turns a run into the result panel and keeps the best score, which the lobby shows too. The
 * player's score is offered to the saved best first; the answer picks the wording of the best line
 * and goes back to the caller. Rivals and bots are ranked with the scores they have at that
 * moment.
 */
import { element, icon } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { savedBest } from '../kit/saved.ts'
import { showScore } from '../kit/score-scene.ts'
import { medalFor } from './bird.ts'
import { dot, showMedal } from './hud.ts'
import { type Run, standings } from './run.ts'
import { drawFlyers } from './wings.ts'

const best = savedBest('radevadoHiScore')
export const showBest = () => setText(byId('lobbyBest'), best.read())

/** Fills the result panel; tells whether this was the best flight so far. */
export function fillResults(run: Run, isMatch: boolean): boolean {
  const { score } = run.bird
  const isBest = best.offer(score)
  setText(byId('overTitle'), isMatch ? 'MATCH COMPLETE' : 'RUN COMPLETE')
  setText(byId('overScore'), score)
  const line = byId('overBest')
  line.classList.toggle('new', isBest)
  line.replaceChildren(isBest ? 'NEW BEST! ' : 'BEST ', element('b', '', String(best.read())))
  showMedal('overMedal', medalFor(score), ' MEDAL')
  showScore(drawFlyers, score)

  const board = byId('resultsBoard')
  board.classList.toggle('hidden', !run.ghosts.size && !run.bots.length)
  board.replaceChildren(
    ...standings(run).map((each, place) => {
      const name = element('span', '', each.name)
      // Place 0 gets the crown. With equal scores that is the player, whom `standings` lists first
      // and its stable sort leaves there.
      const mark = place ? dot(each) : icon('crown')
      return element('li', '', mark, name, element('b', '', String(each.score)))
    }),
  )
  return isBest
}
