import { shallowRef } from 'vue'
import type { GameCatalogEntry, GamesCatalogModule } from '#core/globals/games.ts'
import { loadScript } from '../boot/shared-scripts.ts'

/** The catalog loads after the app's own code. One that came late is kept here, so that screens follow. */
const late = shallowRef<GamesCatalogModule>()
const catalog = () => late.value ?? window.GamesCatalog ?? null

/** For screens that are nothing without the catalog: a push can open them before it is there. */
export async function needCatalog(): Promise<void> {
  if (window.GamesCatalog) return
  await loadScript('/js/shared/games-catalog.js')
  late.value = window.GamesCatalog
}

const get = (id: string) => catalog()?.get(id) ?? null

/** Nobody is led to a game that isn't there yet. */
const offered = (games?: GameCatalogEntry[]) =>
  (games ?? []).filter(({ id }) => !__UNBUILT_GAMES__.includes(id))

/** The games that there are; none as long as their catalog isn't loaded. */
export const useGamesCatalog = () => ({
  catalog,
  get,
  all: (): GameCatalogEntry[] => offered(catalog()?.all()),
  byMode: (mode: GameCatalogEntry['mode']): GameCatalogEntry[] => offered(catalog()?.byMode(mode)),
  webHub: (): GameCatalogEntry[] => offered(catalog()?.webHub()),
  /** Games that can be a challenge, the quickest first. */
  duel: (): GameCatalogEntry[] => offered(catalog()?.duel?.()),
  label: (id: string): string => catalog()?.label(id) ?? id,
  name: (id: string): string => get(id)?.name ?? id,
  emoji: (id: string): string => get(id)?.emoji ?? '🎮',
  iconSvg: (id: string): string => get(id)?.iconSvg ?? '',
})
