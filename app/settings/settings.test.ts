/*
 * Drives the settings against a stubbed backend: what a read brings, what a refused change takes
 * back, and what the quiet hours and the lock's switch send or say. The modules are reset before
 * each test and imported inside it, because `ownSettings` is module state that would otherwise
 * carry over. Results are read from the fake `put`, the toasts and local storage.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, describe, expect, it, test, vi } from 'vitest'
import { isOpenContact } from '#core/settings/open-contact.ts'

const show = vi.fn()
const get = vi.fn()
const put = vi.fn()
/**
 * The bodies that were sent, in order, without their paths.
 */
const sent = () => put.mock.calls.map(([, body]) => body)

beforeEach(() => {
  localStorage.clear()
  vi.resetModules()
  vi.stubGlobal('ToastUtils', { show: show.mockReset() })
  // `put` resolves nothing in particular, so a change goes through unless a test refuses it with
  // `mockRejectedValueOnce`.
  vi.stubGlobal('ApiUtils', { get: get.mockReset().mockResolvedValue({}), put: put.mockReset() })
})
/**
 * Both imports come after the reset and so belong to the same fresh modules: `load` feeds the very
 * settings that the test looks at.
 */
async function begin() {
  const { ownSettings } = await import('./own-settings.ts')
  const { useSettings } = await import('./useSettings.ts')
  return { ...useSettings(), load: ownSettings.read }
}

describe('the record', () => {
  it('reaches the screen and the device as far as it goes', async () => {
    const { settings, load } = await begin()
    // The record's volume is null, which must not overwrite the 0.3 that the device already has.
    localStorage.setItem('ringtone_volume', '0.3')
    const record = { notify_likes: false, gift_sounds_enabled: false, ringtone_volume: null }
    // An id of 0 marks defaults, which `ownSettings` rejects: `notify_likes` stays true although
    // the reply says false.
    get.mockResolvedValue({ settings: { id: 0, ...record } })
    await load()
    expect([settings.value.notify_likes, settings.value.findme_nearby_alerts]).toEqual([true, false])
    // The same values without that id are taken. `gift_sounds_enabled: false` reaches the device
    // the other way round, as `gift_sounds_muted` 'true'.
    get.mockResolvedValue(record)
    await load()
    expect([settings.value.notify_likes, localStorage.getItem('gift_sounds_muted')]).toEqual([false, 'true'])
    expect(localStorage.getItem('ringtone_volume')).toBe('0.3')
  })

  // Contact is open only when both values are 'everyone'; one that is absent doesn't count as
  // open.
  it.each([
    [{ message_privacy: 'everyone', explorer_call_policy: 'everyone' }, true],
    [{ message_privacy: 'everyone', explorer_call_policy: 'gift_required' }, false],
    [{ message_privacy: 'everyone' }, false],
    [{ explorer_call_policy: 'everyone' }, false],
  ])('with %j, contact is open: %s', async (record, open) => {
    const { settings, load } = await begin()
    get.mockResolvedValue(record)
    await load()
    expect(isOpenContact(settings.value)).toBe(open)
  })
})

test('a refused change is taken back on the device, too; stealth is announced only once it holds', async () => {
  const { settings, change } = await begin()
  put.mockRejectedValueOnce(new Error('Request failed'))
  const heard: boolean[] = []
  const note = ({ detail }: CustomEvent<{ active: boolean }>) => void heard.push(detail.active)
  window.addEventListener('stealth-mode-changed', note)
  // Not awaited yet, because the device must have the change while the request is still under way.
  // The refusal then has to undo both the setting and the stored key.
  const saving = change({ gift_sounds_enabled: false }, 'Failed to update gift sounds')
  expect(localStorage.getItem('gift_sounds_muted')).toBe('true')
  await saving
  expect([settings.value.gift_sounds_enabled, localStorage.getItem('gift_sounds_muted')]).toEqual([
    true,
    'false',
  ])
  expect(show.mock.calls).toEqual([['Failed to update gift sounds', 'error', undefined]])

  // Stealth differs from the gift sounds: nothing is stored or announced before the backend
  // agrees, so the refused attempt leaves no event and no key.
  put.mockRejectedValueOnce(new Error('Request failed'))
  await change({ is_stealth_mode: true }, 'Failed to update setting')
  expect([heard, localStorage.getItem('lu_stealth_mode')]).toEqual([[], null])
  await change({ is_stealth_mode: true }, 'Failed to update setting')
  expect([heard, localStorage.getItem('lu_stealth_mode')]).toEqual([[true], 'true'])
  window.removeEventListener('stealth-mode-changed', note)
})

test('a pause that was made elsewhere shows, also when the settings can’t be read', async () => {
  const { settings, pause, load } = await begin()
  await pause()
  // The read fails, so the paused state can only come from `pause` itself.
  get.mockRejectedValue(new Error('Request failed'))
  await load()
  expect([sent(), settings.value.explorer_paused]).toEqual([[{ explorer_paused: true }], true])
})

test('quiet hours wait for a time zone, and what was typed outlives a refusal', async () => {
  const screen = mount((await import('./QuietHours.vue')).default)
  const from = screen.get<HTMLInputElement>('input[aria-label="From"]')
  await from.setValue('22:30')
  expect([sent(), show.mock.calls[0]![0]]).toEqual([[], 'Pick a timezone for your quiet hours'])
  // The first save is refused, yet the field keeps 22:30. The end was never filled in and is sent
  // as null.
  put.mockRejectedValueOnce(new Error('Request failed'))
  await screen.get('select').setValue('Asia/Tokyo')
  await flushPromises()
  const night = { quiet_hours_start: '22:30', quiet_hours_end: null, quiet_hours_timezone: 'Asia/Tokyo' }
  expect([sent(), from.element.value]).toEqual([[night], '22:30'])
  // The button empties all three values in one request and disappears once no hours are set.
  await screen.get('button').trigger('click')
  expect(sent()[1]).toEqual({ quiet_hours_start: null, quiet_hours_end: null, quiet_hours_timezone: null })
  expect(screen.find('button').exists()).toBe(false)
})

describe('the switch of the app’s lock', () => {
  const sensor = { available: true, needsEnrollment: false, biometryType: 2 }
  const authenticate = vi.fn()
  const setEnabled = vi.fn()
  // `found` overrides parts of the sensor's answer, and `failures` makes the check or the saving
  // throw. The outcome counts the calls of each and adds the first message, if there was one.
  async function flip(found: object, failures: { asked?: object; kept?: object } = {}) {
    // Fetches the real module past the mock of an earlier row, so that `isUserCancel` and the
    // label are the true ones: type 2 reads as Face ID.
    const { useBiometric } =
      await vi.importActual<typeof import('../native/biometry.ts')>('../native/biometry.ts')
    vi.doMock('../native/biometry.ts', () => ({
      useBiometric: () => ({
        ...useBiometric(),
        authenticate,
        isAvailable: async () => ({ ...sensor, ...found }),
      }),
    }))
    vi.doMock('../lock/useAppLock.ts', () => ({
      useAppLock: () => ({ enabled: { value: false }, setEnabled }),
    }))
    authenticate.mockReset().mockImplementation(async () => {
      if (failures.asked) throw failures.asked
    })
    setEnabled.mockReset().mockImplementation(async () => {
      if (failures.kept) throw failures.kept
    })
    // Imported only now, since `doMock` affects just the imports that follow it.
    await (await import('./useAppLockSwitch.ts')).useAppLockSwitch().flip()
    return [authenticate.mock.calls.length, setEnabled.mock.calls.length, show.mock.calls[0]?.[0]]
  }

  it.each([
    [{ available: false, needsEnrollment: true }, {}, [0, 0, 'Set up Face ID in your device settings first']],
    [{ available: false }, {}, [0, 0, 'Biometric authentication is not available on this device']],
    [{}, { asked: { code: 'userCancel' } }, [1, 0, undefined]],
    [{}, { asked: { code: 'authenticationFailed' } }, [1, 0, 'Could not verify — App Lock unchanged']],
    [{}, { kept: {} }, [1, 1, 'Could not save the App Lock setting — nothing changed']],
    [{}, {}, [1, 1, 'App Lock is on — Face ID or PIN required to open the app']],
  ])('with the sensor %j and failures %j', async (found, failures, outcome) => {
    expect(await flip(found, failures)).toEqual(outcome)
  })
})
