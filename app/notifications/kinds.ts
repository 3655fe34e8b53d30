/*
 * Gives a notice the name of its icon, looked up by type in one fixed table.
 */
import type { NotificationItem } from '#core/records/notifications.ts'

const icons = new Map([
  ['date_invitation', 'calendar_month'],
  ['invitation_accepted', 'event_available'],
  ['invitation_rejected', 'event_busy'],
  ['date_cancelled', 'cancel'],
  ['user_liked_you', 'favorite'],
  ['mutual_match', 'favorite'],
  ['new_message', 'chat'],
  ['gift_received', 'redeem'],
  ['party_invitation', 'celebration'],
  ['party_join_requested', 'group_add'],
  ['party_join_approved', 'check_circle'],
  ['party_join_declined', 'block'],
])
/**
 * A notice with no type, or with one that the table lacks, gets 'notifications'.
 */
export const iconOf = ({ type }: NotificationItem) => icons.get(type ?? '') ?? 'notifications'
