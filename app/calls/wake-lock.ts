/** Who wants it on. */
const owners = new Set<string>()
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
    console.warn('[App] Keeping the screen on failed:', error)
  }
}

/** The screen stays on until every owner has taken this back. */
export function keepScreenOn(on: boolean, owner = 'call') {
  if (on) owners.add(owner)
  else owners.delete(owner)
  if (wanted === owners.size > 0) return
  wanted = !wanted
  if (wanted) {
    document.addEventListener('visibilitychange', take)
    void take()
  } else {
    document.removeEventListener('visibilitychange', take)
    held?.release().catch(() => {})
    held = undefined
  }
}
