/*
 * Runs the sound module against fake audio elements, a fake context and fake timers. Each test
 * starts from empty storage and a freshly evaluated module, and reads the outcome from two
 * records: the files that play and the tones that were scheduled. As the clock moves only when a
 * test advances it, start and end times can be compared exactly.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { SoundUtilsModule } from '#core/globals/sound.ts'
import { FakeAudio, FakeContext, fakeAudio, playing, refused } from './fake-audio.ts'

let sounds: SoundUtilsModule
const load = async () => {
  // The import puts the object on `window`; it evaluates the module again only after
  // `vi.resetModules()`.
  await import('./sound.ts')
  return window.SoundUtils!
}
const tones = () => FakeContext.tones.map(({ hz, from, to }) => [hz, from, to])

beforeEach(async () => {
  localStorage.clear()
  delete window.SoundUtils
  fakeAudio()
  sounds = await load()
})

test('a sound plays its recorded file, or its tones where the file is refused or missing', async () => {
  await sounds.playMessageReceived()
  expect(playing()).toEqual(['message-received.wav'])
  expect(tones()).toEqual([])

  FakeAudio.start = refused
  await sounds.playSonicLogo()
  // Notes start one step of 60 ms apart and last one and a half steps, 90 ms, so each overlaps the
  // next by 30 ms.
  expect(tones()).toEqual([
    [523.25, 0, 90],
    [659.25, 60, 150],
    [783.99, 120, 210],
    [1046.5, 180, 270],
  ])

  FakeAudio.start = async () => {}
  FakeContext.tones = []
  // The error drops the loaded element, so no copy can be made and the tones play although `start`
  // would succeed again.
  FakeAudio.all.find(({ src }) => src.endsWith('/notification.wav'))!.dispatchEvent(new Event('error'))
  await sounds.playNotification()
  expect(tones()).toEqual([[660, 0, 150]])
})

test('the mute outlives the page and silences all but the bare tones', async () => {
  sounds.setMuted(1)
  expect(localStorage.getItem('sound_muted')).toBe('true')
  delete window.SoundUtils
  vi.resetModules()
  sounds = await load()
  await sounds.initialize()
  await Promise.all([sounds.playSuccess(), sounds.playGiftSound('crown'), sounds.playGiftPreviewHover()])
  await sounds.playExternalUrl('https://sounds.example/a.mp3')
  expect([playing(), tones()]).toEqual([[], []])
  // `playTone` does not ask for the mute; the named sounds do.
  sounds.playTone(440, 100)
  expect(tones()).toEqual([[440, 0, 100]])
})

test('gifts sound by their price', async () => {
  const prices = {
    999: 'sparkle',
    1000: 'crown',
    2500: 'diamond',
    5000: 'hamper',
    '': 'sparkle',
    many: 'sparkle',
  }
  for (const [cents, tier] of Object.entries(prices))
    expect(sounds.getGiftSoundTierForAmount(cents)).toBe(tier)
  // Every object inherits `constructor`, so this shows that only own keys count as tiers; others
  // get the hamper.
  await sounds.playGiftSound('constructor')
  expect(playing()).toEqual(['hamper.wav'])
})

test('gift previews keep 220 ms apart', async () => {
  // The tries come at 0, 219 and 220 ms. The second is dropped and does not restart the pause, so
  // the third plays.
  for (const wait of [0, 219, 1]) {
    vi.advanceTimersByTime(wait)
    await sounds.playGiftPreviewHover()
  }
  expect(playing()).toEqual(['sparkle.wav', 'sparkle.wav'])
})

test('an outside clip plays alone, for its time, and only from a safe address', async () => {
  for (const address of ['http://a.example/1.mp3', ' https://a.example/1.mp3', null])
    await sounds.playExternalUrl(address)
  expect(playing()).toEqual([])
  await sounds.playNotification()
  await sounds.playExternalUrl('https://a.example/1.mp3', 3000)
  expect(playing()).toEqual(['1.mp3'])
  vi.advanceTimersByTime(3000)
  expect(playing()).toEqual([])
})

test('a second evaluation keeps the first object', async () => {
  vi.resetModules()
  expect(await load()).toBe(sounds)
})

test('the audio context rests in silence and wakes for the next tone', async () => {
  vi.useFakeTimers()
  delete window.SoundUtils
  vi.resetModules()
  sounds = await load()
  await sounds.initialize()
  const { audioContext } = sounds as unknown as { audioContext: FakeContext }
  vi.advanceTimersByTime(20_000)
  sounds.playTone(440, 100)
  // The context is now 40 s old, but the last tone came 20 s ago. Ten more seconds complete the 30
  // s of rest.
  vi.advanceTimersByTime(20_000)
  expect(audioContext.state).toBe('running')
  vi.advanceTimersByTime(10_000)
  expect(audioContext.state).toBe('suspended')
  sounds.playTone(440, 100)
  expect(audioContext.state).toBe('running')
  vi.useRealTimers()
})
