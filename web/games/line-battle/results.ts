import { byId, setText } from '../kit/dom.ts'
import type { Player } from './player.ts'

/** 65 seconds are 1:05. */
export function formatDuration(ms: number): string {
  const seconds = Math.round(ms / 1000)
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
}

export function fillResults({ lines, sent, bestCombo }: Player, ms: number, duel: boolean) {
  setText(byId('overTitle'), duel ? 'MATCH COMPLETE' : 'GAME OVER')
  setText(byId('overSub'), duel ? 'Stats from your run' : `You cleared ${lines} lines.`)
  setText(byId('overLines'), lines)
  setText(byId('overSent'), sent)
  setText(byId('overTime'), formatDuration(ms))
  setText(byId('overCombo'), bestCombo >= 2 ? `best combo ×${bestCombo}` : '')
}
