/** Milliseconds. */
const EVERY = 50
const gestures = ['touchstart', 'click', 'pointerdown'] as const

function listenTo(context: AudioContext, voice: MediaStream): AnalyserNode {
  const analyser = context.createAnalyser()
  // Gives 128 frequency bins, half of this size, which is the length of the array that
  // followLevels reads them into.
  analyser.fftSize = 256
  analyser.smoothingTimeConstant = 0.8
  // The analyser leads nowhere further, so measuring a voice doesn't play it.
  context.createMediaStreamSource(voice).connect(analyser)
  return analyser
}

/** Measures how loud each of the voices is, from 0 to 1. Returns what ends that. */
export function followLevels(voices: (MediaStream | null)[], tell: (levels: number[]) => void): () => void {
  let context: AudioContext
  let analysers: (AnalyserNode | undefined)[]
  try {
    context = new AudioContext()
    // A voice without an audio track keeps its place as undefined and is told as 0, so each level
    // stands at the index of its voice.
    analysers = voices.map(voice => (voice?.getAudioTracks().length ? listenTo(context, voice) : undefined))
  } catch (error) {
    console.warn('[calls] The voices cannot be measured:', error)
    return () => {}
  }
  // Before the page was touched, browsers measure nothing.
  const resume = () => {
    if (context.state === 'running') forget()
    else if (context.state !== 'closed') context.resume().catch(() => {})
  }
  const forget = () => {
    for (const gesture of gestures) document.removeEventListener(gesture, resume)
  }
  for (const gesture of gestures) document.addEventListener(gesture, resume, { passive: true })
  resume()

  // Shared by all analysers: each fills it and is summed up before the next one does.
  const bins = new Uint8Array(128)
  const timer = setInterval(() => {
    tell(
      analysers.map(analyser => {
        if (!analyser) return 0
        analyser.getByteFrequencyData(bins)
        // The mean bin is divided by 128, not 255: a mean of 64 gives 0.5, and from 128 on it
        // stays at 1.
        return Math.min(1, bins.reduce((sum, bin) => sum + bin, 0) / bins.length / 128)
      }),
    )
  }, EVERY)
  return () => {
    clearInterval(timer)
    forget()
    void context.close().catch(() => {})
  }
}
