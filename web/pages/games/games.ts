import { gamePage } from '#core/games/pages.ts'
import type { GameCatalogEntry } from '#core/globals/games.ts'
import { segment } from '#core/text/segment.ts'
import { useToast } from '#ui/useToast.ts'
import { gameLabel, matchAddress } from '#web/games/game-page.ts'
import { goTo } from '#web/navigation/go-to.ts'

const isBuilt = (id: string) => !__UNBUILT_GAMES__.includes(id)

/** Every game that there is. */
export const allGames = (): GameCatalogEntry[] =>
  (window.GamesCatalog?.all() ?? []).filter(({ id }) => isBuilt(id))
/** Those that two people can play, each on a screen of their own. */
export const duelGames = () => allGames().filter(({ duel }) => duel)

export const gameOf = (id: string) => window.GamesCatalog?.get(id) ?? null
export const getGameEmoji = (id: string): string => gameOf(id)?.emoji || '🎮'
export const titleOf = ({ title, name }: Pick<GameCatalogEntry, 'title' | 'name'>): string => title || name

/** Whether somebody can be led to a game. Says so where its page is still to come. */
export function canPlay(id: string): boolean {
  if (isBuilt(id)) return true
  useToast().show(`${gameLabel(id)} isn't here yet`, 'info')
  return false
}

/** Leads to a game, or to a match in it. */
export function openGame(id: string, match_id?: string) {
  if (!canPlay(id)) return
  const page = gameOf(id)?.route ?? gamePage(id) ?? `/games/${segment(id)}/`
  goTo((match_id && matchAddress({ game: id, match_id })) || page)
}

const lengthOf = (minutes: number) =>
  minutes < 1 ? '<1 minute' : minutes === 1 ? '1 minute' : `${minutes} minutes`
/** "5 minutes · group" */
export const gameTileTag = ({ durationMin, mode }: Partial<GameCatalogEntry>): string =>
  [durationMin !== undefined && lengthOf(durationMin), mode].filter(Boolean).join(' · ')
