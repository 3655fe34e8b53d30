/*
 * Derives the shelf's lists from the curated ids, the full list of games and the play counts. The
 * shared `shelf` state holds what the visitor has chosen, and the computed lists follow it, so a
 * new chip, search text or set of counts recomputes whatever depends on it.
 */
import { computed, shallowReactive } from 'vue'
import { DUELS_CURATION, pick, SOLO_CURATION } from '#core/games/curation.ts'
import { popular } from '#core/games/own-games.ts'
import { byPlays, playsOf, popularIds } from '#core/games/popularity.ts'
import { allGames } from '../games.ts'
import { filterGames, visibleChips } from './categories.ts'

/** Solo games that show at first. */
const FIRST = 8

/**
 * Until the popular games have been read, an empty list stands in for them and the lists can still
 * be built.
 */
const plays = () => popular.value.value ?? []

export const shelf = shallowReactive({
  showAllSolo: false,
  /** A category's id, or `all`. */
  catalogChip: 'all',
  /** The fields at the top of the page and above the list share it. */
  catalogSearch: '',
})
export const setCatalogChip = (id: string) => {
  shelf.catalogChip = id
}

export const duels = computed(() => {
  const ids = DUELS_CURATION.map(([id]) => id)
  return pick(ids, allGames(), plays())
})
export const duelDetails = new Map(DUELS_CURATION)
/**
 * A first duel without plays gives undefined, as does an empty list.
 */
export const mostPlayedDuelId = computed(() => {
  const [first] = duels.value
  return first && playsOf(plays(), first.id) > 0 ? first.id : undefined
})

export const soloGames = computed(() => pick(SOLO_CURATION, allGames(), plays()))
export const soloGamesVisible = computed(() =>
  shelf.showAllSolo ? soloGames.value : soloGames.value.slice(0, FIRST),
)

export const catalogVisibleChips = computed(() => visibleChips(allGames()))
export const catalogFilteredGames = computed(() =>
  byPlays(filterGames(allGames(), shelf.catalogChip, shelf.catalogSearch), plays()),
)
export const popularTopIds = computed(() => popularIds(allGames(), plays()))
