import { ref } from 'vue'
import type { GatedFeature } from '#core/records/gates.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { sameSession } from '../session/same-session.ts'
import { refusedGate } from '../trust/useFeatureGates.ts'
import { decide } from './decisions.ts'

/** The heart of a profile: it turns at once, and back when the backend refuses. */
export function usePersonLike(profileSecureId: string, onMatch: () => void) {
  const isLiked = ref(false)
  /** The closed gate that kept somebody from liking. */
  const gate = ref<GatedFeature | null>(null)
  const flip = () => {
    isLiked.value = !isLiked.value
  }

  async function toggleLike() {
    const interaction_type = isLiked.value ? 'dislike' : 'like'
    flip()
    void useHaptics().tap()
    const isSame = sameSession()
    try {
      const reply = await decide({ target_profile_secure_id: profileSecureId, interaction_type })
      if (reply?.status !== 'match') return
      useToast().show("It's a match!", 'success')
      onMatch()
    } catch (error) {
      if (!isSame()) return
      flip()
      gate.value = refusedGate(error, 'like')
    }
  }
  return { isLiked, gate, toggleLike }
}
