import { wav } from './wav.ts'

const RATE = 16_000
const BARS = 4

interface Vibe {
  /** Seconds of a bar. */
  bar: number
  /** Hertz, one chord a bar. */
  chords: number[][]
  /** How many notes are plucked in a bar. */
  plucks: number
}

/** The beds that audio rooms can have under the talk. */
const vibes: Record<string, Vibe> = {
  acoustic_coffee: {
    bar: 3,
    plucks: 8,
    chords: [
      [131, 165, 196, 247],
      [110, 131, 165, 196],
      [147, 175, 220, 262],
      [98, 147, 196, 247],
    ],
  },
  romantic_lounge: {
    bar: 4,
    plucks: 4,
    chords: [
      [117, 147, 175, 220],
      [98, 117, 147, 175],
      [131, 156, 196, 233],
      [87, 131, 175, 220],
    ],
  },
  high_energy_party: {
    bar: 2,
    plucks: 16,
    chords: [
      [110, 165, 220, 262],
      [87, 131, 175, 220],
      [131, 196, 262, 330],
      [98, 147, 196, 247],
    ],
  },
  late_night_talk: {
    bar: 5,
    plucks: 3,
    chords: [
      [73, 110, 175, 220],
      [82, 123, 147, 196],
      [65, 98, 165, 196],
      [55, 110, 131, 196],
    ],
  },
}
export const hasMusic = (vibe: string | null): vibe is string => !!vibe && Object.hasOwn(vibes, vibe)

/** A loop of four chords, each under notes that are plucked from it. */
export function vibeMusic(name: string): Blob {
  const { bar, chords, plucks } = vibes[name]!
  const tone = (hertz: number, second: number) => Math.sin(2 * Math.PI * hertz * second)
  return wav(bar * BARS, RATE, second => {
    const place = second / bar
    const chord = chords[Math.floor(place) % BARS]!
    const swell = Math.sin(Math.PI * (place % 1)) ** 0.5
    const pad = chord.reduce((sum, hertz) => sum + tone(hertz, second), 0) * 0.07 * swell
    const pluck = Math.floor(place * plucks)
    const since = ((place * plucks) % 1) * (bar / plucks)
    const note = chord[(pluck * 3) % chord.length]! * 2
    return pad + 0.22 * tone(note, since) * Math.exp(-6 * since) * Math.min(1, since * 200)
  })
}
