/*
 * Describes three repeating tunes as functions of a step number. The step modulo 16 or 8 decides
 * which drums sound and which entries of the pitch tables are played. Drums and noise go straight
 * to `bus`; tones go to `filter`, apart from one dry bass layer. No state is kept between steps,
 * so any step can be played on its own. A table has to be as long as the range of its index, since
 * the `!` marks would hide a gap from the type check.
 */
import { type Envelope, noiseBuffer, playBuffer, playVoice, type Voice } from './synth.ts'

/** Where a track's voices go: drums straight out, tones through a filter with an echo. */
export interface Band {
  ac: BaseAudioContext
  bus: AudioNode
  filter: AudioNode
}
export interface Track {
  name: string
  stepMs: number
  /** Hz. */
  cutoff: number
  /** How much of the tones goes into the echo. */
  echo: number
  /** Plays the voices of a step, counted from 0. */
  play: (band: Band, step: number) => void
}

/** Noise above a pitch: hats, snares, claps. */
function mNoise({ ac, bus }: Band, seconds: number, volume: number, pitch: number) {
  const [filter, gain] = [ac.createBiquadFilter(), ac.createGain()]
  filter.type = 'highpass'
  filter.frequency.value = pitch
  gain.gain.value = volume
  // `connect` returns the node it was given, which allows the chain. It ends at the bus, so the
  // band's own filter doesn't touch the noise.
  filter.connect(gain).connect(bus)
  playBuffer(ac, filter, noiseBuffer(ac, seconds, 1.2))
}
/**
 * The pitch drops from `f` to `to.f` within `to.at` seconds. `stop` has to come after `fade`, or
 * the voice is cut while audible: Robot's kick is down to 0.001 at 0.22 s and stops at 0.25 s.
 */
const kick = (
  { ac, bus }: Band,
  f: number,
  to: { f: number; at: number },
  volume: number,
  fade: number,
  stop: number,
) => playVoice(ac, bus, { wave: 'sine', f, to, volume: [volume, ['exp', 0.001, fade]], stop })
const tone = (
  { ac, filter }: Band,
  wave: Voice['wave'],
  f: number,
  volume: number | Envelope,
  stop: number,
) => playVoice(ac, filter, { wave, f, volume, stop })

const ROBOT_ARP = [220, 277, 330, 440, 330, 277, 220, 165, 196, 247, 294, 392, 294, 247, 196, 165]
const ROBOT_BASS = [55, 55, 55, 82, 55, 55, 82, 55, 65, 65, 65, 98, 65, 65, 98, 65]
/** On every second step; 0 is a rest. */
const ROBOT_LEAD = [440, 0, 554, 0, 659, 0, 554, 440]

const robot: Track = {
  name: 'Robot Song',
  stepMs: 120,
  cutoff: 3500,
  echo: 0.12,
  play(band, step) {
    const { ac, bus, filter } = band
    const b = step % 16
    if (b % 4 === 0) kick(band, 120, { f: 40, at: 0.2 }, 0.5, 0.22, 0.25)
    if (b === 4 || b === 12) {
      mNoise(band, 0.12, 0.28, 1200)
      playVoice(ac, bus, { wave: 'square', f: 200, volume: [0.2, ['exp', 0.001, 0.1]], stop: 0.12 })
    }
    mNoise(band, 0.04, 0.08, 7000)
    if (b % 4 === 2) mNoise(band, 0.1, 0.12, 6000)
    const [bass, arp] = [ROBOT_BASS[b]!, ROBOT_ARP[b]!]
    tone(band, 'square', bass, [0.001, ['lin', 0.35, 0.02], ['set', 0.28, 0.06], ['exp', 0.001, 0.14]], 0.16)
    // The same bass note once more as a sine, straight to the bus: the low end stays clear of the
    // track's cutoff and echo.
    playVoice(ac, bus, {
      wave: 'sine',
      f: bass,
      volume: [0.001, ['lin', 0.2, 0.02], ['exp', 0.001, 0.16]],
      stop: 0.18,
    })
    tone(band, 'square', arp, [0.001, ['lin', 0.18, 0.01], ['exp', 0.001, 0.07]], 0.09)
    // Slightly sharp: 443.5 Hz beside 440 beats about 3.5 times a second, which thickens the note.
    tone(band, 'sawtooth', 1.008 * arp, 0.06, 0.09)
    // Odd steps have no entry, as `b / 2` would be a fraction. Step 4 reads entry 2, 554 Hz; step
    // 2 reads a rest.
    const lead = b % 2 ? 0 : ROBOT_LEAD[b / 2]!
    if (!lead) return
    // Centred an octave above the note, at 880 Hz for 440, so its second harmonic stands out. It
    // feeds the band's filter, so the lead gets the echo too.
    const narrow = ac.createBiquadFilter()
    narrow.type = 'bandpass'
    narrow.frequency.value = 2 * lead
    narrow.Q.value = 3
    narrow.connect(filter)
    playVoice(ac, narrow, {
      wave: 'sawtooth',
      f: lead,
      volume: [0.001, ['lin', 0.22, 0.03], ['set', 0.18, 0.1], ['exp', 0.001, 0.18]],
      stop: 0.2,
    })
  },
}

const CHILL_MEL = [
  261.6, 329.6, 392, 440, 392, 329.6, 261.6, 293.7, 329.6, 392, 523.3, 493.9, 440, 392, 349.2, 329.6,
]
const CHILL_BASS = [65.4, 65.4, 73.4, 73.4, 55, 55, 65.4, 65.4]

const chill: Track = {
  name: 'Chill Vibes',
  stepMs: 480,
  cutoff: 2200,
  echo: 0.18,
  play(band, step) {
    const b = step % 8
    if (b % 4 === 0) kick(band, 80, { f: 35, at: 0.28 }, 0.22, 0.3, 0.32)
    if (b % 4 === 2) mNoise(band, 0.06, 0.08, 3000)
    if (b % 2) mNoise(band, 0.04, 0.055, 6500)
    // The bass repeats after 8 steps, the melody after 16: step 11 plays 73.4 Hz below 493.9.
    const [bass, melody] = [CHILL_BASS[b]!, CHILL_MEL[step % 16]!]
    tone(
      band,
      'triangle',
      bass,
      [0.001, ['lin', 0.18, 0.08], ['set', 0.14, 0.28], ['exp', 0.001, 0.55]],
      0.58,
    )
    tone(band, 'sine', melody, [0.001, ['lin', 0.2, 0.06], ['set', 0.15, 0.3], ['exp', 0.001, 0.55]], 0.58)
    tone(band, 'sine', 2.003 * melody, 0.06, 0.58)
    if (b % 2) return
    // A major chord above the bass: 65.4 Hz gives 130.8, 163.5 and 196.2. It lasts 1.05 s while
    // two steps take 0.96, so one chord blends into the next.
    for (const over of [2, 2.5, 3])
      tone(
        band,
        'sine',
        over * bass,
        [0.001, ['lin', 0.05, 0.2], ['set', 0.04, 0.5], ['lin', 0.001, 1]],
        1.05,
      )
  },
}

const ARCADE_LEAD = [523.3, 659.3, 784, 880, 784, 659.3, 523.3, 440]
const ARCADE_BASS = [
  110, 110, 138.6, 110, 82.4, 82.4, 110, 82.4, 130.8, 130.8, 164.8, 130.8, 98, 98, 130.8, 98,
]

const arcade: Track = {
  name: 'Arcade Rush',
  stepMs: 150,
  cutoff: 4000,
  echo: 0.18,
  play(band, step) {
    const b = step % 16
    if (b % 8 === 0) kick(band, 150, { f: 45, at: 0.18 }, 0.55, 0.2, 0.22)
    if (b === 4 || b === 12) {
      mNoise(band, 0.15, 0.32, 800)
      mNoise(band, 0.08, 0.2, 2000)
    }
    mNoise(band, 0.03, 0.07, 8000)
    // Silent by 0.12 s, within the 0.15 s step, so bass notes stay apart.
    const bass: Envelope = [0.001, ['lin', 0.3, 0.01], ['set', 0.22, 0.04], ['exp', 0.001, 0.12]]
    tone(band, 'sawtooth', ARCADE_BASS[b]!, bass, 0.14)
    if (b % 2) return
    const lead = ARCADE_LEAD[b / 2]!
    tone(band, 'square', lead, [0.001, ['lin', 0.25, 0.02], ['set', 0.2, 0.1], ['exp', 0.001, 0.22]], 0.24)
    tone(band, 'square', 1.333 * lead, 0.08, 0.24)
  },
}

export const TRACKS = [robot, chill, arcade] as const
