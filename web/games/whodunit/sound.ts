/*
 * Holds the game's sounds, all made from tones or a burst of noise by one shared tone kit, which
 * also keeps the mute setting. The mute button is looked up while this module loads, so it must be
 * in the page by then.
 */
import { byId } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import { type Tone, toneKit } from '../kit/tones.ts'

const sound = toneKit('whodunitMuted', byId('muteBtn'))
export const unlockSound = sound.unlock

export function toggleMute() {
  sound.toggleMute()
  pulse('light')
}

/**
 * The tone falls by an octave: 600 slides down to 300, and the default 400 to 200.
 */
export const sfxClick = (hz = 400) =>
  sound.play({ wave: 'triangle', f: hz, to: hz / 2, glide: 0.1, vol: 0.15, fade: 0.12 })

export const sfxPin = () => sound.play({ f: 900, to: 1400, glide: 0.06, vol: 0.18, fade: 0.1 })

/**
 * A double thump: the second beat begins at 0.18, just as the first has faded.
 */
export const sfxHeartbeat = () => {
  const beat = { f: 70, lowpass: 200, vol: 0.35, swell: 0.02, fade: 0.18 }
  sound.play(beat, { ...beat, at: 0.18 })
}

export const sfxSting = () =>
  sound.play({ wave: 'sawtooth', f: 80, to: 50, glide: 0.8, lowpass: 400, vol: 0.3, fade: 0.85 })

/**
 * Notes start a fixed step apart but fade over 0.5, so they ring into each other. With five notes
 * 0.12 apart, the last one starts at 0.48.
 */
const melody = (hz: number[], apart: number, tone: Pick<Tone, 'wave' | 'vol' | 'lowpass'>) =>
  sound.play(...hz.map((f, n) => ({ ...tone, f, at: n * apart, swell: 0.02, fade: 0.5 })))

export const sfxVictory = () =>
  melody([261.63, 329.63, 392, 523.25, 659.25], 0.12, { wave: 'triangle', vol: 0.22 })

export const sfxDefeat = () =>
  melody([392, 311.13, 233.08, 185], 0.18, { wave: 'sawtooth', vol: 0.24, lowpass: 600 })

export const sfxTypewriter = () => sound.burst({ fade: 0.04, hz: 1800, q: 3, vol: 0.25 })
