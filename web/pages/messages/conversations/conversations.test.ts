/*
 * Tests the list, the opening of conversations, live messages and presence together, against a
 * faked service. `answers` holds the replies, `page.asked` collects the requests and `page.toasts`
 * what the person was told. Modules keep their state between tests: incoming.ts remembers the ids
 * it has counted, so a message for a conversation that isn't open needs an id that no earlier test
 * has used up.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { conversations, unreadCount } from '#core/chat/own-conversations.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { state } from '../state.ts'
import { ME, messageOf, openPage, personOf } from '../test-page.ts'
import { loadMessages } from '../timeline/load.ts'
import { handleNewMessage } from './incoming.ts'
import { selectConversation } from './open.ts'
import { isTyping, showTyping, stopTyping, updateUserStatus } from './presence.ts'

const [BEN, CLEO, DAN] = [2, 3, 4]
/**
 * Ben's two unread messages are the only ones at the start, so a total of 2 below means that
 * nothing was added.
 */
const [ben, cleo] = [personOf(BEN, { unread_count: 2 }), personOf(CLEO)]

/** What the service answers by the beginning of the address. */
let answers: Record<string, unknown>
let page: ReturnType<typeof openPage>
const sounds = { playMessageReceived: vi.fn(), playGiftSound: vi.fn() }
const rows = () =>
  conversations.value.value!.map(
    ({ other_user_name: name, last_message_content: last, unread_count: unread }) =>
      `${name}: ${last} (${unread})`,
  )
const open = () => state.selectedConversation?.other_user_id

beforeEach(async () => {
  // The slash at the end keeps the two apart: the address of the list doesn't begin with
  // 'conversation/'.
  answers = { '/api/messages/conversations': [ben, cleo], '/api/messages/conversation/': [] }
  page = openPage(path => Object.entries(answers).find(([start]) => path.startsWith(start))?.[1])
  conversations.follow()
  await conversations.read()
  // Forgets the request for the list just made, so that tests see only their own.
  page.asked.length = 0
  vi.stubGlobal('SoundUtils', { ...sounds, getGiftSoundTierForAmount: () => 'diamond' })
  for (const sound of Object.values(sounds)) sound.mockClear()
  // `with` is there to be replaced, `theme` to show that other parameters survive.
  history.replaceState(history.state, '', '/messages/?with=x&theme=dark')
  document.body.innerHTML = '<i id="messages-unread-badge"></i>'
  // With focus, a message of the open conversation makes no sound; a test that wants one overrides
  // this.
  vi.spyOn(document, 'hasFocus').mockReturnValue(true)
})

it('counts and tells a message of another conversation once', () => {
  const message = messageOf(9, CLEO, ME, { content: 'Hello' })
  handleNewMessage(message)
  handleNewMessage(message)
  // Cleo's row has moved above Ben's, and the second telling has not raised her count to 2.
  expect(rows()).toEqual(['Person 3: Hello (1)', 'Person 2:  (2)'])
  expect(page.toasts).toEqual(['New message from Person 3'])
  expect(sounds.playMessageReceived).toHaveBeenCalledOnce()
})

it('puts a message of the open conversation into it, with a sound only for who looks elsewhere', async () => {
  await selectConversation(cleo)
  handleNewMessage(messageOf(9, CLEO, ME))
  handleNewMessage(messageOf(9, CLEO, ME))
  expect([state.currentMessages.length, unreadCount(), page.toasts]).toEqual([1, 2, []])
  expect(sounds.playMessageReceived).not.toHaveBeenCalled()
  // The clock must be faked before the gift arrives, because its sound is scheduled with a timeout
  // of 150 ms.
  vi.useFakeTimers()
  vi.spyOn(document, 'hasFocus').mockReturnValue(false)
  handleNewMessage(messageOf(10, CLEO, ME, { message_type: 'gift' }))
  vi.advanceTimersByTime(150)
  expect(sounds.playGiftSound).toHaveBeenCalledWith('diamond')
  vi.useRealTimers()
})

it('makes a row for somebody new who says their name, and asks for the list otherwise', async () => {
  handleNewMessage(messageOf(11, DAN, ME, { sender_name: 'Dan', content: 'New here' }))
  expect(rows()[0]).toBe('Dan: New here (1)')
  // The toast is made before the list gets Dan's row, so his name isn't found there yet.
  expect(page.toasts).toEqual(['New message from Someone'])
  // Person 5 has no row and the message brings no name, so only the service can tell who that is.
  handleNewMessage(messageOf(10, ME, 5, { is_echo: true }))
  await vi.waitFor(() => expect(page.asked).toEqual(['GET /api/messages/conversations']))
})

// Each row is a fault and the number of toasts it may cause. An error without a status counts as
// 500, which is why the failed fetch is told; the ended session is left out by its message.
it.each([
  [503, 1],
  [404, 0],
  [new TypeError('Failed to fetch'), 1],
  [new Error('Authentication required'), 0],
])('tells that there is no list, if the person can do something about it: %s', async (fault, toasts) => {
  answers['/api/messages/conversations'] = fault
  await conversations.read()
  // As long as an earlier list is still shown, even a 503 stays silent.
  expect([rows().length, page.toasts]).toEqual([2, []])
  tellSessionEnded()
  await conversations.read()
  // The watcher that shows the toast runs after the change, not within it.
  await nextTick()
  expect(page.toasts).toHaveLength(toasts)
})

it('opens a conversation: reads it, marks it and names it in the address', async () => {
  answers['/api/messages/conversation/'] = [
    messageOf(1, BEN, ME),
    messageOf(2, BEN, ME, { is_self_destruct: true }),
  ]
  await selectConversation(ben)
  // Opening also asks for safety alerts, which don't matter here. Of the rest, the messages must
  // come before the mark.
  expect(page.asked.filter(path => !path.includes('safety'))).toEqual([
    'GET /api/messages/conversation/2/profile-2?limit=30&offset=0',
    'POST /api/messages/mark-read-conversation/2',
  ])
  // What can be looked at once is only read by the look.
  expect(state.currentMessages.map(({ read_at }) => !!read_at)).toEqual([true, false])
  expect([unreadCount(), location.search]).toEqual([0, '?with=profile-2&theme=dark'])
  expect(document.getElementById('messages-unread-badge')!.className).toBe('hidden')
})

it('takes nothing for read that did not load, until it is there', async () => {
  answers['/api/messages/conversation/'] = 503
  await selectConversation(ben)
  // The unread count is lowered only after a successful load, so both the badge and the service
  // still say unread.
  expect([unreadCount(), page.asked.some(path => path.includes('mark-read'))]).toEqual([2, false])
  answers['/api/messages/conversation/'] = [messageOf(1, BEN, ME)]
  // Loads again without selecting again; the marking has to follow from the load alone.
  await loadMessages(BEN)
  await vi.waitFor(() => expect(state.currentMessages[0]!.read_at).toBeTruthy())
  expect(unreadCount()).toBe(0)
})

it('lets nothing of a conversation that was left reach the next one', async () => {
  answers['/api/messages/conversation/2'] = [messageOf(1, BEN, ME)]
  answers['/api/messages/safety-alerts/2'] = [{ message_id: 1, title: 'Of Ben' }]
  // Both are started before either has loaded, so Ben's messages arrive when Cleo is already open.
  const first = selectConversation(ben)
  const second = selectConversation(cleo)
  await Promise.all([first, second])
  expect([open(), state.currentMessages, location.search]).toEqual([CLEO, [], '?with=profile-3&theme=dark'])
  // Cleo has nothing unread, so any mark-read request could only be Ben's.
  expect(page.asked.some(path => path.includes('safety-alerts/2') || path.includes('mark-read'))).toBe(false)

  // The same while the first one is being marked as read.
  let answerMark = () => {}
  // Holds the reply back until answerMark is called, which lets the test switch conversations in
  // between.
  answers['/api/messages/mark-read-conversation'] = new Promise<object>(resolve => {
    answerMark = () => resolve({})
  })
  const again = selectConversation(ben)
  await vi.waitFor(() => expect(page.asked.at(-1)).toContain('mark-read-conversation/2'))
  await selectConversation(cleo)
  handleNewMessage(messageOf(5, CLEO, ME))
  answerMark()
  await again
  // Ben's late reply would otherwise stamp Cleo's new message as read, as it goes over whatever is
  // in view.
  expect(state.currentMessages[0]!.read_at).toBeUndefined()
  expect(location.search).toBe('?with=profile-3&theme=dark')
})

it('shows somebody as typing until three seconds after the last sign', () => {
  vi.useFakeTimers()
  showTyping(BEN)
  vi.advanceTimersByTime(2000)
  // The second sign, with the id as a string, restarts the three seconds: at 2000 ms it moves the
  // end from 3000 to 5000.
  showTyping('2')
  vi.advanceTimersByTime(2999)
  expect(isTyping(BEN)).toBe(true)
  vi.advanceTimersByTime(1)
  expect(isTyping(BEN)).toBe(false)
  showTyping(BEN)
  stopTyping(BEN)
  expect(isTyping(BEN)).toBe(false)
  vi.useRealTimers()
})

// A status outweighs `online`: idle counts as there even with online false. Without a status,
// `online` decides between 'online' and 'offline'.
it.each([
  [{ status: 'in_call' as const }, ['in_call', true]],
  [{ online: false }, ['offline', false]],
  [{ online: true }, ['online', true]],
  [{ status: 'idle' as const, online: false }, ['idle', true]],
])('knows from %o whether somebody is there', async (news, known) => {
  await selectConversation(ben)
  updateUserStatus(BEN, news)
  // The list and the open conversation hold separate copies, and both must change.
  for (const person of [conversations.value.value![0]!, state.selectedConversation!])
    expect([person.status, person.online]).toEqual(known)
})
