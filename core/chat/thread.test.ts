/*
 * Checks how copies of a message become one, and how a thread takes in an older page or a fresh
 * read of its newest messages; shorter tests cover receipts, rows, previews and reactions. Threads
 * are mostly compared as the string that `ids` makes, so one expectation tells the order and that
 * nothing doubles. The messages declared between the tests are shared by several cases. That works
 * because `join` merges into new objects and leaves its arguments as they were.
 */
import { expect, test } from 'vitest'
import type { ChatMessage } from '../records/chat.ts'
import { previewTextForMessage } from './preview.ts'
import { toggled } from './reactions.ts'
import { furthest, isUnread } from './receipts.ts'
import { threadRows } from './rows.ts'
import { join, renewed, temporaryId, withOlder } from './thread.ts'

/** `made('5', 3)`: message 5, written in minute 3. Text ids wait to be stored. */
const made = (id: ChatMessage['id'], minute: number, more: Partial<ChatMessage> = {}): ChatMessage => ({
  id,
  sender_id: 1,
  recipient_id: 2,
  content: String(id),
  created_at: new Date(Date.UTC(2025, 2, 5, 12, minute)).toISOString(),
  ...more,
})
const ids = (thread: ChatMessage[]) => thread.map(({ id }) => id).join(' ')

const typed = made('temp-1', 5, { client_id: 'a', status: 'sending', is_mine: true })
const echo = made(7, 5, { client_id: 'a', status: 'sent', is_echo: true })
/**
 * An echo without `client_id` shares no name with `typed`, only the id 7 with `reply`.
 */
const nameless = made(7, 5, { status: 'sent' })
const reply = { ...typed, id: 7, status: 'sent' as const }

test.each([
  ['the reply alone', [reply]],
  ['echo, reply', [echo, reply]],
  ['reply, echo', [reply, echo]],
  ['echo, more of what was typed', [echo, typed]],
  ['an echo without its name, reply', [nameless, reply]],
  ['reply, an echo without its name', [reply, nameless]],
  ['a page of the conversation, reply', [nameless, made(8, 6), reply]],
])('a message that was typed here stands in its place once, after %s', (_, news) => {
  // Each piece of news is joined by itself, as it would arrive. With `nameless` first the thread
  // is "6 temp-1 9 7", since nothing ties 7 to temp-1 yet. Then `reply` carries both names, finds
  // copies at places 1 and 3, and leaves one message at the lower place: "6 7 9".
  let thread = join([made(6, 4)], [typed])
  thread = join(thread, [made(9, 6)])
  for (const message of news) thread = join(thread, [message])
  // Only the case with a page brings message 8, which is new and so lands at the end.
  expect(ids(thread).replace(/ 8$/, '')).toBe('6 7 9')
  expect(thread[1]).toMatchObject({ client_id: 'a', is_mine: true, status: 'sent' })
})

test('the card of a date invitation is one card, whoever has made it', () => {
  const card = (id: ChatMessage['id'], invitation_id: unknown) =>
    made(id, 1, {
      message_type: 'schedule_invitation',
      invitation_data: { invitation_id, status: 'Pending' } as ChatMessage['invitation_data'],
    })
  // The cards have no `client_id`, so the invitation is all that ties temp-1 to 9. Card 10 belongs
  // to invitation 6 and stays apart.
  expect(ids(join([card('temp-1', 5)], [card(9, 5), card(10, 6)]))).toBe('9 10')
})

test('a gift that was paid at the second try is one gift, though it went out by the name of the first', () => {
  const gift = (id: ChatMessage['id'], client_id: string) =>
    made(id, 5, { client_id, gift_data: { gift_id: 3 } as ChatMessage['gift_data'] })
  const [shown, echo] = [gift('temp-1', 'second'), gift(9, 'first')]
  // The two client names differ, and only gift 3 joins them. The stored id 9 wins over the
  // temporary one in either order.
  expect([ids(join([shown], [echo])), ids(join([echo], [shown]))]).toEqual(['9', '9'])
})

test('news of a message never takes it back', () => {
  expect(furthest('read', 'sent')).toBe('read')
  expect(furthest('sending', 'failed')).toBe('failed')
  // Between `failed` and `sending` the news wins both ways, so a new try can leave `failed`
  // behind.
  expect(furthest('failed', 'sending')).toBe('sending')
  expect(furthest('delivered', undefined)).toBe('delivered')
})

const failed = made('temp-2', 1, { client_id: 'b', status: 'failed' })
// The thread as it was before is empty here, so a stored message later than the page counts as
// just arrived, like 3 in the first case. Older ones stay only if the page isn't all there is and
// shares a message with the thread: 2 links 1 to 3, but nothing links 1 and 2 to 8 and 9.
test.each<[string, ChatMessage[], ChatMessage[], boolean, string]>([
  ['what came while it was on its way', [made(1, 1), made(3, 3)], [made(2, 2), made(1, 1)], true, '1 2 3'],
  ['what was never sent, at the end', [failed, made(1, 1)], [made(1, 1), made(2, 2)], true, '1 2 temp-2'],
  ['nothing that was deleted', [made(1, 1), made(2, 2), made(3, 3)], [made(1, 1), made(3, 3)], true, '1 3'],
  [
    'older messages, for whoever reads there',
    [made(1, 1), made(2, 2)],
    [made(2, 2), made(3, 3)],
    false,
    '1 2 3',
  ],
  ['no older ones beyond a gap', [made(1, 1), made(2, 2)], [made(8, 8), made(9, 9)], false, '8 9'],
  ['no deleted beginning', [made(1, 1), made(2, 2)], [made(2, 2), made(3, 3)], true, '2 3'],
])('a thread that is read anew keeps %s', (_, thread, page, isAll, expected) => {
  expect(ids(renewed(thread, page, isAll, []))).toBe(expected)
})

test('a last message that was deleted while nobody heard of it goes, one that has just come stays', () => {
  const before = [made(1, 1), made(2, 2)]
  // Both 2 and 3 are later than the page's last message. Only 2 was there when the page was asked
  // for, so its absence means it was deleted.
  expect(ids(renewed([...before, made(3, 3)], [made(1, 1)], true, before))).toBe('1 3')
})

test('an older page goes before the thread, whatever its order, and nothing doubles', () => {
  const thread = [made(5, 5), failed]
  // Messages 3 and 4 share minute 3, so their ids decide. The failed one is from minute 1 but
  // still comes last, because it isn't stored.
  expect(ids(withOlder(thread, [made(5, 5), made(4, 3), made(3, 3)]))).toBe('3 4 5 temp-2')
})

test('messages written in the same millisecond have ids of their own', () => {
  expect(new Set(Array.from({ length: 50 }, () => temporaryId('gif'))).size).toBe(50)
})

test('runs and days hold across the edge of what is drawn', () => {
  const thread = [
    made(1, 1, { is_mine: false }),
    made(2, 2, { is_mine: false }),
    made(3, 3, { is_mine: false }),
    made(4, 4, { is_mine: true }),
  ]
  const rules = { dayOf: ({ id }: ChatMessage) => (Number(id) < 3 ? 'Yesterday' : 'Today') }
  const told = threadRows(thread, rules, 1).map(
    ({ day, isFirstInGroup, isLastInGroup }) => `${day ?? '-'} ${isFirstInGroup} ${isLastInGroup}`,
  )
  // Message 1 isn't drawn but still counts: 2 gets no day and doesn't begin a group. The new day
  // splits 2 from 3, though one person wrote both.
  expect(told).toEqual(['- false true', 'Today true true', '- true true'])
})

test.each<[Partial<ChatMessage>, string]>([
  [{ content: 'Hi' }, 'Hi'],
  [{ content: 'Hi', is_mine: true }, 'You: Hi'],
  [{ content: '', is_mine: true }, 'No messages yet'],
  [{ content: '🥰', message_type: 'sticker' }, '🥰'],
  [{ content: '{"lat":1}', message_type: 'location' }, '📍 Location'],
  [{ content: '', message_type: 'gift', is_mine: true }, 'You: 🎁 Gift'],
  [
    { content: ' Enjoy ', message_type: 'gift', gifts: [{}, {}, {}] as ChatMessage['gifts'] },
    '🎁 3 gifts · Enjoy',
  ],
])('%j previews as "%s"', (message, line) => {
  expect(previewTextForMessage({ content: '', ...message })).toBe(line)
})

test('a reaction is added and taken back', () => {
  const others = [{ emoji: '🔥', count: 2, user_ids: [8, 9] }]
  const added = toggled(others, '🔥', 1)
  expect(added).toEqual([{ emoji: '🔥', count: 3, user_ids: [8, 9, 1] }])
  expect(toggled(added, '🔥', 1)).toEqual(others)
  // When the last person takes a reaction back, its entry goes too, instead of staying with a
  // count of 0.
  expect(toggled(toggled([], '👍', 1), '👍', 1)).toEqual([])
})

test('what can be looked at once is read by the look', () => {
  const picture = made(1, 1, { is_self_destruct: true })
  // An unopened picture doesn't count as unread yet; `_revealed` makes it so.
  expect(isUnread(picture)).toBe(false)
  expect(isUnread({ ...picture, _revealed: true })).toBe(true)
  expect(isUnread(made(1, 1, { read_at: '2025-03-05' }))).toBe(false)
})
