import { byId } from './elements.ts'
import { whenConnected } from './realtime.ts'
import { read } from './requests.ts'
import { isSignedIn } from './session.ts'

export function updateScheduleBadge(count: number) {
  for (const id of ['schedules-pending-badge', 'schedules-pending-badge-mobile'])
    byId(id)?.classList.toggle('hidden', !(count > 0))
}

export async function fetchScheduleCount() {
  const reply = await read<{ count?: number }>('/api/schedule/invitations/received/count')
  if (reply) updateScheduleBadge(reply.count ?? 0)
}

let isListening = false
export function setupScheduleBadge() {
  if (!isSignedIn()) return
  void fetchScheduleCount()
  if (isListening) return
  isListening = true
  whenConnected(connection => {
    for (const what of ['received', 'accepted', 'rejected'])
      connection.on(`schedule_invitation_${what}`, () => void fetchScheduleCount())
  })
}
