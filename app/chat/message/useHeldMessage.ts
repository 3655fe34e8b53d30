import { ref } from 'vue'
import { useLater } from '#ui/useLater.ts'

/** Milliseconds of a long press. */
const LONG = 500
/** Pixels after which a press is a swipe, of a swipe that means something, and of the longest one. */
const SLOP = 10
const FAR = 40
const FARTHEST = 80

interface Options {
  /** Own messages are swiped to the left, others to the right. */
  isOwn: () => boolean
  onHold: () => void
  onSwipe: () => void
}

/** A finger on a message: held, it asks for the menu; swiped towards the middle, it answers. */
export function useHeldMessage({ isOwn, onHold, onSwipe }: Options) {
  const isPressed = ref(false)
  /** Pixels that a finger has come in the message's direction. */
  const travel = ref(0)
  const later = useLater()

  let press: { x: number; y: number; mouse: boolean; swipes?: boolean } | null = null
  /** The click that ends a held or swiped press isn't meant for what lies under it. */
  let isSpent = false

  function onPointerdown({ button, clientX: x, clientY: y, pointerType }: PointerEvent) {
    isSpent = false
    if (button) return
    const mine = { x, y, mouse: pointerType === 'mouse' }
    press = mine
    isPressed.value = true
    later(() => {
      if (press === mine && isPressed.value) hold()
    }, LONG)
  }

  function onPointermove({ clientX, clientY }: PointerEvent) {
    if (!press) return
    const across = clientX - press.x
    if (Math.max(Math.abs(across), Math.abs(clientY - press.y)) > SLOP) isPressed.value = false
    // A mouse selects text instead.
    if (press.mouse) return
    travel.value = Math.min(FARTHEST, Math.max(0, isOwn() ? -across : across))
    isSpent ||= travel.value > SLOP
  }

  function letGo() {
    press = null
    isPressed.value = false
    travel.value = 0
  }
  function onPointerup() {
    const isFar = press && travel.value > FAR
    letGo()
    if (isFar) onSwipe()
  }

  function hold() {
    isSpent = !!press
    letGo()
    onHold()
  }
  /** Android's long press, a right click, the menu key. */
  function onContextmenu(event: Event) {
    event.preventDefault()
    hold()
  }
  function onClickCapture(event: MouseEvent) {
    // A key's click comes without a press.
    if (!isSpent || !event.detail) return
    isSpent = false
    event.preventDefault()
    event.stopPropagation()
  }

  return {
    isPressed,
    travel,
    touch: {
      onPointerdown,
      onPointermove,
      onPointerup,
      onPointercancel: letGo,
      onPointerleave: letGo,
      onContextmenu,
      onClickCapture,
    },
  }
}
