import { computed, ref } from 'vue'
import { useFrame } from './useFrame.ts'

/** Pixels that a finger has to pass. */
const FAR = 80

/** A screen that follows the finger down, and goes when it was drawn far enough. */
export function useSwipeDown(mayStart: (event: PointerEvent) => boolean, onFar: () => void) {
  const offset = ref(0)
  const swiping = ref(false)
  let pointer = 0
  let from = 0
  let now = 0
  const frame = useFrame(() => {
    offset.value = Math.max(0, now - from)
  })

  function start(event: PointerEvent) {
    if (swiping.value || !mayStart(event)) return
    pointer = event.pointerId
    from = now = event.clientY
    swiping.value = true
    // Otherwise a window's edge would end it without a word.
    ;(event.currentTarget as Element).setPointerCapture(pointer)
  }
  function move(event: PointerEvent) {
    if (!swiping.value || event.pointerId !== pointer) return
    now = event.clientY
    frame.ask()
  }
  function end(event: PointerEvent) {
    if (!swiping.value || event.pointerId !== pointer) return
    frame.flush()
    const isFar = offset.value > FAR
    swiping.value = false
    offset.value = 0
    if (isFar) onFar()
  }
  const style = computed(() =>
    offset.value
      ? { transform: `translateY(${0.4 * offset.value}px)`, opacity: 1 - 0.002 * offset.value }
      : undefined,
  )
  return { style, swiping, start, move, end }
}
