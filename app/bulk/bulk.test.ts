/*
 * Runs the composables for bulk messages, bulk invitations and the place search against stubbed
 * window globals, and checks their lists, requests and toasts together. Each test gets its
 * composable through use(), which mounts it in a small component with a router. The post mock
 * serves pages out of people and passes other requests to answer, which a test replaces to play
 * the backend.
 */
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import type { DiscoveryUserCard } from '#core/records/discovery.ts'
import { useBulkInvitation } from './useBulkInvitation.ts'
import { sentLine, useBulkMessage } from './useBulkMessage.ts'
import { usePlaceSearch } from './usePlaceSearch.ts'

const get = vi.fn()
const post = vi.fn()
const show = vi.fn()
/**
 * Text and kind of the latest toast, or undefined when there was none.
 */
const said = () => show.mock.calls.at(-1)?.slice(0, 2)
const refusal = (status: number, rawDetail: unknown) =>
  Object.assign(new Error('Request failed'), { status, rawDetail, detail: rawDetail })

let screen: VueWrapper | undefined
const router = createRouter({
  history: createMemoryHistory(),
  routes: [{ path: '/:any*', component: { template: '<i />' } }],
})
function use<T>(its: () => T): T {
  // Injecting the router and cleaning up need a component's setup. It runs while mount does, so
  // the result is there on return; the wrapper is kept so that afterEach can unmount it.
  let result: T
  screen = mount(
    {
      setup: () => {
        result = its()
      },
      template: '<i />',
    },
    { global: { plugins: [router] } },
  )
  return result!
}

/** Everybody whom the backend knows, ten a page. */
let people: DiscoveryUserCard[]
const somebody = (n: number, more = {}) => ({ profile_secure_id: `p${n}`, ...more })
/**
 * Compares the whole address, offset included, so one page can be picked out. Each hit is a full
 * list of arguments: [0]![1] is the body of the first request.
 */
const asked = (path: string) => post.mock.calls.filter(([address]) => address === path)
let answer: (body: Record<string, unknown>) => unknown

beforeEach(() => {
  for (const mock of [get, post, show]) mock.mockReset()
  people = Array.from({ length: 12 }, (_, n) => somebody(n, { has_conversation: n === 1 }))
  answer = () => ({ recipients_count: 1 })
  post.mockImplementation(async (path: string, body) => {
    if (!path.startsWith('/api/search/?')) return answer(body)
    // Reads all that follows "offset=", so the offset has to come last in the address. With twelve
    // people, offset 0 gives ten and offset 10 the last two.
    const offset = Number(path.split('offset=')[1])
    return { users: people.slice(offset, offset + 10) }
  })
  get.mockImplementation(async (path: string) => (path.includes('wallet') ? { balance_cents: 2000 } : []))
  vi.stubGlobal('ApiUtils', { get, post })
  vi.stubGlobal('ToastUtils', { show })
})
afterEach(() => screen?.unmount())

test('pages follow each other; whoever comes later isn’t chosen, and whoever was reached no longer is', async () => {
  const { recipients } = use(useBulkInvitation)
  await recipients.load(true)
  expect([recipients.hasMore.value, recipients.people.value.length]).toEqual([true, 10])
  recipients.toggleAll()
  await recipients.load()
  expect([recipients.hasMore.value, recipients.people.value.length]).toEqual([false, 12])
  // toggleAll took the ten of the first page, p1 among them, since a conversation keeps nobody
  // from being invited. The two who came later are not chosen, so ten of twelve no longer counts
  // as all.
  expect([recipients.chosen.value.length, recipients.isAllChosen.value]).toEqual([10, false])
  expect(asked('/api/search/?offset=10')[0]![1]).toEqual({ min_age: 18, max_age: 99, max_distance: 500 })
})

test.each([
  [429, false, ['Too many requests, please wait a moment', 'error']],
  [500, true, undefined],
])('a first page that fails with %s', async (status, hasFailed, told) => {
  // Goes before the usual answer for one call only, which is the first page. Too many requests are
  // told in a toast, another failure through hasFailed, never both.
  post.mockRejectedValueOnce(refusal(status, ''))
  const { recipients } = use(useBulkMessage)
  await recipients.load(true)
  expect([recipients.hasFailed.value, said()]).toEqual([hasFailed, told])
})

// A count that is missing leaves its part out of the line, and each noun follows its own number: 1
// gift type, 2 people.
test.each([
  [
    { recipients_count: 5, gifts_sent: 2, fatigue_excluded_count: 1 },
    'Message + 2 gift types sent to 5 people (1 on inbox break)',
  ],
  [{ recipients_count: 2, gifts_sent: 1 }, 'Message + 1 gift type sent to 2 people'],
  [{ recipients_count: 1 }, 'Message sent to 1 person'],
])('%j is told as "%s"', (result, line) => expect(sentLine(result)).toBe(line))

test('a message goes to the chosen people only; they stand among those reached, though a page was on its way', async () => {
  const { recipients, message, submit } = use(useBulkMessage)
  await recipients.load(true)
  await submit()
  expect(said()).toEqual(['Select at least one person to message', 'error'])
  recipients.toggle('p3')
  recipients.toggle('p0')
  message.value = ' Hi {name} '
  // Runs while the message is still unanswered: it starts another page and then gives everybody a
  // conversation. Whatever that page brings, nobody may stand in the queue again afterwards.
  answer = () => {
    void recipients.load()
    people = people.map(each => ({ ...each, has_conversation: true }))
    return { recipients_count: 2 }
  }
  await submit()
  // One request in all, so the first submit, with nobody chosen, sent nothing. The text is
  // trimmed, {name} goes out unfilled, and the ids keep the order of the taps.
  expect(asked('/api/search/bulk-message').map(([, body]) => body)).toEqual([
    { message: 'Hi {name}', recipient_profile_secure_ids: ['p3', 'p0'] },
  ])
  expect([message.value, recipients.chosen.value, recipients.tab.value]).toEqual(['', [], 'already'])
  expect(recipients.queue.value).toEqual([])
})

// A reply without a count means that nobody was reached. A refusal's own text is shown up to 120
// characters; with 121 a general line takes its place. Text and choice stay in each case.
test.each([
  [() => ({}), ['No new recipients (all already messaged)', 'info']],
  [() => ({ fatigue_excluded_count: 2 }), ['Message sent to 0 people (2 on inbox break)', 'info']],
  [() => Promise.reject(refusal(400, 'x'.repeat(120))), ['x'.repeat(120), 'error']],
  [() => Promise.reject(refusal(400, 'x'.repeat(121))), ['Failed to send', 'error']],
])('what reaches nobody can be sent again: %#', async (reply, told) => {
  const { recipients, message, submit } = use(useBulkMessage)
  await recipients.load(true)
  recipients.toggle('p0')
  message.value = 'Hi'
  answer = reply
  await submit()
  expect(said()).toEqual(told)
  expect([message.value, recipients.chosen.value]).toEqual(['Hi', ['p0']])
})

/**
 * Leaves an invitation ready to send, with three times of which the middle one is blank: the form
 * holds three, the request two.
 */
async function filledInvitation() {
  const form = use(useBulkInvitation)
  await form.recipients.load(true)
  form.recipients.toggle('p0')
  form.search.choose({ name: 'Park', address: '', lat: null, lng: null })
  for (const value of ['2030-05-01T18:00', '', '2030-05-02T18:00']) {
    form.addTime()
    form.times.value.at(-1)!.value = value
  }
  return form
}

test('an invitation holds the times that were filled in, and its receivers wait from then on', async () => {
  const form = await filledInvitation()
  // Set only now, because p0 must not be waiting yet when the form chooses them.
  get.mockResolvedValue({ user_ids: ['p0'] })
  // Without a count, an invitation is told with the number of people chosen, here one. For a
  // message the same empty reply means nobody.
  answer = () => ({})
  await form.submit()
  expect(said()).toEqual(['Date invitations sent to 1 recipients!', 'success'])
  // The times are typed in local time and sent in UTC. The expected values go through the same
  // conversion, so the test holds in any time zone.
  expect(asked('/api/search/bulk-date-invitation')[0]![1]).toEqual({
    recipient_profile_secure_ids: ['p0'],
    schedule_data: {
      proposed_datetimes: ['2030-05-01T18:00', '2030-05-02T18:00'].map(time => new Date(time).toISOString()),
      locations: [{ name: 'Park', address: '', lat: null, lng: null }],
    },
    search_criteria: { min_age: 18, max_age: 99, max_distance: 500 },
  })
  expect([form.times.value, form.search.place.value]).toEqual([[], null])
  expect(form.recipients.already.value.map(each => each.profile_secure_id)).toEqual(['p0'])
})

// A detail that is no text gives the general line. Only the 403 also leaves the screen, by one
// call of either back or replace; the spies count it without moving the router.
test.each([
  [() => ({ recipients_count: 0 }), 'No new recipients (all already invited)', 3],
  [() => Promise.reject(refusal(400, { error: 'x' })), 'Failed to send invitations', 3],
  [() => Promise.reject(refusal(403, 'no')), 'Complete verification steps to unlock bulk scheduling.', 3],
])('an invitation that reaches nobody keeps its form: %#', async (reply, line, times) => {
  const form = await filledInvitation()
  const back = vi.spyOn(router, 'back').mockReturnValue()
  const replace = vi.spyOn(router, 'replace').mockResolvedValue(undefined)
  answer = reply
  await form.submit()
  expect([said()?.[0], form.times.value.length]).toEqual([line, times])
  expect(back.mock.calls.length + replace.mock.calls.length).toBe(line.startsWith('Complete') ? 1 : 0)
})

test('places are those of the last text', async () => {
  vi.useFakeTimers()
  const answers: ((places: unknown[]) => void)[] = []
  const searchAddress = vi.fn((_: string) => new Promise(resolve => answers.push(resolve)))
  vi.stubGlobal('GeocodeUtils', { searchAddress })
  const { text, found, isSearching, search } = use(usePlaceSearch)
  for (const typed of ['a', 'ab', 'abc']) {
    text.value = typed
    search()
  }
  // The three quick changes end in a single search, for the last text.
  await vi.advanceTimersByTimeAsync(400)
  text.value = 'abcd'
  search()
  await vi.advanceTimersByTimeAsync(400)
  expect(searchAddress.mock.calls).toEqual([['abc'], ['abcd']])
  // The answer for "abc" comes after "abcd" was asked for: it must neither fill the list nor end
  // the search.
  answers[0]!([{ name: 'old' }])
  await flushPromises()
  expect([found.value, isSearching.value]).toEqual([[], true])
  // Of seven places found, five are kept.
  answers[1]!(Array.from({ length: 7 }, () => ({ name: 'new' })))
  await flushPromises()
  expect([found.value.length, isSearching.value]).toEqual([5, false])
  vi.useRealTimers()
})
