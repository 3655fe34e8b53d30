/*
 * Runs the real face check against a camera, a backend and a screen that the tests control. Frames
 * sent by the ticking check wait in a list until a test answers or refuses them, in whatever order
 * it likes, while the fake clock decides how many there are. The consent logic is real too and
 * reads its answer through the stubbed get.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope, nextTick, ref } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { hasFaceConsent } from '#core/verification/own-consent.ts'
import { useFaceCheck } from './useFaceCheck.ts'

/**
 * The mock reads this only when useScreenInFront is called, long after this line has run, so it
 * needs no hoisting.
 */
const inFront = ref(true)
vi.mock('#ui/screen.ts', () => ({ useScreenInFront: () => inFront }))
vi.mock('./frame.ts', () => ({ captureFrame: () => 'data:image/jpeg;base64,x' }))

type Answer = { take: (reply: unknown) => void; refuse: (error: unknown) => void }
/** Frames that wait for an answer, oldest first. */
let frames: Answer[]
/**
 * What the backend lists as consents, and how often it was asked for a verdict. Questions rejected
 * with mockRejectedValueOnce bypass the counter.
 */
let consents: unknown[]
let verdicts: number
const track = { stop: vi.fn() }
const afterPass = vi.fn()

const post = vi.fn((path: string) =>
  path.endsWith('/analyze')
    ? new Promise((take, refuse) => frames.push({ take, refuse }))
    : Promise.resolve({ session_id: 's 1' }),
)
/**
 * The session id contains a space, so only a path with the id properly encoded is answered with
 * "passed".
 */
const get = vi.fn(async (path: string) => {
  if (path === '/api/consent') return { consents }
  verdicts++
  return { status: path.endsWith('/status/s%201') ? 'passed' : 'unknown' }
})

let scope: EffectScope
beforeEach(() => {
  vi.useFakeTimers()
  frames = []
  verdicts = 0
  consents = [{ consent_type: 'biometric', granted: true, withdrawn: false }]
  inFront.value = true
  afterPass.mockResolvedValue(null)
  track.stop.mockClear()
  localStorage.setItem('jwt', 'h.e30.s')
  // Drops the consent remembered from the test before, so that each one asks anew.
  tellSessionEnded()
  vi.stubGlobal('ApiUtils', { get, post })
  vi.stubGlobal('navigator', {
    onLine: true,
    mediaDevices: { getUserMedia: async () => ({ getTracks: () => [track] }) },
  })
  scope = effectScope()
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

async function runningCheck() {
  const check = scope.run(() =>
    useFaceCheck({ tooLate: 'Too late', unconfirmed: () => 'No verdict', afterPass }),
  )!
  // Without a video element tick sends nothing. An empty object will do, as captureFrame is
  // mocked.
  check.video.value = {} as HTMLVideoElement
  await check.openCameraFirst()
  await check.begin()
  expect(check.stage.value).toBe('running')
  return check
}

it('judges once, and nothing that comes later undoes the pass', async () => {
  const check = await runningCheck()
  // Three ticks of 500 ms send three frames. The second one passes and moves the stage to
  // "judging", so the later pass asks for no second verdict, and the 400, which would end a
  // running check, is ignored.
  await vi.advanceTimersByTimeAsync(1500)
  frames[1]!.take({ liveness_passed: true, blink_detected: true })
  frames[2]!.take({ liveness_passed: true })
  frames[0]!.refuse({ status: 400 })
  await flushPromises()
  expect([check.stage.value, verdicts, frames.length]).toEqual(['passed', 1, 3])
  expect(check.findings.value.blink).toBe(true)
  expect(track.stop).toHaveBeenCalled()
})

it('asks again for a verdict that got lost, but not for ever', async () => {
  const lost = new TypeError('Failed to fetch')
  const check = await runningCheck()
  await vi.advanceTimersByTimeAsync(500)
  get.mockRejectedValueOnce(lost)
  frames[0]!.take({ liveness_passed: true })
  await flushPromises()
  expect(check.stage.value).toBe('judging')
  // Longer than the pause of 1500 ms after which the verdict is asked for again.
  await vi.advanceTimersByTimeAsync(2000)
  expect(check.stage.value).toBe('passed')

  await check.openCameraFirst()
  await check.begin()
  await vi.advanceTimersByTimeAsync(500)
  // Four failures use up all four questions. The three pauses between them take 4500 ms, well
  // within the ten seconds below. The frame answered next is the first of the second check.
  for (let n = 0; n < 4; n++) get.mockRejectedValueOnce(lost)
  frames[1]!.take({ liveness_passed: true })
  await vi.advanceTimersByTimeAsync(10_000)
  expect([check.stage.value, check.message.value]).toEqual(['failed', 'No verdict'])
})

it('rides out lost frames until the time is up, then lets go of the camera', async () => {
  const check = await runningCheck()
  await vi.advanceTimersByTimeAsync(1000)
  // A status of 500 or more, or none at all, doesn't end the check. The clock then stands at 1000
  // ms, reaches 29,900 while the check still runs, and hits the limit at 30,000.
  frames[0]!.refuse({ status: 503 })
  frames[1]!.refuse(new TypeError('Failed to fetch'))
  await vi.advanceTimersByTimeAsync(28_900)
  expect(check.stage.value).toBe('running')
  await vi.advanceTimersByTimeAsync(100)
  expect([check.stage.value, check.message.value]).toEqual(['failed', 'Too late'])
  expect(track.stop).toHaveBeenCalled()
  const sent = frames.length
  await vi.advanceTimersByTimeAsync(5000)
  expect(frames).toHaveLength(sent)
})

it('lets go of the camera when its screen is covered', async () => {
  const check = await runningCheck()
  inFront.value = false
  // The watcher that stops the check runs only on the next tick.
  await nextTick()
  expect([check.stage.value, check.stream.value]).toEqual(['idle', null])
  expect(track.stop).toHaveBeenCalled()
})

it('switches nothing on for whoever has withdrawn their consent', async () => {
  // A withdrawn consent still has "granted" set, so both fields must be looked at.
  consents = [{ consent_type: 'biometric', granted: true, withdrawn: true }]
  const check = scope.run(() => useFaceCheck({ tooLate: '', unconfirmed: () => '', afterPass }))!
  await check.openCameraFirst()
  expect([check.needsConsent.value, check.busy.value, check.stream.value]).toEqual([true, false, null])
})

it('takes no consent over from somebody who has signed out meanwhile', async () => {
  let answer = (_: unknown) => {}
  get.mockReturnValueOnce(new Promise<never>(resolve => (answer = resolve as typeof answer)))
  const first = hasFaceConsent()
  const second = hasFaceConsent()
  // The session ends while the question is open. The answer that follows says yes, but it belongs
  // to the earlier session and mustn't be remembered, so the last call asks again and finds
  // nothing.
  tellSessionEnded()
  answer({ consents })
  await Promise.all([first, second])
  consents = []
  expect(await hasFaceConsent()).toBe(false)
})
