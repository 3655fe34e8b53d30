/*
 * Joins the shared game table with the icons and answers lookups from it. The table is built once
 * on load; lists come out as fresh arrays over the same rows.
 */
import { gameTable } from '#core/games/table.ts'
import type { GameCatalogEntry, GamesCatalogModule } from '#core/globals/games.ts'

const icons = import.meta.glob<string>('./icons/*.svg', { query: '?raw', import: 'default', eager: true })

/**
 * A game without a matching icon file gets an empty string instead of failing.
 */
const table: readonly GameCatalogEntry[] = gameTable.map(game => ({
  ...game,
  iconSvg: icons[`./icons/${game.id}.svg`] ?? '',
}))
const byId = new Map<string, GameCatalogEntry>(table.map(game => [game.id, game]))

/** Every list is its caller's own; the rows in it are shared and stay as they are. */
export const gamesCatalog: GamesCatalogModule = {
  all: () => [...table],
  // `sort` works in place, which is fine here because `filter` has already made a new array.
  duel: () =>
    table
      .filter(game => game.duel)
      .sort((a, b) => a.durationMin - b.durationMin || a.label.localeCompare(b.label)),
  get: id => byId.get(id) ?? null,
  byCategory: category => table.filter(game => game.category === category),
  byMode: mode => table.filter(game => game.mode === mode),
  webHub: () => table.filter(game => game.webHub),
  ids: () => table.map(game => game.id),
  label: id => byId.get(id)?.label ?? id,
}
