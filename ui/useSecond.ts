import { onScopeDispose, type Ref, readonly, ref, watch } from 'vue'

/** The time in milliseconds, for times that run: it moves once a second while `isSeen`. */
export function useSecond(isSeen: Readonly<Ref<boolean>>) {
  const now = ref(Date.now())
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  const tick = () => {
    if (!document.hidden) now.value = Date.now()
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
