/*
 * Runs the loading, paging and merging of a thread against a make-believe service. `stored` is
 * what that service holds and `state.currentMessages` is what the page shows, so a test that plays
 * a live event has to change both. `answer` cuts pages out of `stored` unless `fault` is set, and
 * `page` records the paths asked for and the toasts shown. The setup before each test fills
 * `stored` anew and opens the conversation with `BEN`.
 */
import { beforeEach, expect, it } from 'vitest'
import { sameOpening } from '../of-conversation.ts'
import { state } from '../state.ts'
import { ME, messageOf, openPage, personOf } from '../test-page.ts'
import { loadFirst, loadMessages, loadMoreOlderMessages, timeline } from './load.ts'
import { changeMessage, putMessage, removeMessage } from './messages.ts'

const BEN = 2
/** What the service has, the newest last. */
let stored: ReturnType<typeof messageOf>[]
/** Instead of messages, for as long as it is set. */
let fault: unknown
let page: ReturnType<typeof openPage>

function answer(path: string) {
  if (fault) return fault
  const { searchParams } = new URL(path, 'http://a')
  const [limit, offset] = ['limit', 'offset'].map(name => Number(searchParams.get(name))) as [number, number]
  // The offset counts back from the newest message: with 102 stored, limit 30 and offset 32, `end`
  // is 70 and ids 41 to 70 come back. Both floors at 0 matter, since `slice` would count a
  // negative index from the end.
  const end = Math.max(0, stored.length - offset)
  return stored.slice(Math.max(0, end - limit), end)
}
const shown = () => {
  const ids = state.currentMessages.map(({ id }) => id)
  return `${ids[0]}–${ids.at(-1)} (${ids.length})`
}

beforeEach(() => {
  stored = Array.from({ length: 100 }, (_, n) => messageOf(n + 1, n % 3 ? BEN : ME, n % 3 ? ME : BEN))
  fault = undefined
  page = openPage(answer)
  state.selectedConversation = personOf(BEN)
})

it('pages through a conversation that goes on meanwhile, without a gap or a double', async () => {
  await loadMessages(BEN)
  for (const id of [101, 102]) {
    stored.push(messageOf(id, BEN, ME))
    putMessage(messageOf(id, BEN, ME))
  }
  // A placeholder has no whole number as its id, so it must not move the next offset: 30 loaded
  // and 2 live messages make 32, not 33.
  putMessage(messageOf(0, ME, BEN, { id: 'temp-1', client_id: 'a', status: 'sending' }))
  await loadMoreOlderMessages()
  // Gone on both sides, so the offset shrinks along: 62 counted messages less 2 make 60, and the
  // page ends right before id 41.
  for (const id of [90, 91]) {
    stored = stored.filter(message => message.id !== id)
    removeMessage(id)
  }
  await loadMoreOlderMessages()
  expect(page.asked.map(path => path.match(/offset=(\d+)/)?.[1])).toEqual(['0', '32', '60'])
  expect(shown()).toBe('11–temp-1 (91)')
  // Offset 90 leaves ids 1 to 10. A page shorter than 30 says that the beginning is reached.
  await loadMoreOlderMessages()
  expect([shown(), timeline.hasMoreOlder]).toEqual(['1–temp-1 (101)', false])
})

it('reads the newest messages anew without losing what is older, was just sent or failed', async () => {
  await loadMessages(BEN)
  await loadMoreOlderMessages()
  putMessage(messageOf(0, ME, BEN, { id: 'temp-1', client_id: 'a', status: 'failed', content: 'Not sent' }))
  stored.push(messageOf(101, BEN, ME))
  // Id 95 vanishes from the service alone. The new page spans 71 to 101 without it, so its absence
  // there has to remove it here.
  stored = stored.filter(({ id }) => id !== 95)
  await loadMessages(BEN)
  // Ids 41 to 101 without 95 are 60 messages, and the failed one stays as the 61st.
  expect(shown()).toBe('41–temp-1 (61)')
  expect(state.currentMessages.some(({ id }) => id === 95)).toBe(false)
  expect(timeline.hasMoreOlder).toBe(true)
})

it('says once that a thread cannot be loaded, and leaves a loaded one alone', async () => {
  fault = 503
  await loadMessages(BEN)
  expect(timeline.hasFailed).toBe(true)
  fault = undefined
  await loadFirst()
  expect([timeline.hasFailed, shown()]).toEqual([false, '71–100 (30)'])
  // `loadingFirst` is false by now, so this failure goes to the console and adds no second toast.
  fault = new TypeError('Failed to fetch')
  await loadMessages(BEN)
  expect(shown()).toBe('71–100 (30)')
  expect(page.toasts).toEqual(['Could not load messages. Please try again.'])
})

it('takes a refused question about a new person for an empty thread', async () => {
  // The empty page is shorter than 30, which also settles that nothing older exists.
  fault = 404
  await loadMessages(BEN)
  expect([timeline.loadingFirst, timeline.hasFailed, timeline.hasMoreOlder, state.currentMessages]).toEqual([
    false,
    false,
    false,
    [],
  ])
})

it('lets the newest of two loads finish, for whoever waits for the first as well', async () => {
  const isSame = sameOpening()
  const first = loadMessages(BEN)
  const second = loadMessages(BEN)
  // The second load aborts the first, whose promise then resolves with the second's result. That
  // is why the thread is filled already here.
  await first
  expect([isSame(), shown()]).toEqual([true, '71–100 (30)'])
  await second
  // Person 3 isn't the open one, so no third request goes out.
  await loadMessages(3)
  expect(page.asked).toHaveLength(2)
})

it.each([
  ['its echo before its reply', ['echo', 'reply']],
  ['its reply before its echo', ['reply', 'echo']],
])('shows what was sent once, with %s', (_, order) => {
  putMessage(messageOf(0, ME, BEN, { id: 'temp-1', client_id: 'a', status: 'sending', content: 'Hi' }))
  putMessage(messageOf(0, ME, BEN, { id: 'temp-2', client_id: 'b', status: 'sending', content: 'Ben' }))
  // Both arrivals carry id 7 and `client_id` 'a'. One takes the place of 'temp-1', ahead of
  // 'temp-2', and the other has to merge into it.
  for (const _ of order) putMessage(messageOf(7, ME, BEN, { client_id: 'a', content: 'Hi' }))
  expect(state.currentMessages.map(({ id, content, is_mine }) => [id, content, is_mine])).toEqual([
    [7, 'Hi', true],
    ['temp-2', 'Ben', true],
  ])
})

it('knows an own message by either name, and a flagged one however often it comes', () => {
  putMessage(messageOf(1, 99, BEN, { sender_profile_secure_id: 'profile-1', risk_flag: true }))
  expect(state.currentMessages[0]).toMatchObject({ is_mine: true })
  // An emptied thread proves that the flag comes back from what `owned` remembers by id, not from
  // the earlier copy.
  state.currentMessages = []
  putMessage(messageOf(1, ME, BEN))
  expect(state.currentMessages[0]).toMatchObject({ risk_flag: true })
  // Ids are compared as strings, so '1' finds the message with the number 1.
  expect([changeMessage('1', { status: 'read' }), changeMessage(2, { status: 'read' })]).toEqual([
    true,
    false,
  ])
  expect(state.currentMessages[0]!.status).toBe('read')
})
