import { createHash } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import { type CallTone, callTones, envelope, releaseAt } from '#web/sound/call-tones.ts'
import { assets, giftSounds, type InterfaceSound, sounds } from '#web/sound/interface-sounds.ts'
import { replaceFile } from './files.ts'

const PLACE = 'generated/public'
const MARK = 'generated/sounds.mark'
const SOURCES = ['build/sounds.ts', 'web/sound/call-tones.ts', 'web/sound/interface-sounds.ts']

/** Samples a second: just enough for the tones, since every page loads these files ahead. */
const CALL_RATE = 8_000
const INTERFACE_RATE = 16_000

/** The tone and its first overtones. Small loudspeakers swallow a bare low sine. */
const OVERTONES = [1, 0.3, 0.1]
const WHOLE = OVERTONES.reduce((sum, share) => sum + share)

/** A tone of a sound: when it begins, how long it is heard, and its loudness at each moment (in seconds). */
interface Note {
  frequency: number
  at: number
  seconds: number
  level: (t: number) => number
}

export function render(notes: Note[], seconds: number, rate: number): Float64Array {
  const samples = new Float64Array(Math.round(seconds * rate))
  for (const { frequency, at, seconds, level } of notes) {
    const first = Math.round(at * rate)
    const count = Math.min(Math.round(seconds * rate), samples.length - first)
    for (let i = 0; i < count; i++) {
      const t = i / rate
      const angle = 2 * Math.PI * frequency * t
      let wave = 0
      for (const [n, share] of OVERTONES.entries()) wave += share * Math.sin((n + 1) * angle)
      samples[first + i]! += (level(t) * wave) / WHOLE
    }
  }
  return samples
}

/** A struck bell: it sounds at once and rings out longer than the short tones that it stands for. */
const RING = 0.5
const bell = (volume: number) => (t: number) =>
  volume * Math.min(1, t / 0.004) * Math.exp(-t / 0.12) * Math.min(1, (RING - t) / 0.1)

export function interfaceSound({ phrases, volume = 1 }: InterfaceSound): Float64Array {
  // The file sounds as loud, at its volume, as the phrase that the page would synthesise.
  const notes = phrases.flatMap(({ form, frequencies, ms, volume: loud, after = 0 }) =>
    frequencies.map((frequency, i) => ({
      frequency,
      at: (after + (form === 'chord' ? 0 : i * ms)) / 1000,
      seconds: RING,
      level: bell(loud / volume / (form === 'chord' ? frequencies.length : 1)),
    })),
  )
  return render(notes, Math.max(...notes.map(note => note.at)) + RING, INTERFACE_RATE)
}

const { attack, decay, release, sustain, tremolo, tremoloHz } = envelope
const callLevel = (volume: number, seconds: number) => (t: number) => {
  const fall = releaseAt(seconds)
  const shape =
    t < attack
      ? t / attack
      : t < attack + decay
        ? 1 - ((1 - sustain) * (t - attack)) / decay
        : sustain * Math.min(1, 1 - (t - fall) / release)
  return volume * shape * (1 + tremolo * Math.sin(2 * Math.PI * tremoloHz * t))
}

export function callSound(tone: CallTone): Float64Array {
  const notes: Note[] = []
  const add = (frequencies: number[], at: number, ms: number) => {
    const level = callLevel(tone.volume / frequencies.length, ms / 1000)
    const seconds = releaseAt(ms / 1000) + release
    for (const frequency of frequencies) notes.push({ frequency, at: at / 1000, seconds, level })
  }
  let end = 0
  if ('pulses' in tone)
    for (const { onMs, offMs } of tone.pulses) {
      add(tone.freqs, end, onMs)
      end += onMs + offMs
    }
  else
    for (const [i, note] of tone.notes.entries()) {
      const last = i === tone.notes.length - 1
      add([note], i * tone.stepMs, last ? tone.lastMs : tone.stepMs)
      end = i * tone.stepMs + (releaseAt(tone.lastMs / 1000) + release) * 1000
    }
  return render(notes, end / 1000, CALL_RATE)
}

/** A sample in 8 bits, finer where it is quiet (µ-law): half the size, and every browser and phone reads it. */
function packed(sample: number): number {
  const BIAS = 132
  const loudness = Math.min(32_635, Math.round(Math.abs(sample) * 32_767)) + BIAS
  const step = 24 - Math.clz32(loudness)
  return ~((sample < 0 ? 0x80 : 0) | (step << 4) | ((loudness >> (step + 3)) & 15)) & 0xff
}

/** One channel of 8 packed bits. */
function wave(samples: Float64Array, rate: number): Buffer {
  const HEAD = 58
  const file = Buffer.alloc(HEAD + samples.length)
  file.write('RIFF')
  file.writeUInt32LE(file.length - 8, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(18, 16)
  file.writeUInt16LE(7, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(rate, 24)
  file.writeUInt32LE(rate, 28)
  file.writeUInt16LE(1, 32)
  file.writeUInt16LE(8, 34)
  file.write('fact', 38)
  file.writeUInt32LE(4, 42)
  file.writeUInt32LE(samples.length, 46)
  file.write('data', 50)
  file.writeUInt32LE(samples.length, 54)
  for (const [i, sample] of samples.entries()) file[HEAD + i] = packed(sample)
  return file
}

/** Renders the recorded sounds, when their tones have changed. */
export function buildSounds() {
  const mark = createHash('sha256')
  for (const source of SOURCES) mark.update(readFileSync(source))
  const now = mark.digest('hex')
  if (existsSync(MARK) && readFileSync(MARK, 'utf8') === now) return
  for (const sound of [...Object.values(sounds), ...Object.values(giftSounds)] as InterfaceSound[])
    if (sound.asset && sound !== sounds.giftPreview)
      replaceFile(PLACE + assets[sound.asset], wave(interfaceSound(sound), INTERFACE_RATE))
  for (const tone of Object.values(callTones))
    replaceFile(PLACE + tone.file, wave(callSound(tone), CALL_RATE))
  replaceFile(MARK, now)
}
