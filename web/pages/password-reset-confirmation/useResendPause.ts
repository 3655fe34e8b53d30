import { computed, onScopeDispose, ref } from 'vue'
import { tabKeys } from '#core/storage/session.ts'

/** Seconds between two links that are sent once more. */
const minResendDelay = 30

/** The pause after a link was sent once more. It outlives a reload. */
export function useResendPause() {
  const lastResendTime = ref<number | null>(null)
  const currentTime = ref(Date.now())
  let minDelayInterval: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(minDelayInterval)
  onScopeDispose(stop)

  const minDelayRemaining = computed(() =>
    lastResendTime.value === null
      ? 0
      : Math.max(0, Math.ceil(minResendDelay - (currentTime.value - lastResendTime.value) / 1000)),
  )

  /** Reads the clock anew, so that the pause ends on time also when ticks come late. */
  function tick() {
    currentTime.value = Date.now()
    // The clock was set back since then.
    if (minDelayRemaining.value > minResendDelay) return count(currentTime.value)
    if (minDelayRemaining.value) return
    stop()
    lastResendTime.value = null
    sessionStorage.removeItem(tabKeys.resetResent)
  }
  function count(from: number) {
    stop()
    lastResendTime.value = from
    minDelayInterval = setInterval(tick, 1000)
    tick()
  }

  function begin() {
    const now = Date.now()
    sessionStorage.setItem(tabKeys.resetResent, String(now))
    count(now)
  }
  function restore() {
    const stored = sessionStorage.getItem(tabKeys.resetResent)
    if (stored !== null) count(Number(stored) || 0)
  }
  return { minDelayRemaining, begin, restore }
}
