/*
 * Fills the panel shown after a match and keeps the best score for each match length in local
 * storage. `fillResults` reads the old best, saves a better one, then writes the texts and the
 * ranking.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { showScore } from '../kit/score-scene.ts'
import { drawFlock } from './flock-scene.ts'
import type { Hunter } from './hunt.ts'
import { ranked } from './roster.ts'

/** Each length of a match has its own best. */
const key = (seconds: number) => `skyShotBest${seconds}`
/**
 * Gives 0 for no best: a missing entry becomes 0 through `Number(null)`, text that is no positive
 * whole number is refused, and blocked storage is caught.
 */
function loadBest(seconds: number): number {
  try {
    const best = Number(localStorage.getItem(key(seconds)))
    return Number.isInteger(best) && best > 0 ? best : 0
  } catch {
    return 0
  }
}
/**
 * If storage is full or blocked the score is not kept, but the panel still fills.
 */
function saveBest(seconds: number, score: number) {
  try {
    localStorage.setItem(key(seconds), String(score))
  } catch {}
}

export function renderBestLine(seconds: number) {
  const best = loadBest(seconds)
  setText(
    byId('bestLine'),
    best ? `PERSONAL BEST · ${best.toLocaleString()} PTS` : 'FIRST HUNT — SET YOUR BEST',
  )
}

function row({ name, color, score, kind }: Hunter, place: number) {
  const made = element('li', '', element('span', 'rank', `#${place}`), element('i'), name)
  made.append(element('b', '', score.toLocaleString()))
  made.classList.toggle('winner', place === 1)
  made.classList.toggle('me', kind === 'host')
  made.style.setProperty('--colour', color)
  return made
}

/** Fills the panel; tells how the player did. */
export function fillResults(players: Hunter[], seconds: number): 'best' | 'win' | 'lose' {
  // The player at this screen must come first in `players`; `ranked` returns a new array, so that
  // order survives.
  const host = players[0]!
  const ranking = ranked(players)
  const won = ranking[0] === host
  // Read before saving, as the subtitle below may name the old best.
  const before = loadBest(seconds)
  const isBest = host.score > before
  if (isBest) saveBest(seconds, host.score)

  const more = isBest ? ' — your best hunt yet!' : before ? ` · best ${before.toLocaleString()}` : ''
  setText(byId('goTitle'), isBest ? 'NEW BEST!' : won ? 'YOU WIN!' : 'NICE SHOOTING')
  setText(byId('goSub'), `${host.score.toLocaleString()} points${more}`)
  byId('gameOver').classList.toggle('win', isBest || won)
  byId('resultsList').replaceChildren(...ranking.map((player, n) => row(player, n + 1)))
  showScore(drawFlock, host.score)
  // Comes after the save, so the line already shows a new best.
  renderBestLine(seconds)
  return isBest ? 'best' : won ? 'win' : 'lose'
}
