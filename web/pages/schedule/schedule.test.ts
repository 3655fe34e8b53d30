/*
 * Runs the actions and lists of the schedule page against a faked backend. A test sets replies by
 * the end of an address, calls the actions as the page would, and then reads which requests were
 * made and which toasts appeared. The clock is fixed, and the shared state is reset before each
 * test, because the modules stay loaded from one test to the next.
 */
import { beforeEach, expect, it, test, vi } from 'vitest'
import type { ApiUtilsModule } from '#core/globals/session.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { DateInvitation, ScheduledDate } from '#core/records/dates.ts'
import { helpOf } from '#ui/dates/help-of.ts'
import { daysAround, getDayEvents, selectCalendarDate } from './calendar/calendar.ts'
import { acceptInvitation, rejectCurrentInvitation } from './detail/answers.ts'
import { exportToGoogleCalendar, exportToIcal } from './detail/calendar-export.ts'
import { closeDetail, openDetail } from './detail/detail.ts'
import { meetingDetails, saveMeetingDetails, startEditingMeetingDetails } from './detail/meeting-details.ts'
import { getPartnerName } from './detail/partner.ts'
import { datesWithin24h, itemsOf, pastDates, readingOf, tabCount, upcomingDates } from './lists/lists.ts'
import { sendDiscreetHelp } from './safety/help.ts'
import { completeSafetyCheck, safety, showSafetyBanner } from './safety/safety-check.ts'
import { loadScheduleData } from './start.ts'
import { resetState, state } from './state.ts'

const HOUR = 3_600_000
/**
 * Months count from 0, so this is noon on 15 March 2025 in local time.
 */
const NOW = new Date(2025, 2, 15, 12).getTime()
const inHours = (hours: number) => new Date(NOW + hours * HOUR).toISOString()

/**
 * The hours from now serve as the id too: dateIn(5) is date 5 and starts at 17:00. Expected ids
 * can therefore be read as times, but two dates with the same hours would clash.
 */
const dateIn = (hours: number, more: Partial<ScheduledDate> = {}): ScheduledDate => ({
  scheduled_date_id: hours,
  other_user_nickname: 'Ben',
  other_user_profile_secure_id: 'ben',
  datetime: inHours(hours),
  location: { name: 'Boathouse', address: '12 Mill Lane' },
  status: 'Scheduled',
  ...more,
})
const invitation: DateInvitation = {
  invitation_id: 7,
  status: 'Pending',
  proposed_datetimes: [inHours(48), inHours(49)],
  locations: [{ name: 'Harbour', address: 'Pier Four' }],
  message: null,
  created_date: inHours(-3),
  sender_nickname: 'Cleo',
  sender_profile_secure_id: 'cleo',
}

/** What the backend answers, by the end of its address: JSON, or an error. */
let replies: Record<string, unknown>
let asked: { path: string; body?: unknown }[]
let toasts: string[]

async function answer(path: string, body?: unknown) {
  asked.push({ path, body })
  // The first key that ends the path wins. An address without an entry gets an empty list, so a
  // test names just the replies it cares about.
  const reply = Object.entries(replies).find(([end]) => path.endsWith(end))?.[1] ?? []
  if (reply instanceof Error) throw reply
  // A number stands for a refusal with that status; an Error in the replies is thrown as it is.
  if (typeof reply === 'number') throw Object.assign(new Error(), { status: reply })
  return reply
}

beforeEach(() => {
  // The clock has to be set before resetState, which takes the calendar's month from Date.now().
  vi.useFakeTimers({ now: NOW })
  tellSessionEnded()
  resetState()
  closeDetail()
  asked = []
  toasts = []
  replies = { 'invitations/received': [invitation], 'include_past=true': [] }
  // Both ways of showing a toast write into one array, so tests see them in order.
  const show = (text: string) => toasts.push(text)
  vi.stubGlobal('ToastUtils', { show, showOnce: show })
  vi.stubGlobal('ApiUtils', {
    get: answer,
    post: answer,
    put: answer,
    delete: answer,
  } as unknown as ApiUtilsModule)
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
})

/**
 * Replaces the dates of the backend and reads the lists. A second call within a test stands for a
 * later reading.
 */
async function loaded(...dates: ScheduledDate[]) {
  replies['include_past=true'] = dates
  await loadScheduleData()
}

// Each case gives the first and last day of the grid. March 2025 begins on a Saturday, so its grid
// runs from Sunday 23 February to 5 April: 6 + 31 + 5 = 42 days.
test.each([
  ['begins on a Sunday and has 28 days', 2015, 1, ['2015-02-01', '2015-03-14']],
  ['is a December', 2024, 11, ['2024-12-01', '2025-01-11']],
  ['is a January', 2025, 0, ['2024-12-29', '2025-02-08']],
  ['loses an hour in it', 2025, 2, ['2025-02-23', '2025-04-05']],
])('a month that %s fills six whole weeks', (_, year, month, ends) => {
  const days = daysAround({ year, month })
  expect([days[0]!.dateStr, days.at(-1)!.dateStr]).toEqual(ends)
  // A Set drops repeats, so 42 proves that no day comes twice.
  expect(new Set(days.map(({ dateStr }) => dateStr)).size).toBe(42)
})

it('sorts dates into what is ahead and what is over, and marks their days', async () => {
  await loaded(
    dateIn(72),
    dateIn(5),
    dateIn(30, { status: 'Cancelled' }),
    dateIn(20, { status: 'Completed' }),
    dateIn(-2),
    dateIn(-50, { status: 'Cancelled' }),
    dateIn(3, { status: 'Cancelled' }),
  )
  const ids = (items: { id: number }[]) => items.map(({ id }) => id)
  // Soonest first. The cancelled 3 and 30 stay in, as their time is still to come.
  expect(ids(upcomingDates.value)).toEqual([3, 5, 30, 72])
  // Latest first, so 20 leads: it is completed, though its time lies ahead.
  expect(ids(pastDates.value)).toEqual([20, -2, -50])
  // Nobody prepares for a date that was cancelled.
  expect(ids(datesWithin24h.value)).toEqual([5])
  // On the 15th fall 5, -2 and the cancelled 3. The invitation proposes two times on the 17th, 48
  // and 49 hours ahead, which make a single mark.
  expect([...getDayEvents('2025-03-15')!]).toEqual(['upcoming', 'past', 'cancelled'])
  expect([...getDayEvents('2025-03-17')!]).toEqual(['invitation'])

  selectCalendarDate('2025-03-17')
  // The chosen day narrows what a tab shows but not its count: no date falls on the 17th, yet 4
  // are counted.
  expect([itemsOf('received').length, itemsOf('upcoming').length, tabCount('upcoming')]).toEqual([1, 0, 4])
  // Choosing the same day again lifts the choice.
  selectCalendarDate('2025-03-17')
  expect(itemsOf('upcoming')).toHaveLength(4)
})

it('keeps what is known when a list can’t be read', async () => {
  await loaded(dateIn(5))
  replies['include_past=true'] = new Error('Lost')
  // Unlike an error, an answer that is no list counts as read, so the invitations end up empty
  // while the date stays.
  replies['invitations/received'] = { odd: true }
  await loadScheduleData()
  expect([tabCount('upcoming'), tabCount('received'), !!readingOf.upcoming.error.value]).toEqual([1, 0, true])
})

it('answers an invitation only with a time and a place, and keeps both when that fails', async () => {
  await loaded()
  openDetail(itemsOf('received')[0]!)
  state.modalSelectedTime = invitation.proposed_datetimes[1]!
  // Forgets the requests of the loading, so that what follows shows just those of the action.
  asked = []
  await acceptInvitation()
  expect([asked, toasts.pop()]).toEqual([[], 'Please select a time and location'])

  state.modalSelectedLocation = invitation.locations[0]!
  replies['7/accept'] = new Error('Invitation already processed')
  await acceptInvitation()
  expect(toasts.pop()).toBe('Invitation already processed')
  // The choice outlives the failure, which is why the next try needs no new one.
  expect(state.modalSelectedLocation).toEqual(invitation.locations[0])

  replies['7/accept'] = {}
  asked = []
  await acceptInvitation()
  expect(asked[0]!.body).toEqual({
    selected_datetime: invitation.proposed_datetimes[1],
    selected_location: invitation.locations[0],
  })
  expect([state.selectedItem, state.activeTab, toasts]).toEqual([null, 'upcoming', ['Invitation accepted!']])
})

it('finds in the lists what was done though its answer got lost', async () => {
  await loaded()
  openDetail(itemsOf('received')[0]!)
  state.modalSelectedTime = invitation.proposed_datetimes[1]!
  state.modalSelectedLocation = invitation.locations[0]!
  // The connection breaks, but the lists show the invitation as accepted and a date at the chosen
  // time and place. That is enough to report success.
  replies = {
    '7/accept': new TypeError('Failed to fetch'),
    'invitations/received': [{ ...invitation, status: 'Accepted' }],
    'include_past=true': [
      dateIn(5, { datetime: invitation.proposed_datetimes[1], location: invitation.locations[0] }),
    ],
  }
  await acceptInvitation()
  expect([state.selectedItem, toasts]).toEqual([null, ['Invitation accepted!']])
})

it('sends nothing when somebody thinks again, or still has to be verified', async () => {
  await loaded()
  openDetail(itemsOf('received')[0]!)
  asked = []
  // A confirm that rejects stands for somebody who says no; the dialog of the invitation stays
  // open.
  vi.stubGlobal('DialogUtils', { confirm: () => Promise.reject(false) })
  await rejectCurrentInvitation()
  expect(state.selectedItem).not.toBeNull()
  const open = vi.fn()
  // With the feature barred, the gate opens instead and is told what to resume. The invitation's
  // dialog closes and no request goes out.
  vi.stubGlobal('FeatureGates', { canDo: () => false })
  vi.stubGlobal('GateModal', { open })
  await acceptInvitation()
  expect(open).toHaveBeenCalledWith({ feature: 'accept_date', resumeAction: 'schedule' })
  expect([state.selectedItem, asked, toasts]).toEqual([null, [], []])
})

it('keeps meeting details that were begun, and shows stored ones though the lists were read meanwhile', async () => {
  await loaded(dateIn(5))
  // Looks the date up at each call, because every reading of the lists builds new cards.
  const date = () => upcomingDates.value[0]!
  openDetail(date())
  startEditingMeetingDetails(date())
  meetingDetails.meetingDetailsForm.direction_instructions = 'North gate'
  // Closing is not cancelling, so the draft must still be there afterwards.
  closeDetail()
  openDetail(date())
  const opened = date()
  startEditingMeetingDetails(opened)
  expect(meetingDetails.meetingDetailsForm.direction_instructions).toBe('North gate')

  // From here on, opened is a card of the earlier reading. Saving goes by its id, and the new card
  // must show the text.
  await loaded(dateIn(5))
  replies['meeting-details'] = { direction_instructions: 'North gate', appearance_description: null }
  await saveMeetingDetails(opened)
  expect(asked.at(-1)!.body).toEqual({ direction_instructions: 'North gate', appearance_description: null })
  expect(date()._raw.direction_instructions).toBe('North gate')
  expect(meetingDetails.meetingDetailsEditing).toBe(false)
})

// The limit is two hours: 2.02 is 72 seconds too early, and -0.02 is 72 seconds after the start.
test.each([
  [2, true],
  [2.02, false],
  [-0.02, false],
])('%d hours before a date, the safety check shows: %s', async (hours, shows) => {
  await loaded(dateIn(hours))
  // Depending on the case the date is ahead or over, so the single one is taken from both lists.
  const [date] = [...upcomingDates.value, ...pastDates.value]
  replies['check-status'] = { completed: false }
  openDetail(date!)
  // Lets the status arrive, as the banner stays hidden while it is being read.
  await vi.advanceTimersByTimeAsync(0)
  expect(showSafetyBanner(date!, NOW)).toBe(shows)
})

it('records the safety check once both steps are ticked, and forgets the ticks with the date', async () => {
  await loaded(dateIn(1))
  const [date] = upcomingDates.value
  openDetail(date!)
  // One tick of two: the first try must not reach the backend.
  safety.safetyItems[0]!.checked = true
  replies['safety-check'] = 500
  asked = []
  await completeSafetyCheck(date!)
  expect(asked).toEqual([])
  safety.safetyItems[1]!.checked = true
  await completeSafetyCheck(date!)
  // A failure leaves the ticks, so nobody has to go through the steps again.
  expect([toasts.pop(), safety.safetyItems[0]!.checked]).toEqual(['Could not save safety check', true])
  replies['safety-check'] = { trust_bonus_awarded: true }
  await completeSafetyCheck(date!)
  expect(toasts.pop()).toBe('Safety check complete! Stay safe. +2 trust score earned!')
  expect(showSafetyBanner(date!, NOW)).toBe(false)
  // Opening the date anew clears the ticks, even for the same date.
  openDetail(date!)
  expect(safety.safetyItems.some(({ checked }) => checked)).toBe(false)

  for (const item of safety.safetyItems) item.checked = true
  // The answer is lost, but the status says completed, so it counts as done. The bonus goes
  // unmentioned, since no reply told of it.
  replies['safety-check'] = new TypeError('Failed to fetch')
  replies['safety-check-status'] = { completed: true }
  await completeSafetyCheck(date!)
  expect(toasts.pop()).toBe('Safety check complete! Stay safe.')
})

it('calls for help without a position when nobody answers the browser’s question, and again until it is heard', async () => {
  await loaded(dateIn(1, { location: null }))
  const [date] = upcomingDates.value
  // Never calls back, like a question about the position that nobody answers.
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition: () => {} } })
  replies['discreet-help'] = 503
  openDetail(date!)
  asked = []
  sendDiscreetHelp(date!)
  // The wait for a position ends after five seconds: nothing is sent at 4999 ms, and the call goes
  // out without one at 5000.
  await vi.advanceTimersByTimeAsync(4999)
  expect(asked).toEqual([])
  await vi.advanceTimersByTimeAsync(1)
  expect(asked.map(({ body }) => body)).toEqual([{ latitude: null, longitude: null, location_context: null }])
  expect([helpOf(date!.id), toasts]).toEqual([
    'failed',
    ['Could not send help request — try again or call emergency services'],
  ])
  // Hidden from somebody's eyes, it goes on.
  closeDetail()
  replies['discreet-help'] = {}
  // Within three seconds the failed call is repeated by itself, although the dialog is closed.
  await vi.advanceTimersByTimeAsync(3000)
  expect([helpOf(date!.id), toasts.at(-1)]).toEqual(['sent', 'Help request sent — stay safe'])
  // Once the help was sent, opening the date again puts the button back to its start.
  openDetail(date!)
  expect(helpOf(date!.id)).toBe('idle')
})

it('hands a date to a calendar, or says why not', async () => {
  await loaded(dateIn(5))
  const [date] = upcomingDates.value
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  // A 403 has its own text, while the 500 below falls back to the general one. Neither opens a
  // window.
  replies['export-calendar'] = 403
  await exportToGoogleCalendar(date!)
  replies['export-calendar'] = 500
  await exportToIcal(date!)
  // Taking the toasts out with splice leaves the array empty for the second half.
  expect([open.mock.calls, toasts.splice(0)]).toEqual([[], ['Access denied', 'Failed to export calendar']])

  replies['export-calendar'] = { ics_content: 'BEGIN', google_calendar_url: 'https://calendar.test/' }
  await exportToGoogleCalendar(date!)
  expect(open).toHaveBeenCalledWith('https://calendar.test/', '_blank', 'noopener,noreferrer')
  let name = ''
  // Catches the click on the download link and notes the file's name; a plain function is needed
  // to get the link as this.
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    name = this.download
  })
  await exportToIcal(date!)
  expect([name, toasts]).toEqual(['date.ics', ['Calendar file downloaded']])
})

// The leftmost opening counts, and the rest is the name, even if it looks like another opening:
// "To Date with Ana" gives "Date with Ana". "Tomorrow" has no space after "To", so it falls back
// to "them".
test.each([
  ['Date with Ben', 'Ben'],
  ['Invitation from To Be', 'To Be'],
  ['To Date with Ana', 'Date with Ana'],
  ['Tomorrow', 'them'],
])('%s names %s', (title, name) => expect(getPartnerName(title)).toBe(name))
