import { gamePage } from '#core/games/pages.ts'
import { onlyOne } from '#core/page/only-one.ts'
import type { MatchReady } from '#core/records/games.ts'
import { gameKeys } from '#core/storage/games.ts'

/** Address of a match on its game's page; nothing for an unknown game. */
export function matchAddress({ game, match_id }: MatchReady): string | undefined {
  const page = window.GamesCatalog?.get(game)?.route ?? gamePage(game)
  return page && `${page}${page.includes('?') ? '&' : '?'}match=${encodeURIComponent(match_id)}`
}

export const gameLabel = (game: string) => window.GamesCatalog?.label(game) ?? game

/** Leads to a match, once: a second tab would take the first one's place there, and end the match by closing. */
export async function enterMatch(match: MatchReady) {
  const address = matchAddress(match)
  if (!address) return console.warn('[Games] Unknown game', match.game)
  // Two windows in sight hear of it at once, before either sees what the other one stores: one after the other, then.
  const letGo = await onlyOne(`match ${match.match_id}`)
  if (localStorage.getItem(gameKeys.enteredMatch) === match.match_id) return letGo()
  location.href = address
  localStorage.setItem(gameKeys.enteredMatch, match.match_id)
}
