/*
 * Checks how the shared conversation list copes with answers that come late. The API mock keeps
 * the resolver of each request, so a test decides when each answer arrives, and in which order.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import {
  loadConversations,
  sharedConversations,
  sharedConversationsLoadedAt,
  showMessage,
} from './conversations.ts'

/** Answers the questions that are out, in the order in which they were asked. */
let answers: ((rows: object[]) => void)[]
beforeEach(() => {
  tellSessionEnded()
  answers = []
  vi.stubGlobal('ApiUtils', { get: () => new Promise(answer => answers.push(answer)) })
})
const names = () => sharedConversations.value.map(({ other_user_name }) => other_user_name)
const row = (other_user_id: number, other_user_name: string) => ({
  other_user_id,
  other_user_name,
  unread_count: 0,
})
const asked = () => vi.waitFor(() => expect(answers.length).toBeGreaterThan(0))

test('the next person doesn’t see whom the last one talked with', async () => {
  const loading = loadConversations()
  await asked()
  // The question is still open when the session ends, so Ben's row is dropped on arrival and the
  // time of loading stays 0.
  tellSessionEnded()
  answers[0]!([row(7, 'Ben')])
  await loading
  expect([names(), sharedConversationsLoadedAt.value]).toEqual([[], 0])
})

test('an older answer doesn’t replace a newer one, and no message gets lost on the way', async () => {
  const loading = [loadConversations(), loadConversations()]
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  // Comes while both questions are open, and neither answer knows of Zoe. The message is kept
  // aside and added to the newer answer, which puts her first.
  showMessage({
    sender_id: 9,
    sender_name: 'Zoe',
    content: 'Hi',
    created_at: '2027-01-01T00:00:00Z',
  } as ChatMessage)
  answers[1]!([row(7, 'Ben'), row(8, 'Mia')])
  await loading[1]
  // This question is older than the one already answered, so its shorter list is ignored and Mia
  // stays.
  answers[0]!([row(7, 'Ben')])
  await loading[0]
  expect(names()).toEqual(['Zoe', 'Ben', 'Mia'])
})
