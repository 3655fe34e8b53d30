/*
 * Runs the camera preview and the device access helper against a fake getUserMedia whose questions
 * stay open until a test answers them. A question lands in a list, and a counter rises when it is
 * allowed and falls when its track stops, so a test can tell whether a camera was left on. The
 * refusal flag is shared by both helpers and outlives a scope, so it is reset before a test along
 * with the list and the counter.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope, ref } from 'vue'
import { cameraRefused, useDeviceAccess } from '#ui/live/useDeviceAccess.ts'
import { type Facing, useCameraPreview } from './useCameraPreview.ts'

/**
 * The mock's inner function reads this ref when a preview is set up, not when the mock is
 * registered, so the hoisted mock doesn't touch it too early.
 */
const inFront = ref(true)
vi.mock('#ui/screen.ts', () => ({ useScreenInFront: () => inFront }))

interface Question {
  constraints: MediaStreamConstraints
  allow: () => void
  refuse: (name: string) => void
}
/** What the person was asked so far. */
let questions: Question[]
/** Cameras and microphones that are on. */
let on: number
let scope: EffectScope

beforeEach(() => {
  questions = []
  on = 0
  inFront.value = true
  cameraRefused.value = false
  scope = effectScope()
  const getUserMedia = (constraints: MediaStreamConstraints) =>
    new Promise((resolve, reject) =>
      questions.push({
        constraints,
        // One track serves both getters, so stopping the stream lowers the count by one.
        allow() {
          on++
          const track = { stop: () => on--, addEventListener: () => {} }
          resolve({ getTracks: () => [track], getVideoTracks: () => [track] })
        },
        refuse: name => reject(new DOMException('', name)),
      }),
    )
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
})
afterEach(() => scope.stop())
const sides = () =>
  questions.map(({ constraints }) => (constraints.video as { facingMode: Facing }).facingMode)

it('shows the camera while somebody looks, one question at a time', async () => {
  const facing = ref<Facing>('user')
  const stream = scope.run(() => useCameraPreview(() => facing.value))!
  // Flipped and left while the phone is still asking.
  facing.value = 'environment'
  inFront.value = false
  await flushPromises()
  questions[0]!.allow()
  await flushPromises()
  expect([sides(), on, stream.value]).toEqual([['user'], 0, null])
  inFront.value = true
  await flushPromises()
  questions[1]!.allow()
  await flushPromises()
  expect([sides()[1], on, !!stream.value]).toEqual(['environment', 1, true])
  // The old camera goes off before the new question is answered, hence a count of 0 with three
  // questions asked.
  facing.value = 'user'
  await flushPromises()
  expect([sides()[2], on]).toEqual(['user', 0])
  // An answer that comes after the scope has stopped must still turn its camera off, and must not
  // lead to a fourth question.
  scope.stop()
  questions[2]!.allow()
  await flushPromises()
  expect([questions.length, on]).toEqual([3, 0])
})

it('takes a no for an answer until the person allows the camera themselves', async () => {
  const show = () => scope.run(() => useCameraPreview(() => 'user'))
  show()
  questions[0]!.refuse('NotAllowedError')
  await flushPromises()
  show()
  expect(questions).toHaveLength(1)
  const { access, request } = scope.run(() => useDeviceAccess('camera'))!
  const asked = request()
  // Pressed twice, the request still adds one question: 1 before, 2 after. The count of 0 below
  // shows that asking doesn't leave the camera on.
  void request()
  questions[1]!.allow()
  await asked
  expect([access.value, on, questions.length]).toEqual(['granted', 0, 2])
  // The earlier previews don't watch the refusal flag, so lifting it wakes neither of them and the
  // third question comes from this new one.
  show()
  expect(questions).toHaveLength(3)
})

it('follows what the web view says of a permission, but not that it would ask again', async () => {
  const permission = Object.assign(new EventTarget(), { state: 'prompt' })
  const tell = (state: string) => {
    // The state changes before the event, so a listener that reads it sees the new value.
    permission.state = state
    permission.dispatchEvent(new Event('change'))
  }
  // Spreading the stub keeps its getUserMedia, which the request below needs.
  vi.stubGlobal('navigator', { ...navigator, permissions: { query: async () => permission } })
  const { access, read, request } = scope.run(() => useDeviceAccess('microphone'))!
  await read()
  expect(access.value).toBe('not_requested')
  const asked = request()
  questions[0]!.allow()
  await asked
  tell('prompt')
  expect(access.value).toBe('granted')
  tell('denied')
  expect(access.value).toBe('denied')
  tell('granted')
  expect(access.value).toBe('granted')
})
