/*
 * Holds the game's sounds as short recipes of tones, all played through one toneKit, which also
 * supplies the mute switch and the unlocking. A sound is either a single tone or a row of tones
 * set apart by their start times.
 */
import type { Waveform } from '#core/globals/games.ts'
import { byId } from '../kit/dom.ts'
import { toneKit } from '../kit/tones.ts'

const kit = toneKit('zerevizMuted', byId('muteBtn'))
export const { unlock: unlockSound, toggleMute } = kit

/** Hz and seconds. */
export const sfxBlip = (f = 700, fade = 0.08, wave: Waveform = 'sine') =>
  kit.play({ f, wave, vol: 0.2, swell: 0.01, fade })

export const sfxTick = () => sfxBlip(900, 0.05)

export const sfxReveal = () => kit.play({ f: 400, to: 800, glide: 0.25, vol: 0.25, swell: 0.05, fade: 0.3 })

/**
 * The tones start at 0, 0.1 and 0.2 seconds and overlap, since each fades for 0.3.
 */
export const sfxSpyReveal = () =>
  kit.play(
    ...[200, 180, 160].map((f, n) => ({
      f,
      at: 0.1 * n,
      wave: 'sawtooth' as const,
      lowpass: 500,
      vol: 0.25,
      swell: 0.03,
      fade: 0.3,
    })),
  )

export const sfxAlarm = () =>
  kit.play(
    ...[0, 0.2, 0.4].map(at => ({
      f: 440,
      to: 880,
      jump: 0.08,
      at,
      wave: 'square' as const,
      vol: 0.2,
      swell: 0.01,
      fade: 0.17,
    })),
  )

export const sfxVictory = () =>
  kit.play(
    ...[523, 659, 784, 1046, 1318].map((f, n) => ({
      f,
      at: 0.1 * n,
      wave: 'triangle' as const,
      vol: 0.24,
      swell: 0.02,
      fade: 0.5,
    })),
  )

/**
 * Four falling tones, 0.18 seconds apart, so the last one starts at 0.54.
 */
export const sfxDefeat = () =>
  kit.play(
    ...[392, 311, 233, 185].map((f, n) => ({
      f,
      at: 0.18 * n,
      wave: 'sawtooth' as const,
      lowpass: 700,
      vol: 0.22,
      swell: 0.03,
      fade: 0.5,
    })),
  )
