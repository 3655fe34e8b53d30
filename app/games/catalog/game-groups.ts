/*
 * Sorts the catalogue into four groups, searches it by group and text, and words the facts of a
 * game.
 */
import type { GameCatalogEntry } from '#core/globals/games.ts'
import { pluralize } from '#ui/time.ts'

export type Group = 'Duels' | 'Party' | 'Strategy' | 'Social'
/** As their chips call them, in this order. */
export const groups: Record<Group, string> = {
  Duels: '1v1 Duels',
  Party: 'Party',
  Strategy: 'Strategy',
  Social: 'Social',
}

type Sorted = Pick<GameCatalogEntry, 'category' | 'mode'>
/**
 * The category goes before the mode: a 1v1 game of the category Puzzle lands in Strategy, not in
 * Duels.
 */
export function groupOf({ category, mode }: Sorted): Group {
  if (category === 'Social') return 'Social'
  if (category === 'Strategy' || category === 'Puzzle') return 'Strategy'
  return mode === '1v1' ? 'Duels' : 'Party'
}

export function findGames(games: GameCatalogEntry[], group: Group | 'All', text: string): GameCatalogEntry[] {
  // Blank text becomes an empty string, which every name includes, so the group alone decides.
  const wanted = text.trim().toLowerCase()
  return games.filter(
    game =>
      (group === 'All' || groupOf(game) === group) &&
      [game.name, game.label].some(name => name.toLowerCase().includes(wanted)),
  )
}

/**
 * Modes that aren't listed read as Solo.
 */
const players: Partial<Record<GameCatalogEntry['mode'], string>> = { '1v1': '2 players', group: 'Party' }
/** "2 players · ~1 minute" */
export const factsOf = ({ mode, meta, durationMin }: GameCatalogEntry): string =>
  `${players[mode] ?? 'Solo'} · ${meta?.duration || `~${pluralize(durationMin, 'minute')}`}`
