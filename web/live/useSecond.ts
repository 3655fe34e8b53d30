import { onScopeDispose, readonly, ref, watch } from 'vue'
import { useSeen } from '#web/frame/use-seen.ts'

/** The time in milliseconds, for times that run: it moves once a second while the page is looked at. */
export function useSecond() {
  const now = ref(Date.now())
  const isSeen = useSeen()
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  const tick = () => {
    now.value = Date.now()
  }
  watch(
    isSeen,
    () => {
      stop()
      if (!isSeen.value) return
      tick()
      timer = setInterval(tick, 1000)
    },
    { immediate: true },
  )
  onScopeDispose(stop)
  return readonly(now)
}
