import type { NotificationItem } from '#core/records/notifications.ts'

/** What people choose among, in this order. */
export const categories = {
  all: { label: 'All', types: null },
  messages: { label: 'Messages', types: ['new_message'] },
  matches: { label: 'Matches', types: ['user_liked_you', 'mutual_match'] },
  dates: {
    label: 'Dates',
    types: [
      'date_invitation',
      'date_accepted',
      'date_cancelled',
      'invitation_accepted',
      'invitation_rejected',
    ],
  },
  gifts: { label: 'Gifts', types: ['gift_received'] },
  parties: {
    label: 'Parties',
    types: ['party_invitation', 'party_join_requested', 'party_join_approved', 'party_join_declined'],
  },
  trust: { label: 'Trust', types: ['trust_score_changed', 'actor_flagged'] },
} satisfies Record<string, { label: string; types: string[] | null }>
export type Category = keyof typeof categories

export function inCategory(items: readonly NotificationItem[], category: Category) {
  const types: string[] | null = categories[category].types
  return types ? items.filter(({ type }) => types.includes(type ?? '')) : items
}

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
export const iconOf = ({ type }: NotificationItem) => icons.get(type ?? '') ?? 'notifications'
