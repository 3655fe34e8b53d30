import { onScopeDispose, type Ref, ref } from 'vue'
import type { RateLimitDetail } from '#core/records/auth.ts'
import { formatTimeRemaining, waitIn } from '#web/password/refusal.ts'

const wait = (time: string) => `Too many requests. Please try again in ${time}.`

/** The backend's pause for an address, counted down in the page's line. Without a time it lasts until a reload. */
export function useRateLimit(line: Ref<string>) {
  const rateLimited = ref(false)
  let countdownInterval: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(countdownInterval)
  onScopeDispose(stop)

  function limit(detail: Partial<RateLimitDetail>) {
    stop()
    rateLimited.value = true
    line.value = detail.message || wait(waitIn(detail))
    let left = detail.remaining_time ?? 0
    if (left <= 0) return
    countdownInterval = setInterval(() => {
      left--
      line.value = left > 0 ? wait(formatTimeRemaining(left)) : ''
      if (left > 0) return
      stop()
      rateLimited.value = false
    }, 1000)
  }
  return { rateLimited, limit }
}
