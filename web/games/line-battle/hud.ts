/*
 * Shows a player's numbers and waiting garbage on the page. The elements are looked up once, when
 * the module loads, so they must be on the page before it is imported.
 */
import { byId, setText } from '../kit/dom.ts'
import type { Player } from './player.ts'
import { pendingTotal } from './settle.ts'

const hostLines = byId('hostLines')
const hostLevel = byId('hostLevel')
const peerLines = byId('peerLines')
const comboBadge = byId('comboBadge')
const comboVal = byId('comboVal')
const garbageMeter = byId('garbageMeter')
const garbageFill = byId('garbageFill')
const garbageNum = byId('garbageNum')

/** Share of the meter's track that one row takes: eight rows fill it. */
const ROW_SHARE = 0.125

export function updateHud(player: Player, theirLines: number) {
  setText(hostLines, player.lines)
  setText(hostLevel, player.level)
  setText(peerLines, theirLines)
  comboBadge.classList.toggle('hidden', player.combo < 2)
  if (player.combo >= 2) setText(comboVal, `×${player.combo}`)
  const pending = pendingTotal(player)
  garbageMeter.classList.toggle('armed', pending > 0)
  // Only the height is scaled: three waiting rows give 0.375, and anything beyond eight stays at
  // 1.
  garbageFill.style.scale = `1 ${Math.min(1, pending * ROW_SHARE)}`
  setText(garbageNum, pending || '')
}
