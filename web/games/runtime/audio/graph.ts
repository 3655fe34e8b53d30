import type { Waveform } from '#core/globals/games.ts'

/** A page's one audio context with its fixed nodes. */
export interface Graph {
  context: AudioContext
  master: GainNode
  effects: GainNode
  music: GainNode
  /** Half a second of white noise. */
  noise: AudioBuffer
}

export function makeGraph(muted: boolean): Graph | null {
  const Context =
    window.AudioContext ?? (window as { webkitAudioContext?: typeof AudioContext }).webkitAudioContext
  if (!Context) return null
  try {
    const context = new Context()
    const bus = (volume: number, into: AudioNode) => {
      const gain = context.createGain()
      gain.gain.value = volume
      gain.connect(into)
      return gain
    }
    const master = bus(muted ? 0 : 1, context.destination)
    const noise = context.createBuffer(1, Math.floor(context.sampleRate / 2), context.sampleRate)
    const samples = noise.getChannelData(0)
    for (let i = 0; i < samples.length; i++) samples[i] = Math.random() * 2 - 1
    return { context, master, effects: bus(0.9, master), music: bus(0.16, master), noise }
  } catch {
    return null
  }
}

/** A gain that falls from `vol` to silence between two moments. */
function fading(context: AudioContext, into: AudioNode, vol: number, from: number, until: number) {
  const gain = context.createGain()
  gain.gain.setValueAtTime(vol, from)
  gain.gain.exponentialRampToValueAtTime(0.001, until)
  gain.connect(into)
  return gain
}

export interface Tone {
  wave: Waveform
  /** Hz; glides to `to` until `glide`, or for the tone's whole length. */
  freq: number
  to?: number
  vol: number
  /** Seconds after `at`: the glide's end, the silence, the end of the oscillator. */
  glide?: number
  fade: number
  stop: number
}

export function playTone({ context }: Graph, into: AudioNode, at: number, tone: Tone) {
  const source = context.createOscillator()
  source.type = tone.wave
  source.frequency.setValueAtTime(tone.freq, at)
  if (tone.to) source.frequency.exponentialRampToValueAtTime(tone.to, at + (tone.glide ?? tone.fade))
  source.connect(fading(context, into, tone.vol, at, at + tone.fade))
  source.start(at)
  source.stop(at + tone.stop)
}

export interface Burst {
  filter: 'lowpass' | 'highpass'
  cutoff: number
  vol: number
  fade: number
  stop: number
}

export function playNoise({ context, noise }: Graph, into: AudioNode, at: number, burst: Burst) {
  const source = context.createBufferSource()
  source.buffer = noise
  const filter = context.createBiquadFilter()
  filter.type = burst.filter
  filter.frequency.value = burst.cutoff
  source.connect(filter).connect(fading(context, into, burst.vol, at, at + burst.fade))
  source.start(at)
  source.stop(at + burst.stop)
}
