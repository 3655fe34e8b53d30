import { ref } from 'vue'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { decide } from './decisions.ts'

/** The heart of a profile: it turns at once, and back when the backend refuses. */
export function usePersonLike(profileSecureId: string, onMatch: () => void) {
  const isLiked = ref(false)
  const flip = () => {
    isLiked.value = !isLiked.value
  }

  async function toggleLike() {
    const interaction_type = isLiked.value ? 'dislike' : 'like'
    flip()
    void useHaptics().tap()
    try {
      const reply = await decide({ target_profile_secure_id: profileSecureId, interaction_type })
      if (reply?.status !== 'match') return
      useToast().show("It's a match!", 'success')
      onMatch()
    } catch {
      flip()
    }
  }
  return { isLiked, toggleLike }
}
