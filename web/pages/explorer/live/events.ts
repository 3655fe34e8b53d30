import type { Listeners } from '#core/globals/realtime.ts'
import { useToast } from '#ui/useToast.ts'
import { listenWhenConnected } from './listen-when-connected.ts'
import { applyStatusUpdate } from './presence.ts'

const presence = { user_status_changed: applyStatusUpdate } satisfies Listeners

const NOTICE = 2000
const notices = {
  user_liked_you: () => useToast().showOnce('💕 Someone liked your profile!', 'info', NOTICE),
  mutual_match: () => useToast().showOnce("🎉 It's a match!", 'success', NOTICE),
} satisfies Listeners

/** Before any card is asked for, so that no change is missed meanwhile. Returns what ends it. */
export function startListening(): () => void {
  const stops = [listenWhenConnected(presence, 3000), listenWhenConnected(notices, 5000)]
  return () => {
    for (const stop of stops) stop()
  }
}
