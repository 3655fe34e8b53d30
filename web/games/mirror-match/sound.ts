/*
 * Holds the game's sounds, all played through one tone kit that also knows whether the player has
 * muted them. Most are short lists of pitches with a start time each; the shutter is a burst
 * instead.
 */
import { byId } from '../kit/dom.ts'
import { toneKit } from '../kit/tones.ts'

const kit = toneKit('mirrorMatchMuted', byId('muteBtn'))
export const { unlock: unlockSound, toggleMute } = kit

/** The sound button silences haptics, too. */
export const isMuted = () => kit.muted

/** Hz, one after another, so many seconds apart. */
const notes = (hz: number[], apart: number, vol: number, swell: number, fade: number) =>
  kit.play(...hz.map((f, n) => ({ f, at: n * apart, wave: 'triangle' as const, vol, swell, fade })))

export const sfxBlip = (f: number, fade: number) => kit.play({ f, vol: 0.2, swell: 0.01, fade })
export const sfxTick = () => sfxBlip(900, 0.08)
export const sfxGo = () => notes([659, 784, 988], 0.06, 0.3, 0.02, 0.22)
export const sfxShutter = () => kit.burst({ fade: 0.08, hz: 2500, q: 2, vol: 0.55 })

/** The better the match, the longer. */
export function sfxScoreReveal(total: number) {
  // A total of 65 gets four notes, which start at 0, 0.09, 0.18 and 0.27 seconds.
  const hz =
    total >= 80
      ? [523, 659, 784, 1046, 1318]
      : total >= 60
        ? [523, 659, 784, 1046]
        : total >= 40
          ? [523, 659, 784]
          : [523, 622]
  notes(hz, 0.09, 0.22, 0.02, 0.4)
}

/**
 * Pairs of start in seconds and pitch in Hz. The steps grow towards the end, which the even
 * spacing of notes can't give.
 */
const FANFARE = [
  [0, 523],
  [0.08, 659],
  [0.16, 784],
  [0.26, 1046],
  [0.42, 1319],
] as const
export const sfxFanfare = () =>
  kit.play(
    ...FANFARE.map(([at, f]) => ({ f, at, wave: 'triangle' as const, vol: 0.25, swell: 0.03, fade: 0.55 })),
  )
