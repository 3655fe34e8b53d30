/*
 * Writes the figures of a run into the results screen and hands its lines to the score scene.
 * `duel` changes only the title and the line below it; a best combo under two leaves its field
 * empty.
 */
import { clock } from '#core/time/clock.ts'
import { byId, setText } from '../kit/dom.ts'
import { showScore } from '../kit/score-scene.ts'
import type { Player } from './player.ts'
import { drawTowers } from './tower.ts'

export function fillResults({ lines, sent, bestCombo }: Player, ms: number, duel: boolean) {
  setText(byId('overTitle'), duel ? 'MATCH COMPLETE' : 'GAME OVER')
  setText(byId('overSub'), duel ? 'Stats from your run' : `You cleared ${lines} lines.`)
  setText(byId('overLines'), lines)
  setText(byId('overSent'), sent)
  setText(byId('overTime'), clock(Math.round(ms / 1000)))
  setText(byId('overCombo'), bestCombo >= 2 ? `best combo ×${bestCombo}` : '')
  showScore(drawTowers, lines)
}
