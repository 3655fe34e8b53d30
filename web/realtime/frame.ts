import type { Connection } from '#core/globals/realtime.ts'

export const isInFrame = () => window !== window.top

/** A game in a frame shares the connection of the page around it: a second one would double every event. */
export function parentConnection(): Connection | null {
  try {
    return window.parent.GlobalSocketManager?.getSocket() ?? null
  } catch {
    return null // a page of another site
  }
}
