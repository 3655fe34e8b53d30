/*
 * Keeps the tally of matches in local storage. `recordResult` reads it, changes it and writes it
 * back whole, and `bestText` words it. Where storage or parsing throws, the record counts as empty
 * or the result goes unsaved, and the game goes on.
 */
import { num } from '../kit/numbers.ts'

const BEST_KEY = 'airhBest'

interface Best {
  wins: number
  played: number
  /** Goals. */
  bestMargin: number
}

/** Of all finished matches; nothing before the first one. */
function loadBest(): Best | undefined {
  try {
    // A missing key gives null, which parses to null: hence the `?.` below.
    const stored = JSON.parse(localStorage.getItem(BEST_KEY)!) as Partial<Best> | null
    const count = (value: unknown) => Math.max(0, Math.floor(num(value)))
    const played = count(stored?.played)
    if (!played) return
    return { played, wins: count(stored?.wins), bestMargin: count(stored?.bestMargin) }
  } catch {}
}

export function recordResult(won: boolean, margin: number) {
  const best = loadBest() ?? { wins: 0, played: 0, bestMargin: 0 }
  best.played++
  if (won) {
    best.wins++
    // Only victories get here, so the negative margin of a defeat is never kept.
    best.bestMargin = Math.max(best.bestMargin, margin)
  }
  try {
    localStorage.setItem(BEST_KEY, JSON.stringify(best))
  } catch {}
}

/** The lobby's line about it. */
export function bestText(best = loadBest()): string {
  if (!best) return 'FIRST MATCH — claim the table'
  const { wins, played, bestMargin } = best
  const margin = bestMargin > 0 ? ` · BEST MARGIN +${bestMargin}` : ''
  return `${wins} WIN${wins === 1 ? '' : 'S'} / ${played} PLAYED${margin}`
}
