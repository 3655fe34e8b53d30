/*
 * Tests the photo functions and the lightbox against a small imitation of the service. `photos` is
 * what that service holds, and the `ApiUtils` stub answers from it, so a test can change it behind
 * the page's back and see what the page makes of it. `have` changes it and reads it into the page
 * at once. Toasts of both kinds land in one list, in the order they were shown.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { OFFLINE } from '#core/errors/offline.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { ownPhotos } from '#core/profile/own-photos.ts'
import { LARGEST_PICTURE } from '#core/profile/send-photo.ts'
import { resetState, state } from '../state.ts'
import { handleLightboxKeydown, lightbox, openPhotoEditor, wireLightbox } from './lightbox.ts'
import { deletePhoto, primaryPhoto, secondaryPhotos, uploadPhoto } from './photos.ts'

// There are no pictures without a browser.
vi.mock('#ui/images.ts', async load => ({
  ...(await load<object>()),
  // Name and type stay and the content is replaced, so the upload goes on as with a real picture.
  pictureOnly: async ({ name, type }: File) => new File(['without its place'], name, { type }),
}))

/**
 * Ids count from 1, so a `primary` of 0 marks no photo at all.
 */
const photosOf = (count: number, primary = 1) =>
  Array.from({ length: count }, (_, n) => ({
    id: n + 1,
    photo_url: `/${n + 1}`,
    is_primary: n + 1 === primary,
  }))
const toasts: unknown[][] = []
/** What the service has. */
let photos: ReturnType<typeof photosOf>
const upload = vi.fn()
const del = vi.fn()
const confirm = vi.fn()

beforeEach(async () => {
  // State and toasts outlive a single test, so they are emptied before the next one.
  resetState()
  tellSessionEnded()
  toasts.length = 0
  const show = (...given: unknown[]) => toasts.push(given)
  vi.stubGlobal('ToastUtils', { show, showOnce: show })
  vi.stubGlobal('DialogUtils', { confirm: confirm.mockReset() })
  upload.mockReset().mockResolvedValue({ id: 9, photo_url: '/9', is_primary: false })
  // Takes the photo out of the service's list by the id at the end of the path.
  del.mockReset().mockImplementation(async (path: string) => {
    photos = photos.filter(({ id }) => !path.endsWith(`/${id}`))
  })
  // `get` reads `photos` when it is called, so it answers with the list as it stands then.
  vi.stubGlobal('ApiUtils', { get: async () => ({ photos }), upload, delete: del })
  // Comes last, since reading needs the stubs above. Each test starts with two photos, the first
  // of them primary.
  await have(photosOf(2))
})
async function have(now: typeof photos) {
  photos = now
  await ownPhotos.read()
}

test('the page shows the main photo and five more', async () => {
  await have(photosOf(7, 3))
  // Photo 3 is the main one. Of the six others five are shown, so 7 is left out.
  expect([primaryPhoto.value?.id, secondaryPhotos.value.map(({ id }) => id)]).toEqual([3, [1, 2, 4, 5, 6]])
  await have(photosOf(2, 0))
  // With none marked as primary, the first photo stands in.
  expect(primaryPhoto.value?.id).toBe(1)
})

const chosen = (type: string, size: number) => {
  const file = new File(['x'], 'me', { type })
  // The file holds one byte and only claims its size, so no test has to build megabytes.
  Object.defineProperty(file, 'size', { value: size })
  return { target: { files: [file], value: 'me' } } as unknown as Event & { target: { value: string } }
}
test.each([
  ['text/plain', 9, null, 'Please select a valid image file'],
  ['image/png', LARGEST_PICTURE + 1, null, 'Image must be smaller than 5MB'],
  ['image/png', LARGEST_PICTURE, null, 'Photo uploaded successfully!', 2000],
  ['image/png', LARGEST_PICTURE, '/parties/', 'Photo added successfully!', 4000],
])(
  'a file of type %s and %s bytes, sent here from %s',
  async (type, size, gateReturnTo, text, duration?: number) => {
    // The banner starts out shown, so that the test can tell whether the upload took it away.
    Object.assign(state, { gateReturnTo, showPhotoRequiredBanner: true })
    const event = chosen(type, size)
    await uploadPhoto(event)
    // Only the rows that succeed give a duration, so it also tells which kind of toast to expect.
    expect(toasts.at(-1)).toEqual([text, duration ? 'success' : 'error', duration])
    // The input is emptied and the upload flag is down in either case, but the banner stays after
    // a refusal.
    expect([event.target.value, state.photoUploading, state.showPhotoRequiredBanner]).toEqual([
      '',
      false,
      !duration,
    ])
    expect(upload).toHaveBeenCalledTimes(duration ? 1 : 0)
  },
)

test('without a network, nobody reads that the photo may have arrived', async () => {
  Object.assign(window.ApiUtils!, { _isOffline: true })
  await uploadPhoto(chosen('image/png', 9))
  // The message is the offline one, and `upload` was never called.
  expect([toasts.at(-1)![0], upload.mock.calls]).toEqual([OFFLINE, []])
})

test('the lightbox goes round, and closes before it asks', async () => {
  document.body.innerHTML = `<div id="profile-photo-lightbox" class="hidden"><img id="lightbox-image">
    <p id="lightbox-counter"></p><button id="lightbox-next-btn"></button><button id="lightbox-set-primary-btn"></button>
    <button id="lightbox-delete-btn"></button></div>`
  const find = (id: string) => document.getElementById(id)!
  const press = (key: string) => handleLightboxKeydown(new KeyboardEvent('keydown', { key }))
  wireLightbox()
  await have(photosOf(3))
  // Nothing is open yet, so the key must not open anything.
  press('ArrowLeft')
  expect(lightbox.lightboxOpen).toBe(false)
  openPhotoEditor(primaryPhoto.value)
  // One step back from the first of three goes round to the last.
  press('ArrowLeft')
  expect([find('lightbox-counter').textContent, lightbox.lightboxPhoto?.id]).toEqual(['3 / 3', 3])
  expect(find('lightbox-set-primary-btn').classList.contains('hidden')).toBe(false)
  press('ArrowRight')
  expect(find('lightbox-counter').textContent).toBe('1 / 3')

  // A rejected `confirm` is how the dialog says no.
  confirm.mockRejectedValue(false)
  find('lightbox-delete-btn').click()
  expect([lightbox.lightboxOpen, find('profile-photo-lightbox').classList.contains('hidden')]).toEqual([
    false,
    true,
  ])
  // The question may come a moment after the click, so the test waits for it.
  await vi.waitFor(() => expect(confirm).toHaveBeenCalledOnce())

  await have(photosOf(1))
  openPhotoEditor(primaryPhoto.value)
  // With a single photo there is nowhere to step to: the counter stays and the button is hidden.
  press('ArrowRight')
  expect([find('lightbox-counter').textContent, find('lightbox-next-btn').className]).toEqual([
    '1 / 1',
    'hidden',
  ])
})

test('only who is sure deletes a photo; one that was gone already is deleted', async () => {
  confirm.mockRejectedValueOnce(false).mockResolvedValue(true)
  await deletePhoto(1)
  expect([del.mock.calls.length, toasts]).toEqual([0, []])
  // The service has lost photo 1 already, while the page still shows 1 and 2.
  photos = photosOf(3, 3).slice(1)
  del.mockRejectedValue(Object.assign(new Error('Not found'), { status: 404 }))
  await deletePhoto(1)
  // That 3 is now the main photo shows that the list was read anew: the page had not known it
  // before.
  expect([toasts.map(([text]) => text), primaryPhoto.value?.id]).toEqual([['Photo deleted successfully!'], 3])
  // Photo 2 is still in the service's list, so the same 404 does not count as deleted here.
  await deletePhoto(2)
  expect(toasts.at(-1)![0]).toBe('Failed to delete photo')
})

test('an upload whose answer got lost is told by what the service has', async () => {
  // The photo arrives, and only then does the answer fail: two photos have become three, one main
  // and two others.
  upload.mockImplementation(async () => {
    photos = photosOf(3)
    throw new TypeError('Failed to fetch')
  })
  await uploadPhoto(chosen('image/png', 9))
  expect([toasts.at(-1)![0], secondaryPhotos.value.length]).toEqual(['Photo uploaded successfully!', 2])
})
