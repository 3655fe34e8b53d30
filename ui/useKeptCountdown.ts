import { onScopeDispose, readonly, ref } from 'vue'
import { stopwatch } from '#core/time/stopwatch.ts'

/** Seconds. An end that seems to be further away was written before the clock was set back. */
const LONGEST = 3600

/** Seconds down to 0 that go on when the page is opened again: the end stands in local storage, under `key`. */
export function useKeptCountdown(key: string, ended?: () => unknown) {
  const left = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  onScopeDispose(stop)

  function clear() {
    stop()
    localStorage.removeItem(key)
    left.value = 0
  }

  function start(seconds: number) {
    clear()
    localStorage.setItem(key, String(Date.now() + seconds * 1000))
    left.value = seconds
    const passed = stopwatch()
    timer = setInterval(() => {
      left.value = Math.max(0, Math.ceil(seconds - passed() / 1000))
      if (left.value) return
      clear()
      ended?.()
    }, 1000)
  }

  /** Takes up what an earlier visit left. What has run out meanwhile ends in silence. */
  function restore(isWanted: boolean) {
    const end = localStorage.getItem(key)
    if (end === null) return
    const seconds = Math.floor((Number(end) - Date.now()) / 1000)
    if (isWanted && seconds > 0 && seconds <= LONGEST) start(seconds)
    else clear()
  }
  return { left: readonly(left), start, clear, restore }
}
