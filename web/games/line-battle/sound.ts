/*
 * Hands the game's cues, each a short list of notes, to the sound kit and passes on its player,
 * plus a tone that depends on a count.
 */
import { byId } from '../kit/dom.ts'
import { type Note, soundKit } from '../kit/sound.ts'

const saw = (f: number, d: number, at?: number): Note => ({ f, d, at, wave: 'sawtooth' })

const kit = soundKit({
  storageKey: 'linesMuted',
  muteButton: byId('muteBtn'),
  cues: {
    move: [{ f: 220, d: 0.04 }],
    rotate: [{ f: 440, d: 0.05 }],
    hold: [{ f: 520, d: 0.05 }],
    drop: [saw(140, 0.08)],
    line: [
      { f: 660, d: 0.08 },
      { f: 880, d: 0.1, at: 80 },
    ],
    lines: [
      { f: 660, d: 0.08 },
      { f: 880, d: 0.08, at: 60 },
      { f: 1100, d: 0.15, at: 140 },
    ],
    garbage: [saw(80, 0.2)],
    count: [{ f: 500, d: 0.06 }],
    go: [{ f: 900, d: 0.12 }],
    over: [saw(220, 0.15), saw(110, 0.3, 150)],
  },
})

export const { play } = kit
/**
 * Rises by 120 for each step: 820 at 1, 1420 at 6, where it stays for higher counts.
 */
export const playCombo = (count: number) => kit.notes({ f: 700 + Math.min(count, 6) * 120, d: 0.07 })
