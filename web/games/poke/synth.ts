/** The first value holds from the layer's start; each further point is reached evenly (`L`) or in equal intervals (`E`). */
export type Curve = [first: number, ...points: [way: 'L' | 'E', value: number, at: number][]]

/** One part of a sound: a tone or a rush of noise. All times are seconds after its own start. */
export interface Layer {
  /** Seconds after the sound's start. */
  at?: number
  wave?: OscillatorType
  /** Hz. */
  pitch?: Curve
  /** Seconds of white noise, in place of a tone. */
  noise?: number
  /** The noise itself fades to silence. */
  fades?: boolean
  /** Hz, and how narrow a band is. */
  filter?: [kind: 'lowpass' | 'highpass' | 'bandpass', hz: number, q?: number]
  gain: Curve
  /** Hz and depth. */
  tremolo?: [hz: number, depth: number]
  stop: number
}

const SILENT = 0.001

/** Swells to its peak, then fades. */
export const env = (peak: number, rise: number, end: number): Curve => [
  0,
  ['L', peak, rise],
  ['E', SILENT, end],
]
/** Begins at its peak and fades. */
export const hit = (peak: number, end: number): Curve => [peak, ['E', SILENT, end]]

/** The same kind of call several times. */
export const calls = (offsets: number[], call: (n: number) => Layer): Layer[] =>
  offsets.map((at, n) => ({ at, ...call(n) }))
export const every = (step: number, count: number) => Array.from({ length: count }, (_, n) => step * n)

function follow(param: AudioParam, [first, ...points]: Curve, start: number) {
  param.setValueAtTime(first, start)
  for (const [way, value, at] of points)
    param[way === 'L' ? 'linearRampToValueAtTime' : 'exponentialRampToValueAtTime'](value, start + at)
}

export function noiseBuffer(context: BaseAudioContext, seconds: number, fall = 0, channels = 1) {
  const length = Math.floor(context.sampleRate * seconds)
  const buffer = context.createBuffer(channels, length, context.sampleRate)
  for (let channel = 0; channel < channels; channel++) {
    const samples = buffer.getChannelData(channel)
    for (let n = 0; n < length; n++) samples[n] = (2 * Math.random() - 1) * (1 - n / length) ** fall
  }
  return buffer
}

function sourceOf(context: BaseAudioContext, { noise, fades, wave = 'sine', pitch }: Layer, start: number) {
  if (noise) {
    const source = context.createBufferSource()
    source.buffer = noiseBuffer(context, noise, fades ? 1 : 0)
    return source
  }
  const source = context.createOscillator()
  source.type = wave
  if (pitch) follow(source.frequency, pitch, start)
  return source
}

/** Plays a layer into a node; `time` is the sound's start on the context's clock. */
export function playLayer(context: BaseAudioContext, into: AudioNode, layer: Layer, time: number) {
  const start = time + (layer.at ?? 0)
  const end = start + layer.stop
  const source = sourceOf(context, layer, start)
  const gain = context.createGain()
  follow(gain.gain, layer.gain, start)
  if (layer.filter) {
    const filter = context.createBiquadFilter()
    const [kind, hz, q] = layer.filter
    filter.type = kind
    filter.frequency.value = hz
    if (q) filter.Q.value = q
    source.connect(filter).connect(gain)
  } else source.connect(gain)
  gain.connect(into)
  source.start(start)
  source.stop(end)
  if (!layer.tremolo) return
  const [beat, depth] = [context.createOscillator(), context.createGain()]
  beat.frequency.value = layer.tremolo[0]
  depth.gain.value = layer.tremolo[1]
  beat.connect(depth).connect(gain.gain)
  beat.start(start)
  beat.stop(end)
}
