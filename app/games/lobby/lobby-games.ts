/*
 * Gives the lobby a game's name, emoji and gradient, and holds the rules to show before a first
 * match, which so far exist for `lines` alone.
 */
import { games } from '#core/games/games.ts'
import { isGameId } from '#core/games/pages.ts'
import type { GameId } from '#core/records/games.ts'
import type { GameTile } from '../challenge/game-tiles.ts'

export function lobbyGame(id: string): GameTile {
  // The check comes before the lookup: an id such as `constructor` would otherwise find an
  // inherited property of the table instead of the fallback.
  const [name, emoji, from, to] = isGameId(id) ? games[id].lobby : ([id, '🎮', '#ec1380', '#d9116a'] as const)
  return { id: id as GameId, name, emoji, grad: `linear-gradient(135deg, ${from}, ${to})` }
}

/** What somebody should know before the first match. */
export const gameRules: Partial<Record<GameId, { title: string; lines: [badge: string, text: string][] }>> = {
  lines: {
    title: 'How attacks work',
    lines: [
      ['2', 'Clear 2 lines → send 1 garbage row · 3 lines → 2 rows'],
      ['4', 'QUAD sends 4 — back-to-back quad sends 5'],
      ['×', 'Consecutive clears combo for bonus garbage'],
      ['🛡', 'Incoming garbage waits 1.5s — clear lines to cancel it'],
      ['👆', 'Swipe ←→ move · tap rotate · flick ↓ drop · swipe ↑ hold'],
    ],
  },
}
