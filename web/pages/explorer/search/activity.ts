import type { DiscoveryUserCard } from '#core/records/discovery.ts'

const DAY = 24 * 3600_000

export interface ActivityBadge {
  dotClass: 'activity-dot-online' | 'activity-dot-idle' | 'activity-dot-recent'
  label: string
}

/** Whether somebody is or was there lately. A time that lies ahead comes from a clock that is wrong: it counts as now. */
export function getDiscoveryActivityBadge(
  profile?: Pick<DiscoveryUserCard, 'trust_tier' | 'online_status' | 'last_active'> | null,
  now = Date.now(),
): ActivityBadge | null {
  if (!profile || profile.trust_tier === 'at_risk') return null
  if (profile.online_status === 'online') return { dotClass: 'activity-dot-online', label: 'Active now' }
  if (profile.online_status === 'idle') return { dotClass: 'activity-dot-idle', label: 'Recently active' }
  const ago = now - Date.parse(profile.last_active ?? '')
  if (ago < DAY) return { dotClass: 'activity-dot-recent', label: 'Active today' }
  if (ago < 7 * DAY) return { dotClass: 'activity-dot-recent', label: 'Active this week' }
  return null
}
