import type { Listeners } from '../globals/realtime.ts'
import { type Reading, reading, readingsById } from '../page/reading.ts'
import type { DateInvitation, DateInvitationRequest, ScheduledDate } from '../records/dates.ts'
import type { DateFeedback } from '../records/feedback.ts'
import * as api from './api.ts'

// The person's invitations and dates, the same for every screen. Whoever changes one does it here, so that all of them
// know.

export const received = reading(api.fetchReceivedInvitations)
export const sent = reading(api.fetchSentInvitations)
export const dates = reading(api.fetchDates)
export const datesToRate = reading(api.fetchDatesToRate)
export const schedule = [received, dates, sent, datesToRate]

/** When the person is free every week. */
export const availability = reading(api.fetchAvailability)
export async function saveAvailability(...week: Parameters<typeof api.saveAvailability>) {
  await api.saveAvailability(...week)
  availability.expire()
}

const isSame = (id: api.DateId) => (date: Pick<ScheduledDate, 'scheduled_date_id'>) =>
  String(date.scheduled_date_id) === String(id)

const datesById = readingsById((id: string) => api.fetchDate(id))
/** One date. Whoever has no network on the way there finds it, and the call for help, as the list had it. */
export function dateOf(id: api.DateId) {
  const date = datesById(String(id))
  const listed = dates.value.value?.find(isSame(id))
  if (listed) date.recall(listed)
  return date
}
const ratings = readingsById(async (id: string) => !!(await api.fetchFeedbackStatus(id))?.submitted)
/** Whether the person has said how it was. */
export const ratingOf = (id: api.DateId) => ratings(String(id))
const safetyChecks = readingsById(async (id: string) => !!(await api.fetchSafetyCheck(id))?.completed)
/** Whether the person has confirmed to go there safely. */
export const safetyCheckOf = (id: api.DateId) => safetyChecks(String(id))

export function expireSchedule() {
  for (const one of [...schedule, datesById]) one.expire()
}
/** To be heard on the connection. */
export const scheduleEvents: Listeners = {
  schedule_invitation_received: expireSchedule,
  schedule_invitation_accepted: expireSchedule,
  schedule_invitation_rejected: expireSchedule,
  schedule_invitation_withdrawn: expireSchedule,
  schedule_invitation_cancelled: expireSchedule,
  scheduled_date_cancelled: expireSchedule,
}

/** `receiver` is the other one's profile: by it, an earlier try is found whose answer got lost. */
export async function inviteToDate(
  wish: DateInvitationRequest,
  receiver = wish.receiver_profile_secure_id,
): Promise<{ invitation_id: api.InvitationId }> {
  const isIt = (one: DateInvitation) =>
    one.status === 'Pending' &&
    !!receiver &&
    one.receiver_profile_secure_id === receiver &&
    one.locations?.[0]?.name === wish.locations[0]?.name &&
    Date.parse(one.proposed_datetimes?.[0] ?? '') === Date.parse(wish.proposed_datetimes[0] ?? '')
  const made = await sent.attempt(
    () => api.inviteToDate(wish),
    now => now.some(isIt),
  )
  sent.expire()
  return made ?? sent.value.value!.find(isIt)!
}

/** Whatever comes of it: a refusal, too, may mean that something has happened. */
async function thenLook(doing: Promise<unknown>, change: () => void) {
  try {
    await doing
    change()
  } finally {
    expireSchedule()
  }
}
const isMeant = (id: api.InvitationId) => (one: DateInvitation) => one.invitation_id === id
const note = (list: Reading<DateInvitation[]>, id: api.InvitationId, status: DateInvitation['status']) =>
  list.change(now => now.map(one => (isMeant(id)(one) ? { ...one, status } : one)))
const settle = (
  list: Reading<DateInvitation[]>,
  id: api.InvitationId,
  status: DateInvitation['status'],
  send: () => Promise<unknown>,
) =>
  thenLook(
    list.attempt(send, now => now.find(isMeant(id))?.status === status),
    () => note(list, id, status),
  )
/** Another device may have said yes to another time or place: the date that came of it tells. */
export const acceptInvitation = (...[id, choice]: Parameters<typeof api.acceptInvitation>) =>
  thenLook(
    dates.attempt(
      () => api.acceptInvitation(id, choice),
      now =>
        now.some(
          ({ datetime, location }) =>
            Date.parse(datetime) === Date.parse(choice.selected_datetime ?? '') &&
            location?.name === choice.selected_location.name,
        ),
    ),
    () => note(received, id, 'Accepted'),
  )
export const rejectInvitation = (id: api.InvitationId) =>
  settle(received, id, 'Rejected', () => api.rejectInvitation(id))
export const withdrawInvitation = (id: api.InvitationId) =>
  settle(sent, id, 'Withdrawn', () => api.withdrawInvitation(id))

/** What isn't named stays as it is. */
export function changeDate(id: api.DateId, fields: Partial<ScheduledDate>) {
  dates.change(list => list.map(one => (isSame(id)(one) ? { ...one, ...fields } : one)))
  dateOf(id).change(date => ({ ...date, ...fields }))
}
const settleDate = (id: api.DateId, status: ScheduledDate['status'], send: () => Promise<unknown>) =>
  thenLook(
    dateOf(id).attempt(send, now => now.status === status),
    () => changeDate(id, { status }),
  )
export const cancelDate = (id: api.DateId) => settleDate(id, 'Cancelled', () => api.cancelDate(id))
export const completeDate = (id: api.DateId) => settleDate(id, 'Completed', () => api.completeDate(id))

export async function describeMeeting(id: api.DateId, texts: api.MeetingTexts) {
  const stored = await dateOf(id).attempt(
    () => api.saveMeetingDetails(id, texts),
    now =>
      (now.direction_instructions ?? null) === texts.direction_instructions &&
      (now.appearance_description ?? null) === texts.appearance_description,
  )
  changeDate(id, { ...texts, ...stored })
}

/** Does what can be done once, and knows that it is done from then on. */
async function doOnce<Reply>(isDone: Reading<boolean>, send: () => Promise<Reply>) {
  const reply = await isDone.attempt(send, yes => yes)
  isDone.become(true)
  return reply
}
/** Replies with nothing where it had been confirmed before. */
export const confirmSafety = (id: api.DateId) => doOnce(safetyCheckOf(id), () => api.confirmSafety(id))
export const noteRated = (id: api.DateId) => datesToRate.change(list => list.filter(one => !isSame(id)(one)))
export async function sendFeedback(id: api.DateId, feedback: DateFeedback) {
  await doOnce(ratingOf(id), () => api.sendFeedback(id, feedback))
  noteRated(id)
}
