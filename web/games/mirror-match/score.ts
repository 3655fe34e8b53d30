/*
 * Shows the result of a round: photos in the mirror, verdict, breakdown and the way on. The texts
 * and photos are filled in before the screen changes; then the total counts up, and sound, booth
 * and confetti follow from the same score.
 */
import { element, icon } from '#web/frame/dom.ts'
import { spawnConfetti } from '../kit/confetti.ts'
import { byId } from '../kit/dom.ts'
import { CONFETTI } from './ambient.ts'
import { challengeFace } from './challenge-face.ts'
import { countUp } from './count-up.ts'
import { photoMirror } from './photos.ts'
import { booth } from './place.ts'
import { goScreen } from './screens.ts'
import type { SimilarityResult } from './similarity.ts'
import { sfxScoreReveal } from './sound.ts'
import { type RoundResult, state } from './state.ts'
import { verdictOf } from './verdicts.ts'
import { roundLine } from './view.ts'

const COUNT_MS = 1200
/** From here on it rains confetti. */
const GREAT = 75

/**
 * Built once on import, so the element must be in the page by then; later rounds only swap the
 * photos.
 */
const mirror = photoMirror(byId('scorePhotos'))
/**
 * One value drives both the number and the lamps, so they climb together: at 40 the text says 40%
 * and the share is 0.4.
 */
const total = countUp(value => {
  byId('scoreTotal').textContent = `${value}%`
  mirror.light(value / 100)
})

const feelOf = (score: number) => (score >= 80 ? [0, 15, 30, 15, 30, 25] : score >= 55 ? [0, 15, 30, 15] : 12)

/** A drawn sign whose text is its emoji. */
export function sign(name: string, emoji: string) {
  const drawn = icon(name)
  drawn.role = 'img'
  // Null takes the attribute away; a hidden sign would keep its label from screen readers.
  drawn.ariaHidden = null
  drawn.ariaLabel = emoji
  return drawn
}

function showBreakdown({ expr, intensity, mood }: SimilarityResult['breakdown']) {
  for (const [id, share] of Object.entries({ shareExpr: expr, shareIntensity: intensity, shareMood: mood }))
    byId(id).textContent = `${share}%`
}

export function showScore(result: RoundResult) {
  const { challenge, score, breakdown, missing } = result
  const verdict = verdictOf(score)
  byId('scoreRound').textContent = roundLine()
  byId('scoreChallenge').replaceChildren(
    'Challenge: ',
    element('b', '', challenge.text),
    ' ',
    challengeFace(challenge, 32),
  )
  mirror.show(result, element('span', 'vs', 'vs'))
  byId('verdict').replaceChildren(sign(verdict.icon, verdict.emoji), verdict.text)
  byId('missingFace').classList.toggle('hidden', !missing)
  showBreakdown(breakdown)
  // Rounds count from 0: of five, the one with number 4 is the last.
  const isLast = state.round + 1 >= state.totalRounds
  byId('nextBtn').textContent = isLast ? 'See Final Score →' : 'Next Round →'
  goScreen('scoreScreen', feelOf(score))
  total.start(score, COUNT_MS)
  sfxScoreReveal(score)
  booth.light(score / 100)
  if (score >= GREAT) spawnConfetti(24, CONFETTI)
}
