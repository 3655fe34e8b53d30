import { onScopeDispose, readonly, ref, watch } from 'vue'
import { useScreenInFront } from '#ui/screen.ts'

/** The time in milliseconds, for times that run: it moves once a second while the screen is in front. */
export function useSecond() {
  const now = ref(Date.now())
  const inFront = useScreenInFront()
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  const tick = () => {
    now.value = Date.now()
  }
  watch(
    inFront,
    isInFront => {
      stop()
      if (!isInFront) return
      tick()
      timer = setInterval(tick, 1000)
    },
    { immediate: true },
  )
  onScopeDispose(stop)
  return readonly(now)
}
