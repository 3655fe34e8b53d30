/*
 * Renders the call tones and interface sounds in memory with the functions that the build uses,
 * and measures the samples without writing a sound file. Loudness is the greatest absolute sample,
 * with 1 as full scale. Milliseconds become positions by a factor of 8, which holds only while
 * call tones have 8000 samples a second.
 */
import { expect, test } from 'vitest'
import { callTones } from '#web/sound/call-tones.ts'
import { giftSounds, type InterfaceSound, sounds } from '#web/sound/interface-sounds.ts'
import { callSound, interfaceSound } from './sounds.ts'

const peak = (samples: Float64Array) => samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0)
/** Loudest sample within the first or last milliseconds of a call tone. */
const edge = (samples: Float64Array, ms: number) =>
  peak(ms < 0 ? samples.slice(ms * 8) : samples.slice(0, ms * 8))

test.each(Object.entries(callTones))('the recorded %s tone starts and ends in silence', (_, tone) => {
  const samples = callSound(tone)
  expect(peak(samples)).toBeGreaterThan(tone.volume / 2)
  expect(peak(samples)).toBeLessThan(1)
  expect(edge(samples, 1)).toBeLessThan(0.02)
  // A negative count reaches back from the end: -1 takes the last 8 samples.
  expect(edge(samples, -1)).toBeLessThan(0.005)
})

test('rings repeat in the rhythm of the synthesised ones', () => {
  // Looks at 20 ms from the given moment: for 400, samples 3200 to 3359.
  const loud = (sound: Float64Array, ms: number) => peak(sound.slice(ms * 8, (ms + 20) * 8)) > 0.1
  const outgoing = callSound(callTones.outgoing)
  expect(outgoing.length / 8).toBe(3300)
  expect([400, 880, 1400, 1900].map(ms => loud(outgoing, ms))).toEqual([true, false, true, false])
  expect(callSound(callTones.incoming).length / 8).toBe(5000)
})

test('no interface sound clips or is cut off', () => {
  for (const sound of [...Object.values(sounds), ...Object.values(giftSounds)] as InterfaceSound[]) {
    if (!sound.asset || sound === sounds.giftPreview) continue
    const samples = interfaceSound(sound)
    expect(peak(samples)).toBeGreaterThan(0.05)
    expect(peak(samples)).toBeLessThan(0.95)
    // At 16000 samples a second, 16 are the last millisecond, where the bell's fade has nearly
    // reached zero.
    expect(peak(samples.slice(-16))).toBeLessThan(0.002)
  }
})
