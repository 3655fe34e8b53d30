import { triggerHaptic } from '../composer/haptic.ts'

/** Milliseconds. */
const LONG = 500
const VIBRATION = 50

/** A finger that rests on a message. Any movement makes it something else. */
export function useLongPress(run: () => void) {
  let pressing: ReturnType<typeof setTimeout> | undefined
  let isDone = false
  const end = () => clearTimeout(pressing)
  return {
    onTouchstartPassive() {
      end()
      isDone = false
      pressing = setTimeout(() => {
        isDone = true
        triggerHaptic('light')
        if (!window.Capacitor?.isNativePlatform?.()) navigator.vibrate?.(VIBRATION)
        run()
      }, LONG)
    },
    onTouchmovePassive: end,
    onTouchcancel: end,
    onTouchend(event: Event) {
      end()
      // What lies under the finger wasn't pressed.
      if (isDone && event.cancelable) event.preventDefault()
    },
  }
}
