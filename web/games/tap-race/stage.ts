/*
 * Draws the state of a run: the waiting text or the prompt, the verdict card, the round line and
 * the dots. showStage can be called again and again, since it rebuilds the prompt and the card
 * only when they change, which it tells from `shown` and from the card's hidden class. It reads
 * the run and never alters it; flash and shake are effects that stand apart.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { isCalm } from '../kit/motion.ts'
import { seconds, sign } from '../taps/awards.ts'
import type { Challenge, Words } from './challenges.ts'
import { type Round, type Run, TOTAL_ROUNDS } from './run.ts'
import { ratingOf } from './standings.ts'

const stage = byId('stage')
const card = byId('card')
const FLASHES = { prompt: '#facc15', correct: '#22c55e', wrong: '#ef4444' }

const words = ({ text, colour, glows }: Words) => {
  const made = element('span', glows ? 'glows' : '', text)
  if (colour) made.style.color = colour
  return made
}

function showPrompt({ type, ask, large, answers, columns }: Challenge) {
  stage.className = type
  byId('ask').replaceChildren(
    ...ask.map(line => element('p', '', ...line.map(words))),
    ...(large ? [element('p', 'large', ...large.map(words))] : []),
  )
  byId('answers').style.setProperty('--columns', String(columns))
  byId('answers').replaceChildren(
    ...answers.map(({ value, text = '', fill }, n) => {
      const button = element('button', '', text)
      button.type = 'button'
      button.dataset.answer = value
      // Colours have no text, and their names would tell which word is the trap.
      if (fill) button.ariaLabel = value
      if (fill) button.style.setProperty('--fill', fill)
      button.style.animationDelay = `${18 * n}ms`
      return button
    }),
  )
}

function showWaiting() {
  stage.className = 'waits'
  byId('ask').replaceChildren(
    element('p', 'large', 'GET READY...'),
    element('p', '', "Don't tap yet! Watch for the prompt"),
  )
  byId('answers').replaceChildren()
}

function showCard({ type, correct, faul, timeMs }: Round) {
  card.className = faul ? 'faul' : correct ? 'correct' : 'wrong'
  setText(byId('cardVerdict'), faul ? 'FAUL!' : correct ? 'NICE!' : 'WRONG!')
  setText(byId('cardTime'), correct ? `${seconds(timeMs, 2)}s` : '')
  const { emoji, text } = ratingOf(timeMs)
  // The penalties are written out here and in the card's last line, while run.ts adds them as
  // WRONG_MS and FAUL_MS: change them together.
  byId('cardRating').replaceChildren(
    ...(correct ? [sign(emoji), ` ${text}`] : [faul ? 'TOO EARLY' : '+1.50s PENALTY']),
  )
  const slip = type === 'donttap' ? 'You fell for the trap!' : 'Wrong tap. Shake it off.'
  setText(byId('cardSub'), faul ? '+2.00s penalty. Patience, speedster!' : correct ? '' : slip)
}

/**
 * What the stage was last drawn for, compared by identity. While a prompt stays the same object
 * its buttons are left alone, so none is replaced under a finger and the entry delays don't start
 * over.
 */
let shown: Challenge | 'waits' | undefined
/** The round as it stands. */
export function showStage(run: Run) {
  const { phase, currentPrompt, rounds, currentRound } = run
  const isOpen = phase === 'card'
  // showCard overwrites the class list and so takes `hidden` away itself; later calls find the
  // card open and leave it. The run has pushed its round by the time the phase is `card`, so there
  // is a last one.
  if (isOpen && card.classList.contains('hidden')) showCard(rounds.at(-1)!)
  card.classList.toggle('hidden', !isOpen)
  // By now currentRound is 10, and the line below would read ROUND 11/10.
  if (phase === 'over') return
  const next = phase === 'waiting' ? 'waits' : currentPrompt
  if (next && next !== shown && !isOpen) {
    shown = next
    if (next === 'waits') showWaiting()
    else showPrompt(next)
  }
  setText(byId('roundLine'), `ROUND ${currentRound + 1}/${TOTAL_ROUNDS}`)
  const dots = Array.from({ length: TOTAL_ROUNDS }, (_, n) => {
    const round = rounds[n]
    // While the card is open its round is in `rounds` but not yet counted, so its dot shows the
    // result rather than `now`.
    return element('li', round ? (round.correct ? 'correct' : 'wrong') : n === currentRound ? 'now' : '')
  })
  byId('dots').replaceChildren(...dots)
}

/** The whole screen lights up for a moment. */
export function flash(kind: keyof typeof FLASHES) {
  const light = byId('flash')
  light.style.background = FLASHES[kind]
  light.animate([{ opacity: 0.65 }, { opacity: 0 }], 300)
}

export function shake() {
  if (isCalm()) return
  const frames = [0, -10, 10, -8, 8, 0].map(x => ({ translate: `${x}px` }))
  byId('gameScreen').animate(frames, 400)
}
