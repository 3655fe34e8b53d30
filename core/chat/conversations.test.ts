/*
 * Checks how a list of conversations changes with a message or with other news of a person,
 * without a backend. Both rows start with one unread message at noon and news comes at 12:05
 * unless a test says otherwise, so order and counts show what each step did.
 */
import { expect, test } from 'vitest'
import type { ChatMessage, ConversationSummary } from '../records/chat.ts'
import { caughtUp, type MessageNews, withChange, withMessage } from './conversations.ts'

const noon = '2027-01-05T12:00:00Z'
const row = (other_user_id: number, more: Partial<ConversationSummary> = {}) =>
  ({
    other_user_id,
    other_user_name: `p${other_user_id}`,
    unread_count: 1,
    last_message_time: noon,
    ...more,
  }) as ConversationSummary
const list = [row(7), row(42)]
/**
 * The message is spread last, so that a test can replace the time, as the one for late answers
 * does.
 */
const news = (message: object, isReading = false): MessageNews => ({
  message: { created_at: '2027-01-05T12:05:00Z', ...message } as ChatMessage,
  preview: 'Hi',
  isReading,
})
/** Who stands in the list, with how many unread messages. */
const shown = (rows: readonly Readonly<ConversationSummary>[] | null) =>
  rows?.map(({ other_user_id, unread_count }) => `${other_user_id}: ${unread_count}`).join() ?? null

// Expected is the list from top to bottom as "id: unread". In the first case 42 goes from 1 to 2
// and passes 7; a message that counts nothing moves its row up all the same. Null means that the
// list can't be brought up to date from the message alone.
test.each([
  ['is counted and comes first', { sender_id: 42 }, false, '42: 2,7: 1'],
  ['finds its row by an id that is text', { sender_id: '42' }, false, '42: 2,7: 1'],
  ['is read where its chat is open', { sender_id: 42 }, true, '42: 1,7: 1'],
  ['of one’s own counts nothing', { sender_id: 1, recipient_id: 42, is_echo: true }, false, '42: 1,7: 1'],
  ['of one’s own to somebody new is the backend’s', { recipient_id: 9, is_echo: true }, false, null],
  ['from somebody new makes a row', { sender_id: 9, sender_name: 'Zoe' }, false, '9: 1,7: 1,42: 1'],
  ['from somebody without a name is the backend’s', { sender_id: 9 }, false, null],
])('a message %s', (_, message, isReading, expected) => {
  expect(shown(withMessage(list, news(message, isReading)))).toBe(expected)
})

test('somebody new is there, and known by what older backends call them, too', () => {
  // The id is text here, and the new row must hold it as the number 9.
  const message = { sender_id: '9', senderName: 'Zoe', senderAvatar: '/z.svg', senderProfileSecureId: 'zz' }
  expect(withMessage([], news(message))?.[0]).toMatchObject({
    other_user_id: 9,
    other_user_name: 'Zoe',
    other_user_avatar: '/z.svg',
    other_profile_secure_id: 'zz',
    last_message_content: 'Hi',
    status: 'online',
  })
})

test('an answer that was on its way keeps what came meanwhile, and counts nothing twice', () => {
  const meanwhile = [
    news({ sender_id: 42 }),
    news({ sender_id: 9 }),
    news({ sender_id: 7, created_at: noon }),
  ]
  // 42 wrote after its row's noon, so it is counted and moves up. 9 has no name, which leaves the
  // list as it was. 7's message is from noon exactly, the time its row already shows, so it counts
  // as known.
  expect(shown(meanwhile.reduce(caughtUp, list))).toBe('42: 2,7: 1')
  // This answer already includes the message of 12:05, so 42 stays at 2 instead of going to 3.
  const knowing = [row(42, { last_message_time: '2027-01-05T12:05:00Z', unread_count: 2 }), row(7)]
  expect(shown(meanwhile.reduce(caughtUp, knowing))).toBe('42: 2,7: 1')
})

test('news of somebody who isn’t in the list change nothing', () => {
  // The very same array must come back, not an equal copy.
  expect(withChange(list, 9, { online: true })).toBe(list)
  expect(withChange(list, '42', { online: true })[1]).toMatchObject({ other_user_id: 42, online: true })
})
