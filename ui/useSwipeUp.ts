import { ref } from 'vue'

/** Pixels that a finger must push a notice up to send it away. */
const FAR = 30

/** Lets a notice at the top edge be pushed out of the screen. It follows the finger upwards only. */
export function useSwipeUp(dismiss: () => void) {
  /** Pixels that the finger has pushed it up, as a negative number. */
  const offset = ref(0)
  let from = 0
  return {
    offset,
    hold({ touches }: TouchEvent) {
      from = touches[0]!.clientY
    },
    push({ touches }: TouchEvent) {
      offset.value = Math.min(0, touches[0]!.clientY - from)
    },
    release() {
      if (offset.value < -FAR) dismiss()
      offset.value = 0
    },
  }
}
