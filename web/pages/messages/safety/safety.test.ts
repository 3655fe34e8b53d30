/*
 * Runs the safety features on a page with a scripted backend: last-seen texts, blocking and its
 * undo, the moderation switch, and advice that stays closed. The handler reads two variables at
 * every request: `answers`, by a part of the path, and `refused`, which outranks it for whatever
 * isn't a GET. Tests change them between steps, then compare shared state, toasts and requests.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { conversations } from '#core/chat/own-conversations.ts'
import { blockedPeople } from '#web/blocked/own-blocks.ts'
import { formatPartnerLastSeen } from '../conversations/last-seen.ts'
import { selectConversation } from '../conversations/open.ts'
import { state } from '../state.ts'
import { messageOf, openPage, personOf } from '../test-page.ts'
import { alerts } from './alerts.ts'
import { askToBlock, blocking, onBlockUndo, submitBlockUser, unblockUser } from './blocking.ts'
import { isModerated, toggleAiModeration } from './moderation.ts'
import { dismissSafetyStrip, dismissSafetyTips, showSafetyStrip, showSafetyTips } from './risk.ts'

/**
 * Cleo's secure id is 32 hex digits, so her tips are remembered under it; Ben's `profile-2`
 * doesn't fit that pattern, so his go by user id 2.
 */
const [ben, cleo] = [personOf(2), personOf(3, { other_profile_secure_id: 'a'.repeat(32) })]
let answers: Record<string, unknown>
/** What becomes of every change. */
let refused: unknown
let page: ReturnType<typeof openPage>
beforeEach(async () => {
  localStorage.clear()
  refused = undefined
  answers = { '/conversations': [ben, cleo] }
  page = openPage(
    (path, { method = 'GET' } = {}) =>
      ((method !== 'GET' && refused) || Object.entries(answers).find(([part]) => path.includes(part))?.[1]) ??
      [],
  )
  conversations.follow()
  await conversations.read()
})

const talks = () => conversations.value.value

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE
/**
 * Local noon on 12 January (month 0): even an hour's shift leaves seven days back on Jan 5.
 */
const now = new Date(2026, 0, 12, 12).getTime()
it.each([
  [-MINUTE, 'Active just now'],
  [MINUTE - 1, 'Active just now'],
  [MINUTE, 'Active 1m ago'],
  [DAY - MINUTE, 'Active 23h ago'],
  [DAY, 'Active yesterday'],
  [2 * DAY - 1, 'Active yesterday'],
  [2 * DAY, 'Active 2d ago'],
  [7 * DAY, 'Active Jan 5'],
])('%d ms away is "%s"', (age, text) => {
  expect(formatPartnerLastSeen(new Date(now - age).toISOString(), now)).toBe(text)
})

it('blocks whom the dialog was opened for, whoever is open by then, and takes it back', async () => {
  state.selectedConversation = ben
  askToBlock(ben)
  state.selectedConversation = cleo
  // No reason is given yet, so this sends nothing: the single toast expected below belongs to the
  // 500.
  await submitBlockUser()
  blocking.reason = 'Other'
  answers['/api/block'] = 500
  await submitBlockUser()
  expect([blocking.to, page.toasts]).toEqual([ben, ['Could not block user. Please try again.']])
  // Only the answer gets lost.
  answers['/api/block'] = [{ profile_secure_id: 'profile-2' }]
  refused = new TypeError('Failed to fetch')
  // The request rejects, yet the block counts as done, because the list of blocked people names
  // profile-2. That answer has no nickname, so `Person 2` comes from the record that blockNow made
  // of Ben.
  await submitBlockUser()
  expect([talks(), state.selectedConversation, blocking.to]).toEqual([[cleo], cleo, null])
  expect(blockedPeople.value.value!.map(({ nickname }) => nickname)).toEqual(['Person 2'])

  refused = 500
  await onBlockUndo()
  expect([talks(), page.toasts.at(-1)]).toEqual([[cleo], 'Failed to unblock user'])
  refused = undefined
  await unblockUser('profile-2')
  await vi.waitFor(() => expect([talks(), blockedPeople.value.value]).toEqual([[ben, cleo], []]))
})

it('a late answer about one person holds up no other one', async () => {
  // A promise that never settles keeps Ben's first request running, so his second sends nothing
  // while Cleo's goes out: three calls, two POSTs.
  refused = new Promise(() => {})
  for (const person of [ben, ben, cleo]) {
    askToBlock(person)
    blocking.reason = 'Other'
    void submitBlockUser()
  }
  await vi.waitFor(() => expect(page.asked.filter(request => request.startsWith('POST'))).toHaveLength(2))
})

it('takes all alerts away when they are switched off', async () => {
  alerts.messageAlerts = { 5: {} as never }
  answers['/moderation-settings'] = 500
  // The setting counts as on until it is known, so both toggles wish for off: the refused one
  // leaves alert 5, the accepted one clears it.
  await toggleAiModeration()
  expect([isModerated.value, Object.keys(alerts.messageAlerts)]).toEqual([true, ['5']])
  answers['/moderation-settings'] = {}
  await toggleAiModeration()
  expect([isModerated.value, alerts.messageAlerts]).toEqual([false, {}])
})

it('keeps advice closed for the person for whom it was closed', async () => {
  answers['/chat-context/'] = { risk_level: 'moderate', banner_text: 'Careful' }
  const open = async (partner: typeof ben) => {
    await selectConversation(partner)
    await new Promise(resolve => setTimeout(resolve))
    return [showSafetyStrip.value, showSafetyTips.value]
  }
  expect(await open(ben)).toEqual([true, true])
  dismissSafetyStrip()
  dismissSafetyTips()
  expect(await open(cleo)).toEqual([true, true])
  dismissSafetyTips()
  // The flags of the conversation began anew with this opening, so the stored keys are what keeps
  // both closed.
  expect(await open(ben)).toEqual([false, false])
  expect(Object.keys(localStorage).sort()).toEqual([
    'jwt',
    'safety_strip_v1_2',
    'safety_tips_dismissed_2',
    `safety_tips_dismissed_${'a'.repeat(32)}`,
  ])
  localStorage.clear()
  answers['/conversation/'] = [messageOf(1, 3, 1)]
  // With the storage empty the strip is back; the tips stay away because the thread now has a
  // message.
  expect(await open(cleo)).toEqual([true, false])
})
