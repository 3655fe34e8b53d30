import { fetchPresences } from '#core/discovery/api.ts'
import type { PresenceStatus } from '#core/records/discovery.ts'
import { direct } from '#web/http/direct.ts'
import { storedToken } from '#web/session/tokens.ts'
import { getDiscoveryActivityBadge } from '../search/activity.ts'
import { state } from '../state.ts'

/** Milliseconds between two looks at who is there. */
const REFRESH = 30_000
/** People whom one request asks for. */
const LIMIT = 50

/** Writes somebody's presence on their card and into their open profile. */
export function applyStatusUpdate(news?: PresenceStatus | null) {
  const id = news?.profile_secure_id
  if (!id) return
  const card = state.searchResults.find(({ profile_secure_id }) => profile_secure_id === id)
  // Once the search has changed, the open profile is no longer one of the cards.
  const opened = state.selectedProfile?.id === id ? state.selectedProfile : null
  const last_active = news.last_active || news.last_seen
  for (const shown of new Set([card, opened])) {
    if (!shown) continue
    shown.online_status = news.status || (news.online === true ? 'online' : 'offline')
    if (last_active) shown.last_active = last_active
    shown.activity_badge = getDiscoveryActivityBadge(shown)
  }
}

/** The open profile first, then the head of the list. */
export function idsToAsk(): string[] {
  const ids = state.searchResults.slice(0, LIMIT).map(({ id }) => id)
  return [...new Set([state.selectedProfile?.id, ...ids])].filter(id => !!id).slice(0, LIMIT) as string[]
}

export async function refreshVisibleOnlineStatuses() {
  const ids = idsToAsk()
  if (!ids.length || document.hidden || !storedToken()) return
  try {
    for (const news of await fetchPresences(ids, direct)) applyStatusUpdate(news)
  } catch (error) {
    console.debug('[Explorer] batch status refresh failed', error)
  }
}

/** Returns what ends it. */
export function startStatusRefresh(): () => void {
  const timer = setInterval(refreshVisibleOnlineStatuses, REFRESH)
  document.addEventListener('visibilitychange', refreshVisibleOnlineStatuses)
  return () => {
    clearInterval(timer)
    document.removeEventListener('visibilitychange', refreshVisibleOnlineStatuses)
  }
}
