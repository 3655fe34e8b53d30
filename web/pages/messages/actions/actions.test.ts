/*
 * Exercises the message actions on one stored message from person 2, with a backend whose answer
 * each test swaps as it goes. The tests center on answers that come late, get lost or overlap, and
 * compare the requests made, the toasts shown and the state left behind.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { fetchFile } from '../files/api.ts'
import { state } from '../state.ts'
import { ME, messageOf, openPage, personOf } from '../test-page.ts'
import { putMessage } from '../timeline/messages.ts'
import { confirmUnsend, copyMessageText, onMsgReport, onMsgUnsend } from './entries.ts'
import { placeOfPicker } from './place.ts'
import { hearReactions, toggleReaction } from './reactions.ts'
import { isCovered, revealSelfDestructMessage, secondsLeft } from './view-once.ts'

let answer: (path: string) => unknown
let page: ReturnType<typeof openPage>
beforeEach(() => {
  answer = () => ({})
  // The wrapper reads `answer` at each request, so a test can assign a new one after the page is
  // open.
  page = openPage(path => answer(path))
  state.selectedConversation = personOf(2)
  putMessage(messageOf(5, 2, ME, { content: 'Hi', sender_profile_secure_id: 'profile-2' }))
})
/**
 * Looked up anew on each call, so that expectations see the current entry and not one kept from
 * before a change.
 */
const message = () => state.currentMessages[0]!

// With a top of 300 the picker stands at 300 - 56 + 12 = 256. An own message aligns right, 1200 -
// 280 = 920, and the window limits left to 1300 - 280 - 8 = 1012. A top of 51 would give 7, less
// than the margin of 8, so the picker goes below, at 90 + 6 = 96.
it.each([
  ['over the upper edge of a message', { left: 60, right: 300, top: 300, bottom: 340 }, false, [60, 256]],
  ['at the end of an own one', { left: 900, right: 1200, top: 300, bottom: 340 }, true, [920, 256]],
  ['inside the window', { left: 1200, right: 1290, top: 300, bottom: 340 }, false, [1012, 256]],
  ['below a message that begins too high', { left: 60, right: 300, top: 51, bottom: 90 }, false, [60, 96]],
])('puts the reactions %s', (_, box, isOwn, place) => {
  expect(Object.values(placeOfPicker(box, isOwn, 1300))).toEqual(place)
})

it('keeps the last wish of a reaction, whichever answer is late or lost', async () => {
  const fire = { emoji: '🔥', count: 1, user_ids: [ME] }
  let end = (_: unknown) => {}
  // Keeps the first request open until `end` is called, so that the second press falls into the
  // wait.
  answer = () => new Promise(resolve => (end = resolve))
  const adding = toggleReaction(message(), '🔥')
  const removing = toggleReaction(message(), '🔥')
  // The withdrawal shows at once, before either request is answered.
  expect(message().reactions).toEqual([])
  await vi.waitFor(() => expect(page.asked).toHaveLength(1))
  answer = () => ({ reactions: [] })
  // The late answer still contains the reaction; the second request then removes it, which makes
  // two in all.
  end({ reactions: [fire] })
  await Promise.all([adding, removing])
  expect([message().reactions, page.asked.length]).toEqual([[], 2])

  // The service has it, and says so when the thread is read anew.
  const stored = { ...message(), reactions: [fire] }
  // The answer is lost although the service stored the reaction. Reading the thread again reveals
  // it, so no toast is due; the 500 that follows is the only failure announced.
  answer = path => (path.includes('/conversation/') ? [stored] : new TypeError('Failed to fetch'))
  await toggleReaction(message(), '🔥')
  answer = path => (path.includes('/conversation/') ? [stored] : 500)
  await toggleReaction(message(), '👍')
  expect([message().reactions, page.toasts]).toEqual([[fire], ['Could not add reaction. Please try again.']])

  // Another device takes it back before the answer is here.
  answer = path => (path.includes('/conversation/') ? [stored] : new Promise(resolve => (end = resolve)))
  const late = toggleReaction(message(), '👍')
  await vi.waitFor(() => expect(page.asked.at(-1)).toContain('POST'))
  // News arrives while the answer is pending, so that answer, which still lists the thumb, is out
  // of date. The thread read anew settles it.
  hearReactions(5, [fire])
  end({ reactions: [fire, { ...fire, emoji: '👍' }] })
  await late
  await vi.waitFor(() => expect(message().reactions).toEqual([fire]))
})

it('takes a message back once, also when the answer gets lost', async () => {
  answer = () => 500
  onMsgUnsend(message())
  await confirmUnsend()
  // The first answer is lost and the repeated request gets a 404, which counts as done because the
  // message is gone.
  const answers = [new TypeError('Failed to fetch'), 404]
  answer = () => answers.shift()
  onMsgUnsend(message())
  // The second confirmation comes while the first is still under way and must send nothing. With
  // the failed attempt before, that makes three requests.
  const [first] = [confirmUnsend(), onMsgUnsend(message()), confirmUnsend()]
  await first
  expect([state.currentMessages, page.asked]).toEqual([[], Array(3).fill('DELETE /api/messages/delete/5')])
  expect(page.toasts).toEqual(['Could not unsend message. Please try again.', 'Message unsent'])
})

it('says that a text was copied only where it was', async () => {
  // The clipboard refuses each time, so the outcome rests on `execCommand` alone.
  vi.stubGlobal('navigator', { clipboard: { writeText: () => Promise.reject(new Error('no')) } })
  for (const isCopied of [false, true]) {
    document.execCommand = () => isCopied
    await copyMessageText(message())
  }
  expect(page.toasts).toEqual(['The text could not be copied.', 'Copied'])
})

it('reports whoever wrote the message', () => {
  const open = vi.fn()
  vi.stubGlobal('ReportModal', { open })
  onMsgReport(message())
  expect(open).toHaveBeenCalledWith(
    expect.objectContaining({ profileSecureId: 'profile-2', userNickname: 'Person 2' }),
  )
})

it('tells of a look at a picture only once the picture is here', async () => {
  putMessage({ ...message(), is_self_destruct: true, message_type: 'image' })
  answer = () => new TypeError('Failed to fetch')
  // A failed download must leave the message covered, or the only look would be used up without a
  // picture.
  await revealSelfDestructMessage(message())
  expect([isCovered(message()), page.toasts]).toEqual([true, ['Could not open file']])
  const look = vi.spyOn(window.Outbox!, 'look')
  answer = () => ({})
  // Two reveals at once share one download and report one look; `slice(1)` leaves out the failed
  // request from before.
  await Promise.all([revealSelfDestructMessage(message()), revealSelfDestructMessage(message())])
  expect([page.asked.slice(1), look.mock.calls]).toEqual([['GET /api/messages/file/5'], [[5]]])
  expect([isCovered(message()), message().status, secondsLeft(message())]).toEqual([false, 'read', 30])
})

it('a picture whose look the service has not heard of is neither covered nor had again', async () => {
  // Stands for a look that was taken but not yet delivered: the file is then refused with a 404
  // locally, without a request.
  Object.assign(window.Outbox!, { look: async () => false, wasLookedAt: () => true, isSpent: () => true })
  putMessage({ ...message(), is_self_destruct: true, message_type: 'image' })
  expect(isCovered(message())).toBe(false)
  await expect(fetchFile(5)).rejects.toMatchObject({ status: 404 })
  expect(page.asked).toEqual([])
})
