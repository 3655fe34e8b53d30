import { onScopeDispose, type Ref } from 'vue'
import { badgeOpacity, isSwipe, isThrown } from './swipe.ts'

const SPRING = 'transform 400ms cubic-bezier(0.34, 1.56, 0.64, 1)'
const FLIGHT = 'transform 300ms ease-out'
/** Milliseconds after the release. A thrown card has decided shortly before it is out of sight. */
const SPRUNG_BACK = 420
const DECIDED = 280
const LANDED = DECIDED + 350
/** Pixels; of a card that can't be measured. */
const USUAL_WIDTH = 360

interface Drag {
  pointer: number
  x: number
  y: number
  at: number
  isSwipe: boolean
}
interface Decisions {
  like: () => void
  pass: () => void
}
type Part = Readonly<Ref<HTMLElement | null>>

/** Lets a card follow the pointer and fly. It writes the styles itself: drawing the card for every move would cost frames. */
export function useSwipe(card: Part, badges: { like: Part; pass: Part }, decide: Decisions) {
  let drag: Drag | null = null
  let listening: AbortController | undefined
  let resting: ReturnType<typeof setTimeout> | undefined
  let isFlying = false
  /** A browser sends a click after every drag. */
  let clickBlocked = false

  function place(transform: string, transition = '') {
    const style = card.value?.style
    if (!style) return
    Object.assign(style, { transform, transition, zIndex: transform ? '1' : '' })
  }
  function showBadges(dx: number) {
    for (const [name, sign] of [
      ['like', 1],
      ['pass', -1],
    ] as const) {
      const badge = badges[name].value
      if (badge) badge.style.opacity = `${Math.sign(dx) === sign ? badgeOpacity(dx) : 0}`
    }
  }
  function rest() {
    isFlying = false
    clickBlocked = false
    place('')
    showBadges(0)
  }

  function onPointerdown(event: PointerEvent) {
    if (event.button > 0 || drag || isFlying) return
    clearTimeout(resting)
    rest()
    drag = {
      pointer: event.pointerId,
      x: event.clientX,
      y: event.clientY,
      at: event.timeStamp,
      isSwipe: false,
    }
    // A quick pointer may be off the card before it swipes.
    listening = new AbortController()
    const { signal } = listening
    window.addEventListener('pointermove', onMove, { signal })
    window.addEventListener('pointerup', onRelease, { signal })
    window.addEventListener('pointercancel', onRelease, { signal })
  }

  function onMove(event: PointerEvent) {
    if (event.pointerId !== drag?.pointer) return
    const dx = event.clientX - drag.x
    if (!drag.isSwipe) {
      if (!isSwipe(dx, event.clientY - drag.y)) return
      drag.isSwipe = true
      // Only now: captured from the start, a click on a button of the card would go to the card.
      card.value?.setPointerCapture(drag.pointer)
    }
    place(`translateX(${dx}px) rotate(${dx * 0.03}deg)`, 'none')
    showBadges(dx)
  }

  function onRelease(event: PointerEvent) {
    if (event.pointerId !== drag?.pointer) return
    const dx = event.clientX - drag.x
    const ms = event.timeStamp - drag.at
    const wasSwipe = drag.isSwipe
    endDrag()
    if (!wasSwipe) return
    clickBlocked = true
    // The browser has taken the pointer for something else.
    const counts = event.type === 'pointerup'
    if (counts && isThrown(dx, ms, card.value?.offsetWidth || USUAL_WIDTH)) return fly(dx)
    place('translateX(0)', SPRING)
    showBadges(0)
    resting = setTimeout(rest, SPRUNG_BACK)
  }

  function endDrag() {
    listening?.abort()
    drag = null
  }

  function fly(dx: number) {
    isFlying = true
    const side = Math.sign(dx)
    place(`translateX(${side * 1.2 * window.innerWidth}px) rotate(${side * 30}deg)`, FLIGHT)
    // They run out even where a new search has taken the card away: the person has decided.
    setTimeout(side > 0 ? decide.like : decide.pass, DECIDED)
    resting = setTimeout(rest, LANDED)
  }

  onScopeDispose(endDrag)
  return { onPointerdown, isHeld: () => !!drag || isFlying, isClickBlocked: () => clickBlocked || isFlying }
}
