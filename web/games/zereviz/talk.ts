/*
 * Runs the talk of a group round: the clock, whose turn it is, and the two ways on, a vote or a
 * spy who comes forward. enterGame fixes the end time, then countDown and tick call each other
 * until no time is left. Both ways on go through stopTalk first, so no timer or open sheet reaches
 * into the next screen.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import { sheet } from '../kit/sheet.ts'
import { keepScreenOn } from './awake.ts'
import { seat } from './group.ts'
import { goScreen } from './screens.ts'
import { sfxAlarm, sfxBlip, sfxReveal, sfxTick } from './sound.ts'
import { renderLocGuessGrid } from './spy-guess.ts'
import { sfState } from './state.ts'
import { callVote as openVote } from './vote.ts'

const VOTE_AFTER_MS = 800
/** Seconds that are left. */
const WARNING = 60
const URGENT = 30
const TICKS = 10

const spyRevealModal = sheet('spyRevealModal')
let gameTimer: ReturnType<typeof setTimeout> | undefined
let voteSoon: ReturnType<typeof setTimeout> | undefined
/**
 * In milliseconds of the clock, while timeLeft counts whole seconds.
 */
let endsAt = 0
let timeLeft = 0

/** Nothing of the round goes on by itself. */
export function stopTalk() {
  clearTimeout(gameTimer)
  clearTimeout(voteSoon)
  spyRevealModal.close()
  keepScreenOn(false)
}

function updateGameTimer() {
  const timer = byId('gameTimer')
  // 125 seconds read as 2:05.
  setText(timer, `${Math.floor(timeLeft / 60)}:${String(timeLeft % 60).padStart(2, '0')}`)
  timer.classList.toggle('is-warning', timeLeft <= WARNING)
  timer.classList.toggle('is-urgent', timeLeft <= URGENT)
}

/** By the clock: a phone that slept has not stopped the round. */
function countDown() {
  // Waits for the next full second and not for a flat 1000 ms, so delays don't add up: with 90
  // shown and 89.6 seconds left, it is 89600 - 89000 = 600 ms.
  const nextSecond = endsAt - Date.now() - 1000 * (timeLeft - 1)
  gameTimer = setTimeout(tick, Math.max(0, nextSecond))
}
function tick() {
  // Timers fire a little late, so 88.996 has to round to 89; after a long sleep the result stays
  // at 0 and not below.
  timeLeft = Math.max(0, Math.round((endsAt - Date.now()) / 1000))
  updateGameTimer()
  if (timeLeft === WARNING) sfxReveal()
  if (timeLeft > 0 && timeLeft <= TICKS) sfxTick()
  if (timeLeft) return countDown()
  sfxAlarm()
  // Kept in a variable so that stopTalk can still call the vote off during the pause after the
  // alarm.
  voteSoon = setTimeout(callVote, VOTE_AFTER_MS)
}

function updateCurrentTurn() {
  const { players, currentTurnIdx } = sfState
  setText(byId('currentTurnName'), players[currentTurnIdx]!.name.toUpperCase())
  byId('playersRoster')
    .querySelectorAll('button')
    .forEach((card, n) => {
      // The index fits because enterGame makes the roster's buttons in the order of the players.
      card.ariaPressed = String(n === currentTurnIdx)
    })
}

function giveTurn(n: number) {
  sfState.currentTurnIdx = n
  updateCurrentTurn()
}

export function enterGame() {
  // The timer of an earlier talk would otherwise run on beside the new one.
  stopTalk()
  timeLeft = 60 * sfState.roundMinutes
  endsAt = Date.now() + 1000 * timeLeft
  updateGameTimer()
  const cards = sfState.players.map(({ name }, n) => {
    const card = element('button', 'member', element('span', 'seat', seat(n)), name)
    card.type = 'button'
    card.addEventListener('click', () => {
      giveTurn(n)
      sfxBlip(900, 0.06)
    })
    return card
  })
  byId('playersRoster').replaceChildren(...cards)
  updateCurrentTurn()
  pulse('medium')
  countDown()
  keepScreenOn(true)
  goScreen('gameScreen')
}

function nextTurn() {
  // Goes round the table: with 4 players, 3 is followed by 0.
  giveTurn((sfState.currentTurnIdx + 1) % sfState.players.length)
  sfxBlip(700, 0.07)
  pulse('light')
}

/**
 * Both the button and the clock lead here. A press during the pause after the alarm clears the
 * waiting call, so the vote opens once.
 */
function callVote() {
  stopTalk()
  openVote()
}

function confirmSpyReveal() {
  stopTalk()
  sfState.spyRevealedEarly = true
  renderLocGuessGrid()
}

byId('letsGoBtn').addEventListener('click', enterGame)
byId('nextTurnBtn').addEventListener('click', nextTurn)
byId('spyRevealBtn').addEventListener('click', spyRevealModal.open)
byId('spyRevealCancel').addEventListener('click', spyRevealModal.close)
byId('spyRevealConfirm').addEventListener('click', confirmSpyReveal)
byId('callVoteBtn').addEventListener('click', callVote)
