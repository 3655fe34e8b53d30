import { onScopeDispose } from 'vue'

/** One wait that can begin anew or be called off. It ends with its owner. */
export function useTimer(run: () => unknown, ms: number) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(timer)
  const start = () => {
    stop()
    timer = setTimeout(run, ms)
  }
  onScopeDispose(stop)
  return { start, stop }
}
