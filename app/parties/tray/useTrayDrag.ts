import { onScopeDispose, type Ref } from 'vue'

/** Pixels that a finger may move and still tap. */
const TAP = 8

/**
 * Moves the tray with the finger, past the framework: a frame costs one change of style. `reach` says how far it may go
 * up (negative) and down.
 */
export function useTrayDrag(
  tray: Readonly<Ref<HTMLElement | null>>,
  reach: () => [up: number, down: number],
  onEnd: (way: number, ms: number) => void,
) {
  let finger: { id: number; y: number; at: number } | undefined
  let way = 0
  /** The press that ends just now has moved the tray: its click means nothing. */
  let hasMoved = false

  function place(pixels: number | undefined) {
    const style = tray.value?.style
    if (!style) return
    style.transition = pixels === undefined ? '' : 'none'
    style.translate = pixels === undefined ? '' : `0 ${pixels}px`
  }
  function onDown({ pointerId, clientY, isPrimary, button, currentTarget }: PointerEvent) {
    if (!isPrimary || button) return
    finger = { id: pointerId, y: clientY, at: performance.now() }
    way = 0
    hasMoved = false
    ;(currentTarget as HTMLElement).setPointerCapture(pointerId)
  }
  function onMove({ pointerId, clientY }: PointerEvent) {
    if (finger?.id !== pointerId) return
    way = clientY - finger.y
    hasMoved ||= Math.abs(way) > TAP
    if (!hasMoved) return
    const [up, down] = reach()
    place(Math.min(down, Math.max(up, way)))
  }
  function onUp({ pointerId }: PointerEvent) {
    if (finger?.id !== pointerId) return
    const ms = performance.now() - finger.at
    finger = undefined
    place(undefined)
    if (hasMoved) onEnd(way, ms)
    // Its click comes first. Whoever presses Enter later means it.
    setTimeout(() => {
      hasMoved = false
    })
  }
  onScopeDispose(() => place(undefined))

  return {
    handle: { onPointerdown: onDown, onPointermove: onMove, onPointerup: onUp, onPointercancel: onUp },
    hasMoved: () => hasMoved,
  }
}
