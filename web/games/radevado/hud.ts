import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { isCalm } from '../kit/motion.ts'
import { pace } from '../kit/pace.ts'
import type { Medal } from './bird.ts'
import { GAP_C_MIN, GAP_START } from './course.ts'
import { type Run, type Standing, standings } from './run.ts'

const MOST_RANKS = 5
/** A pipe's cap, which tells where the opening begins. */
const CAP = 22
/** How high an opening can begin, in heights of the course. */
const HIGHEST = GAP_C_MIN - GAP_START / 2
const rankDue = pace(250)

export function showScore(score: number) {
  const figure = byId('scoreVal')
  setText(figure, score)
  if (score && !isCalm()) figure.animate({ scale: [1.28, 1] }, { duration: 220, easing: 'ease-out' })
}

/** The medal of this flight, on the chip below the score or on the result's badge. */
export function showMedal(id: 'medalChip' | 'overMedal', medal: Medal | undefined, more = '') {
  const chip = byId(id)
  chip.classList.toggle('hidden', !medal)
  chip.dataset.medal = medal ?? ''
  setText(chip, medal ? medal + more : '')
}

export function dot({ tint }: Standing) {
  const made = element('i')
  made.style.background = tint
  return made
}

/** Where the course has to begin, so that a duel's strip covers none of its openings. */
export function courseTop(height: number): number {
  const strip = document.querySelector('.mp-strip')?.getBoundingClientRect()
  // On a desk it reaches from edge to edge: the players stand beside the flight.
  const below = strip?.left ? strip.bottom + CAP : 0
  return Math.max(0, (below - HIGHEST * height) / (1 - HIGHEST))
}

/** Who is ahead, while there is anybody else. */
export function showRanks(run: Run) {
  const column = byId('rankCol')
  const alone = !run.ghosts.size && !run.bots.length
  column.classList.toggle('hidden', alone)
  if (alone || !rankDue()) return
  const rows = standings(run)
    .slice(0, MOST_RANKS)
    .map(each => element('li', each.alive ? '' : 'out', dot(each), `${each.name} · ${each.score}`))
  // Nothing is laid out anew while nobody passes anything.
  if (column.innerHTML !== rows.map(row => row.outerHTML).join('')) column.replaceChildren(...rows)
}

const hint = byId('hint')
/** Once everybody has read it. */
export const fadeHint = () =>
  hint.animate({ opacity: [1, 0] }, { delay: 4000, duration: 600, fill: 'forwards' })
export function hideHint() {
  for (const animation of hint.getAnimations()) animation.finish()
}

export function resetHud() {
  showScore(0)
  showMedal('medalChip', undefined)
  rankDue.reset()
  byId('rankCol').classList.add('hidden')
  for (const animation of hint.getAnimations()) animation.cancel()
}
