import { ref } from 'vue'
import type { MatchListEntry } from '#core/records/discovery.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import { underWay } from '#ui/under-way.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { useHaptics } from '../native/haptics.ts'
import { decide, isNews } from '../person/decisions.ts'
import { sameSession } from '../session/same-session.ts'
import { useProfile } from '../session/useProfile.ts'
import { refusedGate } from '../trust/useFeatureGates.ts'
import { celebrateOwnLike } from './celebration/celebrate.ts'
import { becomeMatch, matches } from './own-matches.ts'

/** Those who like the signed-in person, and the answers to them. */
export function useMatches() {
  useCurrent(matches)
  void useProfile().loadProfile()
  /** By secure id: whose like is being answered. */
  const answering = underWay<string>()
  /** What keeps the person from liking back. */
  const gate = ref<GatedFeature | null>(null)

  async function answer(id: string, user: MatchListEntry) {
    void useHaptics().notification('success')
    const isSame = sameSession()
    try {
      await decide({ target_profile_secure_id: id, interaction_type: 'like' })
    } catch (error) {
      if (isSame()) gate.value = refusedGate(error, 'like')
      return
    }
    // Something newer was decided about them elsewhere, and is on its way.
    if (isNews(id)) return
    becomeMatch(id)
    void celebrateOwnLike(user)
  }
  return {
    answering,
    gate,
    likeBack(user: MatchListEntry) {
      const id = user.profile_secure_id
      if (id) void answering.run(id, () => answer(id, user))
    },
  }
}
