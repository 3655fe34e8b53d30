/*
 * Runs the screen of the player who asks: the cards, the log of answers and the places to choose
 * from. A press changes sfState first, then the page is drawn from it, and the rival is told last.
 * The answer comes back through processAnswer, which opens the guessing as soon as hasToGuess says
 * so. Guessing takes three steps: open the mode, choose a place, confirm it.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { isCalm } from '../kit/motion.ts'
import { pulse } from '../kit/pulse.ts'
import { ask, DUEL_BUDGET, guess, hasToGuess } from './duel.ts'
import { logRows } from './log.ts'
import { stampContent } from './pictures.ts'
import { place } from './place.ts'
import { theRival } from './rival.ts'
import { goScreen, isShown } from './screens.ts'
import { sfxBlip, sfxReveal } from './sound.ts'
import { sfState } from './state.ts'
import { cardText, inEveryLanguage, locationOf, T } from './texts.ts'

/**
 * One button with two jobs: the first press opens the guessing, a later one confirms the chosen
 * place.
 */
const guessButton = byId<HTMLButtonElement>('guessEarlyBtn')

/** The places of the round, in the order of its deck. */
function renderLocGrid() {
  // An id without a known place gives an empty list, which flatMap drops, so the grid has no gap.
  const cells = sfState.deck.flatMap(id => {
    const location = locationOf(id)
    if (!location) return []
    const cell = element('button', 'stamp', ...stampContent(location))
    cell.type = 'button'
    cell.dataset.id = id
    cell.addEventListener('click', () => selectSeekerGuess(id))
    return [cell]
  })
  byId('locGrid').replaceChildren(...cells)
}

function renderQTray() {
  const cards = sfState.tray.map(id => {
    const card = element('button', 'slip', element('span', '', cardText(id)))
    card.type = 'button'
    card.dataset.id = id
    card.addEventListener('click', () => askQuestion(id))
    return card
  })
  byId('qTray').replaceChildren(...cards)
}

function renderBudgetPips() {
  const { budget } = sfState
  // With a budget of 3, pips 0 to 2 are lit and the others stay dark.
  const pips = Array.from({ length: DUEL_BUDGET }, (_, n) => element('i', n < budget ? 'lit' : ''))
  byId('budgetPips').replaceChildren(...pips)
  byId('budgetPips').ariaLabel = T('qCounterTmpl', { n: budget })
}

function renderQALog() {
  const rows = logRows(sfState.qaLog)
  byId('qaLog').replaceChildren(...rows)
  // Keeps the newest answer in view; an empty log has no last row, and then nothing scrolls.
  rows.at(-1)?.scrollIntoView({ block: 'nearest' })
}

/** What can be pressed now. */
function drawChoices() {
  const { asked, qaLog, budget, seekerGuessingMode, seekerGuessLocId, hasGuessed } = sfState
  for (const card of byId('qTray').querySelectorAll('button')) {
    const id = card.dataset.id!
    const isAsked = asked.includes(id)
    // An asked card is locked but stays in sight until its answer is in the log. A budget of 0 or
    // a sent guess locks all the cards.
    card.disabled = isAsked || !budget || hasGuessed
    card.classList.toggle('is-asked', isAsked)
    // An answered card lies in the log.
    card.hidden = qaLog.some(({ cardId }) => cardId === id)
  }
  const isOpen = seekerGuessingMode && !hasGuessed
  byId('locGrid').classList.toggle('is-open', isOpen)
  for (const cell of byId('locGrid').querySelectorAll('button')) {
    // This only tells screen readers: the cell still takes clicks, which is why selectSeekerGuess
    // checks the mode itself.
    cell.ariaDisabled = String(!isOpen)
    // The questions come first for the keyboard.
    cell.tabIndex = isOpen ? 0 : -1
    cell.ariaPressed = String(cell.dataset.id === seekerGuessLocId)
  }
  setText(guessButton, T(seekerGuessingMode ? 'confirmGuess' : 'makeFinalGuess'))
  // Free until the guessing opens, then locked until a place is chosen, and locked again once the
  // guess is sent.
  guessButton.disabled = hasGuessed || (seekerGuessingMode && !seekerGuessLocId)
  renderBudgetPips()
}

function draw() {
  renderLocGrid()
  renderQTray()
  renderQALog()
  // Comes last, since it marks the cards and cells that the calls above have just made anew.
  drawChoices()
}

export function renderSeekerScreen() {
  draw()
  goScreen('seekerScreen')
}
export function beginSeeker() {
  renderSeekerScreen()
  sfxReveal()
  pulse('medium')
}

function askQuestion(cardId: string) {
  // A question that ask refuses changes nothing on the page and does not reach the rival.
  if (!ask(sfState, cardId)) return
  pulse('light')
  // Has to come before the rival is told: the bot answers inside that call and draws the newer
  // state.
  drawChoices()
  theRival().asked(cardId)
}

/** An answer has come. */
export function processAnswer() {
  renderQALog()
  drawChoices()
  place.light(0.5)
  sfxBlip(800, 0.07)
  pulse('light')
  if (hasToGuess(sfState)) enterSeekerGuessMode()
}

function enterSeekerGuessMode() {
  // The mode can open by the button or after an answer; a second entry would repeat the sound and
  // the scrolling.
  if (sfState.seekerGuessingMode) return
  sfState.seekerGuessingMode = true
  sfxBlip(600, 0.1)
  drawChoices()
  // On a small phone the questions have pushed the places out of sight.
  byId('seekerScreen').scrollTo({ top: 0, behavior: isCalm() ? 'auto' : 'smooth' })
}

function selectSeekerGuess(locId: string) {
  // Until the guess is sent the choice can change, and the last press counts.
  if (!sfState.seekerGuessingMode || sfState.hasGuessed) return
  sfState.seekerGuessLocId = locId
  pulse('medium')
  drawChoices()
}

function submitSeekerGuess() {
  if (!guess(sfState)) return
  sfxBlip(700, 0.12)
  pulse('heavy')
  drawChoices()
  // Stands last because the bot's guessed goes straight on to the round's result screen.
  theRival().guessed()
}

guessButton.addEventListener('click', () =>
  sfState.seekerGuessingMode ? submitSeekerGuess() : enterSeekerGuessMode(),
)
inEveryLanguage(() => isShown('seekerScreen') && draw())
