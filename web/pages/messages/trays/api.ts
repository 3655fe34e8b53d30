import type { DateInvitationRequest, DateLocation } from '#core/records/dates.ts'
import { segment } from '#core/text/segment.ts'

/** What waited for the network would come when nobody expects it any more. */
const NOW = { now: true }

export const sendInvitation = (invitation: DateInvitationRequest) =>
  window.ApiUtils!.post<{ invitation_id: number }>('/api/schedule/invitations', invitation, NOW)
export const acceptInvitation = (
  id: number,
  answer: { selected_datetime: string; selected_location: DateLocation },
) => window.ApiUtils!.post(`/api/schedule/invitations/${segment(id)}/accept`, answer, NOW)
export const rejectInvitation = (id: number) =>
  window.ApiUtils!.post(`/api/schedule/invitations/${segment(id)}/reject`, undefined, NOW)
