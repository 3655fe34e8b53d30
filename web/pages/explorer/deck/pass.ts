import { nextTick, shallowReactive } from 'vue'
import type { HeldDecision } from '#core/person/own-decisions.ts'
import type { DiscoveryCardProfile } from '../search/card.ts'
import { loadMore } from '../search/search.ts'
import { modalLikedIds, state } from '../state.ts'

/** Milliseconds in which a pass can be undone. */
export const UNDO = 5000

interface Pass {
  card: DiscoveryCardProfile
  index: number
  wasLiked: boolean
  /** The service hears of it when it can't be undone any more: it shows nobody again who was passed on. */
  decision?: HeldDecision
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
  dismissUndoToast()
  state.searchResults = state.searchResults.filter(other => other !== card)
  state.totalCount = Math.max(0, state.totalCount - 1)
  const pass = { target_profile_secure_id: id, interaction_type: 'dislike', source: 'Explorer' } as const
  // The service takes an earlier like back, too.
  const wasLiked = modalLikedIds.delete(id)
  passing.lastPassedProfile = { card, index, wasLiked, decision: window.Outbox?.hold(pass) }
  showUndoToast(isByKeys)
  // Nobody is left to press for more under.
  if (!state.searchResults.length) void loadMore()
}

function showUndoToast(stays: boolean) {
  passing.undoToastVisible = true
  passing.undoToastStays = stays
  if (!stays) timer = setTimeout(dismissUndoToast, UNDO)
}
/** The last pass stands from now on. */
export function dismissUndoToast() {
  clearTimeout(timer)
  passing.undoToastVisible = false
  passing.lastPassedProfile?.decision?.send()
  passing.lastPassedProfile = null
}

/** Puts the last one back in their place. */
export function undoPass() {
  const last = passing.lastPassedProfile
  if (!last) return
  last.decision?.takeBack()
  passing.lastPassedProfile = null
  dismissUndoToast()
  if (last.wasLiked) modalLikedIds.add(last.card.id)
  // A new search may have found them, too.
  if (state.searchResults.some(({ id }) => id === last.card.id)) return
  state.searchResults = state.searchResults.toSpliced(last.index, 0, last.card)
  state.totalCount++
  passing.returned = last.card.id
  void nextTick().then(() => {
    passing.returned = ''
  })
}
