/*
 * Turns what people do with dates into requests to `service`: free times, invitations, scheduled
 * dates, and the feedback afterwards. Ids go through `segment` before they become part of an
 * address, mostly in the small address helpers that related calls share. The reply types are
 * promises to the compiler; at run time only `listOf` looks at a reply, and only at whether it is
 * an array. Nothing is caught here, so a failed request rejects for the caller to handle.
 */
import { service, type Way } from '../page/service.ts'
import type {
  AvailabilitySlot,
  CalendarExport,
  DateInvitation,
  DateInvitationRequest,
  DateLocation,
  DiscreetHelpRequest,
  MeetingDetails,
  MutualAvailability,
  ScheduledDate,
  WeeklyAvailability,
} from '../records/dates.ts'
import type { DateFeedback } from '../records/feedback.ts'
import { segment } from '../text/segment.ts'

/** A reply of another shape is an empty list. */
async function listOf<T>(path: string): Promise<T[]> {
  // A request that fails still rejects, so an empty list doesn't hide an error.
  const reply = await service.get<T[] | null>(path)
  return Array.isArray(reply) ? reply : []
}

/** Times at which the signed-in person and the other one are free. */
export const fetchMutualTimes = (profileSecureId: string) =>
  service.get<MutualAvailability>(`/api/schedule/mutual-availability/${segment(profileSecureId)}`)
/**
 * A caller can hand in another `Way` to send this by. `get` is taken out of it and called alone,
 * so it must work without its `this`.
 */
export const fetchAvailability = ({ get }: Way = service) =>
  get<WeeklyAvailability | null>('/api/schedule/availability/me')
/**
 * Takes finished slots: a `SlotDraft` may still have '' as its day, which `AvailabilitySlot`
 * doesn't allow. `faultOf` finds such rows.
 */
export const saveAvailability = (flexible: boolean, slots: AvailabilitySlot[], { put }: Way = service) =>
  put('/api/schedule/availability/me', { flexible, slots })

export const fetchReceivedInvitations = () => listOf<DateInvitation>('/api/schedule/invitations/received')
export const fetchSentInvitations = () => listOf<DateInvitation>('/api/schedule/invitations/sent')

export type InvitationId = DateInvitation['invitation_id']
const invitationAddress = (id: InvitationId) => `/api/schedule/invitations/${segment(id)}`
export const inviteToDate = (invitation: DateInvitationRequest) =>
  service.post<{ invitation_id: number }>('/api/schedule/invitations', invitation)
/**
 * `yesTo` builds a choice of this shape: the time may be null when none was offered, while the
 * place falls back to "TBD" and is always there.
 */
export const acceptInvitation = (
  id: InvitationId,
  choice: { selected_datetime: string | null; selected_location: DateLocation },
) => service.post(`${invitationAddress(id)}/accept`, choice)
export const rejectInvitation = (id: InvitationId) => service.post(`${invitationAddress(id)}/reject`)
export const withdrawInvitation = (id: InvitationId) => service.del(invitationAddress(id))

/** Its number, or the same as an address has it. */
export type DateId = ScheduledDate['scheduled_date_id'] | string
const dateAddress = (id: DateId) => `/api/schedule/scheduled/${segment(id)}`
/**
 * Past dates are included unless the caller passes false, which is written out as
 * `include_past=false`.
 */
export const fetchDates = (withPast = true) =>
  listOf<ScheduledDate>(`/api/schedule/scheduled?include_past=${withPast}`)
export const fetchDate = (id: DateId) => service.get<ScheduledDate>(dateAddress(id))
export const cancelDate = (id: DateId) => service.post(`${dateAddress(id)}/cancel`, { reason: null })
export const exportToCalendar = (id: DateId) =>
  service.get<CalendarExport>(`${dateAddress(id)}/export-calendar`)

/**
 * Who set the details isn't for the caller to send, so the type leaves it out.
 */
export type MeetingTexts = Omit<MeetingDetails, 'meeting_details_set_by'>
export const saveMeetingDetails = (id: DateId, details: MeetingTexts) =>
  service.put<Partial<MeetingDetails> | null>(`${dateAddress(id)}/meeting-details`, details)
export const fetchSafetyCheck = (id: DateId) =>
  service.get<{ completed?: boolean } | null>(`${dateAddress(id)}/safety-check-status`)
export const confirmSafety = (id: DateId) =>
  service.post<{ trust_bonus_awarded?: boolean } | null>(`${dateAddress(id)}/safety-check`, {})
/**
 * The caller decides how long one attempt may take; the other calls here set no limit.
 */
export const sendHelpCall = (id: DateId, request: DiscreetHelpRequest, timeoutMs: number) =>
  service.post(`${dateAddress(id)}/discreet-help`, request, { timeoutMs })

/**
 * Feedback has a root of its own but goes by the id of the scheduled date, not by one of its own.
 */
const feedbackAddress = (id: DateId) => `/api/feedback/date/${segment(id)}`
export const fetchDatesToRate = () =>
  listOf<Pick<ScheduledDate, 'scheduled_date_id'>>('/api/feedback/date/pending')
export const fetchFeedbackStatus = (id: DateId) =>
  service.get<{ submitted?: boolean } | null>(`${feedbackAddress(id)}/status`)
export const completeDate = (id: DateId) => service.post(`${feedbackAddress(id)}/complete`)
export const sendFeedback = (id: DateId, feedback: DateFeedback) =>
  service.post(feedbackAddress(id), feedback)
