import type { DateInvitationRequest } from './dates.ts'
import type { DiscoverySearchRequest } from './discovery.ts'

/** Whom it goes to: the named people, or everybody whom the criteria find. */
interface ToMany {
  recipient_profile_secure_ids?: string[]
  search_criteria?: DiscoverySearchRequest
  /** Of the gift catalog. Everybody who is reached gets each of them. */
  virtual_item_ids?: number[]
}

/** Body of POST `/api/search/bulk-message`. */
export interface BulkMessageRequest extends ToMany {
  /** `{name}` and `{vibe}` in it are filled in for each recipient. */
  message: string
}
export interface BulkMessageResult {
  recipients_count?: number
  /** Kinds of gifts. */
  gifts_sent?: number
  /** People left out today, since they have had enough first messages. */
  fatigue_excluded_count?: number
  sent_profile_secure_ids?: string[]
}

/** Body of POST `/api/search/bulk-date-invitation`. */
export interface BulkDateInvitationRequest extends ToMany {
  schedule_data: Pick<DateInvitationRequest, 'proposed_datetimes' | 'locations'>
  invitation_message?: string | null
}
export interface BulkDateInvitationResult {
  recipients_count?: number
  /** How many more people may be invited this way today. */
  daily_limit_remaining?: number
  daily_limit?: { remaining?: number }
}

/** Reply of `/api/schedule/pending-receiver-ids`: who still has to answer an invitation. One list by two names. */
export interface PendingInvitationReceivers {
  profile_secure_ids?: string[]
  user_ids?: string[]
}
