import type { Waveform } from '#core/globals/games.ts'
import { byId } from '../kit/dom.ts'
import { type Tone, toneKit } from '../kit/tones.ts'

/** Notes of the same kind, each with its own start in seconds and its Hz. */
const notes = (list: readonly (readonly [at: number, f: number])[], rest: Omit<Tone, 'f' | 'at'>): Tone[] =>
  list.map(([at, f]) => ({ ...rest, at, f }))

/** What the tapping games sound alike in. */
export function tapSounds(storageKey: string) {
  const kit = toneKit(storageKey, byId('muteBtn'))
  byId('muteBtn').addEventListener('click', kit.toggleMute)
  return {
    ...kit,
    blip: (f = 700, fade = 0.08, wave: Waveform = 'sine', vol = 0.2) =>
      kit.play({ f, fade, wave, vol, swell: 0.01 }),
    /** Three rising notes: the quicker the tap, the higher. */
    chime: (base: number, starts: readonly number[], steps: readonly number[]) =>
      kit.play(
        ...notes(
          starts.map((at, n) => [at, base * steps[n]!] as const),
          { wave: 'triangle', vol: 0.28, swell: 0.015, fade: 0.13 },
        ),
      ),
    fanfare: () =>
      kit.play(
        ...notes(
          [
            [0, 523],
            [0.07, 659],
            [0.14, 784],
            [0.24, 1046],
            [0.38, 1319],
          ],
          { wave: 'triangle', vol: 0.27, swell: 0.03, fade: 0.55 },
        ),
      ),
  }
}
export type TapSounds = ReturnType<typeof tapSounds>
