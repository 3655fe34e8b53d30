/*
 * Checks how challenges are sent and taken up, on a page whose server gives whatever answer a test
 * has set. Before each test the page, the dialog and the address are made anew and the games are
 * opened for one partner. A test then sets the answer, acts, and looks at the requests, the
 * address or the message.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { ChatMessage } from '#core/records/chat.ts'
import { state } from '../state.ts'
import { ME, messageOf, openPage, personOf } from '../test-page.ts'
import { findMessage, putMessage } from '../timeline/messages.ts'
import {
  acceptGameInvite,
  gameChoices,
  gameInviteStatusLabel,
  openGamePicker,
  picker,
  sendGameInvite,
} from './challenge.ts'

const BEN = 2
let answer: unknown
let page: ReturnType<typeof openPage>
const alert = vi.fn()
/**
 * The slash in the invite id shows that the id is escaped in the request's path, where a/b becomes
 * a%2Fb.
 */
const invite = (id: number) =>
  messageOf(id, BEN, ME, { message_type: 'game_invite', file_url: '{"invite_id":"a/b","game_id":"lines"}' })

beforeEach(() => {
  // Passed as a function, so that a test can still set the answer after the page is opened.
  page = openPage(() => answer)
  alert.mockReset().mockResolvedValue(true)
  vi.stubGlobal('DialogUtils', { error: alert })
  vi.stubGlobal('location', { href: '' })
  state.selectedConversation = personOf(BEN)
  openGamePicker()
})

it('sends one challenge for two presses, and shows it', async () => {
  answer = []
  // Both presses start before either is answered, so the second meets the first one under way.
  await Promise.all([sendGameInvite(gameChoices[1]!), sendGameInvite(gameChoices[1]!)])
  expect(page.asked.filter(each => !each.includes('/invites/'))).toEqual([
    'POST /api/games/findme/invite',
    'GET /api/messages/conversation/2/profile-2?limit=30&offset=0',
  ])
  expect(picker.gamePickerOpen).toBe(false)
})

it('leaves the games open when a challenge cannot be sent', async () => {
  answer = 500
  await sendGameInvite(gameChoices[0]!)
  expect(alert).toHaveBeenCalledWith('Could not send the game invite')
  expect(picker.gamePickerOpen).toBe(true)
})

// Each row is a reply, the address it leads to, and how many requests three presses make. A reply
// without a game falls back on the card's own, and one without a match leaves the address empty.
// After 503 the message can be pressed again, so the third press asks a second time.
it.each([
  [{ game: 'lines', match_id: 'm 1' }, '/games/line-battle/?match=m%201', 1],
  [{ match_id: 'm1' }, '/games/line-battle/?match=m1', 1],
  [{ game: '../x', match_id: 'm1' }, '/games/..%2Fx/?match=m1', 1],
  [{ game: 'lines' }, '', 1],
  [503, '', 2],
])('leads to the match of %o', async (reply, address, presses) => {
  answer = reply
  putMessage(invite(3))
  await Promise.all([acceptGameInvite(invite(3)), acceptGameInvite(invite(3))])
  await acceptGameInvite(invite(3))
  expect(location.href).toBe(address)
  expect(page.asked).toEqual(Array(presses).fill('POST /api/games/findme/invites/a%2Fb/accept'))
})

it('corrects a challenge that nobody can take up any more', async () => {
  answer = 404
  putMessage(invite(4))
  await acceptGameInvite(invite(4))
  expect(gameInviteStatusLabel(findMessage(4) as ChatMessage)).toBe('Expired')
  expect([page.toasts, alert.mock.calls]).toEqual([['This game invite is no longer available'], []])
})
