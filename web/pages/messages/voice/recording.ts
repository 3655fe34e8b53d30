import { onScopeDispose, shallowReactive } from 'vue'
import { VoiceRecording } from '#core/page/voice-recording.ts'
import { useToast } from '#ui/useToast.ts'
import { callManager } from '../calls/start.ts'
import { changeDraft, draftFor, type Partner } from '../composer/drafts.ts'
import { state } from '../state.ts'
import { silenceNotes } from './player.ts'
import { sendVoiceMessage } from './send.ts'

const MAX_RECORDING_SECONDS = 120
/** Seconds: less is a slip of the finger. */
const SHORTEST = 0.5
/** Milliseconds between two looks at the clock, and whether it may go on. */
const TICK = 250

const idle = {
  isRecording: false,
  /** It has ended by itself: a call would hold one's own side of that. What there is by then waits to be sent. */
  isInterrupted: false,
  /** Seconds so far. */
  elapsed: 0,
  /** Whom it is for, whichever conversation is open by now. */
  to: null as Partner | null,
  isOnce: false,
}
export const recording = shallowReactive({ ...idle })

/** From the press on: the question for the microphone may take its time. */
let current: VoiceRecording | undefined
let ticking: ReturnType<typeof setInterval> | undefined
let limit: ReturnType<typeof setTimeout> | undefined
/** The finger or mouse that holds the microphone, as long as it does. */
let holder: number | undefined

/** Frequencies as they sound now, 0 to 255 each. */
export const levels = () => current?.levels ?? new Uint8Array()

function letGo() {
  clearInterval(ticking)
  clearTimeout(limit)
  window.removeEventListener('pointerup', onRecordingPointerUp)
}
function rest() {
  letGo()
  current = undefined
  Object.assign(recording, idle)
}

/**
 * For the press on the microphone. It records until the press ends; begun by a key, or if the press ended before the
 * person said yes, until its own buttons end it.
 */
export async function startVoiceRecording(pointerId?: number) {
  const to = state.selectedConversation
  if (!to || current) return
  if (callManager()?.isInActiveCall()) return useToast().show('You can record once the call is over', 'info')
  silenceNotes()
  const mine = new VoiceRecording()
  current = mine
  holder = pointerId
  window.addEventListener('pointerup', onRecordingPointerUp)
  try {
    if (!(await mine.begin())) return
  } catch (error) {
    if (current !== mine) return
    rest()
    console.error('Voice recording error:', error)
    return useToast().show('Microphone access denied or unavailable', 'error')
  }
  const isOnce = draftFor(to).selfDestructMode
  if (isOnce) changeDraft(to, { selfDestructMode: false })
  Object.assign(recording, { isRecording: true, to, isOnce })
  ticking = setInterval(() => {
    recording.elapsed = Math.floor(mine.duration)
    // Without an open conversation, nothing would show that somebody is recorded.
    if (callManager()?.isInActiveCall() || !state.selectedConversation) interrupt(mine)
  }, TICK)
  limit = setTimeout(() => {
    useToast().show('Maximum recording duration reached', 'info')
    void sendVoiceRecording()
  }, MAX_RECORDING_SECONDS * 1000)
}

function interrupt(mine: VoiceRecording) {
  letGo()
  mine.end()
  recording.isInterrupted = true
}

/**
 * A release of that press anywhere sends it, but on the button that drops it: some touch screens end a recording before the click, and
 * a mouse that was held until there makes none.
 */
function onRecordingPointerUp({ target, pointerId }: PointerEvent) {
  if (pointerId !== holder) return
  holder = undefined
  if (!recording.isRecording) return
  if ((target as Element).closest?.('[data-drops-recording]')) cancelVoiceRecording()
  else void sendVoiceRecording()
}

export async function sendVoiceRecording() {
  const mine = current
  const { isRecording, to, isOnce } = recording
  if (!isRecording || !mine || !to) return
  rest()
  const recorded = await mine.finish()
  if (recorded && recorded.duration >= SHORTEST)
    return sendVoiceMessage({ bytes: recorded.blob, duration: recorded.duration, to, isOnce })
  if (isOnce) changeDraft(to, { selfDestructMode: true })
  useToast().show('Too short. Hold to record at least 0.5s.', 'info')
}

export function cancelVoiceRecording() {
  const { isRecording, to, isOnce } = recording
  if (!isRecording) return
  drop()
  if (isOnce) changeDraft(to, { selfDestructMode: true })
  useToast().show('Recording cancelled', 'info')
}

function drop() {
  const mine = current
  rest()
  mine?.end()
}
/** For the page: what is recorded at its end is dropped. */
export const useRecording = () => onScopeDispose(drop)
