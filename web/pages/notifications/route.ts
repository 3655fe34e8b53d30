/*
 * Turns a notification into the address that a tap on it opens. Its kind picks the page, and ids
 * are put in where they are there; without them a more general page is used. Kinds that aren't
 * listed give null, and the tap then leads nowhere.
 */
import type { NotificationItem } from '#core/records/notifications.ts'
import { segment } from '#core/text/segment.ts'

/** The address of what a notification is about. Some only tell something. */
export function resolveRoute({ type, resource_id: id, actor }: NotificationItem): string | null {
  const person = actor?.profile_secure_id
  switch (type) {
    // Both ids are needed: 7 and "abc" give /chat/7/abc, while 7 alone gives /messages.
    case 'new_message':
      // The web server leads from here to the conversation.
      return id && person ? `/chat/${segment(id)}/${segment(person)}` : '/messages'
    case 'user_liked_you':
    case 'mutual_match':
      return '/explorer'
    case 'date_invitation':
    case 'date_accepted':
    case 'date_cancelled':
    case 'invitation_accepted':
    case 'invitation_rejected':
      return '/schedule'
    case 'party_invitation':
    case 'party_join_requested':
    case 'party_join_approved':
    case 'party_join_declined':
      // An id of 42 gives /parties?id=42; without one, the page opens with nothing picked.
      return id ? `/parties?id=${encodeURIComponent(id)}` : '/parties'
    case 'gift_received':
      return '/gifts'
    case 'trust_score_changed':
      return '/trust-center'
    case 'actor_flagged':
      return person ? `/profile/${segment(person)}` : '/messages'
    default:
      return null
  }
}
