/*
 * Tests the ID scan from the reply's meaning and the photo's pixels up to the whole mounted page.
 * The page tests replace the backend, navigation, toasts and socket with spies on the globals, and
 * run on a fake clock, so that waits can be checked to the millisecond. Most of them put a photo
 * straight into the shared state and press the button; the last two start the camera, once with
 * the page's own guidance and once with the identity service's kit.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { VerificationResult } from '#core/records/verification.ts'
import { brighten } from './capture.ts'
import IdScanPage from './IdScanPage.vue'
import { state } from './state.ts'
import { mapVerificationResponse } from './verdict.ts'

// Case doesn't matter in the status, and auto_approved outweighs a refusal. An empty
// rejection_reason gives way to the message. Undefined in the third column means that no reason is
// expected, unlike the null of a pending reply.
test.each([
  [{ status: 'Verified' }, 'approved', undefined],
  [{ status: 'rejected', auto_approved: true }, 'approved', undefined],
  [{ status: 'PENDING' }, 'pending', null],
  [{ status: 'failed', rejection_reason: '', message: 'Too dark' }, 'failed', 'Too dark'],
  [{ status: 'Rejected' }, 'rejected', 'ID verification was rejected. Please try again.'],
  [{ status: 'on hold' }, 'unknown', 'Unexpected verification response.'],
  [null, 'unknown', 'Unexpected verification response.'],
])('a reply %j counts as %s', (reply, status, reason) =>
  expect(mapVerificationResponse(reply as never)).toEqual({
    passed: status === 'approved',
    status,
    ...(reason !== undefined && { reason }),
  }),
)

test('a photo is made brighter, step by step, but not less transparent', () => {
  // The 5 and the 15 show that each step is rounded by itself, halves going to the even number:
  // 5.5 becomes 6 and then 11, 16.5 becomes 16 and then 21. Rounded once at the end, they would be
  // 10 and 22. 227 becomes 250 and then 255, and the fourth value of each pixel stays.
  const pixels = new Uint8ClampedArray([0, 100, 227, 100, 5, 15, 255, 0])
  brighten(pixels)
  expect([...pixels]).toEqual([5, 115, 255, 100, 11, 21, 255, 0])
})

const post = vi.fn()
const get = vi.fn()
const navigateTo = vi.fn()
const show = vi.fn()
const on = vi.fn()
const off = vi.fn()
let page: ReturnType<typeof mount>

const PHOTO = 'data:image/png;base64,eA=='
/**
 * The address is set before mounting, so that the page finds its query from the start.
 */
const open = async (query = '') => {
  vi.stubGlobal('location', new URL(`https://site.test/register/official-identity-scan/${query}`))
  page = mount(IdScanPage, { attachTo: document.body })
  await flushPromises()
}
/** A photo is held, and goes out. */
async function send() {
  // Stands in for the camera. The flush afterwards lets the button become enabled, since a click
  // on a disabled one isn't triggered.
  Object.assign(state, { capturedIdImage: PHOTO, canFinish: true, submission: 'none' })
  await flushPromises()
  await page.find('#finishVerificationBtn').trigger('click')
  await flushPromises()
}
const finish = () => page.find<HTMLButtonElement>('#finishVerificationBtn')

beforeEach(() => {
  vi.useFakeTimers()
  sessionStorage.clear()
  // A reset also drops the answers that an earlier test has set, which clearing the calls alone
  // would leave.
  for (const spy of [post, get, navigateTo, show, on, off]) spy.mockReset()
  vi.stubGlobal('ApiUtils', { get, post })
  vi.stubGlobal('NavigationUtils', { navigateTo })
  vi.stubGlobal('ToastUtils', { show })
  vi.stubGlobal('GlobalSocketManager', { socket: { on, off } })
})
afterEach(() => {
  page?.unmount()
  vi.useRealTimers()
})

test('the trust center waits for the verdict, for five minutes at most', async () => {
  await open('?from=trust-center')
  expect(page.find('#step-badge').classes()).toContain('hidden')
  post.mockResolvedValue({ status: 'pending' })
  // The lost first request must not end the waiting.
  get.mockRejectedValueOnce(new Error('lost')).mockResolvedValue({ status: 'pending' })
  vi.spyOn(console, 'warn').mockReturnValue()
  await send()
  expect(post).toHaveBeenCalledWith(
    '/api/auth/verify-id',
    { id_image: PHOTO, format: 'base64' },
    { now: true, timeoutMs: 60_000 },
  )
  expect(finish().text()).toBe('Waiting for review...')
  await vi.advanceTimersByTimeAsync(5 * 60_000 - 1)
  // 75 requests in five minutes are one every 4 seconds on average.
  expect(get).toHaveBeenCalledTimes(75)
  expect(navigateTo).not.toHaveBeenCalled()
  // One millisecond completes the five minutes, and 300 are the pause in completeIdVerification
  // before it leads on.
  await vi.advanceTimersByTimeAsync(301)
  expect(navigateTo).toHaveBeenCalledExactlyOnceWith('trust-center', undefined)
  expect(sessionStorage.getItem('idVerificationStatus')).toBe('pending')
  // A pending document lets somebody go on, but is never noted as passed.
  expect(sessionStorage.getItem('idVerificationPassed')).toBeNull()
})

test('a photo that got lost can be sent again; a refusal leads to the page that mends it', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  await open('?returnTo=/home/')
  post
    .mockRejectedValueOnce(new TypeError('Failed to fetch'))
    .mockResolvedValue({ status: 'rejected', message: 'Blurry' })
  // After the failed upload the status is asked for. "not_started" says that the photo hasn't
  // arrived, so the button is freed for another try.
  get.mockResolvedValue({ status: 'not_started' })
  await send()
  expect(show.mock.lastCall?.[0]).toBe('Verification failed. Please try again.')
  expect(finish().element.disabled).toBe(false)
  await finish().trigger('click')
  await flushPromises()
  expect(post.mock.calls[1]).toEqual(post.mock.calls[0])
  // A refusal leads to this page in spite of the returnTo in the address. It skips the pause of
  // 300 ms, so the clock needn't be moved.
  expect(navigateTo).toHaveBeenCalledExactlyOnceWith('verification-and-fix-screen', undefined)
  expect(sessionStorage.getItem('idVerificationReason')).toBe('Blurry')
})

test('a photo whose answer alone got lost isn’t asked for again', async () => {
  await open()
  post.mockRejectedValue(new TypeError('Failed to fetch'))
  // Here the status shows that the photo did arrive, so the failed request counts as a pending
  // one.
  get.mockResolvedValue({ status: 'pending' })
  await send()
  // Without from=trust-center nobody waits for the verdict: only the pause before leading on has
  // to pass.
  await vi.advanceTimersByTimeAsync(300)
  expect(navigateTo).toHaveBeenCalledExactlyOnceWith('security-clearance-review', undefined)
})

test('a verdict that comes by itself is shown here, as long as the page is open', async () => {
  await open()
  expect(window._verificationPageActive).toBe(true)
  // Calls the listener that the page registered last, as the socket would.
  const hear = (verdict: Partial<VerificationResult>) => on.mock.lastCall![1](verdict)
  // A verdict on another check is ignored; only gov_id belongs to this page.
  hear({ type: 'liveness', result: 'approved' })
  await flushPromises()
  expect(page.find('#vr-pulse-overlay').exists()).toBe(false)
  hear({ type: 'gov_id', result: 'approved' })
  await flushPromises()
  expect(page.find('#vr-pulse-overlay').exists()).toBe(true)
  // The overlay stays for 2800 ms before the page is left, checked here on both sides of that
  // moment.
  await vi.advanceTimersByTimeAsync(2799)
  expect(navigateTo).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(navigateTo).toHaveBeenCalledExactlyOnceWith('security-clearance-review', undefined)

  // Somebody who is elsewhere by then isn't led away from there.
  hear({ type: 'gov_id', result: 'approved' })
  page.unmount()
  await vi.advanceTimersByTimeAsync(5000)
  expect(navigateTo).toHaveBeenCalledOnce()
  expect(window._verificationPageActive).toBe(false)
  // It has to be the very function that was registered, or the socket would keep calling it.
  expect(off).toHaveBeenCalledWith('verification_result', on.mock.lastCall![1])
})

/** A camera whose picture is there at once. */
function playCamera() {
  const track = { stop: vi.fn() }
  // A real MediaStream, with only its tracks replaced so that stopping them can be seen.
  const stream = Object.assign(new MediaStream(), { getTracks: () => [track], getVideoTracks: () => [track] })
  const getUserMedia = vi.fn(async () => stream)
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  // This test page's own elements don't know them.
  Object.assign(HTMLMediaElement, { HAVE_METADATA: 1, HAVE_CURRENT_DATA: 2 })
  // 4 is above both constants, so no check has to wait for the video.
  vi.spyOn(HTMLMediaElement.prototype, 'readyState', 'get').mockReturnValue(4)
  return { track, getUserMedia }
}

test('the guidance goes by the clock, and ends with a photo that is sent', async () => {
  const { track, getUserMedia } = playCamera()
  // A single pixel of four values is enough for brighten to run over.
  const draw = { drawImage() {}, putImageData() {}, getImageData: () => ({ data: new Uint8ClampedArray(4) }) }
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(draw as never)
  vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockReturnValue('data:image/jpeg;base64,eA==')
  await open()
  // This reply leads to the page's own guidance rather than to the kit.
  post.mockResolvedValue({ mock: true, applicantId: 'a1' })
  const start = page.find('#startCameraBtn')
  await start.trigger('click')
  // A second press while the first is still under way must not ask for the camera again.
  await start.trigger('click')
  await flushPromises()
  expect(getUserMedia).toHaveBeenCalledOnce()
  expect(sessionStorage.getItem('sumsubApplicantId')).toBe('a1')

  const pill = () => page.find('#id-detection-indicator').text()
  // Readings come every 500 ms. The 7th, at 3.5 seconds, is the first to detect something; the
  // 14th, at 7 seconds, is the fourth good one in a row and sets off the photo.
  await vi.advanceTimersByTimeAsync(3000)
  expect(pill()).toContain('Position your ID in the frame')
  await vi.advanceTimersByTimeAsync(500)
  expect(pill()).toContain('ID detected - hold steady')
  await vi.advanceTimersByTimeAsync(3000)
  expect(pill()).toContain('Good quality - keep holding')
  await vi.advanceTimersByTimeAsync(500)
  expect(pill()).toContain('Capturing...')
  // Chosen meanwhile: the new photo counts all the same.
  state.capturedIdImage = PHOTO
  post.mockResolvedValue({ status: 'approved' })
  await vi.advanceTimersByTimeAsync(1500)
  expect(pill()).toContain('ID Captured Successfully!')
  // The camera runs on through the second pause of 1500 ms, and only then is it stopped and the
  // photo sent.
  expect(track.stop).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1500)
  expect(track.stop).toHaveBeenCalled()
  // The captured photo goes out, not the one put into the state meanwhile: captureIdImage sets its
  // own again just before submitting.
  expect(post.mock.lastCall?.[1]).toEqual({ id_image: 'data:image/jpeg;base64,eA==', format: 'base64' })
})

test("the identity service's own steps take over where there are any", async () => {
  playCamera()
  // The kit's listeners by event name, so that the test can set off its events.
  const heard: Record<string, (payload?: unknown) => void> = {}
  // The builder returns itself from accessToken, so that further calls can be chained to it.
  const kit = {
    accessToken: vi.fn(() => kit),
    build: () => kit,
    on: (event: string, listener: () => void) => {
      heard[event] = listener
    },
    launch: vi.fn(),
    cleanup: vi.fn(),
  }
  vi.stubGlobal(
    'SumsubWebSdk',
    class {
      accessToken = kit.accessToken
    },
  )
  await open()
  post.mockResolvedValue({ applicantId: 'a 2', token: 't2' })
  await page.find('#startCameraBtn').trigger('click')
  await flushPromises()
  expect(kit.accessToken).toHaveBeenCalledWith('t2')
  expect(kit.launch).toHaveBeenCalledOnce()
  expect(page.find('#id-detection-indicator').exists()).toBe(false)

  // An error in the kit brings the page back to its start, where the camera can be tried again.
  heard['idCheck.onError']!()
  await flushPromises()
  expect(page.find('#startCameraBtn').text()).toContain('Start Camera')

  // Only the exact word lets anybody through.
  get.mockResolvedValueOnce({ status: 'Approved' }).mockResolvedValue({ status: 'approved' })
  heard['idCheck.onApplicantSubmitted']!({ applicantId: 'other' })
  await vi.advanceTimersByTimeAsync(1900)
  // The status is asked for the applicant that the backend named, not for the "other" of the
  // event, and the space in its id is escaped. By now one answer has come, and its capital letter
  // keeps it from counting.
  expect(get).toHaveBeenCalledExactlyOnceWith('/api/verify/status/a%202')
  await vi.advanceTimersByTimeAsync(500)
  expect(navigateTo).toHaveBeenCalledExactlyOnceWith('security-clearance-review', undefined)
  page.unmount()
  // The kit is cleaned up when the page goes.
  expect(kit.cleanup).toHaveBeenCalled()
})
