import { computed, ref } from 'vue'

/** Pixels until a finger draws something down, and until it has drawn it away. */
const SLOP = 8
const FAR = 100

/** One finger draws pictures down that fill the screen: far enough, they go. */
export function useDragDown(leave: () => void) {
  const drop = ref(0)
  let start: Touch | null = null

  function reset() {
    start = null
    drop.value = 0
  }
  return {
    reset,
    isHeld: computed(() => drop.value > 0),
    /** They move half as far as the finger, and fade. */
    dragStyle: computed(() =>
      drop.value
        ? { transform: `translateY(${drop.value / 2}px)`, opacity: Math.max(0.3, 1 - drop.value / 400) }
        : undefined,
    ),
    onTouchStart({ touches }: TouchEvent) {
      reset()
      start = touches.length === 1 ? touches[0]! : null
    },
    onTouchMove(event: TouchEvent) {
      if (event.cancelable) event.preventDefault()
      const [finger] = event.touches
      if (!start || !finger || event.touches.length > 1) return
      const [down, across] = [finger.clientY - start.clientY, finger.clientX - start.clientX]
      if (drop.value || (down > Math.abs(across) && down > SLOP)) drop.value = Math.max(0, down)
    },
    onTouchEnd() {
      const isFar = drop.value > FAR
      reset()
      if (isFar) leave()
    },
  }
}
