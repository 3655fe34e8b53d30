/*
 * Keeps the fixed cues of a run behind one mute button, and works out the note of a merge from its
 * tile.
 */
import { byId } from '../kit/dom.ts'
import { soundKit } from '../kit/sound.ts'

const kit = soundKit({
  storageKey: 'addUpMuted',
  muteButton: byId('muteBtn'),
  cues: {
    move: [{ f: 320, d: 0.06, wave: 'square', vol: 0.08 }],
    over: [{ f: 220, to: 60, d: 0.5, wave: 'sawtooth', vol: 0.22 }],
    win: [523, 659, 784, 1047, 1319].map((f, n) => ({
      f,
      d: 0.18,
      at: 100 * n,
      wave: 'triangle' as const,
      vol: 0.2,
    })),
  },
})

export const { play } = kit

/** The larger the new tile, the higher. */
export function playMerge(value: number) {
  // A 4 starts at 400 and a 2048 at 1210; the cap holds from 32768 on.
  const f = Math.min(1500, 220 + 90 * Math.log2(value))
  kit.notes({ f, to: 1.5 * f, glide: 0.1, d: 0.12, wave: 'triangle', vol: 0.18 })
}
