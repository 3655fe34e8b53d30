import type { DateInvitationRequest, DateLocation, MutualAvailability } from '#core/records/dates.ts'
import type { DateFeedback } from '#core/records/feedback.ts'
import { segment } from '#core/text/segment.ts'
import { directPost, directRequest } from '../http/direct.ts'

export async function fetchMutualTimes(profileSecureId: string): Promise<MutualAvailability['slots']> {
  const reply = await directRequest(`/api/schedule/mutual-availability/${segment(profileSecureId)}`)
  const body = reply.ok ? ((await reply.json().catch(() => null)) as MutualAvailability | null) : null
  return Array.isArray(body?.slots) ? body.slots : []
}
export const inviteToDate = (invitation: DateInvitationRequest) =>
  directPost('/api/schedule/invitations', invitation)

/** An answer that waited for the network would come when nobody expects it any more. */
const NOW = { now: true }
export const acceptInvitation = (
  id: number,
  answer: { selected_datetime: string; selected_location: DateLocation },
) => window.ApiUtils!.post(`/api/schedule/invitations/${segment(id)}/accept`, answer, NOW)
export const rejectInvitation = (id: number) =>
  window.ApiUtils!.post(`/api/schedule/invitations/${segment(id)}/reject`, undefined, NOW)

export const sendDateFeedback = (scheduledDateId: number | string, feedback: DateFeedback) =>
  directPost(`/api/feedback/date/${segment(scheduledDateId)}`, feedback)
