/*
 * Follows messages from the composer to the thread when replies are late, lost, refused or
 * overtaken by the writer's own copy. Sends are answered by `answer`, which tests swap for the
 * case at hand, and requests for texts and GIFs are gathered in `sent`. Clearing `sending` while
 * localStorage stays plays a page loaded anew; `resumeSending` then reads back what was kept. For
 * comparison, `thread` gives the open conversation as lines of content and status.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { conversations } from '#core/chat/own-conversations.ts'
import { forgetMessages } from '#core/page/unsent-entries.ts'
import type { SendMessageRequest } from '#core/records/chat.ts'
import { tokenOf } from '#web/session/test-page.ts'
import { listeners } from '../connection/events.ts'
import { handleNewMessage } from '../conversations/incoming.ts'
import { selectConversation } from '../conversations/open.ts'
import { loadedFile } from '../files/loaded.ts'
import { sendGifMessage } from '../picker/send.ts'
import { state } from '../state.ts'
import { ME, messageOf, openPage, personOf } from '../test-page.ts'
import { loadMessages } from '../timeline/load.ts'
import { sendVoiceMessage } from '../voice/send.ts'
import { retryFailedMessage } from './deliver.ts'
import { changeDraft, draftFor } from './drafts.ts'
import { resumeSending, sending } from './outgoing.ts'
import { sendMessage } from './send.ts'

const [ben, cleo] = [personOf(2), personOf(3)]
/**
 * An error without a status: no answer came, so the message may have arrived all the same.
 */
const network = new TypeError('Failed to fetch')
let page: ReturnType<typeof openPage>
/** What a send is answered with, and the requests so far. */
let answer: (sent: SendMessageRequest) => unknown
let sent: SendMessageRequest[]

beforeEach(async () => {
  localStorage.clear()
  // `sending` and the drafts live in their modules and would carry over from one test to the next.
  sending.clear()
  sent = []
  answer = ({ content }) => ({ id: 7, content, delivered: true })
  page = openPage(async (path, options) => {
    if (path.includes('/conversation/')) return []
    if (path === '/api/messages/conversations') return [cleo, ben]
    if (options?.method !== 'POST') return []
    // A file goes out as form data, which isn't gathered in `sent`.
    if (options.body instanceof FormData) return answer({} as SendMessageRequest)
    if (path !== '/api/messages/send') return {}
    const message: SendMessageRequest = JSON.parse(options.body as string)
    sent.push(message)
    return answer(message)
  })
  conversations.become([cleo, ben])
  for (const partner of [ben, cleo]) changeDraft(partner, { messageText: '', selfDestructMode: false })
  await selectConversation(ben)
})

const write = (messageText: string) => {
  changeDraft(state.selectedConversation, { messageText })
  return sendMessage()
}
const thread = () => state.currentMessages.map(({ content, status }) => `${content}: ${status}`)
const echo = (message: SendMessageRequest) =>
  handleNewMessage(messageOf(7, ME, ben.other_user_id, { ...message, reply_to_id: null, is_echo: true }))

it.each([
  ['before its reply', (message: SendMessageRequest) => echo(message)],
  [
    'before its reply, without its name',
    (message: SendMessageRequest) => echo({ ...message, client_id: undefined }),
  ],
])('shows a text once that comes back %s', async (_, comeBack) => {
  // The copy comes in while the request is still unanswered, so the reply finds it there already.
  answer = message => {
    comeBack(message)
    return { id: 7, delivered: true }
  }
  await write(' Hi ')
  expect(thread()).toEqual(['Hi: delivered'])
  expect(conversations.value.value![0]).toMatchObject({ other_user_id: 2, last_message_content: 'Hi' })
})

it('keeps what was written to one person out of the next conversation', async () => {
  // Holds the reply back until the test calls `refuse`, so that the conversation can change while
  // the text is on its way.
  let refuse = (_: unknown) => {}
  answer = () => new Promise(resolve => (refuse = resolve))
  const sending = write('Only for Ben')
  changeDraft(ben, { messageText: 'And this' })
  await selectConversation(cleo)
  expect([thread(), draftFor(state.selectedConversation).messageText]).toEqual([[], ''])
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  refuse(503)
  await sending
  expect([thread(), page.toasts]).toEqual([
    [],
    ["Your message to Person 2 wasn't sent. Open your chat to try again."],
  ])

  await selectConversation(ben)
  // The service's thread is empty, and the failed text must outlast reading it anew.
  await loadMessages(ben.other_user_id)
  expect(thread()).toEqual(['Only for Ben: failed'])
  // The text goes back into the composer, below what was typed meanwhile, and leaves the thread.
  retryFailedMessage(state.currentMessages[0]!)
  expect([thread(), draftFor(ben).messageText]).toEqual([[], 'And this\nOnly for Ben'])
})

it('says nothing of a lost reply to a message that has arrived', async () => {
  answer = message => {
    echo(message)
    return network
  }
  await write('Hi')
  expect([thread(), page.toasts]).toEqual([['Hi: sent'], []])
})

it('leaves a message gone that another device took back before its reply came', async () => {
  answer = message => {
    handleNewMessage(messageOf(99, ME, ben.other_user_id, { ...message, reply_to_id: null, is_echo: true }))
    listeners.message_deleted({ message_id: 99 })
    // By now the reply is to a message that is gone, and must not bring it back.
    return { id: 99, delivered: true }
  }
  await write('Hi')
  expect(thread()).toEqual([])
})

it('keeps what was written without a network beyond the page, and sends it once, in order', async () => {
  answer = () => Object.assign(new Error('offline'), { isOffline: true })
  await write('One')
  await write('Two')
  await write('Three')
  expect([thread(), page.toasts]).toEqual([['One: queued', 'Two: queued', 'Three: queued'], []])

  // The page is loaded anew, and a first answer gets lost.
  sending.clear()
  await selectConversation(cleo)
  sent = []
  answer = () => network
  resumeSending()
  await selectConversation(ben)
  // One has no answer, so nothing behind it goes out: Two and Three would otherwise arrive before
  // it.
  await vi.waitFor(() => expect(thread()).toEqual(['One: failed', 'Two: queued', 'Three: queued']))
  // One succeeds as the second request, with id 22. Two is refused, which is an answer too, so
  // Three goes out after it as the fourth, with id 24.
  answer = ({ content }) => (content === 'Two' ? 400 : { id: sent.length + 20 })
  sending.resume()
  await vi.waitFor(() => expect(thread()).toEqual(['One: sent', 'Two: failed', 'Three: sent']))
  expect(sent.map(({ content }) => content)).toEqual(['One', 'One', 'Two', 'Three'])
  expect(sent[0]!.client_id).toBe(sent[1]!.client_id)
  expect(page.toasts).toEqual([])

  // What was refused stays, for its writer only, until they sign out.
  forgetMessages(ben.other_user_id)
  // The token and the refused Two are left; One and Three went from storage once they were sent.
  expect(Object.keys(localStorage)).toHaveLength(2)
  forgetMessages(ME)
  expect(Object.keys(localStorage)).toEqual(['jwt'])
})

it('keeps a GIF without an answer beyond the page, and sends it for nobody else', async () => {
  const address = 'https://gifs.test/1.gif'
  answer = () => network
  await sendGifMessage(address)
  expect(thread()).toEqual([`${address}: failed`])

  sending.clear()
  answer = ({ content }) => ({ id: 8, content })
  // Somebody else's token, then none: under neither may it send what ME wrote.
  for (const token of [tokenOf(2), '']) {
    localStorage.setItem('jwt', token)
    resumeSending()
    // Gives pending work a turn of the event loop, so that a wrong request would show in `sent`.
    await new Promise(resolve => setTimeout(resolve))
  }
  expect(sent).toHaveLength(1)
  localStorage.setItem('jwt', tokenOf(ME))
  sending.resume()
  await vi.waitFor(() => expect(thread()).toEqual([`${address}: sent`]))
  expect(sent[1]).toEqual(sent[0])
  expect(Object.keys(localStorage)).toEqual(['jwt'])

  // Whoever sees it refused picks another one.
  answer = () => 400
  // Neither a text nor a file, a refused GIF isn't kept, so the thread still has just the one sent
  // before.
  await sendGifMessage(address)
  expect([thread().length, page.toasts.at(-1)]).toEqual([1, 'Failed to send GIF'])
})

it('sends again what was on its way when the network came back', async () => {
  answer = () => {
    // The call comes while the first request is out, and the loss of its reply then leads to a
    // second try, without a toast.
    sending.resume()
    answer = () => ({ id: 7 })
    return network
  }
  await write('Hi')
  expect([thread(), sent.length, page.toasts]).toEqual([['Hi: sent'], 2, []])
  expect(sent[1]).toEqual(sent[0])
})

it('asks somebody new to prove who they are before their first words, and keeps these', async () => {
  const open = vi.fn()
  vi.stubGlobal('FeatureGates', { canDo: () => false })
  vi.stubGlobal('GateModal', { open })
  await write('Hi')
  expect([sent, draftFor(ben).messageText]).toEqual([[], 'Hi'])
  expect(open).toHaveBeenCalledWith({ feature: 'message', resumeAction: 'message' })
  // With a message in the thread the conversation has begun, and `mayWrite` lets the words through
  // though `canDo` still says no.
  handleNewMessage(messageOf(6, ben.other_user_id, ME))
  await write('Hi')
  expect(sent).toHaveLength(1)
})

it('keeps a voice note that did not arrive, to be sent again', async () => {
  // The duration shows rounded, 7.6 as 8.
  const note = { bytes: new Blob(['…'], { type: 'audio/webm' }), duration: 7.6, to: ben, isOnce: true }
  answer = () => network
  await sendVoiceMessage(note)
  expect([thread(), draftFor(ben).selfDestructMode]).toEqual([['Voice: 8: failed'], false])
  answer = () => {
    // The writer's own copy of a file doesn't say of which one it is.
    handleNewMessage(messageOf(9, ME, ben.other_user_id, { content: 'Voice: 8' }))
    return { message_id: 9, delivered: false }
  }
  // Whatever is chosen next has a wish of its own, and the note keeps its first one.
  changeDraft(ben, { selfDestructMode: true })
  await retryFailedMessage(state.currentMessages[0]!)
  expect([thread(), draftFor(ben).selfDestructMode]).toEqual([['Voice: 8: sent'], true])
  // The file was held under the temporary id, and `renameFile` moved it to the 9 of the reply.
  expect(loadedFile({ id: 9 })?.bytes).toBe(note.bytes)
})
