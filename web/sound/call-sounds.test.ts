/*
 * Checks how call sounds choose between a recorded file and synthesised tones, and how stops,
 * chimes and the busy limit end them. The tests decide how a fake audio element starts: at once,
 * refused or left pending. Then they move the clock and read which files play and which tones the
 * fake context has noted, in milliseconds.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { CallSoundManagerModule } from '#core/globals/sound.ts'
import { FakeAudio, FakeContext, fakeAudio, playing, refused } from './fake-audio.ts'

const vibrate = vi.fn()
async function start(): Promise<CallSoundManagerModule> {
  await import('./call-sounds.ts')
  return window.CallSoundManager!
}
/** Start and end of each tone, by one of its frequencies. */
const tones = (hz: number) =>
  FakeContext.tones.filter(tone => tone.hz === hz).map(({ from, to }) => [from, to])

beforeEach(() => {
  localStorage.clear()
  // The module assigns with `??=`, so a manager left by the last test would stay in use.
  delete window.CallSoundManager
  vibrate.mockClear()
  fakeAudio()
  Object.assign(navigator, { vibrate })
})

// `parseFloat` takes the leading number, so ' 0.5x' gives 0.5. The result is clamped to 0 to 1,
// and 'loud' gives NaN, which leaves the volume at 1.
test.each([
  [null, 1],
  ['0.3', 0.3],
  [' 0.5x', 0.5],
  ['2', 1],
  ['-1', 0],
  ['loud', 1],
])('the stored volume %j plays at %j', async (stored, volume) => {
  if (stored) localStorage.setItem('ringtone_volume', stored)
  const calls = await start()
  await calls.playIncomingRing()
  expect(FakeAudio.all.find(audio => !audio.paused)).toMatchObject({ volume, loop: true })
  expect(vibrate).not.toHaveBeenCalled()
})

test('a ring without its file keeps its rhythm until it is stopped', async () => {
  FakeAudio.start = refused
  const calls = await start()
  await calls.playOutgoingRing()
  // The file is not tried again.
  FakeAudio.start = async () => {}
  await calls.playOutgoingRing()
  expect(playing()).toEqual([])
  vi.advanceTimersByTime(3300 + 900)
  // Both calls sound at 0, but the second cancels the timers of the first. Otherwise 1000 and 3300
  // would be listed twice, too.
  expect(tones(587.33).map(([from]) => from)).toEqual([0, 0, 1000, 3300])
  expect(calls.isPlaying('outgoing')).toBe(true)
  calls.stopAll()
  expect(calls.isPlaying('outgoing')).toBe(false)
  vi.advanceTimersByTime(10_000)
  expect(tones(587.33)).toHaveLength(4)
  expect(vibrate).toHaveBeenCalledWith([400, 200, 400, 2000])
})

test('no vibration where it is switched off', async () => {
  localStorage.setItem('haptics_enabled', 'false')
  FakeAudio.start = refused
  await (await start()).playIncomingRing()
  expect(tones(392)).toHaveLength(1)
  expect(vibrate).not.toHaveBeenCalled()
})

test('a stop holds for a ring whose start is still pending, and its file stays in use', async () => {
  const calls = await start()
  FakeAudio.start = () => new Promise(() => {})
  const ring = calls.playIncomingRing()
  // Raises the stop count while the start is pending: `play` then returns before it synthesises or
  // vibrates, and an aborted start doesn't drop the file.
  calls.stopAll()
  await ring
  expect([playing(), FakeContext.tones, vibrate.mock.calls]).toEqual([[], [], []])
  FakeAudio.start = async () => {}
  await calls.playIncomingRing()
  expect(playing()).toEqual(['incoming-call.wav'])
})

test('a ring whose file is slow sounds without it, once', async () => {
  const calls = await start()
  FakeAudio.start = () => new Promise(() => {})
  const ring = calls.playIncomingRing()
  // This is the whole patience for a recorded tone. Running out of it pauses the file but keeps
  // it, so the next ring can use it again.
  await vi.advanceTimersByTimeAsync(1000)
  await ring
  expect([playing(), tones(392).length]).toEqual([[], 1])
  calls.stopAll()
  FakeAudio.start = async () => {}
  await calls.playIncomingRing()
  expect(playing()).toEqual(['incoming-call.wav'])
})

test('a chime ends the ring', async () => {
  const calls = await start()
  await calls.playIncomingRing()
  await calls.playConnected()
  expect(playing()).toEqual(['call-connected.wav'])
})

test('a chime without its file sounds note by note', async () => {
  FakeAudio.start = refused
  await (await start()).playConnected()
  vi.advanceTimersByTime(1000)
  // Each note is kept under a name of its own, so a later one doesn't cut it off: the first lasts
  // until 290 although the last begins at 240.
  expect([tones(523.25), tones(783.99)]).toEqual([[[0, 290]], [[240, 650]]])
})

test('the busy tone ends by itself', async () => {
  const calls = await start()
  await calls.playBusy()
  // One millisecond short of the 4500 after which the timer calls `stopAll`.
  vi.advanceTimersByTime(4499)
  expect(calls.isPlaying('busy')).toBe(true)
  vi.advanceTimersByTime(1)
  expect(calls.isPlaying('busy')).toBe(false)
})
