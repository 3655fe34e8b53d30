/*
 * Puts the state of a match on the page. `showArena` may run after every change, as it sets halves
 * and scores anew from the match; the signal and the round result are rebuilt only when they are
 * new, so their animation and texts don't start over. `flashRed` and `strike` are single effects
 * that the caller sets off. In calm mode the slam of the signal and the lightning are left out.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { isCalm } from '../kit/motion.ts'
import { seconds } from '../taps/awards.ts'
import type { Match, Outcome, Side, Signal } from './match.ts'

const SIDES = ['p1', 'p2'] as const
const half = { p1: byId('halfP1'), p2: byId('halfP2') }
const signal = byId('signal')
const result = byId('roundResult')
const HEADS = { go: 'ROUND!', double: 'DOUBLE!', fakeout: 'FAKE OUT!', faul: 'FAUL!' }

let shown: Signal | undefined

function showSignal(next: Signal | undefined) {
  // Compared by identity: a new object with the same text is shown and slams again, while one
  // altered in place would go unnoticed.
  if (next === shown) return
  shown = next
  signal.className = next?.tone ?? ''
  // Emoji stand larger.
  signal.classList.toggle('picture', !!next && !/\w/.test(next.text))
  signal.replaceChildren(...(next ? [element('span', '', next.text)] : []))
  if (next?.slams && !isCalm())
    signal.firstElementChild!.animate([{ scale: 0.2 }, { scale: 1.22, offset: 0.6 }, { scale: 1 }], 250)
}

function showResult({ winner, reason, time, loser }: Outcome, names: Record<Side, string>) {
  // This overwrites all classes, `hidden` included; `showArena` sets that one right afterwards.
  result.className = `${winner}${loser ? ' warns' : ''}`
  setText(byId('resultHead'), HEADS[reason])
  setText(byId('resultName'), names[winner])
  const fault = reason === 'fakeout' ? 'fell for the trap' : 'tapped too early'
  const well = reason === 'double' ? 'second tap was faster' : 'wins the round'
  setText(byId('resultDetail'), loser ? `${names[loser]} ${fault}` : well)
  setText(byId('resultTime'), time === undefined ? '' : `${seconds(time, 3)}s`)
}

/** The arena as the match stands. `names` in capitals. */
export function showArena(match: Match, names: Record<Side, string>) {
  const { outcome, phase } = match
  for (const side of SIDES) {
    half[side].classList.toggle('waits', match.prompts)
    half[side].classList.toggle('won', outcome?.winner === side)
    // Without an outcome neither half is marked, hence the check before the comparison.
    half[side].classList.toggle('lost', !!outcome && outcome.winner !== side)
  }
  setText(byId('scoreP1'), match.scoreP1)
  setText(byId('scoreP2'), match.scoreP2)
  showSignal(match.signal)
  const isOpen = phase === 'result' && !!outcome
  // Filled only on opening, while the box is still hidden, so this has to come before the toggle
  // below.
  if (isOpen && result.classList.contains('hidden')) showResult(outcome, names)
  result.classList.toggle('hidden', !isOpen)
}

export function flashRed(side: Side) {
  half[side].querySelector('.flash')!.animate([{ opacity: 0.75 }, { opacity: 0 }], 400)
}

/** Lightning from the middle into the half of whoever lost the round. */
export function strike(loser: Side) {
  if (isCalm()) return
  // The half of p1 is the upper one, where y gets smaller.
  const down = loser === 'p1' ? -1 : 1
  const points = Array.from({ length: 9 }, (_, n) => {
    // The first point stays at the middle, the others sway up to 11 to either side. The ninth lies
    // 8 * 6.2 = 49.6 away, close to the edge at 0 or 100.
    const sway = n ? 22 * (Math.random() - 0.5) : 0
    return `${50 + sway},${50 + down * n * 6.2}`
  }).join(' ')
  const bolt = document.getElementById('bolt')!
  // All lines of the bolt get the same points, so they lie on top of each other.
  for (const line of bolt.children) line.setAttribute('points', points)
  bolt.animate(
    [{ opacity: 1 }, { opacity: 0.3, offset: 0.25 }, { opacity: 1, offset: 0.35 }, { opacity: 0 }],
    420,
  )
}
