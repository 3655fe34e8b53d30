import type { MatchListEntry } from '#core/records/discovery.ts'
import { useApi } from '../session/useApi.ts'

async function list(path: string): Promise<MatchListEntry[]> {
  const people = await useApi().get<unknown>(path)
  return Array.isArray(people) ? people : []
}

/** People who like the signed-in person, and are liked. */
export const fetchMutual = () => list('/api/search/mutual-matches')
/** People who wait for an answer to their like. */
export const fetchLikes = () => list('/api/search/likes-received')
