import { countInvitations } from './api.ts'
import { byId } from './elements.ts'
import { whenConnected } from './realtime.ts'
import { isSignedIn } from './session.ts'

export function updateScheduleBadge(count: number) {
  for (const id of ['schedules-pending-badge', 'schedules-pending-badge-mobile'])
    byId(id)?.classList.toggle('hidden', !(count > 0))
}

export async function fetchScheduleCount() {
  const reply = await countInvitations()
  if (reply) updateScheduleBadge(reply.count ?? 0)
}

let isListening = false
export function setupScheduleBadge() {
  if (!isSignedIn()) return
  void fetchScheduleCount()
  if (isListening) return
  isListening = true
  whenConnected(connection => {
    for (const what of ['received', 'accepted', 'rejected'] as const)
      connection.on(`schedule_invitation_${what}`, () => void fetchScheduleCount())
  })
}
