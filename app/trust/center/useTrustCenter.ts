import { computed } from 'vue'
import { listen } from '#core/realtime/listen.ts'
import { expireTrust, ownScore, ownTrust, ownVerification, trustHistory } from '#core/trust/own-trust.ts'
import { useSocket } from '../../realtime/useSocket.ts'
import { useFeatureGates } from '../useFeatureGates.ts'
import { categoriesOf } from './breakdown.ts'
import { addBadges, newSteps, readStatus } from './record.ts'

const own = computed(() => ownScore.value.value ?? null)
const steps = computed(() => {
  const told = own.value?.badges ? addBadges(newSteps(), own.value.badges) : newSteps()
  return ownVerification.value.value ? readStatus(told, ownVerification.value.value) : told
})
const categories = computed(() => categoriesOf(own.value?.details))

const gates = useFeatureGates()
listen(useSocket(), {
  trust_score_changed() {
    expireTrust()
    // Points open features, too.
    void gates.refresh(true)
  },
})
const reload = () => Promise.all([...ownTrust.map(({ read }) => read()), gates.refresh(true)])

/** Where the signed-in person stands, and what the score is made of. */
export const useTrustCenter = () => ({
  own,
  steps,
  /** Nothing until it is known. */
  history: trustHistory.value,
  categories,
  /** Why the score isn't known. */
  failure: ownScore.error,
  loadedAt: ownScore.readAt,
  reload,
})
