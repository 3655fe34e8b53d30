import { onScopeDispose } from 'vue'

/** Runs `update` once in the next display frame, however often it is asked for until then. */
export function useFrame(update: () => void) {
  let frame = 0
  function cancel() {
    cancelAnimationFrame(frame)
    frame = 0
  }
  onScopeDispose(cancel)
  return {
    ask() {
      frame ||= requestAnimationFrame(() => {
        frame = 0
        update()
      })
    },
    /** Doesn't wait for the frame, if one was asked for. */
    flush() {
      if (!frame) return
      cancel()
      update()
    },
    cancel,
  }
}
