/*
 * Runs the face check page with a simulated camera, backend and clock. `begin` starts a check,
 * advancing the fake timers makes it send a frame every 500 milliseconds, and `answer` settles the
 * reply to a chosen frame. Replies can therefore arrive late or out of order, which is what
 * several of the tests are about.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import LivenessPage from './LivenessPage.vue'

vi.mock('#core/page/camera-frame.ts', () => ({ cameraFrame: () => 'data:image/jpeg;base64,x' }))

/** Answers to the frames that were sent, oldest first. */
let answers: ((reply: unknown) => void)[]
const post = vi.fn()
const navigateTo = vi.fn()
const show = vi.fn()
const fetch = vi.fn(async () => new Response())
const track = { stop: vi.fn() }
const getUserMedia = vi.fn()
let page: ReturnType<typeof mount>

async function open(query = '') {
  // A plain URL object takes the place of `location`, so a test can choose the query that the page
  // reads when it mounts.
  vi.stubGlobal('location', new URL(`https://site.test/register/anti-deepfake-liveness-check/${query}`))
  page = mount(LivenessPage, { attachTo: document.body })
  await flushPromises()
}
const ready = () => page.find<HTMLButtonElement>('#readyButton')
async function begin() {
  await ready().trigger('click')
  await flushPromises()
}
/**
 * The index is that of the frame, counted from 0 over all checks of a test, not from the start of
 * the latest check.
 */
async function answer(index: number, reply: unknown) {
  answers[index]!(reply)
  await flushPromises()
}

beforeEach(() => {
  vi.useFakeTimers()
  answers = []
  sessionStorage.clear()
  sessionStorage.setItem('livenessExplainerSeen', 'true')
  // `mockClear` forgets calls but keeps implementations. The two that tests or this setup replace
  // are set again below.
  for (const spy of [post, navigateTo, show, fetch, track.stop, getUserMedia]) spy.mockClear()
  // Only the start of a session is answered at once. Every other post stays pending, with its
  // resolver in `answers`, until the test settles it.
  post.mockImplementation((path: string) =>
    path.endsWith('/init')
      ? Promise.resolve({ session_id: 's1' })
      : new Promise(resolve => answers.push(resolve)),
  )
  // All streams share one `track`, so its `stop` tells whether the camera was let go.
  getUserMedia.mockImplementation(async () => Object.assign(new MediaStream(), { getTracks: () => [track] }))
  vi.stubGlobal('fetch', fetch)
  localStorage.setItem('jwt', 't1')
  const consents = [{ consent_type: 'biometric', granted: true }]
  vi.stubGlobal('ApiUtils', { post, get: async () => ({ consents }) })
  vi.stubGlobal('AuthUtils', { getStoredToken: () => 't1' })
  vi.stubGlobal('NavigationUtils', { navigateTo })
  vi.stubGlobal('ToastUtils', { show })
  vi.stubGlobal('navigator', { onLine: true, mediaDevices: { getUserMedia } })
  // This test page's own elements don't know them.
  Object.assign(HTMLMediaElement, { HAVE_METADATA: 1, HAVE_CURRENT_DATA: 2 })
  // 4 lies above both constants set before, so the video counts as having its metadata and a
  // picture.
  vi.spyOn(HTMLMediaElement.prototype, 'readyState', 'get').mockReturnValue(4)
})
afterEach(() => {
  page.unmount()
  vi.useRealTimers()
})

test('the first passing reply of a check lets somebody through', async () => {
  await open()
  await begin()
  // Dropped, since a check is already running: the camera is still asked for once only.
  await begin()
  expect(getUserMedia).toHaveBeenCalledOnce()
  expect(fetch).toHaveBeenCalledOnce()
  expect(ready().text()).toBe('Performing Liveness Check...')
  await vi.advanceTimersByTimeAsync(2000)
  // 2000 milliseconds at one frame per 500 make four frames, none of them answered yet.
  expect(answers).toHaveLength(4)
  await answer(2, { blink_detected: true })
  await answer(0, {})
  const rows = page.findAll('li').map(row => row.classes('opacity-100'))
  expect(rows).toEqual([true, false])
  // Frame 1 passes with a score of 0, which must be stored like any other number. The later pass
  // of frame 3 belongs to an ended check and may neither overwrite it nor navigate again.
  await answer(1, { liveness_passed: true, score: 0 })
  await answer(3, { liveness_passed: true, score: 1 })
  expect(track.stop).toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(500)
  expect(navigateTo).toHaveBeenCalledExactlyOnceWith('official-identity-scan', undefined)
  expect({ ...sessionStorage }).toMatchObject({
    livenessCheckPassed: 'true',
    livenessScore: '0',
    livenessSessionId: 's1',
    liveness_just_verified: '1',
  })
})

test('both signs alone are no pass; what comes of an ended check changes nothing', async () => {
  await open()
  await begin()
  await vi.advanceTimersByTimeAsync(500)
  await answer(0, { blink_detected: true, head_tilt_detected: true })
  // Together with the 500 before, this reaches the deadline of 30,000 milliseconds.
  await vi.advanceTimersByTimeAsync(29_500)
  expect(show).toHaveBeenCalledWith('Liveness check timed out. Please try again.', 'warning', undefined)
  expect(ready().element.disabled).toBe(false)
  expect(page.findAll('li').every(row => row.classes('opacity-50'))).toBe(true)
  await begin()
  // Frame 1 was sent by the first check, so its pass must not end the second one.
  await answer(1, { liveness_passed: true })
  expect(ready().text()).toBe('Performing Liveness Check...')
  expect(navigateTo).not.toHaveBeenCalled()
})

test('a pass leads back to where it was missing', async () => {
  // `returnTo` decodes to `/messages/?to=7`, which is resolved against the site's own origin.
  await open('?from=trust-center&returnTo=%2Fmessages%2F%3Fto%3D7')
  expect(page.find('#skipStepBtn').classes()).toContain('hidden')
  await begin()
  await vi.advanceTimersByTimeAsync(500)
  await answer(0, { liveness_passed: true })
  await vi.advanceTimersByTimeAsync(500)
  expect(navigateTo.mock.lastCall?.[0]).toBe('https://site.test/messages/?to=7')
  // The mark is left out when the check leads back somewhere, and the score because this reply
  // carried none.
  expect(sessionStorage.getItem('liveness_just_verified')).toBeNull()
  expect(sessionStorage.getItem('livenessScore')).toBeNull()
})

test('a phone that keeps the camera from the page is not asked past that', async () => {
  const refuse = async () => ({ camera: 'denied' })
  const Camera = { checkPermissions: refuse, requestPermissions: refuse }
  vi.stubGlobal('AppConfig', { nativePlugins: { Camera } })
  await open()
  await begin()
  expect(show.mock.lastCall?.[0]).toMatch(/^Camera access is required for liveness verification/)
  // The denial of the native plugin is final: the browser's own request isn't tried after it.
  expect(getUserMedia).not.toHaveBeenCalled()
  expect(ready().element.disabled).toBe(false)
})

test('a camera that is allowed too late stays off', async () => {
  let allow = (_: unknown) => {}
  // Keeps the permission open until `allow` is called, here after the page has gone.
  getUserMedia.mockImplementation(() => new Promise(resolve => (allow = resolve)))
  await open()
  await begin()
  page.unmount()
  allow({ getTracks: () => [track] })
  await flushPromises()
  expect(track.stop).toHaveBeenCalledOnce()
  expect(post).not.toHaveBeenCalled()
})
