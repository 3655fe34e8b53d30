import { shallowReactive } from 'vue'
import type { GameId } from '#core/records/games.ts'

/** What somebody searches from: the page itself, one game's lobby, or a challenge. */
type Place = 'page' | 'lobby' | 'flow'

const initial = () => ({
  status: 'idle' as 'idle' | 'searching' | 'found',
  /** Where it was begun, as long as that is open. The page shows every search. */
  from: 'page' as Place,
  /** Where the last one has ended without a match. */
  lapsedIn: null as Place | null,
  /** Where it couldn't begin. */
  failedIn: null as Place | null,
})

/** The one search for an opponent that this browser has. It goes on from page to page. */
export const search = shallowReactive(initial())

/** Searches that were begun or given up here: what is answered to an earlier one comes too late. */
let choices = 0

const isOpen = () => !!window.QuickMatchPresence?.isOpen()

/** A search may have been begun on another page, and a lobby leaves its own to the page. */
export const followSearch = () =>
  Object.assign(search, initial(), { status: isOpen() ? 'searching' : 'idle' })

/** Another tab has begun a search, or taken the match up. */
export function followOtherTabs() {
  if (search.status === 'found' || (search.status === 'idle' && isOpen())) followSearch()
}

/** Takes the place of the one that runs. False where it couldn't begin. */
export async function startSearch(from: Place, games: GameId[], preferred: GameId | null): Promise<boolean> {
  const mine = ++choices
  Object.assign(search, initial(), { from, status: 'searching' })
  const hasNetwork = !window.ApiUtils?._isOffline
  const hasStarted = hasNetwork && (await window.QuickMatchPresence?.start(games, preferred))
  if (mine !== choices) return true
  // A match that was there at once is being opened already.
  if (hasStarted) search.status = isOpen() ? 'searching' : 'found'
  else Object.assign(search, initial(), { failedIn: search.from })
  return !!hasStarted
}

export async function stopSearch() {
  choices++
  Object.assign(search, initial())
  await window.QuickMatchPresence?.stop()
}

/** Nobody turned up, or the connection was lost for too long. */
export function onSearchStopped() {
  choices++
  if (search.status === 'searching') Object.assign(search, initial(), { lapsedIn: search.from })
}
/** Whoever keeps the search has heard of the match before, and opens it. */
export function onMatchReady() {
  if (search.status === 'searching' && !isOpen()) search.status = 'found'
}
