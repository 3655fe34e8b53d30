/*
 * Takes a text from the composer to the list of scheduled messages, through the send-later dialog
 * and a confirmation that first fails and then succeeds. Requests are answered from `answers`, by
 * the end of their path, and their bodies are gathered in `bodies`. The clock starts at 22:10 on
 * 13 January 2026, from which the expected times follow.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { selectConversation } from '../conversations/open.ts'
import { state } from '../state.ts'
import { openPage, personOf } from '../test-page.ts'
import { changeDraft, draftFor } from './drafts.ts'
import { confirmSchedule, later, openSendLater, scheduledMessages } from './later.ts'

const [ben, cleo] = [personOf(2), personOf(3)]
let answers: Record<string, unknown>
let bodies: Record<string, unknown>[]
let page: ReturnType<typeof openPage>
beforeEach(async () => {
  answers = {}
  bodies = []
  page = openPage((path, { body } = {}) => {
    if (body) bodies.push(JSON.parse(body as string))
    // A path that no key matches gets an empty list.
    return Object.entries(answers).find(([end]) => path.endsWith(end))?.[1] ?? []
  })
  changeDraft(ben, { messageText: '' })
  vi.useFakeTimers({ now: new Date(2026, 0, 13, 22, 10) })
  await selectConversation(ben)
  return () => void vi.useRealTimers()
})

it('schedules what stands in the composer for tomorrow at nine', async () => {
  openSendLater()
  expect([later.to, page.toasts]).toEqual([null, ['Type a message first before scheduling.']])
  changeDraft(ben, { messageText: ' Good morning ' })
  openSendLater()
  // Six minutes after 22:10 is 22:16, and thirty days after 13 January is 12 February; nine
  // o'clock is on the next calendar day.
  expect(later).toMatchObject({
    sendLaterAt: '2026-01-14T09:00',
    minScheduleTime: '2026-01-13T22:16',
    maxScheduleTime: '2026-02-12T22:10',
  })
  answers['/schedule'] = 400
  await confirmSchedule()
  expect([page.toasts.at(-1), draftFor(ben).messageText]).toEqual([
    'Failed to schedule message',
    ' Good morning ',
  ])

  const scheduled_at = new Date(2026, 0, 14, 9).toISOString()
  answers['/schedule'] = { scheduled_at }
  answers['/scheduled/2'] = [{ scheduled_message_id: 4, content: 'Good morning', scheduled_at }]
  await confirmSchedule()
  expect(bodies.at(-1)).toEqual({
    recipient_id: 2,
    content: 'Good morning',
    message_type: 'text',
    scheduled_at,
  })
  expect([draftFor(ben).messageText, later.to]).toEqual(['', null])
  const shown = () => scheduledMessages.value.map(({ id, status }) => `${id} ${status}`)
  expect(shown()).toEqual(['sched_4 scheduled'])
  // The list belongs to the open conversation, so Ben's text must not show in Cleo's.
  await selectConversation(cleo)
  expect([shown(), state.selectedConversation]).toEqual([[], cleo])
})
