/*
 * Checks the government ID flow: where a person goes afterwards, how a review and a sent photo
 * fare, and which pictures are accepted. The composables under test are real, while router,
 * profile and camera are mocked and the backend and toasts are stubbed as globals. Composables run
 * in an effect scope on fake timers, so a test walks through their delays and the scope's end
 * stops what is left.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import { photoFault, readState } from './documents.ts'
import PhotoSlot from './PhotoSlot.vue'
import { useGovernmentId } from './useGovernmentId.ts'
import { useWayOut } from './useWayOut.ts'

/**
 * One object serves as both router and route. It is hoisted because vi.mock factories run before
 * this module's ordinary constants are set.
 */
const router = vi.hoisted(() => ({ push: vi.fn(), back: vi.fn(), query: {} }))
vi.mock('vue-router', async original => ({
  ...(await original<object>()),
  useRouter: () => router,
  useRoute: () => router,
}))
vi.mock('../session/useProfile.ts', () => ({
  useProfile: () => ({ ensureAuth: async () => null, loadProfile: async () => null }),
}))
const takePhoto = vi.hoisted(() => vi.fn())
vi.mock('../native/camera.ts', async original => ({
  ...(await original<object>()),
  useCamera: () => ({ isNative: true, takePhoto }),
}))

/**
 * beforeEach doesn't reset get and post, so a test must set the answers it relies on.
 */
const get = vi.fn()
const post = vi.fn()
const toast = vi.fn()
let scope: EffectScope
beforeEach(() => {
  vi.useFakeTimers()
  router.push.mockReset()
  toast.mockReset()
  vi.stubGlobal('ApiUtils', { get, post })
  vi.stubGlobal('ToastUtils', { show: toast })
  scope = effectScope()
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

const wayOut = (query: object) => {
  router.query = query
  return scope.run(useWayOut)!
}

// The action is encoded and joined with "?" or, where the path already has a query, with "&". A
// parameter given twice arrives as an array, which is no path to return to, so the fallback is
// taken.
it.each([
  [{ returnTo: '/schedule', resumeAction: 'a b' }, '/schedule?resumeAction=a%20b'],
  [{ returnTo: '/schedule?day=1', resumeAction: 'like' }, '/schedule?day=1&resumeAction=like'],
  [{ returnTo: '/profile' }, '/profile'],
  [{ returnTo: ['/a', '/b'], resumeAction: 'like' }, '/trust-center'],
])('leads from %j to %s', async (query, path) => {
  await wayOut(query).goOn()
  expect(router.push).toHaveBeenCalledExactlyOnceWith(path)
})

it('leaves once, though a button and a timer both want to, and not at all after the end', async () => {
  const way = wayOut({ returnTo: '/schedule', resumeAction: 'like' })
  // This push never settles, so the first departure is still under way when the timer fires at 800
  // ms.
  router.push.mockReturnValue(new Promise(() => {}))
  way.goOnLater(800)
  void way.goOn()
  await vi.advanceTimersByTimeAsync(1000)
  expect(router.push).toHaveBeenCalledOnce()

  // The second way out loses its scope before its 800 ms are over. The count stays at one because
  // the mock isn't reset in between.
  scope.stop()
  scope = effectScope()
  wayOut({ returnTo: '/schedule' }).goOnLater(800)
  scope.stop()
  await vi.advanceTimersByTimeAsync(1000)
  expect(router.push).toHaveBeenCalledOnce()
})

/** Somebody who comes back to a review that is under way. */
async function reviewed() {
  const goOnLater = vi.fn()
  get.mockResolvedValue({ status: 'pending' })
  const id = scope.run(() => useGovernmentId({ hasAsker: true, goOnLater }))!
  await id.open()
  expect([id.step.value, id.result.value]).toEqual(['result', 'pending'])
  return { id, goOnLater }
}

it('tells of an approval once, however many looks bring it', async () => {
  const { id, goOnLater } = await reviewed()
  get.mockResolvedValue({ status: 'VERIFIED' })
  // Neither look is awaited, so they mix with those that the composable makes by itself as time
  // passes.
  void id.look()
  await vi.advanceTimersByTimeAsync(4000)
  void id.look()
  await vi.advanceTimersByTimeAsync(9000)
  expect(id.result.value).toBe('approved')
  expect(toast).toHaveBeenCalledOnce()
  expect(goOnLater).toHaveBeenCalledOnce()
})

it('doesn’t take the verdict on an earlier photo for that on the new one', async () => {
  const { id } = await reviewed()
  let answer = (_: unknown) => {}
  // Only the first look gets this held answer. Later ones fall back to the "pending" that
  // reviewed() has set.
  get.mockReturnValueOnce(
    new Promise(resolve => {
      answer = resolve
    }),
  )
  void id.look()
  id.type.value = 'passport'
  id.photo.value = 'data:image/png;base64,x'
  post.mockResolvedValue({ status: 'pending' })
  await id.submit()
  // This verdict was asked for before the new photo was sent, so it must change nothing. The
  // "failed" further down comes from a look made after the sending, and counts.
  answer({ status: 'rejected' })
  await flushPromises()
  expect(id.result.value).toBe('pending')
  get.mockResolvedValue({ status: 'failed' })
  await vi.advanceTimersByTimeAsync(4000)
  expect([id.result.value, id.message.value]).toEqual([
    'rejected',
    'Your verification was rejected. Please try again with a clearer government ID.',
  ])
})

// The columns are the error of the upload, the status that the backend then tells, the result
// shown, and whether the photo is still there for another try. A lost answer is settled by the
// status: "pending" means that the photo arrived. A clear refusal stands even though the status
// says "pending", and that photo has to be taken anew.
it.each([
  ['only the answer got lost', new TypeError('Failed to fetch'), 'pending', 'pending', false],
  ['nothing arrived', new TypeError('Failed to fetch'), undefined, 'rejected', true],
  ['there is no network', { isOffline: true, message: 'You are offline.' }, undefined, 'rejected', true],
  ['it is refused', { status: 400, detail: 'Too dark.' }, 'pending', 'rejected', false],
])('knows how a photo fares when %s', async (_, error, status, result, staysAtHand) => {
  const id = scope.run(() => useGovernmentId({ hasAsker: false, goOnLater: vi.fn() }))!
  id.type.value = 'passport'
  id.photo.value = 'data:image/png;base64,x'
  post.mockRejectedValueOnce(error)
  get.mockResolvedValue({ status })
  await id.submit()
  expect(id.result.value).toBe(result)
  id.tryAgain()
  expect(!!id.photo.value).toBe(staysAtHand)
})

// Letter case doesn't matter, and a word that the review doesn't know counts as not started.
it.each([
  ['Approved', 'approved'],
  ['failed', 'rejected'],
  [undefined, 'not_started'],
  ['in_progress', 'not_started'],
])('reads the status %s as %s', (status, state) => expect(readState({ status })).toBe(state))

// The limit itself still passes: 10,485,760 bytes are fine, one more is too many.
it('takes pictures of up to 10 MB', () => {
  const limit = 10 * 1024 * 1024
  expect(photoFault({ type: 'image/heic', size: limit })).toBeUndefined()
  expect(photoFault({ type: 'image/png', size: limit + 1 })).toBe('Image must be under 10 MB')
  expect(photoFault({ type: 'application/pdf', size: 1 })).toBe('Please select an image file')
})

it('keeps the photo of somebody who taps twice before the camera is up', async () => {
  let shoot = (_: unknown) => {}
  // The first tap waits for the camera and the second would be refused as busy. That refusal must
  // neither discard the first picture nor show a toast.
  takePhoto.mockReturnValueOnce(new Promise(resolve => (shoot = resolve)))
  takePhoto.mockRejectedValue(new Error('The camera is busy'))
  const props = { modelValue: '', label: 'Tap', hint: '', preview: 'Front', camera: true }
  const slot = mount(PhotoSlot, { props })
  await slot.get('button').trigger('click')
  await slot.get('button').trigger('click')
  shoot({ dataUrl: 'data:image/jpeg;base64,x' })
  await flushPromises()
  expect(slot.emitted('update:modelValue')).toEqual([['data:image/jpeg;base64,x']])
  expect(toast).not.toHaveBeenCalled()
})
