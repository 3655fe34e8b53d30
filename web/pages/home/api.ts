import type { ConversationSummary } from '#core/records/chat.ts'
import type { ScheduledDate } from '#core/records/dates.ts'
import type { NearbyRequest, Party } from '#core/records/parties.ts'
import { directPost, directRequest } from '#web/http/direct.ts'

async function read<T>(answer: Promise<Response>): Promise<T> {
  const reply = await answer
  if (!reply.ok) throw new Refused(reply.status)
  return reply.json()
}

/** The backend has answered, but with nothing to show. */
export class Refused extends Error {
  constructor(status: number) {
    super(`The backend answered ${status}`)
  }
}

const headers = { 'Content-Type': 'application/json' }

export const fetchConversations = () =>
  read<Partial<ConversationSummary>[]>(directRequest('/api/messages/conversations', { headers }))
export const fetchDates = () =>
  read<Partial<ScheduledDate>[]>(directRequest('/api/schedule/scheduled?include_past=false', { headers }))
export const fetchNearbyParties = (request: NearbyRequest) =>
  read<{ parties?: Partial<Party>[] }>(directPost('/api/party/nearby', request))
