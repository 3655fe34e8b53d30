// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { tellSessionEnded } from '../page/session-end.ts'
import type { ChatMessage, ConversationSummary } from '../records/chat.ts'
import { conversationEvents, conversations, showMessage, showSent } from './own-conversations.ts'

/**
 * The fixed time is five minutes older than the message that hear() brings.
 */
const row = (other_user_id: number, unread_count: number, more: Partial<ConversationSummary> = {}) =>
  ({
    other_user_id,
    last_message_time: '2027-01-05T12:00:00Z',
    unread_count,
    ...more,
  }) as ConversationSummary
const hear = (sender_id: number) =>
  showMessage({
    message: { sender_id, created_at: '2027-01-05T12:05:00Z' } as ChatMessage,
    preview: 'Hi',
    isReading: false,
  })
/** Answers the questions that are out, in the order in which they were asked. */
let answers: ((rows: object[]) => void)[]
const shown = () =>
  conversations.value.value?.map(({ other_user_id, unread_count }) => `${other_user_id}: ${unread_count}`)

beforeEach(async () => {
  // The list is shared by the whole module, so what one test left there must not reach the next.
  tellSessionEnded()
  answers = []
  vi.stubGlobal('ApiUtils', { get: () => new Promise(answer => answers.push(answer)) })
  conversations.follow()
  const first = conversations.read()
  // Only once the question is out is there an answer to give.
  await vi.waitFor(() => expect(answers).toHaveLength(1))
  answers[0]!([row(7, 1), row(8, 0)])
  await first
})

test('a message is counted once, whether or not the answer on its way knows it', async () => {
  // First the answer already counts the message of 12:05, then it still has the state of 12:00.
  // Both must end at 1.
  for (const known of [row(8, 1, { last_message_time: '2027-01-05T12:05:00Z' }), row(8, 0)]) {
    const reading = conversations.read()
    hear(8)
    answers.at(-1)!([known, row(7, 1)])
    await reading
    expect(shown()).toEqual(['8: 1', '7: 1'])
    // Without this the second round would start with 8 at 1.
    conversations.become([row(7, 1), row(8, 0)])
  }
})

test('of somebody without a name, only the service knows who it is', () => {
  hear(9)
  // The first question is from the setup; the second comes because showMessage finds no row for 9
  // and expires the list.
  expect(answers).toHaveLength(2)
})

test('what is sent comes first, also to somebody who has only just been found', () => {
  showSent('Hello', 8)
  showSent('Hello', 9)
  // Without a row to add, 9 is left out, while 8 has moved ahead of 7.
  expect(shown()).toEqual(['8: 0', '7: 1'])
  showSent('Hello', 9, row(9, 0))
  expect(shown()).toEqual(['9: 0', '8: 0', '7: 1'])
})

test('what was read on another device is found out, once this one has counted what is read here', () => {
  vi.useFakeTimers()
  const tell = (unread_count: number) => conversationEvents.unread_count!({ unread_count })
  tell(1)
  vi.advanceTimersByTime(1500)
  // The list also adds up to 1, so nothing is asked.
  expect(answers).toHaveLength(1)
  conversations.become([row(7, 2), row(8, 1)])
  tell(2)
  tell(1)
  vi.advanceTimersByTime(1500)
  // The list adds up to 3. The second news replaces the timer of the first, so 3 > 1 leads to one
  // question, not two.
  expect(answers).toHaveLength(2)
  tell(0)
  // Zero leaves no doubt whose messages were read, so it shows without waiting.
  expect(shown()).toEqual(['7: 0', '8: 0'])
  vi.useRealTimers()
})
