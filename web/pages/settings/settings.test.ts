/*
 * Tests the settings page's logic against a stubbed fetch and stubbed window globals: how a reply
 * becomes a form, what Save sends and keeps, and how quiet hours, gift calls and sound behave.
 * Each test gets fresh modules, sets what the next request is answered with, and then looks at the
 * requests, toasts and sound calls that were recorded.
 */
import { beforeEach, describe, expect, it, test, vi } from 'vitest'
import { UNCLEAR } from '#core/errors/unclear.ts'
import { defaultSettings } from '#core/settings/defaults.ts'
import { formIn } from './form.ts'

const toasts: string[] = []
const asked: { method: string; body?: Record<string, unknown> }[] = []
/**
 * A function rather than a Response, because a body can be read only once and a test may make
 * several requests.
 */
let answer: () => Response | Promise<Response>
const toSignIn = vi.fn()
const sounds = { setMuted: vi.fn() }
const tones = { setMasterVolume: vi.fn(), stopAll: vi.fn(), playIncomingRing: vi.fn() }

/**
 * The id matters: the same record with id 0 is taken for defaults and fails to load.
 */
const record = { ...defaultSettings, id: 7, ringtone_volume: 0.8 }
const reply = (settings: object) => () => Response.json({ settings })

/**
 * Loads the settings first, since save() does nothing before that. The other modules are imported
 * after the reset too, so they share this same settings.ts and its edits.
 */
async function begin() {
  const page = await import('./settings.ts')
  answer = reply(record)
  await page.load()
  // Forgets the request of the load, so that tests count only their own.
  asked.length = 0
  answer = reply(record)
  return {
    ...page,
    ...(await import('./sound.ts')),
    ...(await import('./contact.ts')),
    ...(await import('./quiet-hours.ts')),
  }
}

beforeEach(() => {
  // Edits and page state live in the modules themselves; without this they would leak from one
  // test into the next.
  vi.resetModules()
  toasts.length = asked.length = 0
  localStorage.clear()
  localStorage.setItem('jwt', 'token')
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
  vi.stubGlobal('ApiUtils', { refreshToken: async () => false, _handleAuthFailure: toSignIn.mockReset() })
  // Must come after the mockReset() above, which drops the implementation. The flag tells the page
  // that the sign-in is on its way.
  toSignIn.mockImplementation(() => Object.assign(window.ApiUtils!, { _redirecting: true }))
  vi.stubGlobal('SoundUtils', sounds)
  vi.stubGlobal('CallSoundManager', tones)
  // The mocks are shared by all tests, so their calls have to be cleared for the counts to hold.
  for (const mock of Object.values({ ...sounds, ...tones })) mock.mockReset()
  vi.stubGlobal('fetch', async (_: string, { method = 'GET', body }: RequestInit) => {
    // Noted before the answer is given, so refused requests count as well. A request without a
    // body has no body key.
    asked.push({ method, ...(body && { body: JSON.parse(body as string) }) })
    return answer()
  })
})

// The gift minimum must be a positive number: the text '2500' and -5 both give the default of
// 1000. A volume of 0 stays silent as a number, but the text '0' becomes 1, while '0.5' is read as
// 0.5.
it.each([
  [{ discovery_call_policy: 'nobody' }, { explorer_call_policy: 'nobody' }],
  [{}, { explorer_call_policy: 'matches_only', findme_nearby_alerts: false, notify_gifts: true }],
  [{ call_gift_min_cents: '2500' }, { call_gift_min_cents: 1000 }],
  [{ call_gift_min_cents: -5 }, { call_gift_min_cents: 1000 }],
  [{ ringtone_volume: 0 }, { ringtone_volume: 0 }],
  [{ ringtone_volume: '0.5' }, { ringtone_volume: 0.5 }],
  [{ ringtone_volume: '0' }, { ringtone_volume: 1 }],
  [
    { is_stealth_mode: null, show_age: false },
    { is_stealth_mode: false, show_age: false },
  ],
])('of the record %j, the form has %j', (given, shown) => {
  // Compares only the fields that are named; the rest of the form is free to differ.
  expect(formIn({ settings: { id: 3, ...given } })).toMatchObject(shown)
})

describe('Save', () => {
  it('sends what was edited and nothing else: the rest may have changed on another device', async () => {
    const { edit, save, page } = await begin()
    // Nothing is edited yet, so the page isn't dirty and no request goes out.
    await save()
    expect(asked).toEqual([])
    edit({ show_age: false, is_stealth_mode: true })
    await save()
    expect(asked.map(({ body }) => body)).toEqual([{ show_age: false, is_stealth_mode: true }])
    expect([page.isDirty, toasts, localStorage.getItem('lu_stealth_mode')]).toEqual([
      false,
      ['Settings saved successfully'],
      'true',
    ])
  })

  it('leaves what was changed meanwhile to the next one', async () => {
    const { edit, save, page, settings } = await begin()
    edit({ show_age: false })
    // Not awaited: save() takes its copy of the edits before it first waits, so the next edit
    // falls outside this request.
    const saving = save()
    edit({ show_location: false })
    await saving
    // The first save removes only what it sent; show_location is still waiting, and still shown as
    // edited.
    expect([page.isDirty, settings.value.show_location]).toEqual([true, false])
    await save()
    expect([page.isDirty, asked.at(-1)!.body!.show_location]).toEqual([false, false])
  })

  // A short detail from the backend is shown as it is, one of 150 characters gives way to the
  // general text, and a 502 or a lost connection gives the unclear one.
  it.each([
    [() => Response.json({ detail: 'Too late.' }, { status: 400 }), 'Too late.'],
    [() => Response.json({ detail: 'x'.repeat(150) }, { status: 400 }), 'Failed to save settings'],
    [() => Response.json({}, { status: 502 }), UNCLEAR],
    [() => Promise.reject(new TypeError('offline')), UNCLEAR],
  ])('keeps the changes when it fails: %s', async (failure, text) => {
    const { edit, save, page } = await begin()
    edit({ show_age: false })
    // Set only after begin(), so that the load succeeds and just the save fails.
    answer = failure
    await save()
    expect([toasts, page.isDirty, page.isSaving]).toEqual([[text], true, false])
  })

  it.each([
    ['defaults that stand in', () => Response.json({ settings: { ...record, id: 0 } })],
    ['a bare record', () => Response.json(record)],
    ['an error', () => Response.json({}, { status: 500 })],
  ])('never writes defaults over settings that could not be read: %s', async (_, failure) => {
    // Imported directly, because begin() would load a good record first.
    const { load, edit, save } = await import('./settings.ts')
    answer = failure
    await load()
    expect(toasts).toEqual(['Failed to load settings'])
    edit({ show_age: false })
    await save()
    // The one request is the load. The edit makes the page dirty, but save() stops because the
    // state isn't 'loaded'.
    expect(asked).toHaveLength(1)
  })
})

test('a session that is over leads to the sign-in without a word', async () => {
  const { edit, save } = await begin()
  edit({ show_age: false })
  // The stubbed refreshToken gives false, so the session can't be renewed and the sign-in takes
  // over.
  answer = () => Response.json({ detail: 'Session expired' }, { status: 401 })
  await save()
  expect([toSignIn.mock.calls.length, toasts]).toEqual([1, []])
})

test('quiet hours go by the clock of whoever sets them first', async () => {
  const zone = vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions')
  // Fixes the zone of the device, so the result doesn't depend on where the tests run.
  zone.mockReturnValue({ timeZone: 'Europe/Berlin' } as Intl.ResolvedDateTimeFormatOptions)
  const { settings, setHours, clearQuietHours, edit, zones } = await begin()
  setHours('quiet_hours_start', '22:30')
  expect([settings.value.quiet_hours_timezone, zones.value[0]!.label]).toEqual(['Europe/Berlin', 'Berlin'])
  edit({ quiet_hours_timezone: 'UTC' })
  // The start is already set, so this isn't the first time, and the UTC chosen by hand stays.
  setHours('quiet_hours_end', '07:00')
  expect(settings.value.quiet_hours_timezone).toBe('UTC')
  clearQuietHours()
  expect([settings.value.quiet_hours_start, settings.value.quiet_hours_end]).toEqual([null, null])
  zone.mockRestore()
})

test('calls for a gift ask for some gift', async () => {
  const { settings, setCallPolicy, edit } = await begin()
  // 0 stands for no minimum, which is what makes the policy bring its own.
  edit({ call_gift_min_cents: 0 })
  setCallPolicy('gift_required')
  expect(settings.value.call_gift_min_cents).toBe(1000)
  edit({ call_gift_min_cents: 2500 })
  setCallPolicy('gift_required')
  expect(settings.value.call_gift_min_cents).toBe(2500)
})

describe('sound', () => {
  it('changes at once, and back when it is refused', async () => {
    const { setSound, showVolume, saveVolume, settings } = await begin()
    answer = () => Response.json({}, { status: 500 })
    // Not awaited, so the next line sees the ringing stopped and the volume at 0 before the
    // refusal arrives.
    const saving = setSound('call_sounds_enabled', false)
    expect([tones.stopAll.mock.calls.length, tones.setMasterVolume.mock.lastCall]).toEqual([1, [0]])
    await saving
    // The refusal brings back the switch, and with it the volume of 0.8 from the record.
    expect([settings.value.call_sounds_enabled, tones.setMasterVolume.mock.lastCall]).toEqual([true, [0.8]])
    expect(toasts).toEqual(['Failed to update setting'])

    asked.length = 0
    showVolume(30)
    // Moving the slider to 30 is heard as 0.3 but sends nothing; only letting go does.
    expect([asked, tones.setMasterVolume.mock.lastCall]).toEqual([[], [0.3]])
    await saveVolume()
    // The answer is still a 500, so 0.3 was sent but the setting falls back to 0.8.
    expect([asked[0]!.body, settings.value.ringtone_volume]).toEqual([{ ringtone_volume: 0.3 }, 0.8])
  })

  it('can be tested once at a time, and a call that comes meanwhile rings on', async () => {
    vi.useFakeTimers()
    const { testRingtone } = await begin()
    void testRingtone()
    // Ignored while the first test is running, hence the single ring below.
    void testRingtone()
    vi.advanceTimersByTime(2000)
    expect([tones.playIncomingRing.mock.calls.length, tones.stopAll.mock.calls.length]).toEqual([1, 1])
    void testRingtone()
    // With a call coming in, the end of the second test must not stop the sound, so the count
    // stays at 1.
    vi.stubGlobal('globalCallManager', { currentIncomingCall: {} })
    vi.advanceTimersByTime(2000)
    expect(tones.stopAll).toHaveBeenCalledTimes(1)
    // Undone by hand, as beforeEach resets neither this global nor the timers.
    vi.stubGlobal('globalCallManager', undefined)
    vi.useRealTimers()
  })
})
