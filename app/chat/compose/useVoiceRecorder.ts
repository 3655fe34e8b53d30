import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import {
  type FinishedRecording,
  RecordingFailed,
  type RecordingObstacle,
  VoiceRecording,
} from '#core/page/voice-recording.ts'
import { clock } from '#core/time/clock.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { call } from '../../calls/state.ts'
import { shallowPersonal } from '../../session/personal.ts'
import { sameSession } from '../../session/same-session.ts'

const MAX_DURATION_MS = 120_000
/** Seconds: less is a slip of the finger. */
export const SHORTEST = 0.5
/** Milliseconds between two looks at the clock. */
const TICK = 250

const texts: Record<RecordingObstacle, string> = {
  'no microphones here': 'Microphone not available on this device',
  'not allowed': 'Microphone permission denied. Enable it in Settings.',
  'no microphone': 'No microphone found on this device',
  'no recorder': 'Could not start recorder on this device',
  other: 'Could not start microphone',
}

export const isInCall = () => call.callState !== 'idle'

/** Notes from chats that were left, by the other person's id. */
const left = shallowPersonal(() => new Map<string, VoiceRecording>())

/**
 * Records one voice note at a time for somebody. A call ends a recording, which would hold one's own side of it, and so
 * does whoever leaves the chat or the app: what there is by then waits there to be sent.
 */
export function useVoiceRecorder(otherUserId: string) {
  const isSame = sameSession()
  let recording = left.value.get(otherUserId)
  left.value.delete(otherUserId)
  /** There is a recording, though perhaps one that has ended. */
  const isRecording = ref(!!recording)
  const isInterrupted = ref(!!recording)
  const permissionRequesting = ref(false)
  /** Seconds, with a fraction. */
  const duration = ref(recording?.duration ?? 0)
  /** Filled anew in every frame: nothing is told of it, whoever draws it looks by themselves. */
  const analyserData = shallowRef<Uint8Array>(new Uint8Array())
  const error = ref<string | null>(null)
  const maxDurationReached = ref(false)

  let ticking: ReturnType<typeof setInterval> | undefined

  function rest() {
    clearInterval(ticking)
    recording = undefined
    isRecording.value = permissionRequesting.value = isInterrupted.value = false
    analyserData.value = new Uint8Array()
  }

  /** Resolves when it records, or when it can't: then `error` says why. */
  async function startRecording(onMaxDuration?: () => unknown) {
    if (recording) return
    error.value = null
    duration.value = 0
    maxDurationReached.value = false
    const mine = new VoiceRecording()
    recording = mine
    permissionRequesting.value = true
    try {
      if (!(await mine.begin())) return
    } catch (failure) {
      if (recording !== mine) return
      rest()
      error.value = texts[failure instanceof RecordingFailed ? failure.obstacle : 'other']
      return
    }
    permissionRequesting.value = false
    if (isInCall()) return cancelRecording()
    isRecording.value = true
    analyserData.value = mine.levels
    ticking = setInterval(() => {
      duration.value = Math.min(mine.duration, MAX_DURATION_MS / 1000)
      if (mine.duration * 1000 < MAX_DURATION_MS || maxDurationReached.value) return
      maxDurationReached.value = true
      onMaxDuration?.()
    }, TICK)
  }

  function interrupt() {
    if (!isRecording.value) return
    clearInterval(ticking)
    recording?.end()
    analyserData.value = new Uint8Array()
    isInterrupted.value = true
  }
  watch(isInCall, isOn => isOn && interrupt(), { flush: 'sync' })
  // Nobody who has put the phone away wants to be recorded, and sent after two minutes.
  useWindowEvent('lu:app-state-change', ({ detail }) => detail.isActive || interrupt())

  /** Nothing when nothing was recorded. */
  async function stopRecording(): Promise<FinishedRecording | undefined> {
    const mine = recording
    rest()
    return mine?.finish()
  }

  function cancelRecording() {
    const mine = recording
    rest()
    mine?.end()
  }
  onScopeDispose(() => {
    interrupt()
    if (recording && isRecording.value && recording.duration >= SHORTEST && isSame())
      left.value.set(otherUserId, recording)
    else cancelRecording()
  })

  return {
    isRecording,
    isInterrupted,
    permissionRequesting,
    duration,
    formattedDuration: computed(() => clock(Math.floor(duration.value))),
    analyserData,
    error,
    maxDurationReached,
    startRecording,
    stopRecording,
    cancelRecording,
    MAX_DURATION_MS,
  }
}
