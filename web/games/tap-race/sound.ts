/*
 * Gives events of the game their sounds from the shared tap kit, which is made once as this module
 * loads and hooks up muteBtn then.
 */
import { tapSounds } from '../taps/sounds.ts'

export const sounds = tapSounds('tapRaceMuted')
const { play, burst, blip, chime } = sounds

export const sfxAdd = () => blip(900)
export const sfxRemove = () => blip(400)

export function sfxPromptAppear() {
  burst({ fade: 0.08, power: 1.5, hz: 2000, q: 3, vol: 0.35 })
  play({ f: 800, to: 1600, glide: 0.06, straight: true, wave: 'square', vol: 0.2, swell: 0.02, fade: 0.1 })
}

/**
 * The quicker the tap, the higher: 399 ms starts at 1200 Hz, 400 ms already at 950. The three
 * notes from 1200 are 1200, 1500 and 1800 Hz.
 */
export const sfxCorrect = (ms: number) =>
  chime(ms < 400 ? 1200 : ms < 700 ? 950 : ms < 1100 ? 750 : 550, [0, 0.06, 0.14], [1, 1.25, 1.5])

export const sfxWrong = () =>
  play({ f: 180, to: 80, glide: 0.35, wave: 'sawtooth', lowpass: 500, vol: 0.28, swell: 0.02, fade: 0.4 })

export const sfxFaul = () =>
  play(
    ...(
      [
        [0, 400, 200],
        [0.15, 300, 120],
      ] as const
    ).map(([at, f, to]) => ({
      at,
      f,
      to,
      glide: 0.2,
      wave: 'square' as const,
      lowpass: 900,
      vol: 0.22,
      swell: 0.03,
      fade: 0.25,
    })),
  )
