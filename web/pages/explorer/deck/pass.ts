import { nextTick, shallowReactive } from 'vue'
import type { DiscoveryCardProfile } from '../search/card.ts'
import { loadMore } from '../search/search.ts'
import { modalLikedIds, state } from '../state.ts'

/** Milliseconds in which a pass can be undone. */
export const UNDO = 5000

interface Pass {
  card: DiscoveryCardProfile
  index: number
}
export const passing = shallowReactive({
  lastPassedProfile: null as Pass | null,
  undoToastVisible: false,
  /** It waits for the next pass: keys need longer than a pointer to reach it. */
  undoToastStays: false,
  /** Id of the card that an undo is bringing back. */
  returned: '',
})
let timer: ReturnType<typeof setTimeout> | undefined

export function passProfile({ id }: DiscoveryCardProfile, isByKeys = false) {
  const index = state.searchResults.findIndex(card => card.id === id)
  const card = state.searchResults[index]
  if (!card) return
  passing.lastPassedProfile = { card, index }
  state.searchResults = state.searchResults.filter(other => other !== card)
  state.totalCount = Math.max(0, state.totalCount - 1)
  // The service takes an earlier like back, too.
  modalLikedIds.delete(id)
  const pass = { target_profile_secure_id: id, interaction_type: 'dislike', source: 'Explorer' } as const
  window.Outbox?.decide(pass).catch(() => {})
  showUndoToast(isByKeys)
  // Nobody is left to press for more under.
  if (!state.searchResults.length) void loadMore()
}

function showUndoToast(stays: boolean) {
  clearTimeout(timer)
  passing.undoToastVisible = true
  passing.undoToastStays = stays
  if (!stays) timer = setTimeout(dismissUndoToast, UNDO)
}
export function dismissUndoToast() {
  clearTimeout(timer)
  passing.undoToastVisible = false
}

/** Puts the last one back in their place. What the service was told stands. */
export function undoPass() {
  const last = passing.lastPassedProfile
  if (!last) return
  passing.lastPassedProfile = null
  dismissUndoToast()
  // A new search may have found them, too.
  if (state.searchResults.some(({ id }) => id === last.card.id)) return
  state.searchResults = state.searchResults.toSpliced(last.index, 0, last.card)
  state.totalCount++
  passing.returned = last.card.id
  void nextTick().then(() => {
    passing.returned = ''
  })
}
