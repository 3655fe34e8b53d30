import { computed, ref, shallowRef } from 'vue'
import type { TrustHistoryEntry } from '#core/records/trust.ts'
import { type OwnScore, readScore } from '#core/trust/own-score.ts'
import { fetchOwnScore, fetchOwnVerification, fetchTrustHistory } from '../api.ts'
import { categoriesOf } from './breakdown.ts'
import { addBadges, newSteps, readHistory, readStatus } from './record.ts'

/** Where the signed-in person stands, and what the score is made of. */
export function useTrustCenter() {
  const failed = ref(false)
  const own = shallowRef<OwnScore | null>(null)
  const steps = shallowRef(newSteps())
  const history = shallowRef<TrustHistoryEntry[]>([])
  const categories = computed(() => categoriesOf(own.value?.details))
  /** When something last arrived. */
  const loadedAt = ref<number | null>(null)
  /** Nothing is known yet: also while it is tried again. */
  const loading = computed(() => loadedAt.value === null && !failed.value)
  /** The number of the latest load, and of the latest one that brought something: nothing older replaces that. */
  let latest = 0
  let newest = 0

  async function load(): Promise<void> {
    const asked = ++latest
    failed.value = false
    const [score, status, past] = await Promise.allSettled([
      fetchOwnScore(),
      fetchOwnVerification(),
      fetchTrustHistory(),
    ])
    if (asked < newest) return
    const hasReply = [score, status, past].some(({ status }) => status === 'fulfilled')
    const isEmpty = (reply: PromiseSettledResult<unknown>) => reply.status === 'fulfilled' && !reply.value
    if (isEmpty(score) || isEmpty(status) || (!hasReply && loadedAt.value === null)) {
      failed.value ||= asked === latest
      return
    }
    if (!hasReply) return
    newest = asked
    failed.value = false
    if (score.status === 'fulfilled') {
      own.value = readScore(score.value)
      if (own.value.badges) steps.value = addBadges(steps.value, own.value.badges)
    }
    if (status.status === 'fulfilled') steps.value = readStatus(steps.value, status.value)
    if (past.status === 'fulfilled') history.value = readHistory(past.value)
    loadedAt.value = Date.now()
  }

  return { loading, failed, own, steps, history, categories, loadedAt, load }
}
