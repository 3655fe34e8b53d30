/*
 * Shows a run's score, best, time and lives. `updateHud` comes first in a run, since it loads the
 * best score that `updateScore` then compares with.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { loadBest } from './best.ts'
import type { Run } from './run.ts'
import { LIVES } from './tables.ts'

const [score, best, time] = [byId('hudScore'), byId('hudBest'), byId('hudTime')]
let toBeat = 0

/** The lit marks stand first. */
function renderLives({ lives }: Run) {
  const marks = Array.from({ length: LIVES }, (_, n) => element('i', n < lives ? 'life' : 'life lost', '✕'))
  for (const mark of marks) mark.ariaHidden = 'true'
  // The crosses are hidden from screen readers, which get the number instead.
  byId('hudLives').replaceChildren(...marks, element('span', 'unseen', String(lives)))
}

/** Once a frame: nothing is written while the same second shows. */
export function updateHudTime({ timeLeft }: Run) {
  // Rounded up: 0.2 s left still shows 1, and 0 appears only when time is up.
  const left = Math.max(0, Math.ceil(timeLeft))
  setText(time, left)
  time.classList.toggle('warning', left <= 10)
}

export function updateScore(run: Run) {
  setText(score, run.score)
  // Past the old best, both figures climb together.
  setText(best, Math.max(toBeat, run.score))
}

export function updateHud(run: Run) {
  toBeat = loadBest(run.mode)
  byId('hudTimeBox').classList.toggle('hidden', run.mode === 'classic')
  byId('hudLivesBox').classList.toggle('hidden', run.mode === 'rush')
  updateScore(run)
  updateHudTime(run)
  renderLives(run)
}
