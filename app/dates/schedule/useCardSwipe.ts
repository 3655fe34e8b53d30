import { onActivated, ref, watch } from 'vue'
import { useScreenInFront } from '#ui/screen.ts'
import { useLater } from '#ui/useLater.ts'

/** Pixels: as far as a card goes, from where on letting go answers, and until when a touch is a tap. */
const FARTHEST = 80
const ANSWERS = 50
const TAP = 8
/** Milliseconds after which the card moves back. */
const BACK = 50

/** A card that follows the finger sideways: `answer` hears where it was let go. */
export function useCardSwipe(answer: (way: 'right' | 'left') => void) {
  const offset = ref(0)
  const isHeld = ref(false)
  let start: number | undefined
  let hasMoved = false
  const later = useLater()

  function drop() {
    start = undefined
    isHeld.value = false
    offset.value = 0
  }
  onActivated(drop)
  watch(useScreenInFront(), drop)

  function end() {
    if (start === undefined) return
    start = undefined
    isHeld.value = false
    if (offset.value > ANSWERS) answer('right')
    else if (offset.value < -ANSWERS) answer('left')
    later(() => start === undefined && drop(), BACK)
  }

  return {
    offset,
    isHeld,
    touch: {
      onPointerdown({ clientX, isPrimary }: PointerEvent) {
        if (!isPrimary) return
        start = clientX
        hasMoved = false
        offset.value = 0
      },
      onPointermove({ clientX, currentTarget, pointerId }: PointerEvent) {
        if (start === undefined) return
        const way = clientX - start
        if (!hasMoved && Math.abs(way) < TAP) return
        if (!hasMoved) (currentTarget as Element).setPointerCapture(pointerId)
        hasMoved = isHeld.value = true
        offset.value = Math.max(-FARTHEST, Math.min(FARTHEST, way))
      },
      onPointerup: end,
      onPointercancel: end,
      // Whoever swipes over a button doesn't press it.
      onClickCapture(event: MouseEvent) {
        if (hasMoved) event.stopPropagation()
        hasMoved = false
      },
    },
  }
}
