/*
 * Runs the safety composables without a component: the alerts on messages, then the block with its
 * time for undoing. Toasts end up in `said`, steps away from the chat in `back`, and requests in
 * `send`, which throws as long as `fails` is true. All of it is reset before each test, and since
 * the timers are fake, the five seconds pass only when a test moves them on.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import type { ReportModalOptions } from '#core/globals/modals.ts'
import { usePartner } from '../usePartner.ts'
import { useChatBlock } from './useChatBlock.ts'
import { useMessageAlerts } from './useMessageAlerts.ts'

const back = vi.fn()
// Vitest lifts this call above the imports. That works because `back` is read only when
// `useRouter` is called, long after it has been set.
vi.mock('vue-router', async original => ({
  ...(await original<object>()),
  // Both ways out lead to one spy, so a test counts that the chat was left and not how.
  useRouter: () => ({ back, replace: back }),
}))

const partner = { userId: 42, name: 'Jonas', secureId: 'j1' }
const said: string[] = []
let fails: boolean
const send = vi.fn(async (..._: unknown[]) => {
  if (fails) throw new Error('no')
  return {}
})
beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  said.length = 0
  fails = false
  back.mockClear()
  send.mockClear()
  vi.stubGlobal('ApiUtils', { post: send, delete: send, get: async () => [] })
  vi.stubGlobal('ToastUtils', { show: (text: string) => said.push(text) })
})

test('an alert that was closed stays closed, in this conversation and after a restart', () => {
  const open = (userId = 42) => useMessageAlerts({ ...partner, userId }, ref(false))
  const first = open()
  first.loadPersistedAlerts([{ message_id: 5, title: 'Stored' }, { message_id: 6 }])
  // A live alert replaces the stored one, and loading the stored ones again doesn't overwrite it.
  first.onSafetyAlert({ message_id: 5, title: 'New' })
  first.loadPersistedAlerts([{ message_id: 5, title: 'Stored' }])
  expect(first.messageAlerts.value[5]?.title).toBe('New')
  first.dismissMessageAlert(5)
  first.onSafetyAlert({ message_id: 5 })
  expect(Object.keys(first.messageAlerts.value)).toEqual(['6'])

  // A second instance for the same person plays the restart. The one for person 43 shows that
  // closing message 5 counts only in its own conversation.
  const again = open()
  again.loadPersistedAlerts([{ message_id: 5 }, { message_id: 6 }])
  expect(Object.keys(again.messageAlerts.value)).toEqual(['6'])
  const other = open(43)
  other.loadPersistedAlerts([{ message_id: 5 }])
  expect(Object.keys(other.messageAlerts.value)).toEqual(['5'])
})

test('"Block & Report" reports first and asks for the reason of the block after that', () => {
  const isAsking = ref(false)
  const forms: ReportModalOptions[] = []
  const { onSafetyAlert, onAlertBlockAndReport, messageAlerts } = useMessageAlerts(partner, isAsking)
  onSafetyAlert({ message_id: 5, category: 'grooming', sender_id: 42 })
  vi.stubGlobal('ReportModal', { open: (options: ReportModalOptions) => forms.push(options) })
  onAlertBlockAndReport(5)
  expect(forms[0]).toMatchObject({
    userId: 42,
    userNickname: 'Jonas',
    prefill: { message_id: 5, category: 'grooming' },
  })
  // The alert goes at once, but the question for the reason waits until the report is submitted.
  expect([isAsking.value, messageAlerts.value[5]]).toEqual([false, undefined])
  forms[0]!.onSubmitted!()
  expect(isAsking.value).toBe(true)

  isAsking.value = false
  // Without a report form there is nothing to wait for, so the reason is asked for immediately.
  vi.stubGlobal('ReportModal', undefined)
  onAlertBlockAndReport(6)
  expect(isAsking.value).toBe(true)
})

/**
 * The composable cleans up when its scope ends, so stopping the scope is the same as leaving the
 * chat.
 */
const blocking = () => {
  const scope = effectScope()
  const block = scope.run(() => useChatBlock({ partner, showMoreMenu: ref(true) }))!
  return { ...block, leaveChat: () => scope.stop() }
}

test('a block can be undone for five seconds; then the chat closes', async () => {
  const { onBlockReason, undoBlock, showBlockUndo, blockEvidenceUrl } = blocking()
  // Blanks alone are no evidence: the request must go out without `evidence_url`.
  blockEvidenceUrl.value = '  '
  await onBlockReason('Hater')
  expect(send).toHaveBeenCalledWith(
    '/api/block',
    { profile_secure_id: 'j1', reason: 'Hater' },
    expect.anything(),
  )
  // One millisecond before the end the offer still stands. The 5000 after the undo would set off
  // the timer if it hadn't been cleared.
  vi.advanceTimersByTime(4999)
  expect([showBlockUndo.value, back.mock.calls.length]).toEqual([true, 0])
  await undoBlock()
  vi.advanceTimersByTime(5000)
  expect([said, showBlockUndo.value, back.mock.calls.length]).toEqual([['Block undone'], false, 0])

  await onBlockReason('Hater')
  vi.advanceTimersByTime(5000)
  expect(back).toHaveBeenCalledTimes(1)
})

test('a block that fails keeps the chat, one that can’t be undone closes it', async () => {
  const { onBlockReason, undoBlock, showBlockUndo } = blocking()
  fails = true
  await onBlockReason('Hater')
  expect([said, showBlockUndo.value]).toEqual([['Could not block user. Please try again.'], false])
  // The second try gets through only because a failed one releases `isBlocking`.
  fails = false
  await onBlockReason('Hater')
  fails = true
  // Now `get` lists the person as blocked, unlike the empty list that `beforeEach` sets.
  const list = async () => [{ profile_secure_id: 'j1' }]
  vi.stubGlobal('ApiUtils', { post: send, delete: send, get: list })
  await undoBlock()
  // No timer was moved on here: the failed undo itself closes the chat, and does so once.
  expect([said.at(-1), back.mock.calls.length]).toEqual(['Could not undo block. Please try again.', 1])
})

test('whoever has left the chat by then isn’t led anywhere', async () => {
  const { onBlockReason, leaveChat } = blocking()
  await onBlockReason('Other')
  leaveChat()
  vi.advanceTimersByTime(6000)
  await flushPromises()
  expect(back).not.toHaveBeenCalled()
})

test('whom the address doesn’t name can be blocked as soon as they have written', async () => {
  const scope = effectScope()
  const { partner, fillIn } = scope.run(() => usePartner({ otherUserId: '42', profileSecureId: '' }))!
  // `partner` was handed out before its id was known, so the same object has to carry the id
  // afterwards.
  await fillIn('j1')
  await scope.run(() => useChatBlock({ partner, showMoreMenu: ref(true) }))!.onBlockReason('Other')
  expect(send.mock.lastCall![1]).toEqual({ profile_secure_id: 'j1', reason: 'Other' })
  scope.stop()
})
