import { applyPresence } from '#core/discovery/presence.ts'
import type { MatchListEntry, UserStatusChange } from '#core/records/discovery.ts'

/** The dot on somebody's card, for those who are there or were a moment ago. */
export function presenceSign(user: MatchListEntry): { label: string; colour: string } | undefined {
  const status = user.online_status || user.status
  if (status === 'in_call' || user.inCall) return { label: 'In a call', colour: '#f59e0b' }
  if (user.online === true || status === 'online') return { label: 'Online now', colour: '#22c55e' }
  if (status === 'idle') return { label: 'Recently active', colour: '#f97316' }
}

const isAbout = (user: MatchListEntry, news: UserStatusChange) =>
  [user.user_id, user.other_user_id].some(id => id && id === news.user_id) ||
  (!!news.profile_secure_id && user.profile_secure_id === news.profile_secure_id)

/** Writes somebody's presence into each list that names them. */
export function tellPresence(lists: MatchListEntry[][], news: UserStatusChange) {
  for (const list of lists) {
    const user = list.find(each => isAbout(each, news))
    if (!user) continue
    applyPresence([user], { ...news, profile_secure_id: user.profile_secure_id })
    // It is as old as the list. Left standing, it would keep somebody in a call for good.
    user.inCall = false
  }
}
