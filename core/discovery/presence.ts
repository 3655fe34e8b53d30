import type {
  DiscoveryUserCard,
  MatchListEntry,
  PresenceStatus,
  UserStatusChange,
} from '../records/discovery.ts'
import type { Deck } from './deck.ts'

const AHEAD = 10

/** Whose presence is worth asking for: the person of an open sheet, then the current card and those behind it. */
export function idsInView(deck: Deck, opened?: DiscoveryUserCard | null): string[] {
  const near = deck.queue.slice(deck.position, deck.position + AHEAD)
  const ids = [opened, ...near].map(user => user?.profile_secure_id)
  return [...new Set(ids.filter(id => !!id))] as string[]
}

type Present = Pick<
  DiscoveryUserCard,
  'profile_secure_id' | 'online' | 'online_status' | 'status' | 'last_active'
>

/** Writes somebody's presence into every copy of that person. */
export function applyPresence(copies: Iterable<Present | null | undefined>, news: PresenceStatus) {
  const id = news.profile_secure_id
  if (!id) return
  const status = news.status || (news.online ? 'online' : 'offline')
  const last_active = news.last_active || news.last_seen
  for (const user of copies) {
    if (user?.profile_secure_id !== id) continue
    Object.assign(user, { online: !!news.online, online_status: status, status })
    if (last_active) user.last_active = last_active
  }
}

/** The entry of a list as it is after the news, which may name its person by any id. */
export const withPresence =
  (news: UserStatusChange) =>
  (user: MatchListEntry): MatchListEntry => {
    const isAbout =
      [user.user_id, user.other_user_id].some(id => id && id === news.user_id) ||
      (!!news.profile_secure_id && user.profile_secure_id === news.profile_secure_id)
    if (!isAbout) return user
    // "In a call" is as old as the list. Left standing, it would keep somebody there for good.
    const now = { ...user, inCall: false }
    applyPresence([now], { ...news, profile_secure_id: user.profile_secure_id })
    return now
  }
