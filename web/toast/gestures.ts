const BEGIN = 10
const AWAY = 80

/** Lets a finger push the card to the right; `dismiss` follows when it is let go far enough out. */
export function onSwipeAway(card: HTMLElement, dismiss: () => void) {
  let start: Touch | undefined
  let dx = 0
  let swiping = false
  const place = (x: number) => {
    card.style.translate = x ? `${x}px` : ''
    card.style.opacity = x ? `${Math.max(0, 1 - x / 160)}` : ''
  }
  const letGo = (away: boolean) => {
    if (!swiping) return
    swiping = false
    card.style.transition = ''
    if (away) dismiss()
    else place(0)
  }
  const listen = (
    type: 'touchstart' | 'touchmove' | 'touchend' | 'touchcancel',
    hear: (e: TouchEvent) => void,
  ) => card.addEventListener(type, hear, { passive: true })

  listen('touchstart', event => {
    // A second finger ends the swipe of the first.
    letGo(false)
    start = event.touches[0]
    dx = 0
  })
  listen('touchmove', event => {
    const now = event.touches[0]
    if (!start || !now) return
    dx = now.clientX - start.clientX
    const dy = Math.abs(now.clientY - start.clientY)
    if (dx > BEGIN && dx > 1.5 * dy) swiping = true
    if (!swiping) return
    card.style.transition = 'none'
    place(Math.max(0, dx))
  })
  listen('touchend', () => letGo(dx > AWAY))
  listen('touchcancel', () => letGo(false))
}

/**
 * Tells when a mouse enters and leaves. A finger also "enters", but it never leaves. A card that appears under a mouse
 * at rest, over the button just pressed, is not entered before that moves: it would never go.
 */
export function onHover(card: HTMLElement, enter: () => void, leave: () => void) {
  let isOver = false
  const hear = (type: 'pointermove' | 'pointerleave', nowOver: boolean, tell: () => void) =>
    card.addEventListener(type, event => {
      if (event.pointerType !== 'mouse' || isOver === nowOver) return
      isOver = nowOver
      tell()
    })
  hear('pointermove', true, enter)
  hear('pointerleave', false, leave)
}
