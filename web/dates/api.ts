/*
 * Sends the requests about dates: common free times, invitations, the answers to them and
 * feedback. Accepting and rejecting go through `service`, the others through the direct helpers.
 * Ids pass through `segment` before they become part of a path.
 */
import { service } from '#core/page/service.ts'
import type { DateInvitationRequest, DateLocation, MutualAvailability } from '#core/records/dates.ts'
import type { DateFeedback } from '#core/records/feedback.ts'
import { segment } from '#core/text/segment.ts'
import { directPost, directRequest } from '../http/direct.ts'

export async function fetchMutualTimes(profileSecureId: string): Promise<MutualAvailability['slots']> {
  const reply = await directRequest(`/api/schedule/mutual-availability/${segment(profileSecureId)}`)
  // A refusal, a body that isn't JSON and a body without a `slots` array all end as an empty list,
  // so the caller can't tell them from having no common time. If `directRequest` itself rejects,
  // that does reach the caller.
  const body = reply.ok ? ((await reply.json().catch(() => null)) as MutualAvailability | null) : null
  return Array.isArray(body?.slots) ? body.slots : []
}
export const inviteToDate = (invitation: DateInvitationRequest) =>
  directPost('/api/schedule/invitations', invitation)

export const acceptInvitation = (
  id: number,
  answer: { selected_datetime: string; selected_location: DateLocation },
) => service.post(`/api/schedule/invitations/${segment(id)}/accept`, answer)
export const rejectInvitation = (id: number) =>
  service.post(`/api/schedule/invitations/${segment(id)}/reject`)

export const sendDateFeedback = (scheduledDateId: number | string, feedback: DateFeedback) =>
  directPost(`/api/feedback/date/${segment(scheduledDateId)}`, feedback)
