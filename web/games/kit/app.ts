import type { GameToAppMessage } from '#core/globals/games.ts'

export function tellApp(message: GameToAppMessage) {
  if (window.parent === window) return
  try {
    window.parent.postMessage(message, location.origin)
  } catch {}
}

/** The phone's short pulse; outside the app nobody answers. */
export const haptic = (style: 'light' | 'medium' | 'heavy') => tellApp({ type: 'haptic', style })
