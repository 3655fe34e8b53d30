import { isGameId } from '#core/games/pages.ts'
import type { GameId } from '#core/records/games.ts'
import type { GameTile } from '../challenge/game-tiles.ts'

/** The games as their lobbies call and colour them. */
const rows: Record<GameId, [name: string, emoji: string, from: string, to: string]> = {
  'busy-lanes': ['Vozer Orovevav', '🐔', '#86efac', '#16a34a'],
  snake: ['Riduv Adedo', '🐍', '#10b981', '#c084fc'],
  radevado: ['Radevado', '🦜', '#ec1380', '#22d3ee'],
  'tap-duel': ['Tap Duel', '⚡', '#fbbf24', '#d97706'],
  'tap-race': ['Tap Race', '🏃', '#34d399', '#059669'],
  'air-hockey': ['Air Hockey', '🏒', '#93c5fd', '#3b82f6'],
  whodunit: ['Whodunit', '🔍', '#ec1380', '#3a1a28'],
  zereviz: ['Zereviz', '🕵️', '#64748b', '#334155'],
  'sling-arrow': ['Sling Arrow', '🏹', '#f97316', '#c2410c'],
  racer: ['Racer', '🏎️', '#fbbf24', '#dc2626'],
  'pellet-maze': ['Revode Vidiz', '👾', '#ec1380', '#4c1d95'],
  'duck-shoot': ['Duck Shoot', '🦆', '#86efac', '#15803d'],
  'add-up': ['Add Up', '🔢', '#fed7aa', '#ea580c'],
  lines: ['Duvove Dodivo', '🧱', '#ec1380', '#d9116a'],
  'mini-golf': ['Glow Golf', '⛳', '#ec1380', '#34d399'],
  artillery: ['Artillery Duel', '💣', '#94a3b8', '#475569'],
  'mirror-match': ['Mirror Match', '🪞', '#e879f9', '#9333ea'],
  'fruit-slash': ['Fruit Slash', '🍉', '#fb923c', '#dc2626'],
}

export function lobbyGame(id: string): GameTile {
  const [name, emoji, from, to] = isGameId(id) ? rows[id] : ([id, '🎮', '#ec1380', '#d9116a'] as const)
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
