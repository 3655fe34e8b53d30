import { shallowReactive } from 'vue'
import type { MatchListEntry } from '#core/records/discovery.ts'
import { useToast } from '#ui/useToast.ts'
import { fetchLikesReceived, fetchMutualMatches } from '#web/matches/api.ts'
import { storedToken } from '#web/session/tokens.ts'

export type Tab = 'mutual' | 'likes'

const initial = () => ({
  loading: true,
  /** The last load got no answer, or nothing but refusals and so nobody to show. */
  error: false,
  activeTab: 'mutual' as Tab,
  mutualMatches: [] as readonly MatchListEntry[],
  /** People who still wait for an answer. */
  likesReceived: [] as readonly MatchListEntry[],
  /** Ids of those who are being answered: without a network that takes its time. */
  answering: new Set<string>() as ReadonlySet<string>,
})
export const matches = shallowReactive(initial())

/** For tests. */
export const resetMatches = () => void Object.assign(matches, initial())

/** What a refusal says nothing of stays as it is. */
async function listIn(reply: Response, before: readonly MatchListEntry[]) {
  if (!reply.ok) return before
  const list: unknown = await reply.json()
  return Array.isArray(list) ? (list as MatchListEntry[]).map(entry => shallowReactive(entry)) : []
}

export async function load() {
  matches.loading = true
  matches.error = false
  try {
    if (!storedToken()) return
    const [mutual, likes] = await Promise.all([fetchMutualMatches(), fetchLikesReceived()])
    const [mutualMatches, likesReceived] = await Promise.all([
      listIn(mutual, matches.mutualMatches),
      listIn(likes, matches.likesReceived),
    ])
    Object.assign(matches, { mutualMatches, likesReceived })
    matches.error = !(mutual.ok || likes.ok || mutualMatches.length || likesReceived.length)
    if (!mutualMatches.length && likesReceived.length) matches.activeTab = 'likes'
    // Liked back before the page was opened anew, which the service hasn't heard of.
    for (const entry of likesReceived)
      if (window.Outbox?.unsent(entry.profile_secure_id ?? '') === 'like') void likeBack(entry)
  } catch (error) {
    console.error('Failed to load matches:', error)
    matches.error = true
  } finally {
    matches.loading = false
  }
}

/** Whoever is liked back moves to the mutual ones, also where the service doesn't speak of a match. */
export async function likeBack(entry: MatchListEntry) {
  const id = entry.profile_secure_id
  if (!storedToken() || !id || matches.answering.has(id)) return
  matches.answering = new Set(matches.answering).add(id)
  const isThis = (other: MatchListEntry) => other.profile_secure_id === id
  try {
    const answer = await window.Outbox!.decide({ target_profile_secure_id: id, interaction_type: 'like' })
    matches.likesReceived = matches.likesReceived.filter(other => !isThis(other))
    matches.mutualMatches = [entry, ...matches.mutualMatches.filter(other => !isThis(other))]
    if (answer?.status !== 'match') return
    useToast().show(`It's a match with ${entry.nickname || 'this person'}!`, 'success')
    matches.activeTab = 'mutual'
  } catch {
    // Refused: they stay where they are.
  } finally {
    const others = new Set(matches.answering)
    others.delete(id)
    matches.answering = others
  }
}
