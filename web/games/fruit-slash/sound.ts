/*
 * Turns the names of what happens in a run into notes and noise, and starts and stops the music.
 * Fixed cues sit in the kit's table, which must have an entry for each Sound; sfx adds what a
 * table can't express.
 */
import type { Waveform } from '#core/globals/games.ts'
import { byId } from '../kit/dom.ts'
import { type Note, soundKit } from '../kit/sound.ts'
import type { Sound } from './run.ts'

/**
 * Each tone starts 90 after the one before, so three tones start at 0, 90 and 180.
 */
const chord = (tones: number[], d: number, vol: number, wave: Waveform = 'triangle'): Note[] =>
  tones.map((f, n) => ({ f, d, at: 90 * n, wave, vol }))

const kit = soundKit({
  storageKey: 'fruitMuted',
  muteButton: byId('sndBtn'),
  cues: {
    slice: [{ f: 680, to: 240, d: 0.09, wave: 'sawtooth', vol: 0.03 }],
    splat: [{ f: 170, to: 80, d: 0.1, vol: 0.08 }],
    golden: chord([784, 988, 1175], 0.16, 0.07),
    // As many notes as there were cuts: see below.
    combo: [],
    miss: [{ f: 220, to: 110, d: 0.25, wave: 'square', vol: 0.05 }],
    boom: [{ f: 70, to: 28, d: 0.45, wave: 'square', vol: 0.18 }],
    count: [{ f: 660, d: 0.08, wave: 'square', vol: 0.06 }],
    go: [{ f: 990, d: 0.2, wave: 'square', vol: 0.08 }],
    win: chord([523, 659, 784, 1047], 0.22, 0.09),
    lose: chord([392, 330, 262], 0.26, 0.07, 'sine'),
    best: chord([659, 784, 988, 1319], 0.2, 0.09),
    powerup: chord([523, 784, 1047, 1319], 0.18, 0.06, 'sine'),
    critical: [...chord([880, 1109, 1319], 0.12, 0.06), { f: 1760, d: 0.06, vol: 0.04 }],
  } satisfies Record<Sound, Note[]>,
})

export function sfx(sound: Sound, count = 0) {
  // The `else` below belongs to the combo alone: slice and boom get their noise and their cue as
  // well.
  if (sound === 'slice') kit.engine?.noise(0.07, 0.22, 6000)
  if (sound === 'boom') kit.engine?.noise(0.55, 0.5, 420)
  // Two cuts play 523 and 659; from four on all four tones sound, and a count of 0 gives none.
  if (sound === 'combo') kit.notes(...chord([523, 659, 784, 1047].slice(0, count), 0.14, 0.07))
  else kit.play(sound)
}

export const startMusic = () => kit.engine?.startMusic({ bpm: 106, roots: [57, 55, 53, 60] })
export const stopMusic = () => kit.engine?.stopMusic()
