/*
 * Shows how a round of the duel ended and leads on to the next round or to the end of the match.
 * showRoundResult takes down the outcome, and draw writes it to the page as often as needed. The
 * rival is reached through theRival, so the same screen serves the bot and another phone.
 */
import { element } from '#web/frame/dom.ts'
import { spawnConfetti } from '../kit/confetti.ts'
import { byId, setText } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import { DUEL_ROUNDS, hasWonRound, isDecided } from './duel.ts'
import { stampContent } from './pictures.ts'
import { place } from './place.ts'
import { theRival } from './rival.ts'
import { goScreen, isShown } from './screens.ts'
import { sfxBlip, sfxDefeat, sfxVictory } from './sound.ts'
import { sfState } from './state.ts'
import { inEveryLanguage, locationOf, T } from './texts.ts'

const button = byId<HTMLButtonElement>('roundContinueBtn')
/** What the screen shows: the state may be in the next round already. */
let last = { reveal: sfState.reveal, isWon: false }
/**
 * Kept outside draw so that the button stays disabled when a change of language redraws the
 * screen.
 */
let isWaiting = false

/** A dot for each round: one's own from the left, the other's from the right. */
function drawScore() {
  const { scoreMe, scoreOpp } = sfState
  // If DUEL_ROUNDS were 5 and the score 2 to 1, dots 0 and 1 would be own, dot 4 theirs (4 >= 5 -
  // 1), and 2 and 3 empty.
  const owner = (n: number) => (n < scoreMe ? 'own' : n >= DUEL_ROUNDS - scoreOpp ? 'theirs' : '')
  byId('scoreDots').replaceChildren(...Array.from({ length: DUEL_ROUNDS }, (_, n) => element('i', owner(n))))
  byId('scoreDots').ariaLabel = `${scoreMe} – ${scoreOpp}`
}

function draw() {
  const { reveal, isWon } = last
  if (!reveal) return
  const verdict = byId('roundVerdict')
  const result = T(isWon ? 'roundWon' : 'roundLost')
  setText(verdict, T('roundVerdictTmpl', { n: reveal.round, result }))
  verdict.classList.toggle('is-won', isWon)
  const secret = locationOf(reveal.locId)
  if (secret) {
    const stamp = element('div', `stamp ${reveal.correct ? 'is-found' : ''}`, ...stampContent(secret))
    const role = element('p', 'game-sub', T('insiderRoleTmpl', { role: reveal.insiderRole }))
    byId('revealRowResult').replaceChildren(stamp, role)
  }
  drawScore()
  button.disabled = isWaiting
  setText(button, T(isWaiting ? 'waitingOpponent' : isDecided(sfState) ? 'seeResult' : 'nextRound'))
}

/** `again` on a page that was loaded anew: the round ended before. */
export function showRoundResult({ again = false } = {}) {
  last = { reveal: sfState.reveal, isWon: hasWonRound(sfState) }
  isWaiting = false
  draw()
  // The method is optional: the practice bot has none, and then nothing is called.
  theRival().roundOver?.()
  goScreen('roundResultScreen')
  // Light, sound and confetti belong to the moment when the round ended, so a reloaded page leaves
  // them out.
  if (again) return
  if (last.isWon) {
    place.light()
    sfxVictory()
    spawnConfetti(30)
  } else sfxDefeat()
  pulse('heavy')
}

/** The next round begins on the other side. */
export function waitForRound() {
  isWaiting = true
  draw()
}

export function endDuelMatch() {
  // The button and a failed start of a practice round both lead here; the flag lets matchOver run
  // once until it is cleared.
  if (sfState.matchEnded) return
  sfState.matchEnded = true
  sfxBlip(500, 0.1)
  theRival().matchOver()
}

button.addEventListener('click', () => (isDecided(sfState) ? endDuelMatch() : theRival().nextRound()))
inEveryLanguage(() => isShown('roundResultScreen') && draw())
