import { onScopeDispose, readonly, ref } from 'vue'

/** Seconds down to 0 that go on when the page is opened again: the end stands in local storage, under `key`. */
export function useKeptCountdown(key: string, ended: () => unknown) {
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
    const end = Date.now() + seconds * 1000
    localStorage.setItem(key, String(end))
    left.value = seconds
    timer = setInterval(() => {
      left.value = Math.max(0, Math.ceil((end - Date.now()) / 1000))
      if (left.value) return
      clear()
      ended()
    }, 1000)
  }

  /** Takes up what an earlier visit left. What has run out meanwhile ends in silence. */
  function restore(isWanted: boolean) {
    const end = localStorage.getItem(key)
    if (end === null) return
    const seconds = Math.floor((Number(end) - Date.now()) / 1000)
    if (isWanted && seconds > 0) start(seconds)
    else clear()
  }
  return { left: readonly(left), start, clear, restore }
}
