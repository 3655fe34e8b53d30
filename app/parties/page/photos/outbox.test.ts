/*
 * Checks that the outbox sends each photo once, whether an answer is lost, the network fails or
 * the service refuses. The API is mocked around `gallery`, which the outbox looks through before
 * each try. Tests share the module, so both the gallery and the waiting photos are emptied before
 * each.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import * as api from '#core/parties/api.ts'
import { recallPhotos, sendPhoto, takePhoto, waitingPhotos } from './outbox.ts'

vi.mock('#core/parties/api.ts')
// There are no pictures without a browser.
vi.mock('#ui/images.ts', () => ({
  // The name differs from the chosen file's, which shows later that the prepared picture was sent
  // and not the original.
  pictureOnly: async () => new File([], 'without its place'),
}))
// The same id as the uploader's in `put`, so the gallery's pictures belong to the person here.
vi.mock('../../../session/who-is-here.ts', () => ({ whoIsHere: () => 101 }))

const photo = () => new File(['x'], 'photo.jpg', { type: 'image/jpeg' })
/** The service's gallery. */
const gallery: { gallery_id: number; uploader_id: number }[] = []
const put = () => gallery.push({ gallery_id: gallery.length + 1, uploader_id: 101 })
/**
 * Turns a rejection into a word, so that both endings can be compared.
 */
const outcome = (sending: Promise<void>) =>
  sending.then(
    () => 'sent',
    () => 'waits',
  )

beforeEach(() => {
  gallery.length = 0
  waitingPhotos.value = []
  vi.mocked(api.fetchGallery).mockImplementation(async () => [...gallery] as never)
  vi.mocked(api.addToGallery).mockImplementation(async () => {
    put()
    return { success: true }
  })
})

test('a photo whose answer got lost goes out once', async () => {
  // The picture is stored, yet the sender sees a failed request.
  vi.mocked(api.addToGallery).mockImplementationOnce(async () => {
    put()
    throw new TypeError('Failed to fetch')
  })
  const taken = takePhoto(7, 'gallery', photo())
  expect(await outcome(sendPhoto(taken))).toBe('waits')
  expect(waitingPhotos.value).toMatchObject([{ id: taken.id, isHeld: false, isSending: false }])
  // The first try noted an empty gallery, so picture 1 must be this photo's: it leaves the outbox
  // without a second upload.
  expect(await outcome(sendPhoto(taken))).toBe('sent')
  expect([gallery.length, waitingPhotos.value.length]).toEqual([1, 0])
  expect(vi.mocked(api.addToGallery).mock.lastCall?.[1].name).toBe('without its place')
})

test('a photo that never arrived is not taken for the next one', async () => {
  vi.mocked(api.addToGallery).mockRejectedValueOnce(new TypeError('Failed to fetch'))
  const [first, second] = [takePhoto(7, 'gallery', photo()), takePhoto(7, 'gallery', photo())]
  expect(await outcome(sendPhoto(first))).toBe('waits')
  // The second photo becomes picture 1, and the first one's note grows from [] to [1]. Without
  // that, the first would take picture 1 for its own and never be sent.
  expect(await outcome(sendPhoto(second))).toBe('sent')
  expect(await outcome(sendPhoto(first))).toBe('sent')
  expect(gallery.length).toBe(2)
})

test('a refused photo is kept, and goes out when its owner says so', async () => {
  // An answer that says no, unlike a lost one, holds the photo back.
  vi.mocked(api.addToGallery).mockRejectedValueOnce({ detail: 'Not yet' })
  const taken = takePhoto(7, 'gallery', photo())
  expect(await outcome(sendPhoto(taken))).toBe('waits')
  expect(waitingPhotos.value).toMatchObject([{ isHeld: true }])
  // Two taps are one.
  expect(await Promise.all([sendPhoto(taken), sendPhoto(taken)].map(outcome))).toEqual(['sent', 'sent'])
  expect(gallery.length).toBe(1)
})

test('without a store on the device, nothing is recalled and nothing breaks', async () => {
  takePhoto(7, 'story', photo())
  await recallPhotos()
  // Lets the writing that `takePhoto` doesn't wait for come to its end before the outbox is
  // checked.
  await flushPromises()
  expect(waitingPhotos.value.length).toBe(1)
})
