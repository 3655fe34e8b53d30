/*
 * Shows the insider their place and role, the question to be answered and the log of earlier ones.
 * Everything is drawn from sfState: an arriving question is already in the waiting list when the
 * screen is told of it, and a click takes the oldest one out, logs it and passes the answer to the
 * rival. The buttons work only while something waits.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import { type Answer, answer } from './duel.ts'
import { logRows } from './log.ts'
import { placePicture } from './pictures.ts'
import { theRival } from './rival.ts'
import { goScreen, isShown } from './screens.ts'
import { sfxBlip, sfxReveal } from './sound.ts'
import { sfState } from './state.ts'
import { cardText, inEveryLanguage, locationOf, roleAt, T } from './texts.ts'

const buttons = () => byId('answerRow').querySelectorAll<HTMLButtonElement>('button')

export const ownRole = () => roleAt(sfState.secretLocId, sfState.secretRole)

/**
 * The budget falls when an answer is given, not when a question arrives. So with nothing waiting,
 * a budget of 0 means that all the questions are answered and the seeker's guess is next.
 */
function incomingText(): string {
  const { waiting, qaLog, budget } = sfState
  if (waiting[0]) return cardText(waiting[0])
  if (!qaLog.length) return T('waitingFirstQ')
  return T(budget ? 'waitingNextQ' : theRival().guessing)
}

/** The question that waits for an answer, and what was answered before it. */
function drawQuestion() {
  const { waiting, budget, qaLog } = sfState
  byId('incomingQ').classList.toggle('is-asked', !!waiting.length)
  setText(byId('incomingQ'), incomingText())
  setText(byId('qCounter'), T('qCounterTmpl', { n: budget }))
  for (const button of buttons()) button.disabled = !waiting.length
  // The buttons keep their place, however many answers there will be.
  const free = Array.from({ length: budget }, () => {
    const row = element('li', 'slip is-free')
    row.ariaHidden = 'true'
    return row
  })
  // Rows and free slips add up to the round's full budget, as each answer adds a row and takes one
  // from the budget: after two of five, two rows and three free slips.
  const rows = logRows(qaLog)
  byId('insiderLog').replaceChildren(...rows, ...free)
  rows.at(-1)?.scrollIntoView({ block: 'nearest' })
}

function draw() {
  const place = locationOf(sfState.secretLocId)
  byId('insiderLocEmoji').replaceChildren(place ? placePicture(place) : '?')
  setText(byId('insiderLocName'), place?.name ?? '?')
  setText(byId('insiderRole'), ownRole())
  drawQuestion()
}

export function renderInsiderScreen() {
  draw()
  goScreen('insiderScreen')
}
export function beginInsider() {
  renderInsiderScreen()
  sfxReveal()
  pulse('medium')
}

/** A question has arrived. */
export function showQuestion() {
  // If an earlier question still waits, the text stays on that one, and the new one shows after it
  // is answered.
  drawQuestion()
  sfxBlip(800, 0.08)
  pulse('light')
}

function sendAnswer(value: Answer) {
  // Takes the same question that the screen shows, the first in the waiting list. It is gone from
  // there afterwards, so the returned id is what tells the rival which one was answered.
  const cardId = answer(sfState, value)
  if (!cardId) return
  sfxBlip(700, 0.08)
  pulse('medium')
  drawQuestion()
  theRival().answered(cardId, value)
}

for (const button of buttons())
  button.addEventListener('click', () => sendAnswer(button.dataset.answer as Answer))
inEveryLanguage(() => isShown('insiderScreen') && draw())
