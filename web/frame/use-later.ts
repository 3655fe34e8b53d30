import { onScopeDispose } from 'vue'

/** `setTimeout` for a component: whatever still waits when it goes away never runs. */
export function useLater() {
  const waiting = new Set<ReturnType<typeof setTimeout>>()
  onScopeDispose(() => waiting.forEach(clearTimeout))
  return (run: () => unknown, ms: number) => {
    const timer = setTimeout(() => {
      waiting.delete(timer)
      run()
    }, ms)
    waiting.add(timer)
  }
}
