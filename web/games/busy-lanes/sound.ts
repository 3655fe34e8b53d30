/*
 * Holds the game's sounds: short cues, end chords, music and a steady hum, all through one sound
 * kit. The engine may be absent, so each call on it is optional and then does nothing.
 */
import type { GameMusicConfig } from '#core/globals/games.ts'
import { byId } from '../kit/dom.ts'
import { soundKit } from '../kit/sound.ts'

const kit = soundKit({
  storageKey: 'busyMuted',
  muteButton: byId('muteBtn'),
  cues: {
    hop: [{ f: 480, to: 210, d: 0.1, wave: 'sawtooth', vol: 0.055 }],
    crash: [{ f: 220, to: 70, d: 0.4, wave: 'sawtooth', vol: 0.12 }],
    count: [{ f: 440, d: 0.08, wave: 'square', vol: 0.05 }],
    go: [{ f: 660, to: 990, d: 0.18, wave: 'square', vol: 0.06 }],
  },
})
const { engine } = kit

/** Seconds, volume and highest Hz of the air that some cues move. */
const AIR: Partial<Record<Parameters<typeof kit.play>[0], [number, number, number]>> = {
  hop: [0.04, 0.14, 900],
  crash: [0.3, 0.3, 600],
}
/**
 * A cue with an entry in `AIR` gets a burst of noise under its tone: `hop` and `crash` do, `count`
 * and `go` sound the tone alone.
 */
export const play: typeof kit.play = cue => {
  const air = AIR[cue]
  if (air) engine?.noise(...air)
  kit.play(cue)
}

export const playEnd = {
  win: () => engine?.chord([523, 659, 784, 1047], 0.16, 'triangle', 0.07),
  lose: () => engine?.chord([392, 311, 262], 0.18, 'sine', 0.06),
  best: () => engine?.chord([660, 880, 1320], 0.18, 'triangle', 0.07),
}

const MUSIC: GameMusicConfig = { bpm: 124, roots: [55, 62, 60, 57], arpNotes: [0, 4, 7, 12, 7, 4] }
const hum = engine?.createEngine()

export const unlock = () => engine?.unlock()
export const startMusic = () => engine?.startMusic(MUSIC)
/** Once a frame, so that it comes back with the sound. */
export const humOn = () => hum?.update(55, 0.022)
/**
 * The hum is a separate voice and must be stopped too. A later `humOn` would start it again, so
 * the frame loop has to stop calling that first.
 */
export function stopMusic() {
  hum?.stop()
  engine?.stopMusic()
}
