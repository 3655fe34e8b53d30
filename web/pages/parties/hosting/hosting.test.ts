/*
 * Plays the host's side against a mocked service: answering requests, broadcasting, deleting and
 * asking for feedback. Each test gives `openPage` a function that picks the reply by method or
 * path, then compares the toasts, the requests made or the shared state. A mocked reply may be
 * data, a bare status such as 500, a `refusal` with its own text, or `lost` for an answer that
 * never came.
 */
import { expect, test, vi } from 'vitest'
import { announcementFor } from '#core/parties/own-announcements.ts'
import { mine } from '#core/parties/own-parties.ts'
import { openPartyModal } from '../detail/open.ts'
import { state } from '../state.ts'
import { openPage, party, refusal } from '../test-page.ts'
import { sendBroadcast } from './broadcast.ts'
import { confirmDeleteParty } from './delete.ts'
import { isRated, loadPartyFeedbackStatus } from './feedback.ts'
import {
  approveRequest,
  closeRequestsModal,
  declineRequest,
  filteredRequests,
  partyRequests,
  requests,
  requestsCounts,
  viewPartyRequests,
} from './requests.ts'

const lost = new TypeError('Failed to fetch')
const UNCLEAR = 'No answer yet, so it may have gone through. Check before you try again.'

test('a host answers requests; an answer that got lost counts when the list shows it', async () => {
  const list = ['pending', 'pending', 'waitlist', 'declined'].map((status, n) => ({
    request_id: n + 1,
    status,
  }))
  let answer: unknown = {}
  const { toasts } = openPage(({ method }) => (method === 'PUT' ? answer : { requests: list }))
  await viewPartyRequests(party(7))
  requests.requestsFilter = 'pending'
  await approveRequest(1)
  list[0]!.status = 'approved'
  // The request on the waitlist is counted in `all` alone, which is why 4 is more than 1 + 1 + 1.
  expect([filteredRequests.value.map(({ request_id }) => request_id), requestsCounts.value]).toEqual([
    [2],
    { all: 4, pending: 1, approved: 1, declined: 1 },
  ])
  answer = refusal(409, 'Your party is full.')
  await approveRequest(2)
  answer = lost
  // The answer is lost while the list still has request 2 as pending, so this try counts as
  // failed. Once the list says declined, the same lost answer counts as done.
  await declineRequest(2)
  list[1]!.status = 'declined'
  await declineRequest(2)
  // The list knows that nothing came of the first try.
  expect(toasts).toEqual([
    'Request approved!',
    'Your party is full.',
    'Failed to decline request',
    'Request declined',
  ])
  expect(requestsCounts.value.declined).toBe(2)
  closeRequestsModal()
  expect([requests.requestsModalParty, requests.requestsFilter]).toEqual([null, 'all'])
})

test('a list that comes after it was closed stays away from the next one', async () => {
  const answers: ((reply: unknown) => void)[] = []
  const { toasts } = openPage(() => new Promise(resolve => answers.push(resolve)))
  const first = viewPartyRequests(party(1))
  closeRequestsModal()
  const second = viewPartyRequests(party(2))
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  // The list of party 1 comes while party 2 is on show. It must not appear there, so the shown
  // list stays undefined until party 2 has its own.
  answers[0]!({ requests: [{ request_id: 1, status: 'pending' }] })
  await first
  expect(partyRequests.value).toBeUndefined()
  answers[1]!(500)
  await second
  expect([toasts, requests.requestsModalParty]).toEqual([['Error loading party requests'], null])
})

test.each([
  ['reaches its guests', { broadcast: { recipient_count: 9 } }, 'Broadcast sent to 9 guests', ''],
  ['reaches nobody knows how many', {}, 'Broadcast sent to all guests', ''],
  ['is refused', refusal(409, 'That was enough.'), 'That was enough.', ' Soup '],
])('a word from the host %s', async (_, answer, toast, left) => {
  const { toasts, asked } = openPage(({ path }) =>
    path.endsWith('/broadcast') ? answer : party(1, { broadcasts_used: 1 }),
  )
  announcementFor(1).value = '  '
  await sendBroadcast(party(1))
  expect(asked).toEqual([])
  announcementFor(1).value = ' Soup '
  // Two presses at once must make one request and one toast; the body carries the trimmed text.
  await Promise.all([sendBroadcast(party(1)), sendBroadcast(party(1))])
  expect(asked.filter(({ path }) => path.endsWith('/broadcast'))).toMatchObject([
    { body: { message: 'Soup' } },
  ])
  expect([toasts, announcementFor(1).value]).toEqual([[toast], left])
})

// After a lost answer the party's details decide: 404 means that it is gone and the deletion
// worked, while details that are lost too leave it unclear and keep the party. The last column
// holds the ids still hosted.
test.each([
  ['meant', true, {}, 500, ['Party deleted successfully'], []],
  ['called off', false, {}, 500, [], [1]],
  ['refused', true, 500, 500, ['Error deleting party'], [1]],
  ['done without an answer', true, lost, 404, ['Party deleted successfully'], []],
  ['unclear', true, lost, lost, [UNCLEAR], [1]],
])('deleting that is %s', async (_, isMeant, answer, details, toasts, left) => {
  const opened = openPage(({ method }) => (method === 'DELETE' ? answer : details))
  // Calling off is a rejected promise here, not a false value.
  vi.stubGlobal('DialogUtils', { show: async () => isMeant || Promise.reject(false) })
  mine.recall({ hosted: [party(1)], joined: [] })
  openPartyModal(party(1))
  await confirmDeleteParty(1)
  expect([opened.toasts, mine.value.value!.hosted.map(({ party_id }) => party_id)]).toEqual([toasts, left])
  expect(state.openParty).toBe(left[0] ?? null)
})

test('which parties were rated is asked one after the other, of those where somebody was', async () => {
  const was = { party_date: '2025-03-08T21:00:00', user_request_status: 'approved' } as const
  const { asked } = openPage(({ path }) =>
    path.includes('/11/') ? 500 : { submitted: path.includes('/12/') },
  )
  // Party 14 is still to come, 15 was declined and 16 is the person's own, so only the first three
  // are asked about.
  const joined = [
    party(11, was),
    party(12, was),
    party(13, was),
    party(14, { ...was, party_date: '2095-01-01T00:00:00' }),
    party(15, { ...was, user_request_status: 'declined' }),
    party(16, { ...was, is_host: true }),
  ]
  mine.recall({ hosted: [], joined })
  await loadPartyFeedbackStatus()
  expect(asked.map(({ path }) => path.split('/').at(-2))).toEqual(['11', '12', '13'])
  // Party 11 failed without stopping the loop and stays unknown, and 13 was answered with false,
  // which leaves 12.
  expect(joined.filter(isRated).map(({ party_id }) => party_id)).toEqual([12])
})
