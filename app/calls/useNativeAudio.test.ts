/*
 * Plays call sounds and background tracks against a fake plugin and a fake page player, which
 * write their steps into `done`. `start` loads the module anew for a given device and storage,
 * because the module reads its volume and keeps its loads and stops outside any function. Loading
 * already sets the page's volume, so tests empty `done` before the steps they compare.
 */
import { beforeEach, expect, it, vi } from 'vitest'

let done: string[]
const native = vi.hoisted(() => ({ is: false, has: false, plugin: {} as Record<string, unknown> }))
vi.mock('../native/phone.ts', () => ({
  isNative: () => native.is,
  platform: () => 'android',
  hasPlugin: (name: string) => native.has && name === 'NativeAudio',
  plugin: () => native.plugin,
}))
vi.mock('../native/haptics.ts', () => {
  const pulse = (kind: string) => done.push(kind)
  return { useHaptics: () => ({ impact: pulse, notification: pulse }) }
})

/** As after a start of the app on this device. */
async function start(kind: 'browser' | 'phone' | 'old shell', stored: Record<string, string> = {}) {
  // Storage has to be filled before the import, since the volume is read while the module loads.
  localStorage.clear()
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value)
  Object.assign(native, { is: kind !== 'browser', has: kind === 'phone' })
  // Without this, the import would give back the module of the earlier start, with its volume and
  // finished loads.
  vi.resetModules()
  return (await import('./useNativeAudio.ts')).useNativeAudio()
}
type Call = { assetId: string; volume?: number }

beforeEach(() => {
  done = []
  const note = (name: string) => async (given: Call) => void done.push(`${name} ${given.assetId}`)
  native.plugin = {
    ...Object.fromEntries(['play', 'loop', 'stop', 'unload'].map(name => [name, note(name)])),
  }
  // These two leave no note, so `done` shows the playing steps without the preparation.
  Object.assign(native.plugin, { preload: async () => {}, setVolume: async () => {} })
  const web = (name: string) => async () => void done.push(`web ${name}`)
  vi.stubGlobal('CallSoundManager', {
    playIncomingRing: web('incoming'),
    playOutgoingRing: web('outgoing'),
    playDeclined: web('declined'),
    stopAll: web('stop'),
    setMasterVolume: (volume: number) => done.push(`web volume ${volume}`),
  })
  vi.spyOn(console, 'debug').mockImplementation(() => {})
})

// Too loud is cut to 1, and text that gives no number means full volume.
it.each([
  ['0.35', 0.35],
  ['1.7', 1],
  ['loud', 1],
])('starts with the volume "%s" at %f', async (ringtone_volume, volume) => {
  expect((await start('browser', { ringtone_volume })).ringtoneVolume.value).toBe(volume)
})

// Here text counts as 0, unlike at the start: `Number('abc')` is NaN, and `|| 0` turns it into
// silence.
it.each([
  ['abc', '0'],
  [-0.2, '0'],
  [2, '1'],
])('keeps the volume %j as %s', async (given, kept) => {
  await (await start('browser')).setRingtoneVolume(given)
  expect(localStorage.getItem('ringtone_volume')).toBe(kept)
})

it('moves the phone or stays silent for those who want that', async () => {
  const both = { haptic_only_mode: 'true', call_sounds_muted: 'true' }
  const { playIncoming } = await start('browser', both)
  done = []
  // Haptic-only is looked at before the mute, so with both set the phone still moves.
  expect([await playIncoming(), done]).toEqual([false, ['medium']])
  const { playDeclined } = await start('phone', { call_sounds_muted: 'true' })
  done = []
  expect([await playDeclined(), done]).toEqual([false, []])
})

it('rings on the phone itself, and on the page where the shell cannot', async () => {
  const { playOutgoing, playBusy } = await start('phone')
  done = []
  await playOutgoing()
  // The busy tone joins what sounds already.
  await playBusy()
  expect(done).toEqual(['play outgoing', 'loop outgoing', 'play busy', 'loop busy'])
  const old = await start('old shell')
  done = []
  expect(await old.playOutgoing()).toBe(true)
  expect(done).toEqual(['web outgoing'])
})

it('ends a ring that Android takes up again though the call is over', async () => {
  const { playIncoming, playDeclined, stopAll } = await start('phone')
  await playIncoming()
  await stopAll()
  await playDeclined()
  done = []
  window.dispatchEvent(new CustomEvent('lu:app-state-change', { detail: { isActive: true } }))
  // Earlier starts of this file hear it, too; the newest one spares what is meant to sound.
  const stops = (sound: string) => done.filter(step => step === `stop ${sound}`).length
  // Each earlier instance stops both sounds or neither, so they cancel out. The newest one still
  // has `declined` among its playing sounds and spares it: with three earlier ones stopping both,
  // 4 - 3 is 1.
  expect(stops('incoming') - stops('declined')).toBe(1)
})

it('does not start a ring that was stopped while it was being prepared', async () => {
  const { playIncoming, stopAll } = await start('phone')
  // Not awaited: the ring is now waiting for its preload, and the stop raises the count that it
  // compares afterwards.
  const playing = playIncoming()
  await stopAll()
  await playing
  expect(done.filter(step => /play|loop/.test(step))).toEqual([])
})

it('leaves the page silent when the phone fails to ring after a stop', async () => {
  const { playIncoming, stopAll } = await start('phone')
  const play = vi.fn(async () => {
    // The stop comes while play is under way, so the failure counts as handled and the page's
    // player isn't asked.
    await stopAll()
    throw new Error('gone')
  })
  native.plugin.play = play
  await playIncoming()
  expect(play).toHaveBeenCalled()
  expect(done).not.toContain('web incoming')
})

it.each(['phone', 'browser'] as const)('plays only the newest track in the background: %s', async kind => {
  const { playVibeMusic, stopVibeMusic } = await start(kind)
  const playing = new Set<string>()
  // The phone knows only one name for all of them.
  const loaded: string[] = []
  Object.assign(native.plugin, {
    preload: async ({ assetPath }: { assetPath: string }) => void loaded.push(assetPath),
    play: async () => playing.add(loaded.at(-1)!),
    loop: async () => {},
    stop: async () => playing.clear(),
    unload: async () => void loaded.pop(),
  })
  const Track = class {
    constructor(private url: string) {}
    play = async () => void playing.add(this.url)
    pause = () => playing.delete(this.url)
    removeAttribute() {}
  }
  vi.stubGlobal('Audio', Track)
  // Both wishes are counted before the first gets its turn, so the first track never starts.
  void playVibeMusic('/one.mp3')
  await playVibeMusic('/two.mp3')
  expect([...playing]).toEqual(['/two.mp3'])
  // Whoever leaves at once leaves in silence.
  void playVibeMusic('/three.mp3')
  // The third track's turn still ends the second one, but finds a newer wish and starts nothing.
  await stopVibeMusic()
  expect([...playing]).toEqual([])
})
