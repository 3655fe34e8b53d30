import type { Waveform } from '#core/globals/games.ts'
import { showSoundButton } from './sound.ts'

/** One tone with its own envelope and filter; times in seconds, from its start. */
export interface Tone {
  /** Hz. */
  f: number
  wave?: Waveform
  /** Hz that it glides to within `glide`, or jumps to after `jump`. */
  to?: number
  glide?: number
  /** It glides in equal steps, not in equal intervals. */
  straight?: boolean
  jump?: number
  vol: number
  /** It swells from silence; without, it begins at its full volume. */
  swell?: number
  /** When it has faded. It ends a moment later. */
  fade: number
  /** Hz. */
  lowpass?: number
  /** After the sound's start. */
  at?: number
}

const TAIL = 0.02

function play(context: AudioContext, tone: Tone) {
  const { f, wave = 'sine', to, glide, straight, jump, vol, swell, fade, lowpass, at = 0 } = tone
  const start = context.currentTime + at
  const source = context.createOscillator()
  source.type = wave
  source.frequency.setValueAtTime(f, start)
  if (to && glide)
    source.frequency[straight ? 'linearRampToValueAtTime' : 'exponentialRampToValueAtTime'](to, start + glide)
  if (to && jump) source.frequency.setValueAtTime(to, start + jump)
  const gain = context.createGain()
  gain.gain.setValueAtTime(swell ? 0 : vol, start)
  if (swell) gain.gain.linearRampToValueAtTime(vol, start + swell)
  gain.gain.exponentialRampToValueAtTime(0.001, start + fade)
  if (lowpass) {
    const filter = context.createBiquadFilter()
    filter.type = 'lowpass'
    filter.frequency.value = lowpass
    source.connect(filter).connect(gain)
  } else source.connect(gain)
  gain.connect(context.destination)
  source.start(start)
  source.stop(start + fade + TAIL)
}

/** A short rush of air, such as a shutter's. */
export interface Burst {
  /** Seconds in which it fades. */
  fade: number
  /** How quickly it does so at first: 1 is evenly. */
  power?: number
  /** Middle of the band that is heard, in Hz, and how narrow it is. */
  hz: number
  q: number
  vol: number
}

function rush(context: AudioContext, { fade, power = 2, hz, q, vol }: Burst) {
  const length = Math.floor(context.sampleRate * fade)
  const buffer = context.createBuffer(1, length, context.sampleRate)
  const samples = buffer.getChannelData(0)
  for (let i = 0; i < length; i++) samples[i] = (Math.random() * 2 - 1) * (1 - i / length) ** power
  const source = context.createBufferSource()
  source.buffer = buffer
  const filter = context.createBiquadFilter()
  filter.type = 'bandpass'
  filter.frequency.value = hz
  filter.Q.value = q
  const gain = context.createGain()
  gain.gain.value = vol
  source.connect(filter).connect(gain).connect(context.destination)
  source.start()
  source.stop(context.currentTime + fade + 0.01)
}

/** Tones for games that begin with sound every time: the button silences them until the page is left. */
export function toneKit(storageKey: string, muteButton: HTMLElement) {
  const engine = window.GameAudio?.create({ storageKey })
  engine?.installUnlock()
  let muted = false
  /** A stopped context plays all that it was given at once when it comes back: one sound may wait, no more. */
  let oneWaits = false
  function sound(make: (context: AudioContext) => void) {
    const context = engine?.context
    if (muted || !context) return
    const waits = context.state !== 'running'
    if (waits && oneWaits) return
    oneWaits = waits
    try {
      make(context)
    } catch {}
  }
  const show = () => showSoundButton(muteButton, muted)
  show()
  return {
    /** From inside a tap: a phone lets sound begin nowhere else. */
    unlock() {
      try {
        engine?.unlock()
      } catch {}
    },
    play(...tones: Tone[]) {
      sound(context => {
        for (const tone of tones) play(context, tone)
      })
    },
    burst: (air: Burst) => sound(context => rush(context, air)),
    get muted() {
      return muted
    },
    toggleMute() {
      muted = !muted
      show()
    },
  }
}
