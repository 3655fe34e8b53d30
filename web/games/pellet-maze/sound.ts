/*
 * Gives the maze its sounds: a table of named cues, two effects worked out at each call, and a
 * siren. All of them go through one kit, so they share its engine and its mute state.
 */
import { soundKeys } from '#core/storage/sound.ts'
import { byId } from '../kit/dom.ts'
import { pace } from '../kit/pace.ts'
import { type Note, soundKit } from '../kit/sound.ts'
import { siren } from './siren.ts'

/**
 * Tone n starts at n * apart: three tones 70 apart start at 0, 70 and 140.
 */
const row = (tones: number[], apart: number, note: Omit<Note, 'f' | 'at'>): Note[] =>
  tones.map((f, n) => ({ f, at: n * apart, ...note }))

/** The phone is to pulse only, in the whole app. */
const isHapticOnly = () => {
  try {
    return localStorage.getItem(soundKeys.hapticOnly) === 'true'
  } catch {
    // Reading localStorage throws where the browser blocks it; sound then stays allowed.
    return false
  }
}

const kit = soundKit({
  storageKey: 'pelletChaseMuted',
  muteButton: byId('muteBtn'),
  silenced: isHapticOnly,
  cues: {
    power: [{ f: 440, to: 880, d: 0.3, wave: 'triangle', vol: 0.12 }],
    frightEnd: row([700, 700], 110, { d: 0.07, wave: 'square', vol: 0.08 }),
    eyes: [{ f: 1200, to: 600, d: 0.18, wave: 'sine', vol: 0.06 }],
    treatShow: [{ f: 880, d: 0.1, wave: 'triangle', vol: 0.1 }],
    treatGet: row([660, 880, 1100], 70, { d: 0.09, wave: 'triangle', vol: 0.11 }),
    death: [
      { f: 800, to: 80, d: 0.9, wave: 'sawtooth', vol: 0.16 },
      { f: 60, d: 0.25, at: 850, wave: 'sine', vol: 0.18 },
    ],
    levelClear: row([523, 659, 784, 1047, 1319], 90, { d: 0.13, wave: 'triangle', vol: 0.12 }),
    extraLife: [
      { f: 880, d: 0.12, wave: 'square', vol: 0.12 },
      { f: 1320, d: 0.2, at: 130, wave: 'square', vol: 0.12 },
    ],
    ready: row([392, 523, 659, 784], 150, { d: 0.14, wave: 'square', vol: 0.1 }),
  },
})
export const { play } = kit

const biteDue = pace(70)
let isHigh = false
/** High and low in turn. */
export function waka() {
  // A call that comes too soon leaves before the flip, so the notes that are played still
  // alternate.
  if (!biteDue()) return
  isHigh = !isHigh
  kit.notes({ f: isHigh ? 520 : 380, d: 0.05, wave: 'square', vol: 0.07 })
}

/** Higher with each ghost of a chain, from 0 to 3. */
export function playGhostEaten(chain: number) {
  // A chain of 3 adds 600, so the sweep runs from 1200 to 1500.
  const high = 200 * chain
  kit.notes(
    { f: 600 + high, to: 900 + high, d: 0.12, wave: 'triangle', vol: 0.14 },
    { f: 1400, d: 0.06, at: 90, wave: 'square', vol: 0.1 },
  )
  play('eyes')
}

/**
 * Both are functions because the engine can be missing: isMuted then yields undefined, which is
 * not false, and the siren counts as muted.
 */
export const wail = siren(
  () => kit.engine?.context,
  () => isHapticOnly() || kit.engine?.isMuted() !== false,
)
