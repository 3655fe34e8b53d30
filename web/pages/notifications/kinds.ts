/**
 * Maps the kind of a notification to the name of its icon, with a general icon for the rest.
 */
const TYPE_ICONS = new Map([
  ['new_message', 'chat'],
  ['user_liked_you', 'favorite'],
  ['mutual_match', 'favorite'],
  ['date_invitation', 'calendar_month'],
  ['date_accepted', 'event_available'],
  ['invitation_accepted', 'event_available'],
  ['date_cancelled', 'cancel'],
  ['invitation_rejected', 'event_busy'],
  ['party_invitation', 'celebration'],
  ['party_join_requested', 'person_add'],
  ['party_join_approved', 'how_to_reg'],
  ['party_join_declined', 'person_off'],
  ['gift_received', 'card_giftcard'],
  ['trust_score_changed', 'verified_user'],
  ['actor_flagged', 'warning'],
])
/**
 * A missing type is looked up as an empty string, which has no entry, and so gets the general icon
 * like an unknown kind.
 */
export const typeIcon = (type?: string): string => TYPE_ICONS.get(type ?? '') ?? 'notifications'
