import { haptic as feelInApp } from '../kit/app.ts'

/** A pulse in ms, or a pattern of pulses and pauses. The app has pulses of its own. */
export function haptic(pattern: number | number[]) {
  if (window.parent !== window)
    return feelInApp(Array.isArray(pattern) ? 'heavy' : pattern >= 40 ? 'medium' : 'light')
  try {
    navigator.vibrate?.(pattern)
  } catch {}
}
