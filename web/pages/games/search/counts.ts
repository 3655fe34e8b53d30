import { shallowReactive } from 'vue'
import { fetchCounts } from '#core/games/api.ts'
import type { GameId } from '#core/records/games.ts'
import type { QuickMatchCounts } from '#core/records/quick-match.ts'

/** People who look for a match and who are there at all, as last heard. */
export const counts = shallowReactive({
  onlineCounts: {} as QuickMatchCounts['counts'],
  /** Whoever looks for several games counts once. */
  onlineTotal: 0,
  playersOnline: 0,
})
export const getOnlineCount = (id: GameId): number => counts.onlineCounts[id] ?? 0

export function takeCounts(reply?: Partial<QuickMatchCounts> | null) {
  if (!reply) return
  if (reply.counts) counts.onlineCounts = reply.counts
  counts.onlineTotal = reply.total ?? 0
  counts.playersOnline = reply.players_online ?? 0
}

/** Whether they could be learned. */
export async function loadCounts(): Promise<boolean> {
  const reply = await fetchCounts().catch(() => null)
  if (reply?.counts) takeCounts(reply)
  return !!reply?.counts
}
