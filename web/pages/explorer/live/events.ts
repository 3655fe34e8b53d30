import { matchEvents } from '#core/discovery/own-matches.ts'
import type { Listeners } from '#core/globals/realtime.ts'
import { useToast } from '#ui/useToast.ts'
import { listenWhenConnected } from '#web/realtime/when-connected.ts'
import { applyStatusUpdate } from './presence.ts'

const NOTICE = 2000
const listeners = {
  user_status_changed: applyStatusUpdate,
  user_liked_you: () => useToast().showOnce('💕 Someone liked your profile!', 'info', NOTICE),
  mutual_match: () => useToast().showOnce("🎉 It's a match!", 'success', NOTICE),
} satisfies Listeners

/** Before any card is asked for, so that no change is missed meanwhile. Returns what ends it. */
export function startListening(): () => void {
  const ends = [matchEvents, listeners].map(listenWhenConnected)
  return () => {
    for (const end of ends) end()
  }
}
