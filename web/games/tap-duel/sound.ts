/*
 * Defines the game's sounds as short calls on one shared set from `tapSounds`, which is exported
 * as well.
 */
import { tapSounds } from '../taps/sounds.ts'

export const sounds = tapSounds('tapDuelMuted')
const { play, burst, blip, chime } = sounds

export const sfxSetting = () => blip(700, 0.06)
export const sfxTension = () => play({ f: 80, vol: 0.12, swell: 0.3, fade: 1 })
export const sfxCountTick = () => blip(880, 0.07)
export const sfxDodge = () => blip(700, 0.15, 'triangle', 0.25)
export const sfxFakeout = () => blip(600, 0.15, 'triangle', 0.25)

export function sfxCrack() {
  burst({ fade: 0.1, power: 1.2, hz: 2400, q: 3, vol: 0.5 })
  play({
    f: 700,
    to: 1500,
    glide: 0.08,
    straight: true,
    wave: 'square',
    vol: 0.22,
    swell: 0.01,
    fade: 0.12,
  })
}

/**
 * A quicker winning tap gets a higher first value: 287 ms gives 1100, 300 gives 900 and 500 gives
 * 700, since both limits are exclusive.
 */
export const sfxWin = (ms: number) =>
  chime(ms < 300 ? 1100 : ms < 500 ? 900 : 700, [0, 0.06, 0.13], [1, 1.26, 1.5])

/**
 * Two tones that each fall to a lower `f`, the second starting at 0.18, before the first has
 * finished its glide of 0.25.
 */
export const sfxFaul = () =>
  play(
    ...(
      [
        [0, 400, 200],
        [0.18, 280, 120],
      ] as const
    ).map(([at, f, to]) => ({
      at,
      f,
      to,
      glide: 0.25,
      wave: 'square' as const,
      lowpass: 800,
      vol: 0.23,
      swell: 0.03,
      fade: 0.28,
    })),
  )
