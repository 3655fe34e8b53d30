/*
 * Turns a description of a sound into Web Audio nodes, either an oscillator behind a gain or a
 * buffer of noise. All times of a voice count from its own start, and everything is scheduled
 * ahead on the context's clock. Nodes are made anew for each sound, as a source can be started
 * only once.
 */
import type { Waveform } from '#core/globals/games.ts'

/** Seconds after a voice's start; the first value holds from the start on. */
export type Envelope = [first: number, ...points: [way: 'lin' | 'exp' | 'set', value: number, at: number][]]

export interface Voice {
  wave: Waveform
  /** Hz. */
  f: number
  /** Glides there. */
  to?: { f: number; at: number }
  volume: number | Envelope
  stop: number
  /** Seconds from now. */
  after?: number
}

const WAYS = {
  lin: 'linearRampToValueAtTime',
  exp: 'exponentialRampToValueAtTime',
  set: 'setValueAtTime',
} as const

/** One oscillator that ends by itself. */
export function playVoice(ac: BaseAudioContext, into: AudioNode, voice: Voice) {
  const { wave, f, to, volume, stop, after = 0 } = voice
  const start = ac.currentTime + after
  const [source, gain] = [ac.createOscillator(), ac.createGain()]
  source.type = wave
  // Sets the point from which the glide begins.
  source.frequency.setValueAtTime(f, start)
  if (to) source.frequency.exponentialRampToValueAtTime(to.f, start + to.at)
  const [first, ...points] = typeof volume === 'number' ? [volume] : volume
  gain.gain.setValueAtTime(first, start)
  // Each ramp runs from the point before it, so points must be in order of time. An `exp` ramp
  // can't reach 0, so fades end at a small value such as 0.001.
  for (const [way, value, at] of points) gain.gain[WAYS[way]](value, start + at)
  source.connect(gain).connect(into)
  source.start(start)
  source.stop(start + stop)
}

/** Noise that fades out; `fall` is how steeply. */
export function noiseBuffer(ac: BaseAudioContext, seconds: number, fall: number, channels = 1) {
  const buffer = ac.createBuffer(channels, Math.floor(ac.sampleRate * seconds), ac.sampleRate)
  for (let channel = 0; channel < channels; channel++) {
    const samples = buffer.getChannelData(channel)
    // Halfway through, a `fall` of 1 leaves half the strength and 2 leaves a quarter.
    for (let n = 0; n < samples.length; n++)
      samples[n] = (2 * Math.random() - 1) * (1 - n / samples.length) ** fall
  }
  return buffer
}
export function playBuffer(ac: BaseAudioContext, into: AudioNode, buffer: AudioBuffer) {
  const source = ac.createBufferSource()
  source.buffer = buffer
  source.connect(into)
  source.start()
}
