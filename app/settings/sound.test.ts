/*
 * Checks which sounds and vibrations follow from the stored preferences, and how these preferences
 * and the backend's record affect each other. A proxy notes the sounds and two mocks the
 * vibrations. `start` resets the modules and imports again, so whatever a test stores has to be in
 * local storage before that import.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { SoundUtilsModule } from '#core/globals/sound.ts'

const phone = { impact: vi.fn(), notification: vi.fn() }
vi.mock('../native/phone.ts', () => ({ hasPlugin: () => true, plugin: () => phone }))

const played: string[] = []
/**
 * Answers to any method name by noting it with its argument, if it has one. The tier lookup
 * returns a text instead and isn't noted, so a gift of 1000 shows up as 'playGiftSound tier of
 * 1000'.
 */
const sounds = new Proxy({} as SoundUtilsModule, {
  get: (_, name: string) => (value: unknown) => {
    if (name === 'getGiftSoundTierForAmount') return `tier of ${value}`
    played.push([name, value].filter(part => part !== undefined).join(' '))
  },
})

/** The device's preferences are read when the app starts. */
async function start(stored: Record<string, string> = {}) {
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value)
  vi.resetModules()
  return (await import('./useSound.ts')).useSound()
}

beforeEach(() => {
  localStorage.clear()
  played.length = 0
  phone.impact.mockReset().mockResolvedValue(undefined)
  phone.notification.mockReset().mockResolvedValue(undefined)
  vi.stubGlobal('SoundUtils', sounds)
})
/**
 * Impacts come first and notifications after them, whatever the real order was; expected lists
 * have to follow that.
 */
const moved = () => [...phone.impact.mock.calls, ...phone.notification.mock.calls].map(([how]) => how)

it('switches the opening sound off once, then leaves it to the person', async () => {
  expect((await start()).sonicLogoEnabled.value).toBe(false)
  // Local storage still holds what the first start left there, so this 'true' counts as the
  // person's own choice and stands.
  expect((await start({ sonic_logo_enabled: 'true' })).sonicLogoEnabled.value).toBe(true)
})

describe('every sound', () => {
  const playAll = async (stored: Record<string, string>) => {
    const sound = await start({ sonic_logo_opt_in_policy_v1: '1', sonic_logo_enabled: 'true', ...stored })
    await sound.playMessageSound()
    await sound.playMatchSound()
    await sound.playGiftSound(1000)
    await sound.playSonicLogo()
  }
  const gift = 'playGiftSound tier of 1000'
  const heavy = { style: 'MEDIUM' }
  const instead = [{ style: 'LIGHT' }, heavy, { type: 'SUCCESS' }]

  // `sound_muted` leaves gifts audible, since they have a switch of their own; `haptic_only_mode`
  // silences both.
  it.each([
    [{}, ['playMessageReceived', 'playMatchAlert', gift, 'playSonicLogo'], []],
    [{ gift_sounds_muted: 'true' }, ['playMessageReceived', 'playMatchAlert', 'playSonicLogo'], [heavy]],
    [{ sound_muted: 'true' }, [gift], [instead[0], instead[2]]],
    [{ haptic_only_mode: 'true' }, [], instead],
    [{ haptic_only_mode: 'true', haptics_enabled: 'false' }, [], []],
  ])('with %j', async (stored, heard, felt) => {
    await playAll(stored)
    expect(played).toEqual(heard)
    expect(moved()).toEqual(felt)
  })

  it('may fail unnoticed', async () => {
    const warned = vi.spyOn(console, 'warn').mockImplementation(() => {})
    vi.stubGlobal('SoundUtils', { playError: () => Promise.reject(new Error('no audio')) })
    await (await start()).playErrorSound()
    expect(warned).toHaveBeenCalledWith('[useSound] Failed to play error sound:', expect.any(Error))
    // Without the shared sounds the call must still resolve.
    vi.stubGlobal('SoundUtils', undefined)
    await (await start()).playErrorSound()
  })
})

describe('the person’s settings', () => {
  const api = (record: object) => ({ get: async () => record, put: vi.fn() }) as never

  it('come to the device as far as the backend tells them', async () => {
    const sound = await start({ sound_muted: 'true', ambient_enabled: 'true' })
    await sound.syncWithBackend(
      api({ settings: { id: 3, gift_sounds_enabled: false, haptic_only_mode: true } }),
    )
    const now = [sound.muted, sound.giftMuted, sound.hapticOnly, sound.ambientEnabled].map(
      ({ value }) => value,
    )
    // The reply names only gift sounds and haptics, so those two change, while mute and ambient
    // keep the 'true' from the device.
    expect(now).toEqual([true, true, true, true])
    await sound.syncWithBackend(api({ id: 3, sound_enabled: true }))
    expect(localStorage.getItem('sound_muted')).toBe('false')
    // Defaults that stand in for a record say nothing about the person.
    await sound.syncWithBackend(api({ settings: { id: 0, gift_sounds_enabled: true } }))
    expect(sound.giftMuted.value).toBe(true)
  })

  it('do not undo what was switched while they were on their way', async () => {
    const sound = await start()
    const get = async () => {
      // Switched in the middle of the request, so the reply is older than the person's choice and
      // must lose against it.
      sound.setGiftMuted(true)
      return { id: 3, gift_sounds_enabled: true }
    }
    await sound.syncWithBackend({ get } as never)
    expect(sound.giftMuted.value).toBe(true)
  })

  it('keep what was switched here when the backend does not hear of it', async () => {
    const warned = vi.spyOn(console, 'warn').mockImplementation(() => {})
    const put = vi.fn().mockRejectedValue(new Error('offline'))
    const sound = await start()
    await sound.toggleMute({ put } as never)
    expect(put).toHaveBeenCalledWith('/api/profile/settings/me', { sound_enabled: false }, { now: false })
    // The failed request costs one warning; the mute stays on.
    expect([sound.muted.value, warned.mock.calls.length, played]).toEqual([true, 1, ['setMuted true']])
  })
})
