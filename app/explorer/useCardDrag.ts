import { onScopeDispose, type Ref } from 'vue'
import { useHaptics } from '../native/haptics.ts'
import * as swipe from './swipe.ts'

const SPRING = 'cubic-bezier(0.34, 1.56, 0.64, 1)'
/** Milliseconds of a gesture's end that tell how fast the finger leaves the card. */
const LAST_MOVES = 80

interface Drag {
  pointer: number
  x: number
  y: number
  at: number
  /** Where the card was when the finger caught it on its way back. */
  caught: number
  locked: boolean
  felt: boolean
  recent: { x: number; at: number }[]
}

interface Watcher {
  /** Whether a finger may take the card now. */
  canDrag: () => boolean
  /** How far the card is from rest to being thrown, 0 to 1, and how many milliseconds it takes to get there. */
  moved: (part: number, duration: number) => void
  /** The card is held sideways, or no longer. */
  held: (isHeld: boolean) => void
  /** The card was let go and flies off; it can't come back. */
  left: (direction: 1 | -1) => void
  /** Once for each card that flies, right before it is out of sight. */
  landed: () => void
}

/**
 * Lets a card follow the finger and fly. It writes the styles itself: drawing the component anew for every move would
 * cost frames.
 */
export function useCardDrag(
  card: Readonly<Ref<HTMLElement | null>>,
  stamps: { like: Readonly<Ref<HTMLElement | null>>; pass: Readonly<Ref<HTMLElement | null>> },
  watcher: Watcher,
) {
  const { impact } = useHaptics()
  let drag: Drag | null = null
  let listening: AbortController | undefined
  let flight: ReturnType<typeof setTimeout> | undefined
  let thrown = false
  let resting: ReturnType<typeof setTimeout> | undefined
  /** The click that ends a drag is no tap. */
  let swallowClick = false

  /** Measured when a gesture begins: asking after each move would lay the page out anew every time. */
  let width = 360

  function draw(dx: number, dy = 0, transition = '', duration = 0) {
    const style = card.value?.style
    if (!style) return
    style.transition = transition
    style.transform = `translate3d(${dx}px, 0, 0) rotate(${swipe.tilt(dx)}deg)`
    stamp(dx, dy * 0.02, duration)
    watcher.moved(Math.min(1, Math.abs(dx) / (swipe.FAR * width)), duration)
  }

  /** While the finger moves, its look changes by opacity alone but for a rare half degree: all else costs frames. */
  function stamp(dx: number, lean: number, duration: number) {
    for (const [element, sign] of [
      [stamps.like.value, 1],
      [stamps.pass.value, -1],
    ] as const) {
      if (!element) continue
      element.style.transition = duration ? `opacity ${duration / 2}ms` : ''
      element.style.opacity = `${Math.sign(dx) === sign ? swipe.stampStrength(dx) : 0}`
      element.style.transform = `rotate(${-12 * sign + Math.round(lean) / 2}deg)`
    }
  }

  function rest() {
    for (const element of [card.value, stamps.like.value, stamps.pass.value])
      element?.removeAttribute('style')
  }

  function onDown(event: PointerEvent) {
    if (thrown || drag || !watcher.canDrag() || event.button > 0) return
    swallowClick = false
    clearTimeout(resting)
    width = card.value?.offsetWidth || 360
    const place = card.value && getComputedStyle(card.value).transform
    const caught = place && place !== 'none' ? new DOMMatrix(place).m41 : 0
    drag = {
      pointer: event.pointerId,
      x: event.clientX,
      y: event.clientY,
      at: event.timeStamp,
      caught,
      locked: caught !== 0,
      felt: false,
      recent: [],
    }
    if (caught) {
      watcher.held(true)
      draw(caught)
    }
    // A quick finger may be off the card before it counts as a drag.
    listening = new AbortController()
    const { signal } = listening
    window.addEventListener('pointermove', onMove, { signal })
    window.addEventListener('pointerup', onUp, { signal })
    window.addEventListener('pointercancel', onCancel, { signal })
  }

  function onMove(event: PointerEvent) {
    if (!drag || event.pointerId !== drag.pointer) return
    const dx = event.clientX - drag.x
    const dy = event.clientY - drag.y
    if (!drag.locked) {
      if (!swipe.locksAxis(dx, dy)) return
      drag.locked = true
      watcher.held(true)
    }
    drag.recent = [
      ...drag.recent.filter(({ at }) => event.timeStamp - at < LAST_MOVES),
      { x: dx, at: event.timeStamp },
    ]
    draw(drag.caught + dx, dy)
    if (!drag.felt && swipe.isFar(drag.caught + dx, width)) {
      drag.felt = true
      void impact('medium')
    }
  }

  function onUp(event: PointerEvent) {
    if (!drag || event.pointerId !== drag.pointer) return
    const { x, at, caught, locked, recent } = drag
    end()
    if (!locked) return
    swallowClick = true
    const dx = event.clientX - x
    const way = caught + dx
    const isFar = swipe.isThrown(way, Number.POSITIVE_INFINITY, width)
    if (!isFar && !swipe.isThrown(dx, event.timeStamp - at, width)) return springBack()
    const first = recent[0]
    const speed = first ? Math.abs(dx - first.x) / Math.max(1, event.timeStamp - first.at) : 0
    // A card caught on its way back may still lie on the other side than the one it is flicked to.
    const direction = (isFar ? way : dx) < 0 ? -1 : 1
    fly(direction, 'fling', swipe.flightCurve(speed, 1.2 * window.innerWidth - direction * way))
  }

  function onCancel(event: PointerEvent) {
    if (!drag || event.pointerId !== drag.pointer) return
    const { locked } = drag
    end()
    if (locked) springBack()
  }

  function end() {
    listening?.abort()
    if (drag?.locked) watcher.held(false)
    drag = null
  }

  function springBack() {
    draw(0, 0, `transform ${swipe.SPRING_BACK}ms ${SPRING}`, swipe.SPRING_BACK)
    resting = setTimeout(rest, swipe.SPRING_BACK)
  }

  function fly(direction: 1 | -1, by: 'fling' | 'push', curve: string) {
    thrown = true
    clearTimeout(resting)
    const style = card.value?.style
    if (style) {
      style.transition = `transform ${swipe.FLIGHT[by]}ms ${curve}`
      style.transform = `translate3d(${direction * 1.2 * window.innerWidth}px, 0, 0) rotate(${direction * 30}deg)`
      style.pointerEvents = 'none'
      stamp(direction * 80, 0, swipe.FLIGHT[by])
    }
    watcher.moved(1, swipe.FLIGHT[by])
    flight = setTimeout(land, swipe.LANDED[by])
    watcher.left(direction)
  }

  function land() {
    if (!flight) return
    clearTimeout(flight)
    flight = undefined
    watcher.landed()
  }

  function throwCard(direction: number) {
    if (thrown) return
    end()
    fly(direction < 0 ? -1 : 1, 'push', 'ease-out')
  }

  function reset() {
    end()
    clearTimeout(flight)
    clearTimeout(resting)
    flight = undefined
    thrown = false
    rest()
  }

  function onClick(event: MouseEvent) {
    if (!swallowClick || event.detail === 0) return
    swallowClick = false
    event.stopPropagation()
    event.preventDefault()
  }

  onScopeDispose(() => {
    end()
    clearTimeout(resting)
  })

  /** `land` ends the flight at once: for a card that goes before that. */
  return { onDown, onClick, throwCard, reset, land }
}
