/*
 * Runs `useOwnPhotos` and `usePhotoUpload` together in a mounted component, with the phone's
 * picker, the picture processing and the service's calls replaced. `stored` plays the service's
 * list: a test sets it, acts through the two composables, then compares the photos on the screen,
 * the toasts and the calls. Changing `stored` between steps stands for what the service would tell
 * at the next reading.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { computed } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { ProfilePhoto } from '#core/records/profile.ts'
import { CameraPermissionDeniedError } from '../native/camera.ts'
import { type OwnPhotos, useOwnPhotos } from './useOwnPhotos.ts'
import { usePhotoUpload } from './usePhotoUpload.ts'

/**
 * Hoisted along with the mock below, whose factory would otherwise run into a variable that isn't
 * initialised yet.
 */
const pickPhoto = vi.hoisted(() => vi.fn())
vi.mock('../native/camera.ts', async load => ({
  ...(await load<object>()),
  useCamera: () => ({ isNative: true, pickPhoto }),
}))

// There are no pictures without a browser.
vi.mock('#ui/images.ts', async load => ({
  ...(await load<object>()),
  pictureOnly: async ({ name, type }: File) => new File(['without its place'], name, { type }),
}))

const photo = (id: number, is_primary = false): ProfilePhoto => ({
  id,
  photo_url: `/photos/${id}`,
  is_primary,
})
/**
 * An error here makes the reading of the list fail, which is something else than an empty list.
 */
let stored: ProfilePhoto[] | Error
const upload = vi.fn()
const del = vi.fn()
const toasts: string[] = []
beforeEach(() => {
  tellSessionEnded()
  stored = [photo(1, true)]
  toasts.length = 0
  upload.mockReset().mockResolvedValue(photo(9))
  del.mockReset()
  const get = async (path: string) => {
    // Other readings, such as that of the profile, get an empty object, so only the photo list
    // matters to these tests.
    if (path !== '/api/profile/photos/me') return {}
    if (stored instanceof Error) throw stored
    return { photos: stored }
  }
  vi.stubGlobal('ApiUtils', { get, upload, delete: del })
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
})

const picked = (size = 10) => {
  const file = new File(['x'], 'me.png', { type: 'image/png' })
  // Overrides the size on this one object, so that a file over the limit needs no megabytes of
  // content.
  Object.defineProperty(file, 'size', { value: size })
  return { file, dataUrl: 'data:image/png;base64,eA==' }
}

async function begin() {
  let own!: OwnPhotos
  let sending!: ReturnType<typeof usePhotoUpload>
  const photoAdded = vi.fn()
  const clicked = vi.fn()
  const screen = mount({
    setup() {
      own = useOwnPhotos()
      sending = usePhotoUpload(own, { isVisit: computed(() => false), photoAdded })
    },
    template: '<input ref="files" type="file" />',
  })
  // Replaces the click of this element, so a test can see that the file input was used in place of
  // the phone's picker.
  screen.find('input').element.click = clicked
  await own.load()
  const add = async () => {
    await sending.addPhoto()
    // `addPhoto` starts the upload without waiting for it, so its own promise is no sign that the
    // upload has ended.
    await flushPromises()
  }
  return { own, sending, photoAdded, clicked, add, ids: () => own.photos.value.map(({ id }) => id) }
}

// Only a list known to be empty makes the new photo the main one. In the third case the reading
// fails, so the length is unknown and `is_primary` goes out as 'false'.
test.each([
  ['the first photo is the main one', [], 'true', [9]],
  ['a later one isn’t', [photo(1, true)], 'false', [1, 9]],
  ['nor one whose fellows could not be read', new Error('offline'), 'false', []],
])('%s', async (_, before, isPrimary, after) => {
  stored = before as typeof stored
  pickPhoto.mockResolvedValue(picked())
  const { add, ids, photoAdded } = await begin()
  await add()
  expect((upload.mock.lastCall![1] as FormData).get('is_primary')).toBe(isPrimary)
  expect(ids()).toEqual(after)
  // In the third case the screen shows no photos though one has just been added, so the count
  // reported is 1 and not 0.
  expect(photoAdded).toHaveBeenCalledExactlyOnceWith(after.length || 1)
})

// A refusal is told, a change of mind is passed over in silence, and any other error of the picker
// leads to the file input. The last case is a single byte over 5 MB.
test.each([
  [new CameraPermissionDeniedError(), 'Gallery access denied. Enable it in Settings.', false],
  [new Error('User canceled photos app'), undefined, false],
  [new Error('No image picked'), undefined, false],
  [new Error('not implemented'), undefined, true],
  [picked(5 * 1024 * 1024 + 1), 'Image must be under 5MB', false],
])('the phone answers %s', async (answer, told, opensFiles) => {
  pickPhoto.mockImplementation(async () => {
    if (answer instanceof Error) throw answer
    return answer
  })
  const { add, clicked } = await begin()
  await add()
  expect(toasts).toEqual(told ? [told] : [])
  expect(clicked).toHaveBeenCalledTimes(opensFiles ? 1 : 0)
  expect(upload).not.toHaveBeenCalled()
})

test('six are the most, and one is sent at a time', async () => {
  pickPhoto.mockReset().mockResolvedValue(picked())
  stored = [1, 2, 3, 4, 5].map(id => photo(id, id === 1))
  let answer = (_: unknown) => {}
  // Stays unanswered until the test calls `answer`, which holds the first photo in `pending`.
  upload.mockReturnValue(new Promise(resolve => (answer = resolve)))
  const { add, sending, ids } = await begin()
  await add()
  expect(sending.pending.value).not.toBeNull()
  await add()
  // The second attempt ends at the check of `pending`: no second picker and no toast.
  expect([pickPhoto.mock.calls.length, toasts]).toEqual([1, []])
  answer(photo(6))
  await flushPromises()
  expect([sending.pending.value, ids()]).toEqual([null, [1, 2, 3, 4, 5, 6]])
  await add()
  // With five stored and one added the limit is reached, so the picker isn't opened and its count
  // stays at 1.
  expect([pickPhoto.mock.calls.length, toasts.at(-1)]).toEqual([1, 'You can add up to 6 photos'])
})

// An error with a status is a plain failure. After a timeout the list decides: photo 9 in it means
// success, and a list that can't be read leaves the outcome open, which the text says.
test.each([
  [{ status: 500 }, [photo(1, true)], 'Could not upload photo. Please try again.'],
  [{ isTimeout: true }, [photo(1, true), photo(9)], 'Photo uploaded'],
  [
    { isTimeout: true },
    new Error('offline'),
    'No answer yet, so it may have gone through. Check before you try again.',
  ],
  [{ status: 507, detail: 'Disk full' }, [photo(1, true)], 'Could not upload photo. Please try again.'],
])('after an upload that failed with %o, the list tells what is', async (more, now, text) => {
  pickPhoto.mockResolvedValue(picked())
  const { add, sending, ids } = await begin()
  // Set after `begin`, so the screen starts with photo 1 alone, and the service's list changes
  // only while the upload is running.
  upload.mockImplementation(async () => {
    stored = now
    throw Object.assign(new Error('x'), more)
  })
  await add()
  expect([toasts, sending.pending.value]).toEqual([[text], null])
  // Where the list can't be read again, the screen keeps what it had.
  expect(ids()).toEqual(Array.isArray(now) ? now.map(({ id }) => id) : [1])
})

test('of two main photos that were chosen in a row, the last one stays', async () => {
  stored = [photo(1, true), photo(2), photo(3)]
  // Each request waits here until the test answers it, which makes the order of the answers
  // visible.
  const answers: (() => void)[] = []
  const put = vi.fn(() => new Promise<void>(resolve => answers.push(resolve)))
  Object.assign(window.ApiUtils!, { put })
  const { own } = await begin()
  const main = () => own.photos.value.find(({ is_primary }) => is_primary)?.id
  void own.setPrimary(own.photos.value[1]!)
  await flushPromises()
  void own.setPrimary(own.photos.value[2]!)
  await flushPromises()
  // The screen already shows the last choice, while only the first request has gone out.
  expect([main(), put.mock.calls.length]).toEqual([3, 1])
  stored = [photo(1), photo(2), photo(3, true)]
  for (const n of [0, 1]) {
    // The second request is sent only after the first has been answered, so its entry may not be
    // there yet.
    await vi.waitFor(() => expect(answers[n]).toBeDefined())
    answers[n]!()
    await flushPromises()
  }
  // Two requests but one toast: `choosePrimary` gives nothing truthy for the choice that was
  // overtaken, and `setPrimary` then stays silent.
  expect([main(), put.mock.calls.length, toasts]).toEqual([3, 2, ['Primary photo updated']])
})

test('after a deletion the list is read again, since another photo may be the main one now', async () => {
  stored = [photo(1, true), photo(2)]
  const { own, ids } = await begin()
  own.askToDelete(own.photos.value[0]!)
  // The service has made photo 2 the main one, which the screen can learn only by reading the list
  // again.
  stored = [photo(2, true)]
  await own.deleteChosen()
  expect(own.photos.value[0]).toMatchObject({ id: 2, is_primary: true })
  expect([ids(), own.isAsking.value, toasts]).toEqual([[2], false, ['Photo deleted']])

  del.mockRejectedValue(new Error('Request failed'))
  own.askToDelete(own.photos.value[0]!)
  await own.deleteChosen()
  // The question closes after a failure too, and the photo stays in the list.
  expect([ids(), own.isAsking.value, toasts.at(-1)]).toEqual([[2], false, 'Failed to delete photo'])
})
