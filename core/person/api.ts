/*
 * Turns reads and changes about other people into single requests to the service. Nothing is kept
 * or caught here, so a failed request rejects for the caller to handle. Functions with a `Way`
 * parameter can go through another one than the shared `service`; its methods are taken off the
 * object and called without `this`.
 */
import { service, type Way } from '../page/service.ts'
import type { BlockedUser, BlockRequest } from '../records/blocks.ts'
import type { InteractionReply, LikeState, ProfileInteraction, PublicProfile } from '../records/people.ts'
import type { UserReport } from '../records/reports.ts'
import type { TrustScore } from '../records/trust.ts'
import { segment } from '../text/segment.ts'

// Ids come from page addresses too: encoded, one stays a single step of the path.

export const fetchPerson = (id: string, { get }: Way = service) =>
  get<PublicProfile | null>(`/api/profile/public/${segment(id)}`)
export const fetchTrust = (id: string, { get }: Way = service) =>
  get<TrustScore | null>(`/api/trust/score/${segment(id)}`)

export const fetchLikeState = (id: string) => service.get<LikeState>(`/api/search/like-state/${segment(id)}`)
/** Screens call `decide`, which loses nothing when this fails. */
export const sendInteraction = (interaction: ProfileInteraction) =>
  service.post<InteractionReply | null>('/api/search/interaction', interaction)

export const sendReport = (report: UserReport, { post }: Way = service) => post('/api/trust/report', report)

export async function fetchBlocked(): Promise<BlockedUser[]> {
  const reply = await service.get<BlockedUser[] | { blocked_users?: BlockedUser[] } | null>('/api/block')
  // Accepts a bare list or one under `blocked_users`; null or an object without the list gives [].
  // A failed request still rejects, so it isn't mistaken for an empty list.
  return (Array.isArray(reply) ? reply : reply?.blocked_users) ?? []
}
export const sendBlock = (request: BlockRequest) => service.post('/api/block', request)
export const sendUnblock = (id: string) => service.del(`/api/block/${segment(id)}`)
