/*
 * Defines the duel's sounds as short tones under the names that the game plays them by, and hands
 * the kit its mute button and volume.
 */
import { byId } from '../kit/dom.ts'
import { soundKit } from '../kit/sound.ts'

const kit = soundKit({
  storageKey: 'artyMuted',
  muteButton: byId('muteBtn'),
  volume: 0.05,
  cues: {
    fire: [
      { f: 180, d: 0.12, wave: 'sawtooth', vol: 0.1 },
      { f: 90, d: 0.18, wave: 'sawtooth', vol: 0.08, at: 60 },
    ],
    boom: [
      { f: 80, d: 0.3, wave: 'sawtooth', vol: 0.18 },
      { f: 50, d: 0.4, wave: 'sawtooth', vol: 0.12, at: 80 },
    ],
    pop: [{ f: 120, d: 0.12, wave: 'sawtooth', vol: 0.1 }],
    click: [{ f: 520, d: 0.04, wave: 'square' }],
    pickup: [
      { f: 660, d: 0.09, vol: 0.12 },
      { f: 990, d: 0.12, vol: 0.1, at: 80 },
    ],
    win: [
      { f: 660, d: 0.1 },
      { f: 880, d: 0.1, at: 100 },
      { f: 1320, d: 0.25, at: 200 },
    ],
    lose: [{ f: 220, d: 0.4, wave: 'sawtooth', vol: 0.12 }],
  },
})
/**
 * The function is taken off the kit and called on its own, so it must not rely on `this`.
 */
export const sfx = kit.play
