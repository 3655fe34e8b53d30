/** Calls that come close together run once, when the page has nothing better to do, at the latest after half a second. */
export function whenIdle(run: () => void) {
  let waits = false
  const now = () => {
    waits = false
    run()
  }
  return () => {
    if (waits) return
    waits = true
    // Safari has no idle callbacks.
    if ('requestIdleCallback' in window) requestIdleCallback(now, { timeout: 500 })
    else setTimeout(now, 120)
  }
}
