/*
 * Asks the backend for a person's trust score and like state, with the id put through `segment`,
 * and re-exports two core calls.
 */
import type { LikeState } from '#core/records/people.ts'
import type { TrustScore } from '#core/records/trust.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../session/useApi.ts'

export { fetchPerson, sendInteraction } from '#core/person/api.ts'

const api = useApi()

export const fetchTrust = (id: string) => api.get<TrustScore>(`/api/trust/score/${segment(id)}`)
export const fetchLikeState = (id: string) => api.get<LikeState>(`/api/search/like-state/${segment(id)}`)
