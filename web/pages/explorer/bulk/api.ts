import type { BulkDateInvitationRequest, BulkMessageRequest } from '#core/records/bulk.ts'
import { directPost, directRequest } from '#web/http/direct.ts'

export const messageMany = (request: BulkMessageRequest) => directPost('/api/search/bulk-message', request)
export const inviteMany = (request: BulkDateInvitationRequest) =>
  directPost('/api/search/bulk-date-invitation', request)
export const fetchPendingReceivers = () => directRequest('/api/schedule/pending-receiver-ids')
export const fetchAvailability = () => directRequest('/api/schedule/availability/me')
