import type { NotificationItem } from '#core/records/notifications.ts'

/** What people choose among, in this order. */
export const FILTER_OPTIONS = [
  { key: 'all', label: 'All', types: null },
  { key: 'messages', label: 'Messages', types: ['new_message'] },
  { key: 'matches', label: 'Matches', types: ['user_liked_you', 'mutual_match'] },
  {
    key: 'dates',
    label: 'Dates',
    types: [
      'date_invitation',
      'date_accepted',
      'date_cancelled',
      'invitation_accepted',
      'invitation_rejected',
    ],
  },
  {
    key: 'parties',
    label: 'Parties',
    types: ['party_invitation', 'party_join_requested', 'party_join_approved', 'party_join_declined'],
  },
  { key: 'gifts', label: 'Gifts', types: ['gift_received'] },
  { key: 'trust', label: 'Trust', types: ['trust_score_changed', 'actor_flagged'] },
] as const
export type Filter = (typeof FILTER_OPTIONS)[number]['key']

export function inFilter(items: NotificationItem[], filter: string): NotificationItem[] {
  const types: readonly string[] | null | undefined = FILTER_OPTIONS.find(({ key }) => key === filter)?.types
  return types ? items.filter(({ type = '' }) => types.includes(type)) : items
}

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
export const typeIcon = (type?: string): string => TYPE_ICONS.get(type ?? '') ?? 'notifications'
