/*
 * Runs the bulk dialogs against a page whose requests are answered by `send`, `pending` and a
 * small search of four people. Each test changes those answers, acts through the exported
 * functions, and then looks at toasts, request bodies and what is left of the form. The modules
 * keep their state between tests, so the setup empties it and searches anew each time.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { GeocodeResult } from '#core/globals/modals.ts'
import { resetPurse } from '../contact/purse.ts'
import { performSearch } from '../search/search.ts'
import { state } from '../state.ts'
import { type Asked, openPage, people } from '../test-page.ts'
import { openBulkDialog } from './dialogs.ts'
import * as dates from './invitation.ts'
import { isInvited, loadPendingInvitationReceivers } from './invited.ts'
import * as messages from './message.ts'
import { onLocationSearchInput, places, selectLocationResult } from './places.ts'
import { dominantInterest, venueFor } from './venue.ts'

/**
 * A Wednesday, 19:10 local time. The typed times and the weekdays below are chosen around it.
 */
const NOW = new Date(2025, 0, 15, 19, 10)
let send: (asked: Asked) => unknown
let pending: unknown
let its: ReturnType<typeof openPage>

beforeEach(async () => {
  vi.useFakeTimers({ now: NOW })
  vi.spyOn(console, 'error').mockReturnValue()
  send = () => ({ recipients_count: 2 })
  pending = { user_ids: [] }
  its = openPage(asked => {
    if (asked.path.includes('/bulk-')) return send(asked)
    if (asked.path.includes('pending')) return pending
    // The first page brings a, b and c, a later one d. The total of 4 tells that there is more to
    // load.
    if (asked.path.startsWith('/api/search/?'))
      return { users: asked.path.endsWith('=0') ? people('a', 'b', 'c') : people('d'), total_count: 4 }
    return []
  })
  localStorage.setItem('jwt', 'token')
  resetPurse()
  // Messages and dates have recipients and gifts of their own, so both sets are emptied.
  for (const { recipients, gifts } of [messages, dates]) {
    recipients.unselectAll()
    recipients.picked.tab = 'queue'
    gifts.clear()
  }
  Object.assign(messages.signal, { bulkMessage: '' })
  Object.assign(dates.invitation, {
    proposedDatetimes: [],
    newProposedDatetime: '',
    scheduleMessage: ' Come ',
    invitorAvailability: [],
  })
  places.scheduleLocations = []
  // The clock moves before the search is awaited: under fake timers, a wait inside it would
  // otherwise never end.
  const searching = performSearch()
  await vi.advanceTimersByTimeAsync(1000)
  await searching
  // Vitest runs a function returned from `beforeEach` after the test, which brings the real timers
  // back.
  return () => vi.useRealTimers()
})
/**
 * Moving the clock by nothing still lets pending promises and timers that are due run.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)
const queue = ({ recipients }: typeof messages | typeof dates) =>
  recipients.queue.value.map(({ id }) => id).join('')

it('opens behind its gate, and brings a second page of people', async () => {
  const open = vi.fn()
  vi.stubGlobal('GateModal', { open })
  // Only messages are allowed, so the schedule dialog stays shut and the gate opens with the
  // action to resume.
  vi.stubGlobal('FeatureGates', { canDo: (feature: string) => feature === 'message' })
  openBulkDialog('bulk-schedule')
  expect([state.bulkDialog, open.mock.calls]).toEqual([
    null,
    [[{ feature: 'schedule_date', resumeAction: 'bulk-schedule' }]],
  ])
  // Three people are fewer than a dialog wants, so opening it loads the second page and d joins
  // the queue.
  openBulkDialog('bulk-messaging')
  await settle()
  expect([state.bulkDialog, queue(messages)]).toEqual(['bulk-messaging', 'abcd'])
  vi.unstubAllGlobals()
})

/**
 * Writes to all three people with gift 7, and gives back the last toast, the text that is left and
 * how many are still picked.
 */
async function write(reply: typeof send) {
  send = reply
  messages.recipients.selectAll()
  messages.signal.bulkMessage = 'Hi {name} '
  messages.gifts.toggle(7)
  await messages.sendBulkMessage()
  return [its.toasts.at(-1), messages.signal.bulkMessage, messages.recipients.picked.ids.length]
}

it('moves those who were reached, and keeps the others for another message', async () => {
  // The reply names a and c as reached. That leaves b in the queue, although b was picked and
  // asked for, too.
  const answer = { recipients_count: 2, fatigue_excluded_count: 1, sent_profile_secure_ids: ['a', 'c'] }
  expect(await write(() => answer)).toEqual(['Signal to 2 people (1 on inbox break today)', '', 0])
  expect(its.to('/api/search/bulk-message')[0]!.body).toEqual({
    message: 'Hi {name} ',
    recipient_profile_secure_ids: ['a', 'b', 'c'],
    virtual_item_ids: [7],
  })
  expect([queue(messages), messages.recipients.picked.tab]).toEqual(['b', 'already'])
})

// A count of zero, a refusal and an unreachable service each have their own line, and each keeps
// text, picks and queue.
it.each([
  [() => ({ recipients_count: 0 }), 'No new recipients (all already messaged)'],
  [() => 400, 'Failed to send messages'],
  [() => new Error('offline'), 'Error sending messages'],
])('keeps a message that reached nobody: %#', async (reply, line) => {
  expect(await write(reply)).toEqual([line, 'Hi {name} ', 3])
  expect(queue(messages)).toBe('abc')
})

it('invites to a typed time, by the search whose people are shown', async () => {
  dates.recipients.toggle('b')
  // A place without name and address is still taken: both go out as "Location", as the body below
  // shows.
  selectLocationResult({ name: ' ', address: '', lat: null, lng: null })
  // One person and one place are there, but no time yet.
  expect(dates.canSendScheduleInvitations.value).toBe(false)
  // Ten minutes before the fixed clock. Sending and adding must both refuse it, hence two equal
  // toasts and no request.
  dates.invitation.newProposedDatetime = '2025-01-15T19:00'
  await dates.sendBulkScheduleInvitation()
  dates.addProposedDatetime()
  expect(its.toasts).toEqual(Array(2).fill('Please select a future date/time'))
  expect(its.to('/api/search/bulk-date')).toEqual([])

  dates.invitation.newProposedDatetime = '2025-01-16T19:00'
  // The count in the toast is the service's 4, not the one person who was picked.
  send = () => ({ recipients_count: 4, daily_limit: { remaining: 6 } })
  await dates.sendBulkScheduleInvitation()
  expect(its.toasts.at(-1)).toBe('Date invitations sent to 4 recipients! (6 left today)')
  // The typed time goes out without being listed first, the text is trimmed, and the criteria are
  // those of the search shown.
  expect(its.to('/api/search/bulk-date')[0]!.body).toEqual({
    recipient_profile_secure_ids: ['b'],
    schedule_data: {
      proposed_datetimes: [new Date(2025, 0, 16, 19).toISOString()],
      locations: [{ name: 'Location', address: 'Location', lat: null, lng: null }],
    },
    invitation_message: 'Come',
    search_criteria: { min_age: 18, max_age: 50 },
  })
  // After a success the picks are gone, but the place stays for the next invitation.
  expect([dates.recipients.picked.ids, places.scheduleLocations.length]).toEqual([[], 1])
})

it('does not send a listed time that has passed meanwhile', async () => {
  dates.recipients.toggle('b')
  selectLocationResult({ name: 'Park', address: '', lat: 1, lng: 2 })
  // Twenty minutes ahead when it is added, half an hour past once the clock stands at 20:00.
  dates.invitation.newProposedDatetime = '2025-01-15T19:30'
  dates.addProposedDatetime()
  expect(dates.invitation.proposedDatetimes).toHaveLength(1)
  vi.setSystemTime(new Date(2025, 0, 15, 20))
  await dates.sendBulkScheduleInvitation()
  expect(its.toasts).toEqual(['Please select a future date/time'])
})

it('proposes the times of the week once', () => {
  // Without any availability nothing happens, not even a toast. That is why only two toasts are
  // expected for three calls.
  dates.suggestFromAvailability()
  dates.invitation.invitorAvailability = [3, 4, 2].map(week_day => ({
    week_day,
    slot_start: '19:30',
    slot_end: '21:00',
  }))
  dates.suggestFromAvailability()
  dates.suggestFromAvailability()
  expect(its.toasts).toEqual([
    'Added 2 times from your availability',
    'No available slots in the next 7 days',
  ])
  // Weekday 4 is Thursday the 16th and 2 is Tuesday the 21st. Weekday 3 is the current day, and
  // its 19:30 isn't expected although it is still ahead.
  expect(dates.invitation.proposedDatetimes).toEqual(
    [16, 21].map(day => new Date(2025, 0, day, 19, 30).toISOString()),
  )
})

it('still knows who was invited when the list can not be read again', async () => {
  pending = { user_ids: ['a'] }
  await loadPendingInvitationReceivers()
  // The loop assigns the outer `pending`, so the list fails once by status and once by a thrown
  // error. What the first reading brought must outlast both.
  for (pending of [500, new Error('offline')]) await loadPendingInvitationReceivers()
  expect([isInvited('a'), isInvited('b'), queue(dates)]).toEqual([true, false, 'bc'])
})

it('shows the places of the last text only', async () => {
  const answers: ((found: Partial<GeocodeResult>[]) => void)[] = []
  vi.stubGlobal('GeocodeUtils', {
    searchAddressDebounced: () => new Promise(resolve => answers.push(resolve)),
  })
  for (const text of ['par', 'park', 'p']) {
    places.locationSearchQuery = text
    void onLocationSearchInput()
  }
  // Answers "park" while "p" is the text in the field, so the result is dropped. Loading must be
  // over although nothing was answered for "p".
  answers[1]!([{ name: 'Park' }])
  await settle()
  expect([places.locationSearchResults, places.locationSearchLoading]).toEqual([[], false])
})

it.each([
  ['ab', 'Coffee'],
  // Half of them isn't most of them, whether the page shows the others or not.
  ['abcd', undefined],
  ['abxy', undefined],
  ['', undefined],
])('what most of "%s" like: %s', (chosen, interest) => {
  // Only a and b like Coffee. Chosen people without a card, such as x and y, still count: 2 of 4
  // is no majority, 2 of 2 is.
  const cards = ['a', 'b', 'c', 'd'].map(id => ({
    id,
    shared_interest_names: 'ab'.includes(id) ? ['Coffee'] : null,
  }))
  expect(dominantInterest(cards, [...chosen])).toBe(interest)
})
// An interest without a venue of its own comes back as it is, even one named like an inherited
// property.
it('knows where an interest is at home', () =>
  expect(['Hiking', 'Chess', 'constructor'].map(venueFor)).toEqual(['Park', 'Chess', 'constructor']))
