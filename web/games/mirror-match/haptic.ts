import { haptic as feelInApp } from '../kit/app.ts'
import { isMuted } from './sound.ts'

/** From here on, one pulse in ms feels strong. */
const STRONG = 60

/** A pulse in ms, or a pattern of them. The app has pulses of its own. */
export function haptic(pattern: number | number[]) {
  if (isMuted()) return
  if (window.parent !== window) {
    const isStrong = Array.isArray(pattern) ? pattern.length > 1 : pattern >= STRONG
    return feelInApp(isStrong ? 'medium' : 'light')
  }
  try {
    navigator.vibrate?.(pattern)
  } catch {}
}
