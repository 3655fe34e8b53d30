import { shallowReactive } from 'vue'
import { voiceBars } from '#core/chat/voice-note.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { keyOf } from '#ui/thread/useDrawnPart.ts'
import { loadFile } from '../files/loaded.ts'

/** Heights that stand there until a note's own are known. */
const PLACEHOLDER_PEAKS = [0.3, 0.5, 0.4, 0.6, 0.5, 0.7, 0.4, 0.6, 0.5, 0.4, 0.6, 0.5]
/** Samples a second are enough to see how loud it is. */
const SAMPLE_RATE = 8000

const voicePeaksCache = shallowReactive(new Map<string, number[]>())
const fetching = new Set<string>()

export const getVoicePeaksForDisplay = (message: Readonly<ChatMessage>): number[] =>
  voicePeaksCache.get(keyOf(message)) ?? PLACEHOLDER_PEAKS

/** Sketches how loud a note is. A failure leaves it to the next time the note comes into sight. */
export async function ensureVoicePeaksLoaded(message: Readonly<ChatMessage>) {
  const key = keyOf(message)
  if (voicePeaksCache.has(key) || fetching.has(key)) return
  fetching.add(key)
  try {
    const { bytes } = await loadFile(message)
    // Unlike a sounding context, of which phones have only a few, this one needn't be closed.
    const decoder = new OfflineAudioContext(1, 1, SAMPLE_RATE)
    const sound = await decoder.decodeAudioData(await bytes.arrayBuffer())
    voicePeaksCache.set(key, voiceBars(sound.getChannelData(0)))
  } catch {
    // It can be heard all the same.
  }
  fetching.delete(key)
}
