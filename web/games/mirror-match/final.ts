/*
 * Fills and opens the screen that ends a game: title and line for the average, the photos of the
 * best round, and a chip for each round. The total counts up from 0, and every step also sets the
 * light of the mirror, so both grow together.
 */
import { element } from '#web/frame/dom.ts'
import { spawnConfetti } from '../kit/confetti.ts'
import { byId } from '../kit/dom.ts'
import { CONFETTI } from './ambient.ts'
import { challengeFace } from './challenge-face.ts'
import { countUp } from './count-up.ts'
import { photo, photoMirror } from './photos.ts'
import { booth } from './place.ts'
import { sign } from './score.ts'
import { goScreen } from './screens.ts'
import { sfxFanfare } from './sound.ts'
import type { RoundResult } from './state.ts'
import { titleOf } from './verdicts.ts'

const COUNT_MS = 1400

const mirror = photoMirror(byId('finalPhotos'))
const total = countUp(value => {
  byId('finalTotal').textContent = `${value}%`
  // The mirror takes a share, so 85% becomes 0.85.
  mirror.light(value / 100)
})

/** A round as a small print: its photos, its challenge, its score. */
function chip({ challenge, score, p1Photo, p2Photo }: RoundResult, n: number) {
  const photos = element('span', 'prints', photo(p1Photo, ''), photo(p2Photo, ''))
  const label = element('span', 'chip-label', `R${n + 1} `, challengeFace(challenge, 26))
  return element('li', '', photos, label, element('b', '', `${score}%`))
}

/** The whole game in one picture, with the photos of its best round. */
export function showResult(results: RoundResult[], average: number) {
  const { icon, emoji, text, line } = titleOf(average)
  byId('finalTitle').replaceChildren(sign(icon, emoji), text)
  byId('finalLine').textContent = line
  // Of equal scores the earlier round wins: 70, 91, 91 shows the second one. Without a start value
  // reduce throws on an empty list, so at least one round must have been scored.
  mirror.show(results.reduce((best, result) => (result.score > best.score ? result : best)))
  byId('roundChips').replaceChildren(...results.map(chip))
  goScreen('finalScreen', [0, 30, 40, 30, 40, 60])
  total.start(average, COUNT_MS)
  sfxFanfare()
  booth.stayLit(true)
  spawnConfetti(60, CONFETTI)
}
