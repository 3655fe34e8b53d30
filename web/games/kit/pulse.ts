import { haptic } from './app.ts'

const VIBRATION_MS = { light: 8, medium: 15, heavy: 30 }

interface Feel {
  impact?(options: { style: string }): Promise<unknown>
}

/** A short pulse also where no app shows the game: by the phone's shell, else by the browser. */
export function pulse(style: keyof typeof VIBRATION_MS) {
  haptic(style)
  const haptics = window.Capacitor?.Plugins?.Haptics as Feel | undefined
  try {
    haptics?.impact?.({ style: style.toUpperCase() })?.catch(() => {})
  } catch {}
  // Before the first touch it is refused, with an error on the console.
  if (navigator.userActivation?.hasBeenActive === false) return
  try {
    navigator.vibrate?.(VIBRATION_MS[style])
  } catch {}
}
