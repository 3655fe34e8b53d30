import { computed, shallowReactive } from 'vue'
import type { DiscoveryCardProfile } from '../search/card.ts'
import { state } from '../state.ts'

/**
 * Whom something goes to, of the people whom the search has brought. Whoever was chosen stays so when the search
 * brings others. `isReached`: somebody has had it before.
 */
export function chooseRecipients(isReached: (card: DiscoveryCardProfile) => boolean) {
  const picked = shallowReactive({
    tab: 'queue' as 'queue' | 'already',
    /** Profile secure ids, in the order chosen. */
    ids: [] as readonly string[],
  })
  const queue = computed(() => state.searchResults.filter(card => !isReached(card)))
  const already = computed(() => state.searchResults.filter(isReached))
  /** How many of the chosen ones the page no longer shows. */
  const unseen = computed(() => {
    const shown = new Set(state.searchResults.map(({ id }) => id))
    return picked.ids.filter(id => !shown.has(id)).length
  })

  function toggle(id: string) {
    picked.ids = picked.ids.includes(id) ? picked.ids.filter(other => other !== id) : [...picked.ids, id]
  }
  function selectAll() {
    picked.ids = queue.value.map(({ id }) => id)
  }
  function unselectAll() {
    picked.ids = []
  }
  return { picked, queue, already, unseen, toggle, selectAll, unselectAll }
}
export type Recipients = ReturnType<typeof chooseRecipients>
