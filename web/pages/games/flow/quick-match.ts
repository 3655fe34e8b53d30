/*
 * Lets the challenge flow use the browser's one shared search. `cfQmStatus` reports a search from
 * the page or a lobby as idle, so cancelling here leaves those alone.
 */
import { computed } from 'vue'
import { failureText } from '#core/errors/unclear.ts'
import type { GameId } from '#core/records/games.ts'
import { useToast } from '#ui/useToast.ts'
import { search, startSearch, stopSearch } from '../search/search.ts'

/** How the search stands that was begun while somebody was looking for whom to challenge. */
export const cfQmStatus = computed(() => {
  // Has to come first: a lapsed search is already idle and its `from` is reset, which the next
  // line would report as "idle".
  if (search.lapsedIn === 'flow') return 'timedout'
  if (search.from !== 'flow' || search.status === 'idle') return 'idle'
  return search.status === 'found' ? 'matched' : 'searching'
})

export async function cfEnqueueQuickMatch(game: GameId) {
  if (cfQmStatus.value === 'searching' || cfQmStatus.value === 'matched') return
  if (await startSearch('flow', [game], null)) return
  useToast().show(failureText(window.QuickMatchPresence?.failure, 'Could not join queue'), 'error')
}
export async function cfCancelQuickMatch() {
  if (cfQmStatus.value === 'searching') await stopSearch()
}
