/*
 * Builds the game's cues out of short note lists, hands them to one sound kit and exports the
 * functions that play through it. Noise and music go to the kit's engine, and as long as there is
 * none those calls do nothing.
 */
import { byId } from '../kit/dom.ts'
import { type Note, soundKit } from '../kit/sound.ts'

const square = (f: number, d: number, vol: number, to?: number): Note[] => [{ f, d, vol, to, wave: 'square' }]
/**
 * Each tone's `at` lies 90 after the one before, so three tones get 0, 90 and 180: a quick run,
 * not one stroke.
 */
const chord = (d: number, vol: number, ...tones: number[]): Note[] =>
  tones.map((f, n) => ({ f, d, vol, at: 90 * n, wave: 'triangle' }))

const kit = soundKit({
  storageKey: 'snakeMuted',
  muteButton: byId('sndBtn'),
  cues: {
    big: chord(0.1, 0.07, 520, 780),
    tick: square(440, 0.04, 0.03),
    count: square(440, 0.08, 0.05),
    go: square(660, 0.18, 0.06, 990),
    boost: [{ f: 280, d: 0.16, vol: 0.05, to: 520 }],
    die: [{ f: 220, d: 0.35, vol: 0.1, to: 55, wave: 'sawtooth' }],
    win: chord(0.16, 0.06, 660, 880, 1100),
  },
})

export const { play } = kit

/** A streak sounds higher and higher. */
export const playEat = (streak: number) =>
  kit.notes({ f: 660 + 45 * Math.min(streak, 12), d: 0.07, vol: 0.06, wave: 'triangle' })

export function playDie() {
  kit.engine?.noise(0.3, 0.22, 900)
  play('die')
}

export const startMusic = () => kit.engine?.startMusic({ bpm: 96, roots: [57, 53, 60, 55] })
export const stopMusic = () => kit.engine?.stopMusic()
