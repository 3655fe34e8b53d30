import { nextTick, onScopeDispose, type Ref } from 'vue'
import { followLostTouch } from './lost-touch.ts'

/**
 * Moves a sheet with the finger, past the framework: a frame costs one change of style. `onEnd` gets the way down in
 * pixels and the speed in pixels a millisecond; upwards both are negative. `farthest` is how far from its start the
 * finger was on the way.
 */
export function useSheetDrag(
  sheet: Readonly<Ref<HTMLElement | null>>,
  content: Readonly<Ref<HTMLElement | null>>,
  onEnd: (way: number, speed: number, farthest: number) => void,
) {
  let start = { y: 0, at: 0 }
  let farthest = 0

  function place(way: number) {
    const style = sheet.value?.style
    if (!style) return
    style.transition = 'none'
    style.transform = `translateY(${way}px)`
  }
  /** Lets the sheet slide from wherever it is to its own place. */
  function letGo() {
    const style = sheet.value?.style
    if (style) style.transition = style.transform = ''
  }

  function begin(y: number) {
    start = { y, at: performance.now() }
    farthest = 0
    place(0)
  }
  function follow(y: number) {
    farthest = Math.max(farthest, Math.abs(y - start.y))
    place(Math.max(0, y - start.y))
  }
  function end(y: number) {
    const way = y - start.y
    onEnd(way, way / Math.max(performance.now() - start.at, 1), Math.max(farthest, Math.abs(way)))
    void nextTick(letGo)
  }

  let stopFollowing = () => {}
  onScopeDispose(() => stopFollowing())
  function onHandle({ pointerId, clientY }: PointerEvent) {
    stopFollowing()
    const listening = new AbortController()
    const { signal } = listening
    stopFollowing = () => listening.abort()
    let last = clientY
    const move = (event: PointerEvent) => {
      if (event.pointerId !== pointerId) return
      last = event.clientY
      follow(last)
    }
    const stop = (event: PointerEvent) => {
      if (event.pointerId !== pointerId) return
      stopFollowing()
      // A cancelled pointer has no place of its own.
      end(event.type === 'pointerup' ? event.clientY : last)
    }
    window.addEventListener('pointermove', move, { signal })
    window.addEventListener('pointerup', stop, { signal })
    window.addEventListener('pointercancel', stop, { signal })
    begin(clientY)
  }

  /** Where a finger came down; nothing for one that something in the content has kept to itself, a map for instance. */
  let touched: { x: number; y: number } | undefined
  /** Where the finger that pulls was last. */
  let pulled = 0
  let pulling = false
  let leaveTouch = () => {}
  onScopeDispose(() => leaveTouch())
  function onTouchStart({ touches, target }: TouchEvent) {
    // A second finger leaves the sheet to the first.
    if (pulling && touches.length > 1) return
    onTouchCancel()
    touched = { x: touches[0]!.clientX, y: touches[0]!.clientY }
    const move = (event: TouchEvent) => pulling && onTouchMove(event)
    leaveTouch = followLostTouch(target, { move, end: onTouchEnd, cancel: onTouchCancel })
  }
  function onTouchMove(event: TouchEvent) {
    if (!touched) return
    const { clientX, clientY } = event.touches[0]!
    if (!pulling) {
      const down = clientY - touched.y
      if (down <= Math.abs(clientX - touched.x) || isScrolled(event.target, content.value)) return
      pulling = true
      begin(clientY)
    }
    if (event.cancelable) event.preventDefault()
    pulled = clientY
    follow(clientY)
  }
  function onTouchEnd() {
    leaveTouch()
    if (pulling) end(pulled)
    pulling = false
    touched = undefined
  }
  function onTouchCancel() {
    leaveTouch()
    if (pulling) letGo()
    pulling = false
    touched = undefined
  }

  return { place, letGo, onHandle, onTouchStart, onTouchMove, onTouchEnd, onTouchCancel }
}

/** Whether the content, or a list inside it under the finger, can still scroll up. */
function isScrolled(target: EventTarget | null, content: HTMLElement | null) {
  for (let node = target as Element | null; node; node = node.parentElement) {
    if (node.scrollTop > 0) return true
    if (node === content) return false
  }
  return false
}
