/*
 * Holds the game's sounds as short tables of notes and plays them by name. The kit gets the tones
 * when the module loads; sfx adds a puff of noise to those sounds that have an entry in AIR. Music
 * runs on the same engine, and noise and music are skipped while there is none.
 */
import type { Waveform } from '#core/globals/games.ts'
import { byId } from '../kit/dom.ts'
import { type Note, soundKit } from '../kit/sound.ts'
import type { Sound } from './hunt.ts'

/**
 * The tones don't start together: four of them begin at 0, 90, 180 and 270, with the same length,
 * wave and volume.
 */
const chord = (tones: number[], d: number, wave: Waveform, vol: number): Note[] =>
  tones.map((f, n) => ({ f, d, at: 90 * n, wave, vol }))

/**
 * The button is looked up as the module loads, so it must be in the page by then. A Sound without
 * a cue is a type error, which is why windGust has an empty one: it is heard through AIR alone.
 */
const kit = soundKit({
  storageKey: 'skyShotMuted',
  muteButton: byId('muteBtn'),
  cues: {
    shot: [{ f: 190, to: 60, d: 0.08, wave: 'square', vol: 0.04 }],
    hit: [{ f: 740, to: 1180, d: 0.1, wave: 'square', vol: 0.06 }],
    golden: chord([880, 1108, 1318, 1760], 0.14, 'triangle', 0.07),
    combo: chord([660, 990], 0.12, 'triangle', 0.06),
    penalty: chord([330, 262, 196], 0.2, 'sawtooth', 0.06),
    fall: [{ f: 520, to: 140, d: 0.25, wave: 'sine', vol: 0.04 }],
    squawk: chord([980, 830], 0.07, 'square', 0.05),
    count: [{ f: 440, d: 0.08, wave: 'square', vol: 0.05 }],
    go: [{ f: 660, to: 990, d: 0.18, wave: 'square', vol: 0.06 }],
    timeUp: chord([523, 392, 330], 0.2, 'sine', 0.06),
    win: chord([523, 659, 784, 1047], 0.16, 'triangle', 0.07),
    lose: chord([392, 311, 262], 0.18, 'sine', 0.06),
    best: chord([660, 880, 1320], 0.18, 'triangle', 0.07),
    goldenHour: chord([523, 659, 880, 1047, 1319], 0.18, 'triangle', 0.08),
    formation: chord([587, 740, 880, 1175], 0.16, 'triangle', 0.08),
    hawkScreech: chord([380, 520, 700], 0.15, 'sawtooth', 0.08),
    hawkDown: chord([220, 330, 440, 660], 0.22, 'triangle', 0.09),
    hawkHit: [{ f: 320, to: 180, d: 0.12, wave: 'square', vol: 0.06 }],
    powerup: chord([880, 1175, 1400], 0.12, 'sine', 0.06),
    scatter: chord([660, 880, 1320], 0.1, 'square', 0.05),
    windGust: [],
  } satisfies Record<Sound, Note[]> & Record<string, Note[]>,
})

/** Seconds, volume and highest Hz of the air that some sounds move. */
const AIR: Partial<Record<Parameters<typeof kit.play>[0], [number, number, number]>> = {
  shot: [0.12, 0.22, 2400],
  hawkHit: [0.08, 0.1, 1600],
  scatter: [0.15, 0.25, 3000],
  windGust: [0.06, 0.8, 600],
}
/**
 * Goes before kit.play wherever a sound has air; calling the kit directly would leave windGust
 * silent.
 */
export const sfx: typeof kit.play = sound => {
  const air = AIR[sound]
  if (air) kit.engine?.noise(...air)
  kit.play(sound)
}

const MUSIC = { bpm: 104, roots: [55, 58, 50, 53] }
export const startMusic = () => kit.engine?.startMusic(MUSIC)
export const stopMusic = () => kit.engine?.stopMusic()
