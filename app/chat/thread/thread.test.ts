/*
 * Runs the thread of a chat against a backend that lives in memory. `stored` is the conversation,
 * `get` cuts pages from its end and notes each request in `asked`, and `open` makes a thread in a
 * scope of its own. The tests change `stored` and the thread side by side, then compare the
 * requests and the range that `shown` prints. Timers are faked, so a pause ends only when a test
 * moves the clock.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { dayLabel } from './day-label.ts'
import { useThread } from './useThread.ts'

/**
 * The id is also the minute of the message, so a higher id is a later one.
 */
const made = (id: number, more: Partial<ChatMessage> = {}): ChatMessage => ({
  id,
  sender_id: 2,
  recipient_id: 1,
  content: `${id}`,
  created_at: new Date(id * 60_000).toISOString(),
  ...more,
})
/** What the backend has, the newest last. */
let stored: ChatMessage[]
const asked: string[] = []
/**
 * The offset counts back from the newest: with 703 stored, "30 from 33" ends at 670 and returns
 * 641–670. Both bounds stop at 0, because `slice` would count a negative one from the end.
 */
const get = vi.fn(async (path: string) => {
  const { searchParams } = new URL(path, 'http://a')
  const [limit, offset] = ['limit', 'offset'].map(name => Number(searchParams.get(name))) as [number, number]
  asked.push(`${limit} from ${offset}`)
  if (!stored.length) throw Object.assign(new Error('None'), { status: 404 })
  const end = Math.max(0, stored.length - offset)
  return stored.slice(Math.max(0, end - limit), end)
})

let scope: ReturnType<typeof effectScope>
let isAtEnd: boolean
/**
 * The scope before is stopped first, so only one thread is open at a time. `isAtEnd` is read at
 * each call, which lets a test change it while the thread is open.
 */
function open(otherUserId = '2') {
  scope?.stop()
  scope = effectScope()
  return scope.run(() => useThread({ otherUserId, profileSecureId: 'b', isAtEnd: () => isAtEnd }))!
}
/**
 * The count stands beside the range because first and last id alone would hide a gap or a double.
 */
const shown = (thread: ReturnType<typeof open>) => {
  const ids = thread.messages.value.map(({ id }) => id)
  return `${ids[0]}–${ids.at(-1)} (${ids.length})`
}
/** Reads anew, a while after the last time. */
async function reload(thread: ReturnType<typeof open>) {
  await vi.advanceTimersByTimeAsync(2000)
  return thread.reload()
}

beforeEach(() => {
  vi.useFakeTimers()
  // The middle part of the token names user 1, to whom the messages of `made` are addressed.
  localStorage.setItem('jwt', `x.${btoa(JSON.stringify({ uid: 1 }))}.x`)
  vi.stubGlobal('ApiUtils', { get })
  stored = Array.from({ length: 700 }, (_, n) => made(n + 1))
  asked.length = 0
  isAtEnd = true
})
afterEach(() => {
  scope.stop()
  // Cached threads outlast their scope; without this the next test would open with messages of
  // this one.
  tellSessionEnded()
  vi.useRealTimers()
})

it('pages through a conversation that goes on meanwhile, without a gap or a double', async () => {
  const thread = open()
  await thread.reload()
  for (const id of [701, 702, 703]) {
    stored.push(made(id))
    thread.put(made(id))
  }
  await thread.loadOlder()
  const gone = stored.splice(690, 1)[0]!
  thread.remove(thread.find(gone.id))
  await thread.loadOlder()
  // The offset follows what is shown: 30 and 3 new ones make 33, another page makes 63, and the
  // removed message leaves 62.
  expect(asked).toEqual(['30 from 0', '30 from 33', '30 from 62'])
  expect(shown(thread)).toBe('611–703 (92)')
  expect(thread.hasMore.value).toBe(true)
})

it('asks for as much as is shown, and keeps what is older', async () => {
  const thread = open()
  await thread.reload()
  for (let page = 0; page < 8; page++) await thread.loadOlder()
  asked.length = 0
  stored.push(made(701))
  await reload(thread)
  // 270 messages are shown, yet one request asks for 200 at most. It brings 502–701, and 431–501
  // stay from before.
  expect(asked).toEqual(['200 from 0'])
  expect(shown(thread)).toBe('431–701 (271)')
})

it('lets the beginning go when a thread grows too long, but not under somebody’s eyes', async () => {
  const thread = open()
  await thread.reload()
  for (let page = 0; page < 17; page++) await thread.loadOlder()
  isAtEnd = false
  thread.put(made(701))
  expect(shown(thread)).toBe('161–701 (541)')
  isAtEnd = true
  thread.put(made(702))
  // 542 messages are cut to the latest 500 once the reader is at the end.
  expect(shown(thread)).toBe('203–702 (500)')
})

it('opens with what was there, the latest fifteen conversations of one person', async () => {
  for (let other = 2; other <= 17; other++) {
    const thread = open(String(other))
    await reload(thread)
  }
  // Sixteen conversations were opened, 2 to 17, so the first has made room for the last.
  expect(open('2').messages.value).toEqual([])
  expect(open('3').messages.value).toHaveLength(30)
  tellSessionEnded()
  expect(open('3').messages.value).toEqual([])
})

it('tells an empty conversation from one that cannot be read', async () => {
  const thread = open()
  get.mockRejectedValueOnce(Object.assign(new Error('No'), { status: 500 }))
  await thread.reload()
  expect(thread.error.value).toBe('Could not load messages. Please try again.')
  // From here on `get` answers with a 404, which has to count as an empty conversation and not as
  // an error.
  stored = []
  await thread.reload()
  expect([thread.error.value, thread.hasMore.value, thread.messages.value]).toEqual(['', false, []])
})

it('asks for older messages that did not come again, but not at once', async () => {
  const thread = open()
  await thread.reload()
  get.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  const asking = thread.loadOlder()
  await vi.advanceTimersByTimeAsync(1000)
  expect(thread.isLoadingOlder.value).toBe(true)
  await vi.advanceTimersByTimeAsync(2000)
  await asking
  await thread.loadOlder()
  // The failed request brought nothing and only held back the next one, so a single older page has
  // been added.
  expect(shown(thread)).toBe('641–700 (60)')
})

it('reads once more what may have happened since, though the clock is set back', async () => {
  const thread = open()
  const first = thread.reload()
  await Promise.resolve()
  stored.push(made(701))
  const others = [thread.reload(), thread.reload()]
  await first
  // A pause reckoned by the time of day would now last an hour longer; one second has to do.
  vi.setSystemTime(Date.now() - 3_600_000)
  void thread.reload()
  expect(asked).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(1000)
  expect([await Promise.all(others), asked.length, shown(thread)]).toEqual([[true, true], 2, '671–701 (31)'])
})

it('reads anew after a reload that failed, if somebody has asked for it meanwhile', async () => {
  const thread = open()
  // The promise hands out its `reject` here, so that the test decides when the first request
  // fails.
  let fail = (_: Error) => {}
  get.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)))
  const first = thread.reload()
  await Promise.resolve()
  const second = thread.reload()
  fail(new Error('Timed out'))
  expect([await first, await second]).toEqual([false, true])
  expect([thread.error.value, shown(thread)]).toEqual(['', '671–700 (30)'])
})

it('keeps news about a message that is still to come', () => {
  const thread = open()
  thread.setStatus([5], 'read')
  thread.put(made(5, { status: 'sent' }))
  expect(thread.find('5')!.status).toBe('read')
})

it.each([
  [undefined, 'Today'],
  ['2025-03-05T08:00', 'Today'],
  ['2025-03-06T00:01', 'Today'],
  ['2025-03-04T21:00', 'Yesterday'],
  ['2025-03-04T14:00', 'Yesterday'],
  ['2025-03-03T18:00', 'Mar 3'],
  ['nonsense', 'Today'],
])('a message of %s stands under "%s" on March 5 at 20:00', (created_at, label) => {
  // 21:00 the day before is 23 hours old and 18:00 on March 3 is 50, past the limit of 48. Times
  // without a zone are local on both sides.
  expect(dayLabel({ created_at }, new Date('2025-03-05T20:00').getTime())).toBe(label)
})
