import { onActivated, onDeactivated, onScopeDispose, readonly, ref } from 'vue'

const EVERY = 60_000

/** The time in milliseconds, for ages that are read: it moves once a minute while the screen shows. */
export function useClock() {
  const now = ref(Date.now())
  let timer: ReturnType<typeof setInterval> | undefined
  const tick = () => {
    now.value = Date.now()
  }
  const stop = () => {
    clearInterval(timer)
    document.removeEventListener('visibilitychange', tick)
  }
  const start = () => {
    stop()
    tick()
    timer = setInterval(tick, EVERY)
    // A phone that wakes up in the morning still has last night's time.
    document.addEventListener('visibilitychange', tick)
  }
  start()
  onActivated(start)
  onDeactivated(stop)
  onScopeDispose(stop)
  return readonly(now)
}
