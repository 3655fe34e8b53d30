/*
 * Turns a finished run into its results page: the players are ranked by score, the first player's
 * score is held against the stored best, and title, subtitle, list and road picture follow from
 * that. The best is read once, when the module loads, and then lives in a variable shared by both
 * exported functions. So showResults raises it before showBest writes the line for the next start.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { savedBest } from '../kit/saved.ts'
import { showScore } from '../kit/score-scene.ts'
import type { Player } from './chicken.ts'
import { drawRoads } from './result-roads.ts'
import type { Run } from './run.ts'
import { playEnd } from './sound.ts'

const saved = savedBest('busyBestLanes')
/** Also where nothing can be stored. */
let bestScore = saved.read()

export function showBest() {
  setText(byId('bestLine'), bestScore ? `PERSONAL BEST · ${bestScore} LANES` : 'FIRST RUN — SET YOUR BEST')
}

function row({ name, color, score, kind }: Player, place: number) {
  const made = element(
    'li',
    '',
    element('span', 'rank', `#${place}`),
    element('i'),
    element('span', 'name', name),
  )
  made.append(element('b', '', String(score)))
  made.classList.toggle('winner', place === 1)
  made.classList.toggle('own', kind === 'host')
  made.style.setProperty('--colour', color)
  return made
}

export function showResults({ players, road }: Run) {
  const host = players[0]!
  // Equal scores keep their order: the player comes before everybody else.
  const ranking = [...players].sort((a, b) => b.score - a.score)
  const won = ranking[0] === host
  // An equal score is no new best, and neither is 0 on a first run. Compare before bestScore is
  // raised, or no run could ever beat it.
  const isBest = host.score > bestScore
  if (isBest) {
    bestScore = host.score
    saved.offer(bestScore)
  }
  playEnd[isBest ? 'best' : won ? 'win' : 'lose']()

  // A score of 1 with a best of 8 reads "1 lane crossed · best 8".
  const more = isBest ? ' — your farthest run yet!' : bestScore ? ` · best ${bestScore}` : ''
  setText(byId('goTitle'), isBest ? 'NEW BEST!' : won ? 'YOU WIN!' : 'NICE TRY')
  setText(byId('goSub'), `${host.score} lane${host.score === 1 ? '' : 's'} crossed${more}`)
  byId('gameOver').classList.toggle('won', won || isBest)
  byId('resultsList').replaceChildren(...ranking.map((player, n) => row(player, n + 1)))
  showScore(
    drawRoads(() => road.lanes),
    host.score,
  )
  showBest()
}
