let wanted = false
let held: WakeLockSentinel | undefined

async function take() {
  if (!wanted || held || document.hidden) return
  try {
    const lock = await navigator.wakeLock?.request('screen')
    if (!wanted) return void lock?.release()
    held = lock
    // The platform takes it away whenever the page is hidden.
    lock?.addEventListener('release', () => {
      held = undefined
    })
  } catch {}
}
document.addEventListener('visibilitychange', take)

/** A phone that lies on the table for minutes would go dark, and its alarm with it. */
export function keepScreenOn(on: boolean) {
  wanted = on
  if (on) void take()
  else void held?.release().catch(() => {})
}
