/*
 * Runs the trays with their real drafts, thread and conversation list, while the payment and the
 * purse are replaced. `answers` maps the end of a path to what the service returns, and `bodies`
 * collects what was sent to it. Gift tests steer the outcome through `payGift`, and invitation
 * tests through `answers`. The setup before each test clears both records and opens the
 * conversation with `ben`.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { conversations } from '#core/chat/own-conversations.ts'
import type { GiftCatalogItem } from '#core/records/gifts.ts'
import { changeDraft, draftFor } from '../composer/drafts.ts'
import { state } from '../state.ts'
import { messageOf, openPage, personOf } from '../test-page.ts'
import { putMessage } from '../timeline/messages.ts'
import { gifts, sendGiftFromTray } from './gift.ts'
import { acceptScheduleInvitation, rejectScheduleInvitation, sendScheduleFromTray } from './invitation.ts'
import { toggleGiftTray, toggleScheduleTray, trays } from './trays.ts'

/**
 * Vitest moves `vi.mock` above the imports, so a function that its factory uses has to be created
 * through `vi.hoisted`.
 */
const payGift = vi.hoisted(() => vi.fn())
vi.mock('#web/gifts/pay.ts', () => ({ payGift }))
vi.mock('#web/gifts/purse.ts', () => ({ purse: { read: async () => null } }))

const ben = personOf(2)
let answers: Record<string, unknown>
let bodies: unknown[]
let page: ReturnType<typeof openPage>
beforeEach(() => {
  answers = {}
  bodies = []
  page = openPage((path, { body } = {}) => {
    if (body) bodies.push(JSON.parse(body as string))
    // A path that no entry fits gets an empty list.
    return Object.entries(answers).find(([end]) => path.endsWith(end))?.[1] ?? []
  })
  state.selectedConversation = ben
  // `ben` stands second, so that a sent gift can be seen to move him to the top.
  conversations.become([personOf(3), ben])
})
const rose = { id: 4, name: 'Rose', emoji: '🌹', price_cents: 200 } as GiftCatalogItem
const shown = () => state.currentMessages.map(({ content, status }) => `${content}: ${status}`)

it('shows one tray at a time', () => {
  toggleScheduleTray()
  toggleGiftTray()
  expect(trays.open).toBe('gift')
  toggleGiftTray()
  expect(trays.open).toBe(null)
})

it('sends one gift for two presses, and takes one back that was refused', async () => {
  let end = (_: unknown) => {}
  // Each payment stays open until the test calls `end`, which belongs to the latest call.
  payGift.mockImplementation(() => new Promise(resolve => (end = resolve)))
  const sending = sendGiftFromTray(rose)
  // This press returns at once because `sendingGiftItemId` is set. If it paid as well, the test
  // would hang here, as nothing has called `end` yet.
  await sendGiftFromTray(rose)
  expect([payGift.mock.calls.length, shown()]).toEqual([1, ['🌹 Rose: sending']])
  const reply = { gift_transaction_id: 9, item_emoji: '🌹', item_name: 'Rose', sender_balance_cents: 1234 }
  end({ outcome: 'paid', reply })
  await sending
  expect([shown(), gifts.giftWalletBalance]).toEqual([['🌹 Rose: sent'], '$12.34'])
  expect(conversations.value.value![0]?.last_message_content).toBe('🎁 Gift')

  const refused = sendGiftFromTray(rose)
  // A detail of 101 characters is not shown to the person: the toast has the general text instead.
  end({ outcome: 'refused', error: { status: 400, detail: 'x'.repeat(101) } })
  await refused
  // The refused gift's placeholder is gone, while the one that was paid before stays.
  expect(shown()).toEqual(['🌹 Rose: sent'])
  expect(page.toasts).toEqual(['🌸 🌹 Rose sent!', 'Could not send gift. Please try again.'])
})

it('asks somebody out, and keeps what was written when that fails', async () => {
  const wish = { scheduleDateTime: '2026-03-22T10:30', scheduleLocationName: ' ', scheduleMessage: '' }
  changeDraft(ben, wish)
  // The draft must outlive this failure, since the second attempt below sends it without typing
  // anything again.
  answers['/invitations'] = 503
  await sendScheduleFromTray()
  expect([page.toasts, draftFor(ben)]).toEqual([
    ['Could not send invitation. Please try again.'],
    expect.objectContaining(wish),
  ])
  answers['/invitations'] = { invitation_id: 5 }
  await sendScheduleFromTray()
  const place = { name: 'TBD', address: 'TBD' }
  // The first body belongs to the failed attempt. The blank place has become 'TBD', and an empty
  // note is left out altogether.
  expect(bodies[1]).toEqual({
    receiver_profile_secure_id: 'profile-2',
    proposed_datetimes: ['2026-03-22T10:30'],
    locations: [place],
    from_chat: true,
  })
  // The service's own copy of it.
  putMessage(messageOf(8, 1, 2, { invitation_data: state.currentMessages[0]!.invitation_data }))
  // The card made here and the service's copy share `invitation_id` 5, so one message remains,
  // under the service's id.
  expect(state.currentMessages.map(({ id }) => id)).toEqual([8])
  expect(draftFor(ben).scheduleDateTime).toBe('')
})

it('leaves alone what is typed while an invitation or a gift is on its way', async () => {
  changeDraft(ben, {
    scheduleDateTime: '2026-03-22T10:30',
    scheduleLocationName: 'Soup',
    scheduleMessage: '',
  })
  answers['/invitations'] = { invitation_id: 5 }
  // An empty reply still counts as one, so the gift's own emoji and name fill the toast and the
  // thread is not read again.
  payGift.mockResolvedValue({ outcome: 'paid', reply: {} })
  toggleScheduleTray()
  const sent = [sendScheduleFromTray(), sendGiftFromTray(rose)]
  // The invitation has taken 'Soup' by now, so its success finds another place in the draft and
  // clears nothing.
  changeDraft(ben, { scheduleLocationName: 'Soup at noon' })
  await Promise.all(sent)
  // The paid gift ends the gift tray alone, which leaves the open schedule tray in place.
  expect([trays.open, draftFor(ben).scheduleLocationName]).toEqual(['schedule', 'Soup at noon'])
})

it('answers an invitation once, and reads the thread when that was done elsewhere', async () => {
  const invitation_data = {
    invitation_id: 5,
    status: 'Pending' as const,
    proposed_datetimes: [],
    locations: [],
    message: null,
  }
  putMessage(messageOf(8, 2, 1, { invitation_data }))
  const status = () => state.currentMessages[0]?.invitation_data?.status
  const card = state.currentMessages[0]!
  answers['/reject'] = 404
  // This is the path of the reload that follows the 404. 'Cancelled' can reach the thread through
  // it alone, as declining here would set 'Rejected'.
  answers['/profile-2?limit=30&offset=0'] = [
    { ...card, invitation_data: { ...invitation_data, status: 'Cancelled' } },
  ]
  await rejectScheduleInvitation(card)
  expect([status(), page.toasts]).toEqual(['Cancelled', ['This invitation was already responded to.']])
  answers['/accept'] = {}
  // The first call puts '5:accept' into `answering` before it waits, so the second returns without
  // a request.
  await Promise.all([acceptScheduleInvitation(card), acceptScheduleInvitation(card)])
  expect([status(), page.asked.filter(path => path.endsWith('/accept')).length]).toEqual(['Accepted', 1])
  const open = vi.fn()
  // With the gate closed, accepting ends in the modal, before `answer` is reached.
  vi.stubGlobal('FeatureGates', { canDo: () => false })
  vi.stubGlobal('GateModal', { open })
  await acceptScheduleInvitation(card)
  expect(open).toHaveBeenCalledWith({ feature: 'accept_date', resumeAction: 'message' })
})
