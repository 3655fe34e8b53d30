/*
 * Sends the requests about dates: invitations, scheduled dates, availability, safety and feedback.
 * Lists that come back as null are turned into empty ones, so callers can go through them
 * unchecked. Several changes run through unlessDone, which reads the state again when an error
 * leaves open whether the change was made. The reading functions here therefore also serve as the
 * proof for the changing ones.
 */
import { isUnclear } from '#core/errors/unclear.ts'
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
} from '#core/records/dates.ts'
import type { DateFeedback } from '#core/records/feedback.ts'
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
export const fetchSentInvitations = async () =>
  (await api.get<DateInvitation[] | null>('/api/schedule/invitations/sent')) ?? []

/** What waits for the network would confirm a date hours later. */
const now = { now: true }

/** Where only the answer may have got lost, the service tells whether it was done. */
async function unlessDone(doing: Promise<unknown>, isDone: () => Promise<boolean | undefined>) {
  // The request is already under way when it gets here; isDone is called only after an unclear
  // error. A decided error is thrown on unasked. If the check fails itself, that counts as not
  // done, and the caller gets the first error, not the one of the check.
  try {
    await doing
  } catch (error) {
    if (!isUnclear(error) || !(await isDone().catch(() => false))) throw error
  }
}

type InvitationId = DateInvitation['invitation_id']
const invitationAddress = (id: InvitationId) => `/api/schedule/invitations/${segment(id)}`
/**
 * Returns a function, so that the list is fetched after the failure and not along with the
 * request. For id 5 and Accepted it is true only if the fresh list holds invitation 5 with exactly
 * that status.
 */
const stands =
  (fetch: () => Promise<DateInvitation[]>, id: InvitationId, as: DateInvitation['status']) => async () =>
    (await fetch()).some(({ invitation_id, status }) => invitation_id === id && status === as)

/**
 * The defaults fill in only for what is left out; a null for the time is sent as null.
 */
export const acceptInvitation = (
  id: InvitationId,
  selected_datetime: string | null = '',
  selected_location: DateLocation = { name: 'TBD', address: 'TBD' },
) =>
  unlessDone(
    api.post(`${invitationAddress(id)}/accept`, { selected_datetime, selected_location }, now),
    stands(fetchReceivedInvitations, id, 'Accepted'),
  )
export const rejectInvitation = (id: InvitationId) =>
  unlessDone(
    api.post(`${invitationAddress(id)}/reject`, {}, now),
    stands(fetchReceivedInvitations, id, 'Rejected'),
  )
/**
 * Looked up among the sent invitations, unlike the two above, since it is the inviting side that
 * withdraws.
 */
export const withdrawInvitation = (id: InvitationId) =>
  unlessDone(api.del(invitationAddress(id), now), stands(fetchSentInvitations, id, 'Withdrawn'))

/**
 * The text form lets a screen pass on the id it was opened with, as useDateDetail does.
 */
export type DateId = ScheduledDate['scheduled_date_id'] | string
const dateAddress = (id: DateId) => `/api/schedule/scheduled/${segment(id)}`

export const fetchDates = async () =>
  (await api.get<ScheduledDate[] | null>('/api/schedule/scheduled?include_past=true')) ?? []
export const fetchDate = (id: DateId) => api.get<ScheduledDate>(dateAddress(id))
/**
 * Reads the single date anew rather than the list. An error in it ends up in unlessDone, which
 * takes it for a no.
 */
const isDate = (id: DateId, as: ScheduledDate['status']) => async () => (await fetchDate(id)).status === as
export const cancelDate = (id: DateId) =>
  unlessDone(api.post(`${dateAddress(id)}/cancel`, { reason: null }, now), isDate(id, 'Cancelled'))
export const exportToCalendar = (id: DateId) => api.get<CalendarExport>(`${dateAddress(id)}/export-calendar`)

export const saveMeetingDetails = (id: DateId, details: MeetingDetails) =>
  api.put<MeetingDetails>(`${dateAddress(id)}/meeting-details`, details, now)
export const fetchSafetyCheck = (id: DateId) =>
  api.get<{ completed?: boolean }>(`${dateAddress(id)}/safety-check-status`)
export const confirmSafety = (id: DateId) =>
  api.post<{ trust_bonus_awarded?: boolean }>(`${dateAddress(id)}/safety-check`, {}, now)
/**
 * Adds the caller's time limit to the option of not waiting for the network. There is no second
 * look here: an unclear error reaches the caller, who must reckon with the request having arrived.
 */
export const sendHelpCall = (id: DateId, request: DiscreetHelpRequest, timeoutMs: number) =>
  api.post(`${dateAddress(id)}/discreet-help`, request, { ...now, timeoutMs })

export const fetchAvailability = () => api.get<WeeklyAvailability | null>('/api/schedule/availability/me')
export const saveAvailability = (flexible: boolean, slots: AvailabilitySlot[]) =>
  api.put('/api/schedule/availability/me', { flexible, slots }, now)

const feedbackAddress = (id: DateId) => `/api/feedback/date/${segment(id)}`

export const fetchDatesToRate = async () =>
  (await api.get<Pick<ScheduledDate, 'scheduled_date_id'>[] | null>('/api/feedback/date/pending')) ?? []
export const fetchFeedbackStatus = (id: DateId) =>
  api.get<{ submitted?: boolean }>(`${feedbackAddress(id)}/status`)
/**
 * The address belongs to the feedback, but the proof is the status of the date itself.
 */
export const completeDate = (id: DateId) =>
  unlessDone(api.post(`${feedbackAddress(id)}/complete`, undefined, now), isDate(id, 'Completed'))
/**
 * An answer without submitted counts as not done, so the error is thrown on.
 */
export const sendFeedback = (id: DateId, feedback: DateFeedback) =>
  unlessDone(
    api.post(feedbackAddress(id), feedback, now),
    async () => (await fetchFeedbackStatus(id)).submitted,
  )
