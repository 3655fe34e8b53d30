/*
 * Names the backend's addresses for invitations, dates, ratings, safety checks and calls for help.
 * Lists and ordinary changes go through `window.ApiUtils`, which has to exist by the time of the
 * call. The safety check, the calendar export and the call for help use direct requests with a
 * time limit instead, and turn a refusal into an error that carries its status.
 */
import { HELP_PATIENCE } from '#core/dates/help.ts'
import type {
  CalendarExport,
  DateInvitation,
  DiscreetHelpRequest,
  MeetingDetails,
  ScheduledDate,
} from '#core/records/dates.ts'
import { segment } from '#core/text/segment.ts'
import { directRequest, PATIENCE } from '#web/http/direct.ts'

export type DateId = ScheduledDate['scheduled_date_id']

export const fetchReceived = () =>
  window.ApiUtils!.get<DateInvitation[]>('/api/schedule/invitations/received')
export const fetchSent = () => window.ApiUtils!.get<DateInvitation[]>('/api/schedule/invitations/sent')
export const fetchDates = () =>
  window.ApiUtils!.get<ScheduledDate[]>('/api/schedule/scheduled?include_past=true')
export const fetchToRate = () =>
  window.ApiUtils!.get<Pick<ScheduledDate, 'scheduled_date_id'>[]>('/api/feedback/date/pending')

/** What waited for the network would come when nobody expects it any more. */
const NOW = { now: true }
/**
 * The id is passed through `segment` before it becomes part of a path; build addresses for one
 * date from here.
 */
const dateAddress = (id: DateId) => `/api/schedule/scheduled/${segment(id)}`

export const withdraw = (id: DateInvitation['invitation_id']) =>
  window.ApiUtils!.delete(`/api/schedule/invitations/${segment(id)}`, NOW)
/**
 * The undefined body keeps its place so that `NOW` arrives as the third argument, the options.
 */
export const cancelDate = (id: DateId) => window.ApiUtils!.post(`${dateAddress(id)}/cancel`, undefined, NOW)
export const completeDate = (id: DateId) =>
  window.ApiUtils!.post(`/api/feedback/date/${segment(id)}/complete`, undefined, NOW)
export const putMeetingDetails = (id: DateId, details: MeetingTexts) =>
  window.ApiUtils!.put<Partial<MeetingTexts> | null>(`${dateAddress(id)}/meeting-details`, details, NOW)
export type MeetingTexts = Omit<MeetingDetails, 'meeting_details_set_by'>

async function read<T>(path: string, init?: RequestInit): Promise<T> {
  // The signal comes after the spread, so the time limit replaces any signal in `init`.
  const reply = await directRequest(path, { ...init, signal: AbortSignal.timeout(PATIENCE) })
  if (!reply.ok) throw new Refused(reply.status)
  return reply.json()
}
/**
 * Tells an answer with a failing status from a request that got no answer: a timeout or a lost
 * connection rejects with another error, without this `status`.
 */
export class Refused extends Error {
  constructor(readonly status: number) {
    super(`The backend answered ${status}`)
  }
}

/**
 * Shared by the safety confirmation, which sends no body, and the call for help, which adds one.
 */
const asJson = { method: 'POST', headers: { 'Content-Type': 'application/json' } }

export const fetchSafetyCheck = (id: DateId) =>
  read<{ completed?: boolean }>(`${dateAddress(id)}/safety-check-status`)
export const confirmSafety = (id: DateId) =>
  read<{ trust_bonus_awarded?: boolean }>(`${dateAddress(id)}/safety-check`, asJson)
export const exportCalendar = (id: DateId) => read<CalendarExport>(`${dateAddress(id)}/export-calendar`)

/** Goes out at once, whatever else waits for the network. */
export async function sendHelpCall(id: DateId, request: DiscreetHelpRequest) {
  const reply = await directRequest(`${dateAddress(id)}/discreet-help`, {
    ...asJson,
    body: JSON.stringify(request),
    signal: AbortSignal.timeout(HELP_PATIENCE),
  })
  // Only the status matters here; a successful reply's body is left unread.
  if (!reply.ok) throw new Refused(reply.status)
}
