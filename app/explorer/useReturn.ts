import { useRouter } from 'vue-router'
import type { GatedFeature } from '#core/records/gates.ts'
import { verificationTabKeys } from '#core/storage/verification.ts'
import { STEPS_MISSING } from '#core/trust/gates.ts'
import { useLater } from '#ui/useLater.ts'
import { useToast } from '#ui/useToast.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'

const bulkMessages = 'Liveness verified! You can now send bulk messages.'
/** What is told of an action, and the feature that it needs. */
const unlocked = new Map<string, [feature: GatedFeature, words: string]>([
  ['like', ['like', 'Verified! You can now like profiles.']],
  ['message', ['message', 'Verified! You can now send messages.']],
  ['schedule_date', ['schedule_date', 'Verified! You can now schedule dates.']],
  ['bulk-message', ['message', bulkMessages]],
  ['bulk-schedule', ['schedule_date', 'Liveness verified! You can now schedule bulk dates.']],
])

/**
 * Takes up what a closed gate interrupted, when somebody comes back from a step of verification. May be called again
 * at any time: each return is dealt with once.
 */
export function useReturn() {
  const router = useRouter()
  const { refresh, canMessage, isOpen } = useFeatureGates()
  const { show } = useToast()
  const later = useLater()
  let isTaken = false

  async function resumeAction() {
    const { name, path, query } = router.currentRoute.value
    const { resumeAction: action, ...rest } = query
    // A screen that lies over this one may carry the same word, meant for itself.
    if (name !== 'explorer' || typeof action !== 'string' || !action || isTaken) return
    isTaken = true
    await router.replace({ path, query: rest }).catch(() => {})
    isTaken = false
    await refresh(true)
    later(() => {
      const [feature, words = 'Step complete! Keep going to unlock this feature.'] =
        unlocked.get(action) ?? []
      if (feature && !isOpen(feature)) return show(STEPS_MISSING, 'info')
      show(words, 'success')
      if (feature && action.startsWith('bulk-'))
        later(() => {
          if (router.currentRoute.value.name === 'explorer') void router.push(`/explorer/${action}`)
        }, 600)
    }, 300)
  }

  async function congratulate() {
    try {
      if (!sessionStorage.getItem(verificationTabKeys.justVerified)) return
      sessionStorage.removeItem(verificationTabKeys.justVerified)
    } catch {
      return
    }
    await refresh(true)
    if (canMessage.value) later(() => show(bulkMessages, 'success'), 400)
  }

  return () => {
    void resumeAction()
    void congratulate()
  }
}
