let wanted = false
let held: WakeLockSentinel | undefined

async function take() {
  if (!wanted || held || !navigator.wakeLock || document.visibilityState !== 'visible') return
  try {
    const lock = await navigator.wakeLock.request('screen')
    if (!wanted || held) return void lock.release()
    held = lock
    // The platform takes it away whenever the page is hidden.
    lock.addEventListener('release', () => {
      if (held === lock) held = undefined
    })
  } catch (error) {
    console.warn('[useCall] Keeping the screen on failed:', error)
  }
}

/** The screen stays on until this is taken back. */
export function keepScreenOn(on: boolean) {
  if (wanted === on) return
  wanted = on
  if (on) {
    document.addEventListener('visibilitychange', take)
    void take()
  } else {
    document.removeEventListener('visibilitychange', take)
    held?.release().catch(() => {})
    held = undefined
  }
}
