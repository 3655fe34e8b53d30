import { service } from '#core/page/service.ts'
import type { DateInvitationRequest } from '#core/records/dates.ts'

/** What waited for the network would come when nobody expects it any more. */
export const sendInvitation = (invitation: DateInvitationRequest) =>
  service.post<{ invitation_id: number }>('/api/schedule/invitations', invitation)
