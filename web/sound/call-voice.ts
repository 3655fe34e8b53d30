/*
 * Synthesises one chord on the audio clock. Each frequency has its own oscillator and level, and
 * all meet in a master gain that carries the envelope; one more slow oscillator moves that gain
 * instead of being heard. Start, fades and stop are scheduled at once, so the returned function
 * serves to cut the chord short.
 */
import { envelope, releaseAt, TAIL } from './call-tones.ts'

/** Sounds a chord with its tremolo for `seconds`; returns what silences it at once. */
export function soundCallTone(
  context: AudioContext,
  freqs: number[],
  volume: number,
  seconds: number,
): () => void {
  const { attack, decay, release, sustain, tremolo, tremoloHz } = envelope
  const start = context.currentTime
  const master = context.createGain()
  const { gain } = master
  const fall = start + releaseAt(seconds)
  gain.setValueAtTime(0, start)
  gain.linearRampToValueAtTime(volume, start + attack)
  gain.linearRampToValueAtTime(sustain * volume, start + attack + decay)
  // Holds the sustain level until the release. Without this point the ramp to zero would begin
  // when the decay ends: a chord of 0.8 s would fade from 0.15 s on instead of from 0.6 s.
  gain.setValueAtTime(sustain * volume, fall)
  gain.linearRampToValueAtTime(0, fall + release)
  master.connect(context.destination)

  const oscillator = (frequency: number, level: number, to: AudioNode | AudioParam) => {
    const voice = context.createOscillator()
    const stage = context.createGain()
    voice.frequency.setValueAtTime(frequency, start)
    stage.gain.setValueAtTime(level, start)
    voice.connect(stage)
    if (to instanceof AudioParam) stage.connect(to)
    else stage.connect(to)
    voice.start(start)
    voice.stop(start + seconds + TAIL)
    return voice
  }
  const voices = freqs.map(frequency => oscillator(frequency, 1 / freqs.length, master))
  voices.push(oscillator(tremoloHz, tremolo * volume, gain))
  return () => {
    for (const voice of voices) {
      voice.stop()
      voice.disconnect()
    }
    master.disconnect()
  }
}
