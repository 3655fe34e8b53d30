import { ref, watch } from 'vue'
import type { MatchListEntry } from '#core/records/discovery.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import { underWay } from '#ui/under-way.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { useHaptics } from '../native/haptics.ts'
import { decide, isNews, unsent } from '../person/decisions.ts'
import { sameSession } from '../session/same-session.ts'
import { useProfile } from '../session/useProfile.ts'
import { refusedGate } from '../trust/useFeatureGates.ts'
import { celebrateOwnLike } from './celebration/celebrate.ts'
import { becomeMatch, likes, matches } from './own-matches.ts'

/** By secure id: whose like is being answered, also for whoever comes back meanwhile. */
const answering = underWay<string>()

/** Those who like the signed-in person, and the answers to them. */
export function useMatches() {
  useCurrent(matches)
  void useProfile().loadProfile()
  /** What keeps the person from liking back. */
  const gate = ref<GatedFeature | null>(null)

  async function answer(id: string, user: MatchListEntry) {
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
  function begin(user: MatchListEntry) {
    const id = user.profile_secure_id
    if (id) void answering.run(id, () => answer(id, user))
  }
  const isUnsent = ({ profile_secure_id: id = '' }: MatchListEntry) => unsent(id) === 'like'
  /** Liked back from their profile or in an earlier run, which the service hasn't heard of. */
  const takeUpAnswers = () => likes.value.value?.filter(isUnsent).forEach(begin)
  watch(likes.value, takeUpAnswers, { immediate: true })

  return {
    answering,
    gate,
    likeBack(user: MatchListEntry) {
      void useHaptics().notification('success')
      begin(user)
    },
    /** From their profile. */
    onLiked(id: string) {
      if (unsent(id)) takeUpAnswers()
      else becomeMatch(id)
    },
  }
}
