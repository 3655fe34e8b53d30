/*
 * Turns a notice into the place it leads to: a profile id, a route or null. The checks look at the
 * type first where it says more than the resource, and the first that fits wins, so their order
 * matters.
 */
import type { RouteLocationRaw } from 'vue-router'
import type { NotificationItem } from '#core/records/notifications.ts'

const likes = ['user_liked_you', 'mutual_match']
const joining = ['party_join_requested', 'party_join_approved', 'party_join_declined']

/** What a notice is about: somebody's profile, shown over the list, or a screen. Some only tell something. */
export function targetOf(notice: NotificationItem): { person: string } | { screen: RouteLocationRaw } | null {
  const { type = '', resource_type, resource_id: id, actor } = notice
  const person = actor?.profile_secure_id
  const screen = (to: RouteLocationRaw) => ({ screen: to })

  // A chat needs both ids. Without them a new message falls through to its resource type:
  // 'message' still opens /messages.
  if (type === 'new_message' && id && person)
    return screen({
      name: 'chat',
      params: { otherUserId: id, profileSecureId: person },
      query: { existing: '1', name: actor.nickname ?? '', avatar: actor.avatar_url ?? '' },
    })
  if (likes.includes(type) && person) return { person }
  if (type === 'gift_received') return screen('/gifts')
  if (id && (joining.includes(type) || resource_type === 'party'))
    return screen({ name: 'party-detail', params: { partyId: id } })
  if (resource_type === 'trust' || resource_type === 'report') return screen('/trust-center')
  // Matches date_accepted even without a resource, but not party_invitation, since the pattern is
  // tied to the start.
  if (resource_type === 'schedule' || /^(date|invitation)_/.test(type)) return screen('/schedule')
  if (resource_type === 'message') return screen('/messages')
  if (resource_type === 'profile') return screen('/explorer')
  return null
}
