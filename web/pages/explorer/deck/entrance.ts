import { search, searchLimit } from '../search/search.ts'
import { state } from '../state.ts'

/** Milliseconds between two cards that come in. */
const STEP = 50

/** The cards of the latest page come one after the other. */
export function cardEntranceDelay(index: number): string {
  const first = Math.max(0, state.searchResults.length - searchLimit)
  const isOld = index < first && search.searchOffset > searchLimit
  return `${isOld ? 0 : (index - first) * STEP}ms`
}
