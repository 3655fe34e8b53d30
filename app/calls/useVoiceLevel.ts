/*
 * Feeds a stream into an analyser and measures it again in each display frame. When the stream
 * changes or the scope ends, the cleanup stops the frames, closes the context and sets the level
 * to 0.
 */
import { ref, watch } from 'vue'

/** How loud somebody speaks, from 0 to 1, once a display frame. */
export function useVoiceLevel(stream: () => MediaStream | null) {
  const level = ref(0)
  watch(
    stream,
    (voice, _, onCleanup) => {
      if (!voice) return
      let frame = 0
      let context: AudioContext | undefined
      // Registered before the context exists, so a failure on the way still closes it.
      onCleanup(() => {
        cancelAnimationFrame(frame)
        void context?.close()
        level.value = 0
      })
      try {
        context = new AudioContext()
        const analyser = context.createAnalyser()
        analyser.fftSize = 256
        context.createMediaStreamSource(voice).connect(analyser)
        const bins = new Uint8Array(analyser.frequencyBinCount)
        const measure = () => {
          analyser.getByteFrequencyData(bins)
          // An average of 64 per bin gives 0.5; from 128 on it is 1.
          level.value = Math.min(bins.reduce((sum, bin) => sum + bin, 0) / bins.length / 128, 1)
          frame = requestAnimationFrame(measure)
        }
        measure()
      } catch (error) {
        console.warn('[ActiveCallOverlay] Audio level monitoring failed:', error)
      }
    },
    { immediate: true },
  )
  return level
}
