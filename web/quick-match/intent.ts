/*
 * Keeps the current quick match search in local storage, where it outlasts a reload. A stored
 * search is handed out only while it is recent and doesn't belong to another user; otherwise
 * reading it also removes it.
 */
import type { GameId } from '#core/records/games.ts'
import type { QuickMatchIntent } from '#core/records/quick-match.ts'
import { userIdOf } from '#core/session/claims.ts'
import { gameKeys } from '#core/storage/games.ts'
import { storedToken } from '#web/session/tokens.ts'

/**
 * Thirty minutes, in milliseconds.
 */
const LIFETIME = 30 * 60_000

const whoseToken = () => userIdOf(storedToken())?.toString()

/** The search that this browser keeps open, if it is still good. All its tabs share it. */
export function readIntent(): QuickMatchIntent | null {
  let intent: Partial<QuickMatchIntent> | null
  try {
    intent = JSON.parse(localStorage.getItem(gameKeys.quickMatch) ?? 'null')
  } catch {
    return null
  }
  if (!Array.isArray(intent?.game_ids) || !intent.game_ids.length) return null
  const user = whoseToken()
  // Negated on purpose of the comparison with NaN: a missing or unreadable time is never within
  // the limit, so it counts as old.
  const isOld = !(Date.now() - Number(intent.at ?? Number.NaN) <= LIFETIME)
  // Users are compared only when both are known, so a search kept without a user stays readable.
  if (isOld || (intent.user && user && intent.user !== user)) {
    forgetIntent()
    return null
  }
  return intent as QuickMatchIntent
}

export function keepIntent(game_ids: GameId[], preferred: GameId | null) {
  const intent: QuickMatchIntent = { game_ids, preferred, at: Date.now(), user: whoseToken() }
  try {
    localStorage.setItem(gameKeys.quickMatch, JSON.stringify(intent))
  } catch {
    // When the new search can't be stored, the previous one must not stay behind in its place.
    forgetIntent()
  }
}

export const forgetIntent = () => localStorage.removeItem(gameKeys.quickMatch)
