import type { RouteLocationRaw } from 'vue-router'

/** What a push carries for the app. All of it is text. */
export interface PushPayload {
  type?: string
  /** The conversation partner's user id for messages, or a party's id. */
  resource_id?: string
  profile_secure_id?: string
  invite_id?: string
  game?: string
  invitation_id?: string
  /** Permits one quick action, without a session. */
  action_token?: string
  title?: string
  body?: string
}

const id = (value: string) => encodeURIComponent(value)
const inbox = (tab: string): RouteLocationRaw => ({ name: 'inbox', query: { tab } })
export const DATES = inbox('dates')

/** The screen that a push is about. */
export function pushTargetRoute(payload: PushPayload | null | undefined): RouteLocationRaw | undefined {
  if (!payload) return
  const { type, resource_id, profile_secure_id, invite_id, game } = payload
  switch (type) {
    case 'new_message':
      return resource_id && profile_secure_id
        ? { path: `/chat/${id(resource_id)}/${id(profile_secure_id)}`, query: { existing: '1' } }
        : inbox('messages')
    case 'new_match':
    case 'match_like':
      return profile_secure_id ? `/explorer/${id(profile_secure_id)}` : '/explorer'
    case 'user_liked_you':
      return profile_secure_id ? `/explorer/${id(profile_secure_id)}` : '/notifications'
    case 'party_invitation':
      return resource_id ? `/party/${id(resource_id)}` : '/parties'
    case 'date_request':
    case 'date_accepted':
    case 'date_rejected':
    case 'date_cancelled':
      return DATES
    case 'game_invite':
      return invite_id ? { path: '/games', query: { invite: String(invite_id) } } : '/games'
    case 'quickmatch_available':
      return game ? { name: 'game-lobby', params: { gameId: game }, query: { autosearch: '1' } } : '/games'
    case 'nearby_alert':
      return '/findme'
    case 'report_update':
    case 'trust_change':
      return '/trust-center'
    case 'incoming_call':
      // It shows by itself. Another screen would have the call make room.
      return
    case 'missed_call':
      return profile_secure_id ? `/explorer/${id(profile_secure_id)}` : '/home'
    default:
      return '/notifications'
  }
}

const LONGEST = 100

/** The line that says what has come while somebody uses the app. */
export function noticeOf({ title, body }: { title?: string; body?: string }): string {
  const text = [title, body].filter(Boolean).join(': ')
  if (text.length <= LONGEST) return text
  // The cut may go through the middle of an emoji.
  return `${text.slice(0, LONGEST - 3).replace(/[\uD800-\uDBFF]$/, '')}...`
}
