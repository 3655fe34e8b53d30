import type { CallSound } from '#core/globals/sound.ts'

const G4 = 392
const A4 = 440
const B4 = 493.88
const C5 = 523.25
const D5 = 587.33
const G5 = 783.99

interface Recorded {
  file: string
  volume: number
}
/** Repeats its pulses, each a chord for `onMs` and then silence for `offMs`. */
export interface Ring extends Recorded {
  freqs: number[]
  pulses: { onMs: number; offMs: number }[]
}
/** Plays its notes once, one every `stepMs`, the last one for `lastMs`. */
export interface Chime extends Recorded {
  notes: number[]
  stepMs: number
  lastMs: number
}
export type CallTone = Ring | Chime

export const callTones: Record<CallSound, CallTone> = {
  incoming: {
    file: '/sounds/call/incoming-call.wav',
    freqs: [G4, B4, D5],
    pulses: [{ onMs: 1200, offMs: 3800 }],
    volume: 0.5,
  },
  outgoing: {
    file: '/sounds/call/outgoing-call.wav',
    freqs: [G4, D5],
    pulses: [
      { onMs: 800, offMs: 200 },
      { onMs: 800, offMs: 1500 },
    ],
    volume: 0.4,
  },
  connected: {
    file: '/sounds/call/call-connected.wav',
    notes: [C5, G5],
    stepMs: 240,
    lastMs: 360,
    volume: 0.45,
  },
  ended: { file: '/sounds/call/call-ended.wav', notes: [D5, A4], stepMs: 220, lastMs: 280, volume: 0.4 },
  busy: {
    file: '/sounds/call/busy-tone.wav',
    freqs: [480, 620],
    pulses: [{ onMs: 500, offMs: 500 }],
    volume: 0.38,
  },
  declined: { file: '/sounds/call/declined.wav', notes: [D5, G4], stepMs: 180, lastMs: 220, volume: 0.32 },
}

/** Times in seconds of a tone's envelope, and the share of the volume that it sustains and that its tremolo adds. */
export const envelope = { attack: 0.05, decay: 0.1, release: 0.2, sustain: 0.7, tremolo: 0.15, tremoloHz: 5 }

/** When the release begins, in seconds from the start of a tone of that length. */
export const releaseAt = (seconds: number) =>
  Math.max(envelope.attack + envelope.decay, seconds - envelope.release)
/** A tone's oscillators go on that long after its end. */
export const TAIL = 0.05
