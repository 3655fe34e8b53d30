/*
 * Runs the thread and the sending of a chat together against a stubbed backend, stubbed toasts and
 * a connection that the tests switch. A test lines up replies with `answers`, opens a chat with
 * `open`, and lets `soon` work off the pending promises before it looks at rows, requests and
 * storage. The mocks, `said` and `localStorage` are shared and reset before each test. Sending
 * outlives a chat's scope, so each test also ends the session.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { computed, effectScope, nextTick, ref } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { SendMessageRequest } from '#core/records/chat.ts'
import { useThread } from '../thread/useThread.ts'
import { draftText } from './draft-text.ts'
import { withEmoji } from './emoticons.ts'
import { useSending } from './useSending.ts'

const isConnected = ref(true)
const isOffline = computed(() => !isConnected.value)
// Vitest lifts this call above the imports. The refs are read only when `useConnectionState` is
// called, and by then they exist.
vi.mock('../../realtime/useConnectionState.ts', () => ({
  useConnectionState: () => ({ isConnected, isOffline }),
}))

type Reply = object | null
const post = vi.fn<(path: string, body: SendMessageRequest) => Promise<Reply>>()
const upload = vi.fn<(path: string, form: FormData) => Promise<Reply>>()
const get = vi.fn<(path: string) => Promise<unknown>>()
const del = vi.fn(async (_: string) => null)
/**
 * The person is read from the middle part of the token, so the parts around it can be anything.
 */
const signIn = (uid: number) => localStorage.setItem('jwt', `x.${btoa(JSON.stringify({ uid }))}.x`)
/**
 * Every attempt counts, so a text that was tried twice stands here twice.
 */
const sent = () => post.mock.calls.map(([, { content }]) => content)
/**
 * Toasts and gates land in the same list, in the order in which they came.
 */
const said: string[] = []

/**
 * It goes on counting from test to test, so no expectation can build on a number from here.
 */
let id = 70
/** What the backend answers, one after another; a number refuses with that status, null never comes. */
function answers(...given: (number | Reply | undefined)[]) {
  // Replies are used up in the order of the calls to `post`, whichever text a call carries.
  // Further calls of `answers` add to the end of the line.
  for (const each of given)
    post.mockImplementationOnce(async (_, { client_id }) => {
      if (typeof each === 'number') throw Object.assign(new Error('No'), { status: each })
      if (each === null) throw new TypeError('Failed to fetch')
      // Both `{}` and undefined add nothing and stand for plain success.
      return { id: ++id, client_id, ...each }
    })
}

let scope: ReturnType<typeof effectScope>
/** Ana's chat with Ben, until the next one is opened. */
function open(profileSecureId = 'b') {
  // Opening a chat leaves the one before, as changing screens would. What that one was sending
  // goes on.
  scope?.stop()
  scope = effectScope()
  return scope.run(() => {
    // The thread gets the same secure id each time; only the sending side sees the one that a test
    // passes.
    const thread = useThread({ otherUserId: '2', profileSecureId: 'b', isAtEnd: () => true })
    const sending = useSending({
      otherUserId: '2',
      profileSecureId,
      thread,
      onGate: gate => void said.push(gate),
      onWrite: () => {},
      onSent: () => {},
    })
    const shown = () => thread.messages.value.map(({ content, status }) => `${content}: ${status}`)
    return { thread, sending, shown, last: () => thread.messages.value.at(-1)! }
  })!
}
const soon = async () => {
  // Forty turns let long chains of promises finish without a timer. `nextTick` then lets the
  // watchers run.
  for (let turn = 0; turn < 40; turn++) await Promise.resolve()
  await nextTick()
}

beforeEach(() => {
  localStorage.clear()
  signIn(1)
  isConnected.value = true
  said.length = 0
  post.mockReset()
  del.mockClear()
  get.mockReset().mockResolvedValue([])
  vi.stubGlobal('ApiUtils', { get, post, upload, delete: del })
  vi.stubGlobal('ToastUtils', { show: (text: string) => said.push(text) })
})
afterEach(() => {
  scope.stop()
  // Without this, messages still waiting in memory would reach the next test, although its storage
  // is empty.
  tellSessionEnded()
})

it('sends what was written without a connection later, once and in order, and for its writer only', async () => {
  isConnected.value = false
  const first = open()
  // Not awaited: the three are written in one go, and each has to be queued in that order.
  for (const text of ['One', 'Two', 'Three']) void first.sending.sendText(text)
  expect(first.shown()).toEqual(['One: queued', 'Two: queued', 'Three: queued'])
  const key = 'lu:queued-chat:2:b'
  expect(JSON.parse(localStorage[key])).toMatchObject([
    { content: 'One', message_type: 'text', user_id: 1 },
    {},
    {},
  ])

  isConnected.value = true
  // Somebody else signs in before the watchers learn of the connection, so nothing may go out
  // under the new name.
  signIn(3)
  expect(open().shown()).toEqual([])
  await soon()
  expect(sent()).toEqual([])

  signIn(1)
  // Only One and Two get a reply of their own. Three gets the bare undefined of the mock and
  // counts as sent all the same.
  answers({}, 400)
  const again = open()
  await soon()
  expect(again.shown()).toEqual(['One: sent', 'Two: failed', 'Three: sent'])
  // This reply is meant for the retry below. If the return of the connection sent Two again, it
  // would use the reply up and Two would show as sent.
  answers({})
  isConnected.value = false
  await soon()
  isConnected.value = true
  await soon()
  expect(again.shown()).toEqual(['One: sent', 'Two: failed', 'Three: sent'])
  const ids = post.mock.calls.map(([, { client_id }]) => client_id)
  const [two] = again.thread.messages.value.slice(1)
  await again.sending.retry(two as never)
  // The retry keeps the `client_id` of the first attempt, here the second of three.
  expect(post.mock.lastCall![1]).toMatchObject({ content: 'Two', client_id: ids[1] })
  // Nothing is left in storage but the sign-in: the queue is gone with its last message.
  expect(Object.keys(localStorage)).toEqual(['jwt'])
})

it('sends what was written at an address without the secure id from the one with it', async () => {
  isConnected.value = false
  void open('').sending.sendText('Hello')
  const full = open()
  expect(full.shown()).toEqual(['Hello: queued'])
  answers({})
  isConnected.value = true
  await soon()
  expect([full.shown(), Object.keys(localStorage)]).toEqual([['Hello: sent'], ['jwt']])
})

it('takes a text whose answer got lost for one that may have arrived', async () => {
  const { sending, shown } = open()
  // The first attempt at Lost fails. Writing Next tries Lost again with the second reply, and the
  // third is for Next itself.
  answers(null, undefined, undefined)
  await sending.sendText('Lost')
  expect(shown()).toEqual(['Lost: failed'])
  // The next text waits for it.
  await sending.sendText('Next')
  expect(sent()).toEqual(['Lost', 'Lost', 'Next'])
  expect(post.mock.calls[1]![1].client_id).toBe(post.mock.calls[0]![1].client_id)
  expect(shown()).toEqual(['Lost: sent', 'Next: sent'])
})

it('sends what has waited behind a failed text once that is sent again', async () => {
  const { sending, shown, thread } = open()
  // Both failures go to Lost: the second comes when Next is written, which therefore never leaves
  // the queue.
  answers(null, null)
  await sending.sendText('Lost')
  await sending.sendText('Next')
  expect(shown()).toEqual(['Lost: failed', 'Next: queued'])
  answers({}, {})
  await sending.retry(thread.messages.value[0] as never)
  await soon()
  expect(shown()).toEqual(['Lost: sent', 'Next: sent'])
})

it('sends what has waited behind a failed text once the copy of that shows that it has arrived', async () => {
  const { sending, shown, last } = open()
  answers(null, null)
  await sending.sendText('Lost')
  const lost = last()
  await sending.sendText('Next')
  // One reply is enough, for Next. The copy settles Lost without a third attempt.
  answers({})
  expect(sending.confirm({ ...lost, id: 77 })).toBe(true)
  await soon()
  expect([sent(), shown().at(-1)]).toEqual([['Lost', 'Lost', 'Next'], 'Next: sent'])
})

it('gives a text back to whoever may not write yet, also when they have left the chat', async () => {
  const closed = { status: 403, rawDetail: { error: 'feature_gate_blocked', gate: 'message' } }
  post.mockRejectedValue(closed)
  const { sending, shown } = open()
  const going = sending.sendText('Hello')
  // The chat is left before the refusal arrives, so its rows stay at "sending" and a toast has to
  // tell of it instead of the gate.
  scope.stop()
  await going
  expect(draftText('2').value).toBe('Hello')
  const again = open()
  await again.sending.sendText('Again')
  // Hello went back into the empty draft. Again finds the draft taken, so it stays in the chat as
  // failed, and the open chat is told of the gate.
  expect([draftText('2').value, shown(), again.shown(), said]).toEqual([
    'Hello',
    ['Hello: sending'],
    ['Again: failed'],
    ["Your message to somebody wasn't sent. Open your chat to try again.", 'message'],
  ])
})

it('takes a message back that is on its way, and leaves the other side nothing of it', async () => {
  const { sending, shown, last } = open()
  let answer = (_: Reply) => {}
  // The reply is held back until `answer` is called, which leaves time to take the message back in
  // between.
  post.mockReturnValue(new Promise(resolve => (answer = resolve)))
  const going = sending.sendText('Oh no')
  await soon()
  const message = last()
  sending.takeBack(message)
  expect(shown()).toEqual([])
  // Not even the writer's own copy brings the message back.
  expect(sending.confirm({ ...message, id: 77 })).toBe(false)
  // Only now is the number known by which the message can be deleted.
  answer({ id: 77 })
  await going
  expect(del.mock.calls.map(([path]) => path)).toEqual(['/api/messages/delete/77'])
  expect([shown(), Object.keys(localStorage)]).toEqual([[], ['jwt']])
})

it('finds out whether a message has arrived that was taken back while it waited, and sends it to nobody', async () => {
  const { sending, thread, shown, last } = open()
  const made = (number: number, content: string) => ({ id: number, sender_id: 1, recipient_id: 2, content })
  // An older message with the same words is there from the start. It must not be mistaken for the
  // one taken back.
  get.mockResolvedValue([made(5, 'Oh no')])
  await thread.reload()
  answers(null)
  await sending.sendText('Oh no')
  isConnected.value = false
  await soon()
  sending.takeBack(last())
  // The row that remains is the older message, which carries no status.
  expect(shown()).toEqual(['Oh no: undefined'])
  // Number 6 is new since the first reading, so it is the lost one and gets deleted. Number 5
  // stays, and the text isn't posted a second time.
  get.mockResolvedValue([made(5, 'Oh no'), made(6, 'Oh no')])
  isConnected.value = true
  await soon()
  expect([sent(), del.mock.calls.map(([path]) => path), Object.keys(localStorage)]).toEqual([
    ['Oh no'],
    ['/api/messages/delete/6'],
    ['jwt'],
  ])
})

it('sends a file as soon as there is a network, and shows it once', async () => {
  const { sending, thread, shown } = open()
  const file = new File(['bill'], 'bill.pdf', { type: 'application/pdf' })
  const fields = { message_type: 'file', is_self_destruct: 'true' }
  isConnected.value = false
  await sending.upload({ file, kind: 'file', content: 'File: bill.pdf', fields, failure: 'Not sent' })
  expect([shown(), said, upload.mock.calls]).toEqual([['File: bill.pdf: queued'], [], []])

  // The copy for the writer's own windows doesn't say of what it is the copy.
  const echo = { id: 80, sender_id: 1, recipient_id: 2, content: 'File: bill.pdf', is_mine: true }
  // The copy arrives before the upload is answered. It is held back, since showing it at once
  // would put a second row beside the waiting one.
  upload.mockImplementationOnce(async () => {
    expect(sending.hold(echo, () => thread.put(echo))).toBe(true)
    return { message_id: 80, delivered: true }
  })
  isConnected.value = true
  // `delivered` in the reply makes the row say "delivered" instead of "sent".
  await vi.waitFor(() => expect(shown()).toEqual(['File: bill.pdf: delivered']))
  const form = upload.mock.lastCall![1]
  expect([(form.get('file') as File).name, form.get('is_self_destruct')]).toEqual(['bill.pdf', 'true'])
  expect(post).not.toHaveBeenCalled()
})

it('sends again what was on its way when the connection went and came back', async () => {
  const { sending, shown } = open()
  let lose = (_: Error) => {}
  post.mockReturnValueOnce(new Promise((_, reject) => (lose = reject)))
  const going = sending.sendText('Hello')
  await soon()
  for (const isUp of [false, true]) {
    isConnected.value = isUp
    // Each change needs its own tick. Set to false and back to true within one, the ref would look
    // unchanged to a watcher.
    await nextTick()
  }
  answers({})
  // The first attempt fails only after the connection is back. The text has to go out again
  // without a further change of the connection, and without a toast.
  lose(new TypeError('Failed to fetch'))
  await going
  await vi.waitFor(() => expect(shown()).toEqual(['Hello: sent']))
  expect([sent(), said]).toEqual([['Hello', 'Hello'], []])
})

it('answers a message only by a number that the backend knows', async () => {
  const { sending, last } = open()
  answers({}, {})
  const replyTo = { content: 'Hm', is_mine: false }
  await sending.sendText('One', { id: 'temp-5', ...replyTo })
  await sending.sendText('Two', { id: 5, ...replyTo })
  // A temporary id such as "temp-5" is left out of the request, while 5 goes along.
  expect(post.mock.calls.map(([, { reply_to_id }]) => reply_to_id)).toEqual([undefined, 5])
  expect(last().reply_data).toMatchObject({ id: 5 })
})

it.each([
  [500, ['Message could not be delivered — tap to retry']],
  [400, []],
])('a text that is refused with %i says %j', async (status, words) => {
  // Only the 500 brings up the toast; after a 400 nothing is said.
  answers(status)
  await open().sending.sendText('Hello')
  expect(said).toEqual(words)
})

it('turns signs into emoji, the longer ones first', () => {
  // If ":(" were replaced first, ">:(" would end up as ">😢".
  expect(withEmoji('Hi :) <3 >:(')).toBe('Hi 😊 ❤️ 😠')
})
