import { onScopeDispose, shallowReactive } from 'vue'
import { playedPart, voiceSeconds } from '#core/chat/voice-note.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { keyOf } from '#ui/thread/useDrawnPart.ts'
import { useToast } from '#ui/useToast.ts'
import { callManager } from '../calls/start.ts'
import { loadFile } from '../files/loaded.ts'

type Message = Readonly<ChatMessage>

/** One holds for all notes. */
const voicePlaybackRates = [1, 1.5, 2]

export const player = shallowReactive({
  playingVoiceId: null as string | null,
  /** Its sound is on its way. */
  waitingVoiceId: null as string | null,
  voicePlaybackRateIndex: 0,
})
/** How far each note was heard, in seconds. */
const voicePlaybackState = shallowReactive(new Map<string, { currentTime: number; duration: number }>())

let audio: HTMLAudioElement | undefined
/** The note that was started last. */
let started = ''

/** A call rings or goes on. */
const isCalled = () => !!callManager()?.currentIncomingCall || !!callManager()?.isInActiveCall()
/** The note was started beside a call, on purpose. */
let isBesideCall = false

const rate = () => voicePlaybackRates[player.voicePlaybackRateIndex]!
export const isVoicePlaying = (message: Message) => player.playingVoiceId === keyOf(message)

/** The page's one player: nobody listens to two notes at once. */
function playerElement(): HTMLAudioElement {
  if (audio) return audio
  const element = new Audio()
  audio = element
  element.addEventListener('timeupdate', () => {
    const { currentTime, duration } = element
    if (player.playingVoiceId) voicePlaybackState.set(player.playingVoiceId, { currentTime, duration })
    if (!isBesideCall && isCalled()) silenceNotes()
  })
  element.addEventListener('pause', () => {
    // The news comes late: the next note may play by now.
    if (element.paused) player.playingVoiceId = null
  })
  element.addEventListener('ended', () => {
    player.playingVoiceId = null
    const heard = voicePlaybackState.get(started)
    if (heard) voicePlaybackState.set(started, { ...heard, currentTime: 0 })
  })
  return element
}

/** Plays a note from where it was left, or pauses it. */
export async function toggleVoicePlayback(message: Message) {
  const key = keyOf(message)
  const element = playerElement()
  const wasPlaying = isVoicePlaying(message)
  element.pause()
  player.playingVoiceId = player.waitingVoiceId = null
  if (wasPlaying) return
  player.waitingVoiceId = key
  const file = await loadFile(message).catch(() => null)
  // Meanwhile another one was pressed.
  if (player.waitingVoiceId !== key) return
  player.waitingVoiceId = null
  if (!file) return useToast().show('Could not load voice message', 'error')
  element.src = file.address
  element.playbackRate = rate()
  element.currentTime = voicePlaybackState.get(key)?.currentTime ?? 0
  started = player.playingVoiceId = key
  isBesideCall = isCalled()
  await element.play().catch(() => {
    if (player.playingVoiceId === key) player.playingVoiceId = null
  })
}

/** For a microphone that goes on: it would hear what somebody else has said. */
export const silenceNotes = () => audio?.pause()

export function cycleVoiceSpeed(message: Message) {
  player.voicePlaybackRateIndex = (player.voicePlaybackRateIndex + 1) % voicePlaybackRates.length
  if (isVoicePlaying(message)) playerElement().playbackRate = rate()
}
export const voiceSpeed = rate

export function getVoiceDurationSeconds(message: Message): number {
  const { duration = 0 } = voicePlaybackState.get(keyOf(message)) ?? {}
  return Number.isFinite(duration) && duration > 0 ? duration : voiceSeconds(message.content)
}

/** How much of one of so many bars was heard, in percent. */
export const getVoiceBarFillPercent = (message: Message, bar: number, bars: number): number =>
  playedPart(
    bar,
    voicePlaybackState.get(keyOf(message))?.currentTime ?? 0,
    getVoiceDurationSeconds(message),
    bars,
  ) * 100

/** For the page: nothing sounds on after it. */
export const useVoicePlayer = () =>
  onScopeDispose(() => {
    player.waitingVoiceId = null
    audio?.pause()
    audio?.removeAttribute('src')
  })
