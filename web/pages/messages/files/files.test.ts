/*
 * Checks the way of files in both directions: fetched through the queue, kept, made harmless and
 * opened, or uploaded and shown in the conversation. The tests run the real modules against a page
 * whose server answers are given by `openPage`. They share the module state of drafts, messages
 * and loaded files, and the long upload test builds on itself: its steps need their order.
 */
import { expect, it, vi } from 'vitest'
import { changeDraft, draftFor } from '../composer/drafts.ts'
import { state } from '../state.ts'
import { ME, messageOf, openPage, personOf } from '../test-page.ts'
import { putMessage } from '../timeline/messages.ts'
import { loadedFile, loadFile } from './loaded.ts'
import { openFileInNewTab } from './open.ts'
import { enqueueFileRequest } from './queue.ts'
import { harmless } from './types.ts'
import { sendFiles } from './upload.ts'

// There are no pictures without a browser.
vi.mock('#ui/images.ts', async load => ({
  ...(await load<object>()),
  // Name and type stay, since the form and the message are made from them. The other exports are
  // the real ones.
  withoutPlace: async ({ name, type }: File) => new File(['without its place'], name, { type }),
}))

it.each([
  ['image/png', 'image/png'],
  ['Application/PDF; charset=utf-8', 'application/pdf'],
  ['audio/x-m4a', 'audio/x-m4a'],
  ['text/html', 'application/octet-stream'],
  ['image/svg+xml', 'application/octet-stream'],
  ['application/xhtml+xml', 'application/octet-stream'],
  ['', 'application/octet-stream'],
])('a file of the type "%s" is opened as %s', (given, type) => {
  // A second pass changes nothing: each expected type leads to itself.
  expect(harmless(new Blob(['<script>'], { type })).type).toBe(type)
  expect(harmless(new Blob(['<script>'], { type: given })).type).toBe(type)
})

it('fetches four files at once, in the order in which they were asked for', async () => {
  const log: string[] = []
  const ends: (() => void)[] = []
  // The second request fails, to show that a failure frees its place as well.
  const all = [1, 2, 3, 4, 5, 6].map(n =>
    enqueueFileRequest(async () => {
      log.push(`${n}`)
      await new Promise<void>((resolve, reject) => ends.push(n === 2 ? () => reject(n) : resolve))
    }).catch(failed => log.push(`${failed} failed`)),
  )
  await vi.waitFor(() => expect(log).toEqual(['1', '2', '3', '4']))
  ends[1]!()
  // Sorted, since it doesn't matter whether the failure or the start of the fifth is logged first.
  await vi.waitFor(() => expect(log.slice(4).sort()).toEqual(['2 failed', '5']))
  // Ending a request twice does nothing. The sixth starts only after this loop, so it is ended on
  // its own.
  for (const end of ends) end()
  await vi.waitFor(() => expect(ends).toHaveLength(6))
  ends[5]!()
  await Promise.all(all)
})

it('fetches a file once, and opens it late only with another press', async () => {
  const { asked, toasts } = openPage(path => (path.endsWith('/5') ? {} : 404))
  // Neither opening nor saving really happens; the spies only record it.
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  const save = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
  const picture = messageOf(5, 2, ME, { content: 'File: sea.png', message_type: 'file' })
  // JSON is none of the types that are shown.
  expect(await openFileInNewTab(picture)).toBe(true)
  await Promise.all([loadFile(picture), loadFile(picture)])
  expect(asked).toEqual(['GET /api/messages/file/5'])
  expect([
    (save.mock.instances as HTMLAnchorElement[]).map(({ download }) => download),
    open.mock.calls,
  ]).toEqual([['sea.png'], []])

  // Changes the kept entry itself, so that the next opening finds a picture that can be shown,
  // without another request.
  Object.defineProperty(loadedFile(picture)!, 'bytes', { value: new Blob([], { type: 'image/png' }) })
  vi.stubGlobal('navigator', { userActivation: { isActive: false } })
  expect(await openFileInNewTab(picture)).toBe(false)
  vi.stubGlobal('navigator', { userActivation: { isActive: true } })
  expect(await openFileInNewTab(picture)).toBe(true)
  // Exactly one call: the attempt without a fresh press opened nothing.
  expect(open).toHaveBeenCalledExactlyOnceWith(loadedFile(picture)!.address, '_blank', 'noopener,noreferrer')
  await openFileInNewTab({ ...picture, id: 6 })
  expect(toasts).toEqual(['Could not open file'])
})

it('uploads what may be sent, once to be seen where that was chosen', async () => {
  const forms: FormData[] = []
  let answer: unknown = { message_id: 8, filename: 'sea (1).png' }
  // `answer` is read at each request, so the steps below can change it in between.
  const { toasts } = openPage((path, { body } = {}) => {
    if (!path.endsWith('/upload-file')) return []
    forms.push(body as FormData)
    return typeof answer === 'function' ? answer() : answer
  })
  const ben = personOf(2)
  state.selectedConversation = ben
  // The size is only claimed, which spares the test 25 MB of bytes. A fixed `lastModified` makes
  // files of equal size count as the same one.
  const file = (type: string, size = 1) => {
    const made = new File(['x'], 'sea.png', { type, lastModified: 1 })
    Object.defineProperty(made, 'size', { value: size })
    return made
  }
  const LARGEST = 26_214_400
  // The first is too large as well, but its type is refused before its size is looked at.
  sendFiles([file('image/heic', LARGEST + 1), file('video/mp4', LARGEST + 1)], ben)
  expect(toasts.splice(0)).toEqual([
    'File type not allowed. Use images, videos, or PDFs.',
    'File too large. Maximum size is 25 MB.',
  ])
  changeDraft(ben, { selfDestructMode: true })
  // Its writer's own copy has come before the reply.
  putMessage(messageOf(8, ME, 2, { content: 'File: sea (1).png', message_type: 'file' }))
  // Exactly the limit is still allowed.
  sendFiles([file('image/png', LARGEST)], ben)
  expect(draftFor(ben).selfDestructMode).toBe(false)
  await vi.waitFor(() => expect(toasts.splice(0)).toEqual(['File sent']))
  // The copy that came first and the reply make one message, not two.
  expect(state.currentMessages.map(({ id, content }) => [id, content])).toEqual([[8, 'File: sea (1).png']])

  answer = 413
  changeDraft(ben, { selfDestructMode: true })
  sendFiles([file('image/png')], ben)
  await vi.waitFor(() => expect(toasts).toEqual(['Failed to send file']))
  // After a failure the choice is back, ready for another try.
  expect(draftFor(ben).selfDestructMode).toBe(true)
  for (const form of forms)
    expect([...form.keys()].join()).toBe('recipient_id,file,is_self_destruct,client_id')

  // Whoever chooses it again after a lost answer sends the same file.
  answer = new TypeError('Failed to fetch')
  // `count` is the number of forms sent by then. The toasts are one fewer, because the first "File
  // sent" was taken out above.
  for (const count of [3, 4]) {
    changeDraft(ben, { selfDestructMode: true })
    sendFiles([file('image/png')], ben)
    await vi.waitFor(() => expect(toasts).toHaveLength(count - 1))
  }
  // The refused upload gave up its name, the lost one kept it for the next try.
  const [, refused, lost, again] = forms.map(form => form.get('client_id'))
  expect([again === lost, lost === refused]).toEqual([true, false])

  // It has arrived, and its sender sees it there: chosen again on purpose, it is another one.
  putMessage(messageOf(9, ME, 2, { content: 'File: sea.png', message_type: 'file' }))
  changeDraft(ben, { selfDestructMode: true })
  const before = forms.length
  // The remembered name leads to message 9, which is already seen, so a second upload under a new
  // name follows and becomes message 10.
  answer = () => ({ message_id: forms.at(-1)!.get('client_id') === lost ? 9 : 10 })
  sendFiles([file('image/png')], ben)
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('File sent'))
  expect([forms.length - before, state.currentMessages.at(-1)?.id]).toEqual([2, 10])
})
