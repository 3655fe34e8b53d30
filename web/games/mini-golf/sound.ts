/*
 * Sets up the game's sounds once, when the module is loaded, so the mute button has to be on the
 * page by then. Fixed cues are played by name through `play`, while the `sfx` methods build sounds
 * that depend on power or speed or mix in noise. There may be no engine, so each use of it is
 * optional.
 */
import { byId } from '../kit/dom.ts'
import { pace } from '../kit/pace.ts'
import { type Note, soundKit } from '../kit/sound.ts'
import { MAX_POWER } from './ball.ts'

/** A ball that rattles along a wall strikes in every step: so much of it is heard. */
const BOUNCE_MS = 80

/**
 * The notes start one after the other, 90 apart: 660, 880 and 1100 come at 0, 90 and 180.
 */
const chord = (d: number, vol: number, ...notes: number[]): Note[] =>
  notes.map((f, n) => ({ f, d, at: 90 * n, wave: 'triangle', vol }))

const muteBtn = byId('muteBtn')
const { engine, notes, play } = soundKit({
  storageKey: 'golfMuted',
  muteButton: muteBtn,
  cues: {
    count: [{ f: 440, d: 0.12, vol: 0.07 }],
    go: [{ f: 880, d: 0.12, vol: 0.07 }],
    bumper: [
      { f: 880, d: 0.06, wave: 'square', vol: 0.05 },
      { f: 1320, d: 0.05, wave: 'square', vol: 0.03 },
    ],
    lip: [{ f: 520, d: 0.05, wave: 'triangle', vol: 0.05 }],
    portal: [
      { f: 440, d: 0.15, vol: 0.06, to: 880 },
      { f: 880, d: 0.12, vol: 0.04 },
    ],
    iceEnter: [{ f: 1200, d: 0.06, vol: 0.04 }],
    jingleGood: chord(0.12, 0.06, 660, 880),
    jingleGreat: chord(0.14, 0.07, 660, 880, 1100),
    ace: chord(0.18, 0.08, 523, 659, 784, 1046),
    flat: [{ f: 220, d: 0.18, vol: 0.05 }],
    maxed: [
      { f: 160, d: 0.12, vol: 0.06 },
      { f: 120, d: 0.16, vol: 0.06, at: 110 },
    ],
    end: chord(0.14, 0.06, 880, 660, 440),
    best: [
      { f: 880, d: 0.1, wave: 'triangle', vol: 0.07 },
      { f: 1320, d: 0.18, wave: 'triangle', vol: 0.07, at: 120 },
    ],
  },
})
// Without an engine there is nothing to mute.
if (!engine) muteBtn.remove()
const bounceDue = pace(BOUNCE_MS)

export const sfx = {
  play,
  // A harder putt is louder and higher: half power gives noise at 0.21 and a tone of 165, full
  // power 0.32 and 200.
  putt(power: number) {
    const p = power / MAX_POWER
    engine?.noise(0.05, 0.1 + 0.22 * p, 900)
    notes({ f: 130 + 70 * p, d: 0.07, wave: 'triangle', vol: 0.05 })
  },
  bounce(speed: number) {
    // The pitch rises with speed up to 660, reached at 15; a speed of 5 gives 380.
    if (bounceDue()) notes({ f: 240 + Math.min(420, speed * 28), d: 0.05, wave: 'square', vol: 0.04 })
  },
  sand: () => engine?.noise(0.12, 0.14, 500),
  water() {
    engine?.noise(0.22, 0.18, 900)
    notes({ f: 300, d: 0.3, vol: 0.06, to: 90 })
  },
  /** The ball rattles down into the cup. */
  sink() {
    engine?.noise(0.04, 0.18, 2000)
    setTimeout(() => engine?.noise(0.04, 0.14, 1400), 70)
    setTimeout(() => engine?.noise(0.05, 0.12, 900), 150)
    // Comes after the last of the three knocks, which get duller from 2000 to 900.
    notes({ f: 660, d: 0.14, vol: 0.06, at: 230 })
  },
}

/** A semitone higher every second hole, up to the ninth. */
export function startMusic(holeIdx: number) {
  // Holes with index 0 and 1 get 0, 2 and 3 get 1, and from 8 on it stays at 4.
  const lift = Math.min(4, Math.floor(holeIdx / 2))
  engine?.startMusic({ bpm: 84, roots: [45, 41, 48, 43].map(root => root + lift) })
}
export const stopMusic = () => engine?.stopMusic()
