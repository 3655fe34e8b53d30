import { expect, test, vi } from 'vitest'
import { state } from '../state.ts'
import { openPage, party, refusal } from '../test-page.ts'
import { broadcastMessages, sendBroadcast } from './broadcast.ts'
import { confirmDeleteParty } from './delete.ts'
import { loadPartyFeedbackStatus, partyFeedbackSubmitted } from './feedback.ts'
import { loadMyParties } from './own-parties.ts'
import {
  approveRequest,
  closeRequestsModal,
  declineRequest,
  filteredRequests,
  requests,
  requestsCounts,
  viewPartyRequests,
} from './requests.ts'

const lost = new TypeError('Failed to fetch')
const UNCLEAR = 'No answer yet, so it may have gone through. Check before you try again.'
const hosted = () => state.partyMap.myParties.hosted_parties.map(({ party_id }) => party_id)

test('own parties that could not be read stay; a session that is over takes them along', async () => {
  let answer: unknown = { hosted_parties: [party(1)] }
  const { toasts } = openPage(() => answer)
  await loadMyParties()
  expect([hosted(), state.partyMap.myParties.invited_parties]).toEqual([[1], []])
  answer = 500
  await loadMyParties()
  expect([hosted(), state.partyMap.myPartiesFailed]).toEqual([[1], true])
  answer = 401
  await loadMyParties()
  expect([hosted(), localStorage.getItem('jwt'), toasts]).toEqual([[], null, []])
})

test('the latest list counts', async () => {
  const answers: ((reply: unknown) => void)[] = []
  openPage(() => new Promise(resolve => answers.push(resolve)))
  const readings = [loadMyParties(), loadMyParties()]
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  answers[1]!({ hosted_parties: [party(2)] })
  answers[0]!({ hosted_parties: [party(1)] })
  await Promise.all(readings)
  expect(hosted()).toEqual([2])
})

test('a host answers requests; an answer that got lost counts when the list shows it', async () => {
  const list = ['pending', 'pending', 'waitlist', 'declined'].map((status, n) => ({
    request_id: n + 1,
    status,
  }))
  let answer: unknown = {}
  const { toasts } = openPage(({ method, path }) => {
    if (method !== 'PUT') return path.includes('/requests/') ? { requests: list } : party(7)
    return answer
  })
  await viewPartyRequests(7)
  state.partyMap.myParties.hosted_parties = [party(7)]
  await viewPartyRequests(7)
  requests.requestsFilter = 'pending'
  await approveRequest(1)
  expect([filteredRequests.value.map(({ request_id }) => request_id), requestsCounts.value]).toEqual([
    [2],
    { all: 4, pending: 1, approved: 1, declined: 1 },
  ])
  answer = refusal(409, 'Your party is full.')
  await approveRequest(2)
  answer = lost
  await declineRequest(2)
  list[1]!.status = 'declined'
  await declineRequest(2)
  expect(toasts).toEqual([
    'Party not found',
    'Request approved!',
    'Your party is full.',
    UNCLEAR,
    'Request declined',
  ])
  expect(requestsCounts.value.declined).toBe(2)
  closeRequestsModal()
  expect([requests.requestsModalParty, requests.requestsFilter]).toEqual([null, 'all'])
})

test('a list that comes after it was closed stays away, also from the next one', async () => {
  const answers: ((reply: unknown) => void)[] = []
  const { toasts } = openPage(() => new Promise(resolve => answers.push(resolve)))
  state.partyMap.myParties.hosted_parties = [party(1), party(2)]
  const first = viewPartyRequests(1)
  closeRequestsModal()
  const second = viewPartyRequests(2)
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  answers[0]!({ requests: [{ request_id: 1, status: 'pending' }] })
  await first
  expect([requests.partyRequests, requests.requestsLoading]).toEqual([[], true])
  answers[1]!(500)
  await second
  expect([toasts, requests.requestsModalParty]).toEqual([['Error loading party requests'], null])
})

test.each([
  [
    'reaches its guests',
    { broadcast: { recipient_count: 9, broadcasts_used: 2 } },
    500,
    'Broadcast sent to 9 guests',
    2,
    '',
  ],
  ['reaches nobody knows how many', {}, 500, 'Broadcast sent to all guests', 2, ''],
  [
    'has reached them without an answer',
    lost,
    party(1, { broadcasts_used: 2 }),
    'Broadcast sent to all guests',
    2,
    '',
  ],
  ['may have reached them', lost, 500, UNCLEAR, 1, ' Soup '],
  ['is refused', refusal(409, 'That was enough.'), 500, 'That was enough.', 1, ' Soup '],
])('a word from the host %s', async (_, answer, found, toast, used, left) => {
  const { toasts, asked } = openPage(({ path }) => (path.endsWith('/broadcast') ? answer : found))
  state.selectedParty = party(1, { broadcasts_used: 1 })
  broadcastMessages[1] = '  '
  await sendBroadcast(state.selectedParty)
  expect(asked).toEqual([])
  broadcastMessages[1] = ' Soup '
  await Promise.all([sendBroadcast(state.selectedParty), sendBroadcast(state.selectedParty)])
  expect(asked.filter(({ path }) => path.endsWith('/broadcast'))).toMatchObject([
    { body: { message: 'Soup' } },
  ])
  expect([toasts, state.selectedParty.broadcasts_used, broadcastMessages[1]]).toEqual([[toast], used, left])
})

test.each([
  ['meant', true, {}, 500, ['Party deleted successfully'], []],
  ['called off', false, {}, 500, [], [1]],
  ['refused', true, 500, 500, ['Error deleting party'], [1]],
  ['done without an answer', true, lost, 404, ['Party deleted successfully'], []],
  ['unclear', true, lost, lost, [UNCLEAR], [1]],
])('deleting that is %s', async (_, isMeant, answer, found, toasts, left) => {
  const opened = openPage(({ method }) => (method === 'DELETE' ? answer : found))
  vi.stubGlobal('DialogUtils', { show: async () => isMeant || Promise.reject(false) })
  state.partyMap.myParties.hosted_parties = [party(1)]
  state.selectedParty = party(1)
  await confirmDeleteParty(1)
  expect([opened.toasts, hosted(), state.selectedParty ? [1] : []]).toEqual([toasts, left, left])
})

test('which parties were rated is asked one after the other, of those where somebody was', async () => {
  const was = { party_date: '2025-03-08T21:00:00', user_request_status: 'approved' } as const
  const { asked } = openPage(({ path }) =>
    path.includes('/11/') ? 500 : { submitted: path.includes('/12/') },
  )
  state.partyMap.myParties.invited_parties = [
    party(11, was),
    party(12, was),
    party(13, was),
    party(14, { ...was, party_date: '2095-01-01T00:00:00' }),
    party(15, { ...was, user_request_status: 'declined' }),
    party(16, { ...was, is_host: true }),
  ]
  await loadPartyFeedbackStatus()
  expect(asked.map(({ path }) => path.split('/').at(-2))).toEqual(['11', '12', '13'])
  expect([11, 12, 13].map(id => partyFeedbackSubmitted[id])).toEqual([undefined, true, undefined])
})
