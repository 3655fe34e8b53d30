/*
 * Shows the verdict of a check in a single modal card, built at load and filled anew for each
 * verdict. `show` closes what is open and lets `afterTyping` decide when `open` runs; that fills
 * the card, takes the attention and starts the countdown, which ends in `hide`. Timers, attention
 * and the pending call are shared by the module, so `hide` can undo whichever stage was reached.
 */
import { afterTyping } from '#core/page/after-typing.ts'
import type { VerificationResult } from '#core/records/verification.ts'
import { element } from '../frame/dom.ts'
import { type Attention, holdAttention } from '../modal/attention.ts'
import { nameCard } from '../modal/kind.ts'
import { button, cross } from '../modal/parts.ts'
import { goTo } from '../navigation/go-to.ts'

/** Milliseconds. */
const SHOWN = 8000
const TICK = 100

const sign = element('div', 'verdict-sign')
const title = element('h2')
const text = element('p', 'verdict-text')
const score = element('p', 'verdict-score')
const tier = element('p', 'verdict-tier')
const buttons = element('div', 'verdict-buttons')
const bar = element('div', 'verdict-bar')
const card = element('div', 'card verdict', cross(hide), sign, title, text, score, tier, buttons, bar)
const layer = element('div', 'lu-modal', card)
layer.hidden = true
nameCard(card, 'verification-result')

/**
 * Does nothing until the first `show`, so that `hide` can call it at any time.
 */
let callOff = () => {}
let attention: Attention | undefined
let timer: ReturnType<typeof setTimeout> | undefined
let ticker: ReturnType<typeof setInterval> | undefined

const wholeNumber = (value: unknown) => Number.parseInt(String(value), 10)

function showScore({ old_score, new_score, delta }: VerificationResult) {
  const [before, after, gained] = [old_score, new_score, delta].map(wholeNumber) as [number, number, number]
  // A missing number parses to NaN, which fails `> 0` as well. Scores of 40 and 55 with a delta of
  // 15 read "40 → 55 +15 points"; without a gain, the line stays empty.
  if (Number.isNaN(before + after) || !(gained > 0)) return
  const reached = element('strong', '', String(after))
  score.append(`${before} → `, reached, ' ', element('span', '', `+${gained} points`))
}

function approved(result: VerificationResult) {
  title.textContent = result.type === 'gov_id' ? 'Identity Verified!' : 'Liveness Verified!'
  text.textContent = 'Your verification is confirmed.'
  showScore(result)
  if (result.tier_crossed === true && result.tier) {
    const name = String(result.tier)
    tier.textContent = `You've reached ${name.charAt(0).toUpperCase()}${name.slice(1)} tier`
  }
  buttons.append(button('View Trust Center', 'primary', () => goTo('trust-center')))
}

function rejected({ type, rejection_reason: given }: VerificationResult) {
  const reason =
    typeof given === 'string' && given ? given.slice(0, 120) : 'Check your lighting and try again.'
  title.textContent = 'Verification needs a retry'
  text.textContent = `${reason}\n\nSumsub handles all reviews — you can try again any time.`
  const page = type === 'gov_id' ? 'official-identity-scan' : 'anti-deepfake-liveness-check'
  buttons.append(
    button('Try Again', 'primary', () => goTo(page)),
    button('Later', 'quiet', hide),
  )
}

function countDown() {
  const started = Date.now()
  const draw = () => {
    // After 2000 of the 8000 ms, 75% is left. A late tick would go below zero.
    bar.style.width = `${Math.max(0, 100 - ((Date.now() - started) / SHOWN) * 100)}%`
  }
  draw()
  ticker = setInterval(draw, TICK)
  timer = setTimeout(() => {
    draw()
    hide()
  }, SHOWN)
}

function show(result: VerificationResult) {
  // Also calls off a verdict that still waits for the typing to end, so the newer one replaces it.
  hide()
  callOff = afterTyping(() => open(result))
}

function open(result: VerificationResult) {
  const passed = result.result === 'approved'
  card.classList.toggle('passed', passed)
  sign.textContent = passed ? '✓' : '!'
  // These are appended to, unlike title and text, and would still hold the parts of the last
  // verdict.
  for (const part of [score, tier, buttons]) part.replaceChildren()
  if (passed) approved(result)
  else rejected(result)
  layer.hidden = false
  document.body.append(layer)
  attention = holdAttention(layer, card, hide)
  countDown()
}

function hide() {
  callOff()
  clearTimeout(timer)
  clearInterval(ticker)
  attention?.release()
  attention = undefined
  layer.hidden = true
}

// `showWhenLoaded` in `events.ts` looks for this once the script is in, then hands over the newest
// verdict.
window.VerificationResultModal = { show, hide }
