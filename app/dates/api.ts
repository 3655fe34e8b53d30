import type {
  DateInvitation,
  DateInvitationRequest,
  DateLocation,
  MutualAvailability,
} from '#core/records/dates.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

/** Times at which the signed-in person and the other one are free. */
export const fetchMutualTimes = (profileSecureId: string) =>
  api.get<MutualAvailability>(`/api/schedule/mutual-availability/${segment(profileSecureId)}`)

export const inviteToDate = (invitation: DateInvitationRequest) =>
  api.post<{ invitation_id: number }>('/api/schedule/invitations', invitation)

export const fetchReceivedInvitations = async () =>
  (await api.get<DateInvitation[] | null>('/api/schedule/invitations/received')) ?? []

/** What waits for the network would confirm a date hours later. */
const now = { now: true }
export const acceptInvitation = (
  id: DateInvitation['invitation_id'],
  selected_datetime = '',
  selected_location: DateLocation = { name: 'TBD', address: 'TBD' },
) =>
  api.post(`/api/schedule/invitations/${segment(id)}/accept`, { selected_datetime, selected_location }, now)
export const rejectInvitation = (id: DateInvitation['invitation_id']) =>
  api.post(`/api/schedule/invitations/${segment(id)}/reject`, {}, now)
