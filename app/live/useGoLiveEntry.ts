import { computed, ref } from 'vue'
import { useRouter } from 'vue-router'
import { useHaptics } from '../native/haptics.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import { useGoLive } from './start/useGoLive.ts'
import { useLiveSessions } from './useLiveSessions.ts'

/** The way to a stream of one's own. */
export function useGoLiveEntry() {
  const router = useRouter()
  const gates = useFeatureGates()
  const { isEnding } = useLiveSessions()
  const isOpen = computed(() => !gates.loaded.value || gates.canGoLive.value)
  /** The sheet that says what is still missing. */
  const gateFeature = ref<'go_live' | null>(null)

  async function goLive() {
    if (isEnding.value) return
    void useHaptics().tap()
    if (!isOpen.value) {
      await gates.refresh(true)
      // The person may have gone on meanwhile.
      if (router.currentRoute.value.name !== 'live') return
      if (!isOpen.value) {
        gateFeature.value = 'go_live'
        return
      }
    }
    useGoLive().resetDraft()
    await router.push({ name: 'go-live-setup' })
  }
  return { isOpen, gateFeature, goLive }
}
export type GoLiveEntry = ReturnType<typeof useGoLiveEntry>
