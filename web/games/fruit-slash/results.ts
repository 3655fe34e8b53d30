/*
 * Closes a run: compares its score with the best of its mode, keeps a better one and fills the
 * panel. The caller gets the name of the sound to play.
 */
import { byId, setText } from '../kit/dom.ts'
import { showScore } from '../kit/score-scene.ts'
import { loadBest, renderLobbyBest, saveBest } from './best.ts'
import { drawGlasses } from './glass.ts'
import type { EndReason, Run, Sound } from './run.ts'

const WORDS: Record<EndReason, [title: string, sub: string]> = {
  bomb: ['BOOM!', 'You sliced a bomb!'],
  miss: ['NICE TRY', 'Three fruits hit the floor.'],
  time: ['TIME’S UP', 'Time’s up.'],
}

/** Keeps the score, fills the panel and tells how it sounds. */
export function fillResults({ mode, score, endReason = 'time' }: Run): Sound {
  // Read before saving, as the panel still shows the old best.
  const before = loadBest(mode)
  // An equal score is no new best.
  const isBest = score > before
  if (isBest) saveBest(mode, score)
  const [title, sub] = WORDS[endReason]
  setText(byId('goTitle'), isBest ? 'NEW BEST!' : title)
  byId('goTitle').classList.toggle('win', isBest)
  setText(byId('goSub'), sub)
  setText(byId('goScore'), score)
  setText(byId('goBestLine'), isBest ? `Previous best: ${before}` : `Your best: ${Math.max(before, score)}`)
  showScore(drawGlasses, score)
  renderLobbyBest()
  if (isBest) return 'best'
  // A new best wins even after a bomb; otherwise a bomb or zero points lose.
  return endReason === 'bomb' || !score ? 'lose' : 'win'
}
