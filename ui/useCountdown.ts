import { onScopeDispose, readonly, ref } from 'vue'
import { stopwatch } from '#core/time/stopwatch.ts'
import { useIsLeft } from './useIsLeft.ts'

/** Seconds down to 0 for a component. Counted from the clock, so that late ticks and a sleeping phone lose nothing. */
export function useCountdown() {
  const left = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined
  const isGone = useIsLeft()
  const stop = () => clearInterval(timer)
  onScopeDispose(stop)

  /** Begins anew, also in the middle of a count. */
  function start(seconds: number) {
    stop()
    if (isGone()) return
    const passed = stopwatch()
    left.value = seconds
    timer = setInterval(() => {
      left.value = Math.max(0, Math.ceil(seconds - passed() / 1000))
      if (!left.value) stop()
    }, 1000)
  }
  return { left: readonly(left), start, stop }
}
