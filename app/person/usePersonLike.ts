import { computed, type Ref, ref } from 'vue'
import type { GatedFeature } from '#core/records/gates.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { sameSession } from '../session/same-session.ts'
import { refusedGate } from '../trust/useFeatureGates.ts'
import { decide, likeStateOf } from './decisions.ts'

/** The heart of a profile: it turns at once, and back when the backend refuses. */
export function usePersonLike(profileSecureId: string, isOther: Readonly<Ref<boolean>>, onMatch: () => void) {
  const state = likeStateOf(profileSecureId)
  // They may have been liked on another screen.
  state.expire()
  useCurrent([state], isOther)
  const isLiked = computed(() => !!state.value.value?.has_liked)
  const turn = (has_liked: boolean) => state.become({ is_match: false, ...state.value.value, has_liked })
  /** The closed gate that kept somebody from liking. */
  const gate = ref<GatedFeature | null>(null)

  async function toggleLike() {
    const likes = !isLiked.value
    turn(likes)
    void useHaptics().tap()
    const isSame = sameSession()
    try {
      const interaction_type = likes ? 'like' : 'dislike'
      const reply = await decide({ target_profile_secure_id: profileSecureId, interaction_type })
      if (reply?.status !== 'match') return
      useToast().show("It's a match!", 'success')
      onMatch()
    } catch (error) {
      if (!isSame()) return
      turn(!likes)
      gate.value = refusedGate(error, 'like')
    }
  }
  return { isLiked, gate, toggleLike }
}
