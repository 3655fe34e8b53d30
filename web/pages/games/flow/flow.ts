/*
 * Keeps a challenge in the making in one reactive `flow`: step 0 asks for a person, 1 for a game,
 * and 2 sends. Each pick leads to the choice that is still missing, or to step 2 once both are
 * made. Closing, or going back to step 0, also gives up a quick match that was begun from here.
 */
import { computed, shallowReactive } from 'vue'
import type { Opponent } from '#core/games/opponent.ts'
import type { GameCatalogEntry } from '#core/globals/games.ts'
import { duelGames } from '../games.ts'
import { search } from '../search/search.ts'
import { filterGames } from '../shelf/categories.ts'
import { clearSearch } from './people.ts'
import { cfCancelQuickMatch } from './quick-match.ts'

const titles = ['Challenge who?', 'Pick a game', 'Send challenge'] as const

/** Of the list of games. */
const unfiltered = { cfCatalogChip: 'all', cfCatalogSearch: '' }
const initial = () => ({
  cfOpen: false,
  /** A place in `titles`. */
  cfStep: 0,
  cfGame: null as GameCatalogEntry | null,
  cfOpponent: null as Opponent | null,
  cfMessage: '',
  cfSending: false,
  /** Counts the openings: an answer to an earlier one changes nothing. */
  opening: 0,
  ...unfiltered,
})
/** A challenge as it is being made. */
export const flow = shallowReactive(initial())
export const cfStepTitle = computed(() => titles[flow.cfStep]!)

/** Either may be chosen already. */
export function openChallengeFlow(game: GameCatalogEntry | null = null, person: Opponent | null = null) {
  clearSearch()
  if (search.lapsedIn === 'flow') search.lapsedIn = null
  // The last object is built before anything is assigned, so `opening` counts on from its old
  // value although `initial()` holds 0. A send that still waits can tell by it that its flow is
  // gone.
  Object.assign(flow, initial(), {
    cfOpen: true,
    cfStep: !person ? 0 : game ? 2 : 1,
    cfGame: game,
    cfOpponent: person,
    opening: flow.opening + 1,
  })
}
export function closeChallengeFlow() {
  // The choices and the message stay until the next opening resets them.
  flow.cfOpen = false
  void cfCancelQuickMatch()
}
export function cfGoBack() {
  if (!flow.cfStep) return closeChallengeFlow()
  if (flow.cfStep === 1) void cfCancelQuickMatch()
  flow.cfStep--
}

export function cfPickOpponent(person: Opponent) {
  clearSearch()
  // Chip and search text go back to the whole list, so a filter doesn't outlast the pick.
  Object.assign(flow, unfiltered, { cfOpponent: person, cfStep: flow.cfGame ? 2 : 1 })
}
export function cfPickGame(game: GameCatalogEntry) {
  Object.assign(flow, unfiltered, { cfGame: game, cfStep: flow.cfOpponent ? 2 : 0 })
}
export const setCfCatalogChip = (id: string) => {
  flow.cfCatalogChip = id
}
export const cfFilteredGames = computed(() =>
  filterGames(duelGames(), flow.cfCatalogChip, flow.cfCatalogSearch),
)
