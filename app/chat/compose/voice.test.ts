/*
 * Drives useVoiceMessages with the real recorder composable beneath it, while the microphone,
 * MediaRecorder, the toasts and the upload are faked. Each test opens the chat in a Vue effect
 * scope, lets fake time pass as speech, and then looks at what reached upload and what was said in
 * toasts. Stopping the scope stands for leaving the chat.
 */
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { call } from '../../calls/state.ts'
import type { Upload } from '../sending/useSending.ts'
import { useVoiceMessages } from './useVoiceMessages.ts'

const track = { stop: vi.fn() }
const stream = { getTracks: () => [track] } as unknown as MediaStream
const getUserMedia = vi.fn()
const upload = vi.fn<(upload: Upload) => Promise<boolean>>()
/**
 * Texts of the toasts in the order they were shown, emptied before each test.
 */
const said: string[] = []
/**
 * The formats that the scripted recorder claims to support; a test may change it before it
 * records.
 */
let supported: string[]

/**
 * Plays the browser's recorder: stop gives one piece of data at once and calls onstop a microtask
 * later, so whoever finishes a recording has to wait for onstop and finds the data already there.
 */
class ScriptedRecorder {
  static isTypeSupported = (type: string) => supported.includes(type)
  state = 'inactive'
  mimeType: string
  ondataavailable?: (event: { data: Blob }) => void
  onstop?: () => void
  constructor(_: MediaStream, { mimeType = '' }: { mimeType?: string }) {
    this.mimeType = mimeType
  }
  start() {
    this.state = 'recording'
  }
  stop() {
    this.state = 'inactive'
    this.ondataavailable?.({ data: new Blob(['sound']) })
    queueMicrotask(() => this.onstop?.())
  }
}

let scope: ReturnType<typeof effectScope>
beforeEach(() => {
  vi.useFakeTimers()
  supported = ['audio/webm;codecs=opus']
  said.length = 0
  track.stop.mockReset()
  upload.mockReset().mockResolvedValue(true)
  getUserMedia.mockReset().mockResolvedValue(stream)
  vi.stubGlobal('MediaRecorder', ScriptedRecorder)
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  vi.stubGlobal('ToastUtils', { show: (text: string) => said.push(text) })
  scope = effectScope()
})
afterEach(() => {
  // Stopped while time is still faked, as the recorder's interval belongs to the fake timers.
  scope.stop()
  vi.useRealTimers()
})
const open = () =>
  scope.run(() => useVoiceMessages({ otherUserId: '2', sending: { upload }, scrollToBottom: vi.fn() }))!

async function record(ms: number) {
  const voice = open()
  await voice.startVoice()
  await vi.advanceTimersByTimeAsync(ms)
  return voice
}

// The limit of 0.5 seconds is itself long enough: 400 ms is refused, while 500 ms passes and
// rounds up to 1. Likewise 7.6 seconds become 8. Where no format is supported, the note still goes
// out as webm.
it.each([
  [400, 'audio/webm;codecs=opus', undefined],
  [500, 'audio/webm;codecs=opus', ['voice.webm', 'audio/webm;codecs=opus', '1']],
  [7600, 'audio/mp4', ['voice.m4a', 'audio/mp4', '8']],
  [2000, 'none', ['voice.webm', 'audio/webm', '2']],
])('a note of %i ms in %s is sent as %j', async (ms, format, sent) => {
  supported = [format]
  const voice = await record(ms)
  await voice.sendVoice()
  expect(track.stop).toHaveBeenCalled()
  const note = upload.mock.lastCall?.[0]
  expect(note && [note.file.name, note.file.type, note.fields.duration_seconds]).toEqual(sent)
  expect(note?.content).toBe(sent && `Voice: ${sent[2]}`)
  expect(said).toEqual(sent ? [] : ['Recording too short'])
})

it('ends and goes out by itself after two minutes, while an earlier note is still on its way', async () => {
  // The first upload never settles, which keeps sendingVoice true through the second recording;
  // later ones get the usual answer.
  upload.mockReturnValueOnce(new Promise(() => {}))
  const voice = await record(1000)
  void voice.sendVoice()
  // Lets the pending microtasks run, onstop among them, without moving the clock.
  await vi.advanceTimersByTimeAsync(0)
  expect(voice.sendingVoice.value).toBe(true)
  await voice.startVoice()
  // Still 100 ms short of the limit, so the only upload is that of the first note.
  await vi.advanceTimersByTimeAsync(119_900)
  expect(upload).toHaveBeenCalledTimes(1)
  // The recorder looks at the clock every 250 ms, so within these 400 ms at least one look falls
  // past 120,000 ms. The shown length is capped there.
  await vi.advanceTimersByTimeAsync(400)
  expect(upload.mock.lastCall![0].fields.duration_seconds).toBe('120')
  expect([said, voice.voiceRecorder.isRecording.value]).toEqual([
    ['Maximum recording duration reached'],
    false,
  ])
})

const leaveApp = () =>
  window.dispatchEvent(new CustomEvent('lu:app-state-change', { detail: { isActive: false } }))
it.each([
  ['a call', () => Object.assign(call, { callState: 'ringing-in' })],
  ['who looks at another app', leaveApp],
])('stops for %s, and waits for its speaker with what there was', async (_, interrupt) => {
  const voice = await record(3000)
  interrupt()
  expect(track.stop).toHaveBeenCalled()
  // Longer than the two-minute limit: if the interruption left the interval running, the note
  // would be sent by itself here.
  await vi.advanceTimersByTimeAsync(130_000)
  expect(upload).not.toHaveBeenCalled()
  // The call state is shared by the whole module, so it is set back for the tests that follow,
  // too.
  call.callState = 'idle'
  await voice.sendVoice()
  expect(upload.mock.lastCall![0].content).toBe('Voice: 3')
})

// Both rounds open a chat with the same person, by whose id a kept recording is found again. The
// one of 3 seconds is handed to the next opening, while the one of 0.3 seconds is cancelled, so
// that sendVoice finds nothing to send.
it('waits for its speaker when its chat is left, unless it was a slip of the finger', async () => {
  for (const [ms, isKept] of [
    [3000, true],
    [300, false],
  ] as const) {
    await record(ms)
    scope.stop()
    expect(track.stop).toHaveBeenCalled()
    // A stopped scope runs nothing any more, so coming back to the chat needs a new one.
    scope = effectScope()
    const { voiceRecorder, sendVoice } = open()
    expect(voiceRecorder.isRecording.value).toBe(isKept)
    await sendVoice()
  }
  expect(upload.mock.calls.map(([note]) => note.content)).toEqual(['Voice: 3'])
})

it('is as long as it was, though the clock was set back meanwhile', async () => {
  const voice = await record(3000)
  // Were the length taken from the wall clock, 3 seconds less an hour would be negative and the
  // note refused as too short.
  vi.setSystemTime(Date.now() - 3_600_000)
  await voice.sendVoice()
  expect(upload.mock.lastCall?.[0].content).toBe('Voice: 3')
})

it('lets go of a microphone that comes after the chat was left', async () => {
  // Replaced by the promise's own resolve, so that the test decides when the microphone is
  // granted.
  let allow = (_: MediaStream) => {}
  getUserMedia.mockReturnValue(
    new Promise(resolve => {
      allow = resolve
    }),
  )
  const voice = open()
  // Not awaited yet: the chat has to be left while the permission is still being asked for.
  const starting = voice.startVoice()
  scope.stop()
  allow(stream)
  await starting
  expect(track.stop).toHaveBeenCalledOnce()
  expect(voice.voiceRecorder.isRecording.value).toBe(false)
})

test.each([
  ['NotAllowedError', 'Microphone permission denied. Enable it in Settings.'],
  ['NotFoundError', 'No microphone found on this device'],
  ['AbortError', 'Could not start microphone'],
])('after %s it says why, and can be tried again', async (name, reason) => {
  // Fails once only, so the second startVoice gets the stream. The toast has one general text, and
  // the exact reason stands in the recorder's error until the next start clears it.
  getUserMedia.mockRejectedValueOnce(new DOMException('no', name))
  const voice = open()
  await voice.startVoice()
  expect(voice.voiceRecorder.error.value).toBe(reason)
  expect(said).toEqual(['Could not record voice message. Please try again.'])
  await voice.startVoice()
  expect([voice.voiceRecorder.error.value, voice.voiceRecorder.isRecording.value]).toEqual([null, true])
})
