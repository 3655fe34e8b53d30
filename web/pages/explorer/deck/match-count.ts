/*
 * Adds up the lengths of two lists, mutual matches and likes received, into one shared ref.
 * Somebody in both lists counts twice.
 */
import { ref } from 'vue'
import { fetchLikesReceived, fetchMutualMatches } from '#web/matches/api.ts'
import { storedToken } from '#web/session/tokens.ts'

/** How many people the page of matches shows. */
export const matchBadgeCount = ref(0)

/**
 * Without a stored token, or when a request throws, the previous count stays.
 */
export async function fetchMatchBadgeCount() {
  if (!storedToken()) return
  try {
    const replies = await Promise.all([fetchMutualMatches(), fetchLikesReceived()])
    // A refused reply counts as an empty list, so the other list still reaches the sum.
    const lists: unknown[] = await Promise.all(replies.map(reply => (reply.ok ? reply.json() : [])))
    matchBadgeCount.value = lists.reduce<number>(
      (sum, list) => sum + (Array.isArray(list) ? list.length : 0),
      0,
    )
  } catch {}
}
