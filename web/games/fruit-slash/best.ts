/*
 * Keeps the best score of each mode in localStorage and writes both into the lobby.
 */
import { byId, setText } from '../kit/dom.ts'
import type { Mode } from './run.ts'

const BEST_KEYS: Record<Mode, string> = { classic: 'fruitSlashBestClassic', rush: 'fruitSlashBestRush' }

export function loadBest(mode: Mode): number {
  try {
    const best = Number(localStorage.getItem(BEST_KEYS[mode]))
    // A missing entry becomes 0 and text such as "abc" becomes NaN: both give 0.
    return Number.isSafeInteger(best) && best > 0 ? best : 0
  } catch {
    return 0
  }
}
export function saveBest(mode: Mode, score: number) {
  try {
    localStorage.setItem(BEST_KEYS[mode], String(score))
  } catch {}
}

export const renderLobbyBest = () =>
  setText(byId('lobbyBest'), `YOUR BEST — CLASSIC ${loadBest('classic')} · RUSH ${loadBest('rush')}`)
