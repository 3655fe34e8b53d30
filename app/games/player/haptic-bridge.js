// Runs inside the page of a game: buttons that ask for it are felt as soon as a finger lies on them.
;(() => {
  /** Milliseconds. The app counts them, too: this spares it the messages. */
  const PAUSE = 50
  let last = Number.NEGATIVE_INFINITY

  function wire() {
    for (const element of document.querySelectorAll('[data-haptic]')) {
      if (element.__luHapticWired) continue
      element.__luHapticWired = true
      element.addEventListener('pointerdown', () => tell(element.dataset.haptic || 'light'), {
        passive: true,
      })
    }
  }
  function tell(style) {
    const now = performance.now()
    if (now - last < PAUSE) return
    last = now
    window.parent.postMessage({ type: 'haptic', style }, location.origin)
  }

  if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', wire)
  else wire()
})()
