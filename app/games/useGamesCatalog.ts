import type { GameCatalogEntry } from '#core/globals/games.ts'

/** Looked up at every call: the catalog loads after the app's own code. */
const catalog = () => window.GamesCatalog ?? null
const get = (id: string) => catalog()?.get(id) ?? null

/** The games that there are; none as long as their catalog isn't loaded. */
export const useGamesCatalog = () => ({
  catalog,
  get,
  all: (): GameCatalogEntry[] => catalog()?.all() ?? [],
  byMode: (mode: GameCatalogEntry['mode']): GameCatalogEntry[] => catalog()?.byMode(mode) ?? [],
  webHub: (): GameCatalogEntry[] => catalog()?.webHub() ?? [],
  /** Games that can be a challenge, the quickest first. */
  duel: (): GameCatalogEntry[] => catalog()?.duel?.() ?? [],
  label: (id: string): string => catalog()?.label(id) ?? id,
  name: (id: string): string => get(id)?.name ?? id,
  emoji: (id: string): string => get(id)?.emoji ?? '🎮',
  iconSvg: (id: string): string => get(id)?.iconSvg ?? '',
})
