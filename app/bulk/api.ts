import { pendingReceivers } from '#core/discovery/bulk-dates.ts'
import type {
  BulkDateInvitationRequest,
  BulkDateInvitationResult,
  BulkMessageRequest,
  BulkMessageResult,
} from '#core/records/bulk.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

/** What waited for the network would reach many people at a time that nobody chose. So many also take longer. */
const now = { now: true, timeoutMs: 60_000 }

export const messageMany = (request: BulkMessageRequest) =>
  api.post<BulkMessageResult | null>('/api/search/bulk-message', request, now)
export const inviteMany = (request: BulkDateInvitationRequest) =>
  api.post<BulkDateInvitationResult | null>('/api/search/bulk-date-invitation', request, now)

/** Profile secure ids of those who still have to answer an invitation. */
export const fetchPendingReceivers = async () =>
  pendingReceivers(await api.get('/api/schedule/pending-receiver-ids'))
