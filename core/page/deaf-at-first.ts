/** Milliseconds in which nobody has seen yet what has just appeared. */
export const UNSEEN = 500

const TAPS = [
  'pointerdown',
  'pointerup',
  'touchstart',
  'touchend',
  'mousedown',
  'mouseup',
  'click',
  'keydown',
] as const

/**
 * For what appears unasked, or where something else was: a tap in its first half second was meant for what was there
 * before. It reaches neither this nor what lies beneath.
 */
export function deafAtFirst(element: HTMLElement) {
  const shield = document.createElement('div')
  shield.style.cssText = 'position:absolute;inset:0;z-index:999;border-radius:inherit'
  if (getComputedStyle(element).position === 'static') element.style.position = 'relative'
  element.append(shield)
  // A button says that it can't be pressed yet; in anything larger, the shield lies above the buttons.
  const isButton = element.matches('button:not([aria-disabled])')
  if (isButton) element.setAttribute('aria-disabled', 'true')
  const swallow = (event: Event) => {
    // Who goes on by Tab acts on nothing.
    if (event instanceof KeyboardEvent && !['Enter', ' '].includes(event.key)) return
    event.stopPropagation()
    if (event.cancelable) event.preventDefault()
  }
  for (const tap of TAPS) element.addEventListener(tap, swallow, { capture: true })
  setTimeout(() => {
    shield.remove()
    if (isButton) element.removeAttribute('aria-disabled')
    for (const tap of TAPS) element.removeEventListener(tap, swallow, { capture: true })
  }, UNSEEN)
}
