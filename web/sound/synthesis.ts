/**
 * Sine tones together, from `start` (in the context's own time) on for `seconds`. With `silentAfter` they fall
 * to silence by then. All ends are scheduled on the audio clock.
 */
export function soundTogether(
  context: AudioContext,
  frequencies: number[],
  volume: number,
  start: number,
  seconds: number,
  silentAfter?: number,
) {
  const envelope = context.createGain()
  envelope.gain.setValueAtTime(1, start)
  if (silentAfter) envelope.gain.linearRampToValueAtTime(0, start + silentAfter)
  envelope.connect(context.destination)
  for (const frequency of frequencies) {
    const voice = context.createOscillator()
    const level = context.createGain()
    voice.frequency.setValueAtTime(frequency, start)
    level.gain.setValueAtTime(volume / frequencies.length, start)
    voice.connect(level).connect(envelope)
    voice.start(start)
    voice.stop(start + seconds)
  }
}

/** Makes the page's audio context; throws where the platform has none. */
export function newContext(): AudioContext {
  const Context = window.AudioContext ?? window.webkitAudioContext
  if (!Context) throw new Error('This browser has no audio synthesis')
  const context = new Context()
  restLater(context)
  return context
}

/** Milliseconds; no sound that is played at once lasts as long. */
const REST_AFTER = 30_000
const rests = new WeakMap<AudioContext, ReturnType<typeof setTimeout>>()

/** A running context keeps a phone's sound awake, also in silence. */
function restLater(context: AudioContext) {
  clearTimeout(rests.get(context))
  rests.set(
    context,
    setTimeout(() => context.suspend().catch(() => {}), REST_AFTER),
  )
}

/** Before each sound: has the context run, until nothing has followed for a while. Never rejects. */
export async function wake(context: AudioContext) {
  restLater(context)
  if (context.state !== 'running') await context.resume().catch(() => {})
}

/**
 * Whether a tone started now is heard now. Before the first gesture on a page it would wait for that gesture, and
 * then sound together with all others that waited.
 */
export const isAudible = (context: AudioContext) =>
  context.state === 'running' || navigator.userActivation?.hasBeenActive !== false
