/*
 * Checks how a party's page shares stories and adds and deletes gallery photos, against a service
 * that is played by a function. `open` takes that function and signs in Ana, user 101; the tests
 * then compare the toasts and the recorded requests. Several cases turn on a lost answer, where an
 * upload may have arrived although its request failed.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { galleryOf } from '#core/parties/own-parties.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { state } from '../state.ts'
import { type Asked, openPage, party, refusal } from '../test-page.ts'
import { useGallery } from './gallery/gallery.ts'
import * as photos from './photo.ts'
import { useStory } from './stories/stories.ts'

/**
 * `fetch` rejects with a TypeError when the network fails, so nothing tells whether the request
 * arrived.
 */
const lost = new TypeError('Failed to fetch')
const UNCLEAR = 'No answer yet, so it may have gone through. Check before you try again.'
const choose = (size = 5, name = 'beach.png') => {
  const file = new File(['photo'], name)
  // The size is overridden, so that a file at the limit needs no real megabytes.
  Object.defineProperty(file, 'size', { value: size })
  return { target: { files: [file], value: name } } as never
}
const open = (answer: (asked: Asked) => unknown) => {
  const page = openPage(answer)
  state.userProfile = { user_id: 101, nick_name: 'Ana' } as unknown as OwnProfile
  return page
}

// Pictures are decoded by browsers only.
beforeEach(() => void vi.spyOn(photos, 'compress').mockImplementation(async file => file))

/**
 * The nickname is the one that `open` signs in with, which makes this story Ana's own.
 */
const there = { media_id: 9, uploader_nickname: 'Ana' }
test.each([
  ['is shared', {}, [], 'Story shared!'],
  ['is there without an answer', lost, [there], 'Story shared!'],
  ['may be there', lost, [], UNCLEAR],
  ['is refused to those who are not', 403, [], 'You must be checked in to post a story'],
  ['is refused with words', refusal(403, 'The party is over.'), [], 'The party is over.'],
  ['fails', 500, [], 'Failed to upload story'],
])('a story %s', async (_, answer, after, toast) => {
  let list: unknown[] = []
  const { toasts, asked } = open(({ method }) => {
    if (method === 'GET') return { stories: list }
    // The list changes with the POST, so `there` can show up only in a read made after it.
    list = after
    return answer
  })
  const { onStoryFileSelected } = useStory(2)
  await onStoryFileSelected(choose())
  expect(toasts).toEqual([toast])
  // Lost answers are no exception: a second POST could put the same story there twice.
  expect(asked.filter(({ method }) => method === 'POST')).toHaveLength(1)
})

test('photos have up to 10 MB', () => {
  const { toasts } = open(() => ({}))
  const largest = 10 * 1024 * 1024
  // The limit itself passes; one byte more gives undefined and leaves the toast.
  expect([photos.chosenPhoto(choose(largest))?.size, photos.chosenPhoto(choose(largest + 1))]).toEqual([
    largest,
    undefined,
  ])
  expect(toasts).toEqual(['Image must be under 10MB'])
})

test('a photo for the gallery goes out once, with its caption, and waits after a failure', async () => {
  const list: object[] = []
  // Used up one per POST. The third is never reached, as two POSTs are expected.
  const answers: unknown[] = [refusal(409, 'Not yet.'), lost, {}]
  const { asked, toasts } = open(({ method, body }) => {
    if (method === 'GET') return list
    const answer = answers.shift()
    // It arrives, but its answer doesn't.
    if (answer === lost)
      setTimeout(() => list.push({ gallery_id: 5, uploader_id: 101, caption: body.caption }))
    return answer
  })
  const gallery = () => useGallery(party(3))
  const first = gallery()
  first.onGalleryFileSelected(choose())
  first.pendingPhoto()!.caption = ' Sea '
  await first.confirmGalleryUpload()
  await first.confirmGalleryUpload()
  // The photo arrives late, so the second attempt ends unclear and the next one can find it.
  await vi.waitFor(() => expect(list).toHaveLength(1))
  // Its page was closed and opened again.
  const second = gallery()
  expect(second.pendingPhoto()?.caption).toBe(' Sea ')
  // Photo 5 is in the list by now, so this succeeds without another POST.
  await second.confirmGalleryUpload()
  expect(second.pendingPhoto()).toBeUndefined()
  expect(toasts).toEqual(['Not yet.', UNCLEAR, 'Photo added to gallery!'])
  expect(asked.filter(({ method }) => method === 'POST')).toHaveLength(2)
})

test('the viewer goes with its last photo', async () => {
  const photo = (gallery_id: number, uploader_id = 101) => ({
    gallery_id,
    uploader_id,
    media_url: '',
    is_host_photo: false,
  })
  const list = [photo(1), photo(2, 102)]
  let answer: unknown = {}
  const { toasts } = open(({ method }) => (method === 'DELETE' ? answer : { photos: list }))
  const own = useGallery(party(4, { is_host: true }))
  const guest = useGallery(party(4))
  // One row per photo, the host before the guest: a host may delete both, a guest just the one
  // with the own id 101.
  expect(list.map(each => [own, guest].map(({ canDeleteGalleryPhoto: can }) => can(each)))).toEqual([
    [true, true],
    [true, false],
  ])
  await galleryOf(4).read()
  own.galleryLightboxIndex.value = 1
  // Nothing confirms the question yet, so the photo and the index stay.
  await own.deleteGalleryPhoto(list[1]!)
  expect(own.galleryLightboxIndex.value).toBe(1)
  vi.stubGlobal('DialogUtils', { show: async () => true })
  // One photo is left, so index 1 becomes `Math.min(1, 0)`.
  await own.deleteGalleryPhoto(list[1]!)
  expect(own.galleryLightboxIndex.value).toBe(0)
  answer = 500
  await own.deleteGalleryPhoto(list[0]!)
  // Somebody else has taken it away.
  answer = 404
  // With 404 the photo counts as removed, and as none is left the viewer closes with null.
  const [last] = list.splice(0)
  await own.deleteGalleryPhoto(last!)
  expect([own.galleryLightboxIndex.value, galleryOf(4).value.value]).toEqual([null, []])
  expect(toasts).toEqual(['Photo removed', 'Could not delete photo', 'Photo removed'])
})
