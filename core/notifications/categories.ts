/*
 * Sorts notifications into the categories that people filter by. A category lists the notification
 * types it takes in; a lookup by name finds that list and filters with it. Where there is no list,
 * the same array comes back, not a copy.
 */
import type { NotificationItem } from '../records/notifications.ts'

interface Category {
  label: string
  /** Without them, everything belongs to it. */
  types: string[] | null
}

/** What people choose among. */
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
} satisfies Record<string, Category>
export type CategoryName = keyof typeof categories

/** Under a name that is no category's, everything shows. */
export function inCategory(items: readonly NotificationItem[], name: string): readonly NotificationItem[] {
  const types = (categories as Partial<Record<string, Category>>)[name]?.types
  // An item without a type is compared as '', which no list holds: it shows only where nothing is
  // filtered.
  return types ? items.filter(({ type }) => types.includes(type ?? '')) : items
}
