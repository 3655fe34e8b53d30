import type { MatchListEntry } from '#core/records/discovery.ts'

/** The dot on somebody's card, for those who are there or were a moment ago. */
export function presenceSign(user: MatchListEntry): { label: string; colour: string } | undefined {
  const status = user.online_status || user.status
  if (status === 'in_call' || user.inCall) return { label: 'In a call', colour: '#f59e0b' }
  if (user.online === true || status === 'online') return { label: 'Online now', colour: '#22c55e' }
  if (status === 'idle') return { label: 'Recently active', colour: '#f97316' }
}
