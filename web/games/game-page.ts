import { gamePage } from '#core/games/pages.ts'
import type { MatchReady } from '#core/records/games.ts'

/** Address of a match on its game's page; nothing for an unknown game. */
export function matchAddress({ game, match_id }: MatchReady): string | undefined {
  const page = window.GamesCatalog?.get(game)?.route ?? gamePage(game)
  return page && `${page}${page.includes('?') ? '&' : '?'}match=${encodeURIComponent(match_id)}`
}

export const gameLabel = (game: string) => window.GamesCatalog?.label(game) ?? game
