const GESTURES = ['pointerdown', 'touchend', 'keydown', 'mousedown'] as const

/** Calls `unlock` from inside the next gesture, or when the app that shows the page in a frame asks for it. */
export function gestureListeners(unlock: () => void) {
  let armed: AbortController | undefined
  return {
    arm() {
      if (armed) return
      armed = new AbortController()
      const { signal } = armed
      for (const gesture of GESTURES)
        addEventListener(gesture, unlock, { capture: true, passive: true, signal })
      if (window.parent === window) return
      const hear = ({ source, origin, data }: MessageEvent) => {
        if (source !== window.parent || origin !== location.origin) return
        if (data?.type === 'mute-toggle' || data?.type === 'audio-unlock') unlock()
      }
      addEventListener('message', hear, { signal })
    },
    disarm() {
      armed?.abort()
      armed = undefined
    },
  }
}
