import type { MatchScoreMeta } from '#core/records/games.ts'
import { gameKeys } from '#core/storage/games.ts'

/**
 * How far somebody has come in a match. It outlasts the page: one that is loaded anew, in this window or in another,
 * has the same run, and not a second try.
 */
export interface MatchRun {
  match: string
  score: number
  meta?: MatchScoreMeta | null
  hasFinished?: boolean
  /** What the game needs to go on. Without it the run ends where it was. */
  state?: unknown
}

export function keepRun(run: MatchRun) {
  try {
    localStorage.setItem(gameKeys.matchRun, JSON.stringify(run))
  } catch {}
}

export function keptRun(match: string): MatchRun | undefined {
  try {
    const run = JSON.parse(localStorage.getItem(gameKeys.matchRun)!)
    return run?.match === match ? run : undefined
  } catch {
    return undefined
  }
}
