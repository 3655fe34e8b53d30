/*
 * Shows the badges for pending invitations. Each socket event triggers a fresh count from the
 * backend instead of adding or subtracting here, so missed or repeated events can't make the
 * number drift.
 */
import { listenWhenConnected } from '#web/realtime/when-connected.ts'
import { countInvitations } from './api.ts'
import { byId } from './elements.ts'
import { isSignedIn } from './session.ts'

export function updateScheduleBadge(count: number) {
  for (const id of ['schedules-pending-badge', 'schedules-pending-badge-mobile'])
    byId(id)?.classList.toggle('hidden', !(count > 0))
}

export async function fetchScheduleCount() {
  const reply = await countInvitations()
  // No reply leaves the badges alone; a reply without a count hides them.
  if (reply) updateScheduleBadge(reply.count ?? 0)
}

let isListening = false
export function setupScheduleBadge() {
  if (!isSignedIn()) return
  void fetchScheduleCount()
  // A later call still counts again, for whoever is signed in now, but adds no second set of
  // listeners.
  if (isListening) return
  isListening = true
  listenWhenConnected({
    schedule_invitation_received: fetchScheduleCount,
    schedule_invitation_accepted: fetchScheduleCount,
    schedule_invitation_rejected: fetchScheduleCount,
    schedule_invitation_withdrawn: fetchScheduleCount,
    schedule_invitation_cancelled: fetchScheduleCount,
  })
}
