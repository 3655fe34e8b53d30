import { onScopeDispose, readonly, ref, type WatchSource, watch } from 'vue'

/** Pixels that a finger may move, across and down together, and still tap. */
const TAP = 12
/** Milliseconds in which the tap that opened an overlay may still end on its backdrop. */
const ENTER = 350

/**
 * Closes an overlay by a short tap beside it. `source` says whether it is open; the two handlers belong on its backdrop.
 */
export function useTapToDismiss(
  source: WatchSource<unknown>,
  dismiss: () => unknown,
  { enterMs = ENTER } = {},
) {
  const armed = ref(false)
  let arming: ReturnType<typeof setTimeout> | undefined
  /** Where the press began. */
  let pressed: { x: number; y: number } | null = null

  function disarm() {
    clearTimeout(arming)
    armed.value = false
    pressed = null
  }
  watch(
    source,
    isOpen => {
      disarm()
      if (isOpen)
        arming = setTimeout(() => {
          armed.value = true
        }, enterMs)
    },
    { immediate: true },
  )
  onScopeDispose(disarm)

  function onPointerDown({ clientX, clientY }: Pick<PointerEvent, 'clientX' | 'clientY'>) {
    pressed = armed.value ? { x: clientX, y: clientY } : null
  }
  function onPointerUp({ clientX, clientY }: Pick<PointerEvent, 'clientX' | 'clientY'>) {
    const from = pressed
    pressed = null
    if (from && Math.abs(clientX - from.x) + Math.abs(clientY - from.y) < TAP) dismiss()
  }
  return { onPointerDown, onPointerUp, disarm, armed: readonly(armed) }
}
