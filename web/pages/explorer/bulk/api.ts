/*
 * Posts one message or date invitation to many people, and reads the pending receivers and the
 * reader's own availability. Both posts pass a patience of 60 seconds.
 */
import type {
  BulkDateInvitationRequest,
  BulkDateInvitationResult,
  BulkMessageRequest,
  BulkMessageResult,
} from '#core/records/bulk.ts'
import { directRequest } from '#web/http/direct.ts'
import { postNow } from '#web/http/post-now.ts'

/** Milliseconds: so many people take longer. */
const PATIENCE = 60_000

export const messageMany = (request: BulkMessageRequest) =>
  postNow<BulkMessageResult | null>('/api/search/bulk-message', request, PATIENCE)
/**
 * The reply may be null, so callers need a fallback for its counts.
 */
export const inviteMany = (request: BulkDateInvitationRequest) =>
  postNow<BulkDateInvitationResult | null>('/api/search/bulk-date-invitation', request, PATIENCE)
export const fetchPendingReceivers = () => directRequest('/api/schedule/pending-receiver-ids')
export const fetchAvailability = () => directRequest('/api/schedule/availability/me')
