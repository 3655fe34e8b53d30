/*
 * Checks useDiscoveryVisual against a stubbed API: reading the list of samples, choosing or
 * removing a visual, uploading a cover. Before each test the session is told to end, the API mocks
 * go back to answering with an empty object, and the profile is loaded anew, so that each test
 * starts from the same old video and still. Toasts land in a shared array that the tests compare
 * as a whole, order included.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { MediaSample, OwnProfile } from '#core/records/profile.ts'
import { useProfile } from '../../session/useProfile.ts'
import { useDiscoveryVisual } from './useDiscoveryVisual.ts'

const clip = { id: 1, thumbnail_url: '/static/a.webp', video_url: '/static/a.webm' } as MediaSample
const api = { get: vi.fn(), post: vi.fn(), upload: vi.fn(), delete: vi.fn() }
const toasts: string[] = []
beforeEach(async () => {
  tellSessionEnded()
  toasts.length = 0
  // A reset also drops replies queued for one call, so none leaks into the next test.
  for (const ask of Object.values(api)) ask.mockReset().mockResolvedValue({})
  vi.stubGlobal('ApiUtils', api)
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
  const me = { explorer_video_url: '/old.webm', explorer_video_thumbnail_url: '/old.webp' } as OwnProfile
  vi.stubGlobal('ProfileCache', { getProfile: async () => me, clearCache() {} })
  await useProfile().loadProfile(true)
})
const begin = () => effectScope().run(useDiscoveryVisual)!
const shown = ({ video, still }: ReturnType<typeof begin>) => [video.value, still.value]

test('a list that could not be read is asked for again, one that came stays', async () => {
  const visual = begin()
  for (const reply of [Promise.reject(new Error('x')), { detail: 'odd' }, [clip]]) {
    api.get.mockReturnValueOnce(reply)
    await visual.open()
  }
  // The fourth opening sends nothing: the failure, the odd object and the list make up the 3
  // calls.
  await visual.open()
  expect([visual.samples.value.value, api.get.mock.calls.length]).toEqual([[clip], 3])
})

test('the chosen visual takes the place of the old one; what failed can be tried again', async () => {
  const visual = begin()
  await visual.open()
  visual.selected.value = clip
  api.post.mockRejectedValueOnce(new Error('x'))
  await visual.choose()
  expect([visual.isPicking.value, visual.selected.value, shown(visual)]).toEqual([
    true,
    clip,
    ['/old.webm', '/old.webp'],
  ])
  // The reply names no video, so null must replace the old one: a new still beside the old clip
  // would mix two visuals.
  api.post.mockResolvedValue({ explorer_video_thumbnail_url: '/static/a.webp' })
  await visual.choose()
  expect([visual.isPicking.value, visual.selected.value, shown(visual)]).toEqual([
    false,
    undefined,
    [null, '/static/a.webp'],
  ])
  // The second removal starts while the first is under way, and must add neither a request nor a
  // toast.
  await Promise.all([visual.remove(), visual.remove()])
  expect([api.delete.mock.calls.length, shown(visual)]).toEqual([1, [null, null]])
  expect(toasts).toEqual([
    'Could not save changes. Please try again.',
    'Explorer visual saved',
    'Explorer visual removed',
  ])
})

// The limit is inclusive: 5 * 1024 * 1024 = 5242880 bytes go through, while one more is refused
// before any request.
test.each([
  ['text/plain', 10, 'Please select an image', 0],
  ['image/png', 5 * 1024 * 1024 + 1, 'Image must be under 5MB', 0],
  ['image/gif', 5 * 1024 * 1024, 'Discovery visual saved', 1],
])('a cover of type %s and %s bytes', async (type, size, told, sent) => {
  const file = new File(['x'], 'a', { type })
  Object.defineProperty(file, 'size', { value: size })
  await begin().upload(file)
  expect([toasts, api.upload.mock.calls.length]).toEqual([[told], sent])
})
