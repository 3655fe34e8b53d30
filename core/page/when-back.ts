/** Milliseconds without a touch after which the person may have done something on another device. */
const PAUSE = 10_000
/** The same for a look at another window. A tab that comes to the front gets the focus as well, a moment later. */
const LOOK = 1000

const listeners = new Set<() => void>()
let hereAt = Date.now()

const lookAgain = (pause: number) => () => {
  const wasAway = Date.now() - hereAt >= pause
  hereAt = Date.now()
  if (wasAway && !document.hidden) for (const listener of listeners) listener()
}
// A window at a desk stays in sight while its owner uses the phone: only their hand tells that they are back.
for (const type of ['pointermove', 'pointerdown', 'wheel', 'keydown'])
  window.addEventListener(type, lookAgain(PAUSE), { capture: true, passive: true })
document.addEventListener('visibilitychange', lookAgain(0))
window.addEventListener('focus', lookAgain(LOOK))

/**
 * Calls back when the person comes back to this window: what they did elsewhere meanwhile isn't known here. Returns what
 * ends that.
 */
export function whenBack(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}
