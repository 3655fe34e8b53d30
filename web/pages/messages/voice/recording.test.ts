/*
 * Drives the recorder through presses, cancels, calls and a conversation that was left, and checks
 * what is handed on for sending, which toasts appear and what becomes of the draft's self-destruct
 * mode. The microphone and the sending are replaced, so a test sets the length of a recording with
 * a plain number. The recorder keeps its state in its module: a test has to end with nothing being
 * recorded, or the next start returns at once.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { changeDraft, draftFor } from '../composer/drafts.ts'
import { state } from '../state.ts'
import { openPage, personOf } from '../test-page.ts'
import { cancelVoiceRecording, recording, sendVoiceRecording, startVoiceRecording } from './recording.ts'

const ben = personOf(2)
/**
 * Hoisted, because vi.mock runs before the imports and its factories need these values by then.
 */
const sent = vi.hoisted(() => vi.fn())
const microphone = vi.hoisted(() => ({ duration: 2, begin: async () => true }))
vi.mock('./send.ts', () => ({ sendVoiceMessage: sent }))
vi.mock('#core/page/voice-recording.ts', () => ({
  VoiceRecording: class {
    levels = []
    begin = () => microphone.begin()
    finish = async () => ({ blob: new Blob(['x']), duration: microphone.duration })
    end() {}
  },
}))

let page: ReturnType<typeof openPage>
beforeEach(() => {
  page = openPage(() => ({}))
  state.selectedConversation = ben
  changeDraft(ben, { selfDestructMode: true })
  Object.assign(microphone, { duration: 2, begin: async () => true })
  sent.mockClear()
})
afterEach(() => void vi.useRealTimers())
const FINGER = 7
/**
 * Sending goes on behind an await after the event, so this waits for a real timer. Under fake
 * timers it would hang.
 */
const release = (on: Element = document.body) => {
  on.dispatchEvent(Object.assign(new Event('pointerup', { bubbles: true }), { pointerId: FINGER }))
  return new Promise(resolve => setTimeout(resolve))
}

it('sends what was recorded when the press ends, to whom it began with', async () => {
  await startVoiceRecording(FINGER)
  // Starting has moved the mode from the draft into the recording, which is why the note below
  // still has isOnce.
  expect(draftFor(ben).selfDestructMode).toBe(false)
  state.selectedConversation = personOf(3)
  await release()
  expect(sent.mock.calls).toEqual([[expect.objectContaining({ duration: 2, to: ben, isOnce: true })]])
  expect(recording.isRecording).toBe(false)
})

it('sends nothing that was cancelled, though the press on that button ends first', async () => {
  document.body.innerHTML = '<button data-drops-recording><i></i></button>'
  await startVoiceRecording(FINGER)
  await release(document.querySelector('i')!)
  // The click after that release finds nothing left to cancel, hence one toast and not two.
  cancelVoiceRecording()
  await release()
  expect([sent.mock.calls, page.toasts]).toEqual([[], ['Recording cancelled']])
  expect(draftFor(ben).selfDestructMode).toBe(true)
})

it('waits for its speaker when a call interrupts it, or when a key has begun it', async () => {
  vi.useFakeTimers()
  await startVoiceRecording()
  // A recording begun without a pointer has no holder, and 7 doesn't match undefined.
  window.dispatchEvent(Object.assign(new Event('pointerup'), { pointerId: FINGER }))
  const call = { isInActiveCall: () => true }
  vi.stubGlobal('callManager', call)
  // Well past the limit of 120 seconds. The first tick, after 250 ms, notices the call and clears
  // the limit as well, so nothing is sent by itself.
  await vi.advanceTimersByTimeAsync(130_000)
  expect([sent.mock.calls, recording]).toEqual([
    [],
    expect.objectContaining({ isInterrupted: true, to: ben }),
  ])
  await sendVoiceRecording()
  expect(sent).toHaveBeenCalledOnce()
  await startVoiceRecording()
  expect([recording.isRecording, page.toasts]).toEqual([false, ['You can record once the call is over']])
})

it('records nobody who has gone back to the list, where nothing shows it', async () => {
  vi.useFakeTimers()
  await startVoiceRecording()
  state.selectedConversation = null
  await vi.advanceTimersByTimeAsync(130_000)
  expect([sent.mock.calls, recording.isInterrupted]).toEqual([[], true])
  // The receiver is taken from the recording, so no conversation has to be open.
  await sendVoiceRecording()
  expect(sent).toHaveBeenCalledOnce()
})

it('drops a slip of the finger, and tells when there is no microphone', async () => {
  microphone.duration = 0.49
  await startVoiceRecording(FINGER)
  await release()
  microphone.begin = () => Promise.reject(new Error('no'))
  await startVoiceRecording(FINGER)
  expect(page.toasts).toEqual([
    'Too short. Hold to record at least 0.5s.',
    'Microphone access denied or unavailable',
  ])
  // The short recording gives the mode back. The failed one never took it, as the draft is changed
  // only once the microphone has begun.
  expect([sent.mock.calls, draftFor(ben).selfDestructMode]).toEqual([[], true])
})
