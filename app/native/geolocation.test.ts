/*
 * Checks the positioning code against a fake plugin of the phone and a fake geolocation service of
 * the browser. The two answer with different latitudes, so a result shows which one was asked. The
 * code under test keeps its state in its module, so each start loads that module anew, while
 * localStorage stays and plays the part of the device's memory over a restart. The clock stands at
 * a fixed moment, which makes ages and time limits exact.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'

/**
 * Hoisted because the mock factory below runs before the ordinary constants of the module exist.
 * One object serves as both the switchboard and the plugin itself.
 */
const phone = vi.hoisted(() => ({
  isNative: true,
  plugins: ['Geolocation'],
  checkPermissions: vi.fn(),
  requestPermissions: vi.fn(),
  getCurrentPosition: vi.fn(),
  watchPosition: vi.fn(),
  clearWatch: vi.fn(),
}))
// The functions read the object at each call, so a test can change the platform after the mock is
// set up.
vi.mock('./phone.ts', () => ({
  isNative: () => phone.isNative,
  hasPlugin: (name: string) => phone.isNative && phone.plugins.includes(name),
  plugin: () => phone,
}))

const NOW = 1_800_000_000_000
const minutes = (count: number) => count * 60_000
const fix = (latitude: number) => ({ coords: { latitude, longitude: 13.4, accuracy: 20 }, timestamp: NOW })
const store = (value: unknown) => localStorage.setItem('lu_last_position', JSON.stringify(value))
const web = { getCurrentPosition: vi.fn(), watchPosition: vi.fn(), clearWatch: vi.fn() }

/** A freshly started app. */
async function start() {
  // Without the reset, a plugin once found missing, the last position and the permission would
  // carry over from the previous start.
  vi.resetModules()
  return (await import('./geolocation.ts')).useGeolocation()
}

beforeEach(() => {
  vi.useFakeTimers({ now: NOW })
  localStorage.clear()
  // Tests overwrite these plain fields, and resetting the mocks doesn't bring them back.
  Object.assign(phone, { isNative: true, plugins: ['Geolocation'] })
  phone.checkPermissions.mockResolvedValue({ location: 'granted' })
  phone.requestPermissions.mockResolvedValue({ location: 'granted' })
  phone.getCurrentPosition.mockResolvedValue(fix(52.5))
  phone.clearWatch.mockResolvedValue(undefined)
  web.getCurrentPosition.mockImplementation(found => found(fix(1)))
  // This navigator has geolocation and nothing else; the last test relies on the absent
  // permissions.
  vi.stubGlobal('navigator', { geolocation: web })
  for (const way of ['log', 'warn'] as const) vi.spyOn(console, way).mockImplementation(() => {})
})
afterEach(() => {
  vi.useRealTimers()
  vi.resetAllMocks()
})

const place = { lat: 52.5, lng: 13.4 }
// With no age given, the limit is five minutes: four minutes old passes, six doesn't, unless the
// caller allows a day. A stored value without a time counts as found now, text becomes numbers,
// and a null latitude must not turn into 0.
it.each([
  [{ ...place, timestamp: NOW - minutes(4) }, undefined, { ...place, timestamp: NOW - minutes(4) }],
  [{ ...place, timestamp: NOW - minutes(6) }, undefined, undefined],
  [{ ...place, ts: NOW - minutes(6) }, minutes(1440), { ...place, timestamp: NOW - minutes(6) }],
  [{ ...place, coords: { accuracy: 9 } }, undefined, { ...place, timestamp: NOW, accuracyMeters: 9 }],
  [{ lat: '52.5', lng: '13.4' }, undefined, { ...place, timestamp: NOW }],
  [{ lat: null, lng: 13.4 }, undefined, undefined],
  [null, undefined, undefined],
])('remembers %j, for %s ms, as %j', async (stored, maxAgeMs, known) => {
  store(stored)
  const { getLastKnownPosition } = await start()
  expect(getLastKnownPosition({ maxAgeMs })).toEqual(known && { ...known, stale: true })
})

it('finds the position on a phone and remembers it over a restart, as long as somebody is signed in', async () => {
  // A position is written to storage only during a session, which this entry stands for.
  localStorage.setItem('jwt', 'x')
  // "prompt" is neither a refusal nor enough, so the person has to be asked once.
  phone.checkPermissions.mockResolvedValue({ location: 'prompt' })
  const found = { ...place, timestamp: NOW, accuracyMeters: 20 }
  // A timeout of 0 counts as none given, so the plugin gets the usual 10 seconds.
  expect(await (await start()).getCurrentPosition({ timeout: 0 })).toEqual(found)
  expect(phone.requestPermissions).toHaveBeenCalledOnce()
  expect(phone.getCurrentPosition).toHaveBeenCalledWith({
    enableHighAccuracy: true,
    timeout: 10_000,
    maximumAge: 60_000,
  })
  // The new start has no position in its own state, so this one must come from storage.
  expect((await start()).getLastKnownPosition()).toEqual({ ...found, stale: true })
  // This also ends the session: the next position is found but must not be written.
  localStorage.clear()
  await (await start()).getCurrentPosition()
  expect(localStorage).toHaveLength(0)
})

it.each(['denied', 'prompt'])(
  'gives no position, not even a remembered one, when refused: %s',
  async known => {
    // Fresh enough to be handed out, so that an empty answer proves the refusal comes before the
    // fallback.
    store({ ...place, timestamp: NOW })
    phone.checkPermissions.mockResolvedValue({ location: known })
    phone.requestPermissions.mockResolvedValue({ location: 'denied' })
    const { getCurrentPosition, watchPosition, error, isLoading } = await start()
    expect(await getCurrentPosition()).toBeUndefined()
    expect([error.value, isLoading.value]).toEqual([
      'Location permission denied. Enable it in Settings.',
      false,
    ])
    expect(await watchPosition(() => {})).toBeUndefined()
    expect(phone.getCurrentPosition).not.toHaveBeenCalled()
    expect(phone.watchPosition).not.toHaveBeenCalled()
  },
)

// Approximate permission outweighs the refusal of the exact one.
it('is content with an approximate position where nothing else is allowed', async () => {
  phone.checkPermissions.mockResolvedValue({ location: 'denied', coarseLocation: 'granted' })
  expect(await (await start()).getCurrentPosition()).toMatchObject(place)
})

it('gives up on a phone that never answers', async () => {
  store({ ...place, timestamp: NOW })
  phone.getCurrentPosition.mockReturnValue(new Promise(() => {}))
  const { getCurrentPosition, error, isLoading } = await start()
  const asked = getCurrentPosition({ timeout: 5000 })
  // The limit is the requested 5000 ms plus 5000 ms of grace for the platform to report its own
  // failure. At 9999 ms the request is still open, and one more ends it.
  await vi.advanceTimersByTimeAsync(9999)
  expect(isLoading.value).toBe(true)
  await vi.advanceTimersByTimeAsync(1)
  expect(await asked).toMatchObject({ ...place, stale: true })
  expect([error.value, isLoading.value]).toEqual(['Location request timed out. Try again.', false])
})

// Code 1 marks the permission as denied, which also withholds the remembered position. The other
// failures leave it available, and code 3 is recognised even with an empty message.
it.each([
  [{ code: 1, message: 'User denied Geolocation' }, 'Location permission denied', false],
  [{ code: 2, message: 'No satellites' }, 'Could not get location', true],
  [{ code: 3, message: '' }, 'Location request timed out. Try again.', true],
])('in a browser, tells why there is none: %j', async (failure, text, remembers) => {
  phone.isNative = false
  store({ ...place, timestamp: NOW })
  web.getCurrentPosition.mockImplementation((_, fail) => fail(failure))
  const { getCurrentPosition, error } = await start()
  expect(!!(await getCurrentPosition())).toBe(remembers)
  expect(error.value).toBe(text)
})

// The first UNIMPLEMENTED sets the plugin aside for the module's lifetime. Latitude 1 is the web
// view's answer, and the single call shows that the second request skips the plugin.
it.each(['checkPermissions', 'getCurrentPosition'] as const)(
  'goes over to the web view for good when the shell lacks %s',
  async missing => {
    phone[missing].mockRejectedValue({ code: 'UNIMPLEMENTED' })
    const { getCurrentPosition } = await start()
    expect(await getCurrentPosition()).toMatchObject({ lat: 1 })
    expect(await getCurrentPosition()).toMatchObject({ lat: 1 })
    expect(phone[missing]).toHaveBeenCalledOnce()
  },
)

it('watches on a phone until it is cleared', async () => {
  // "limited" is enough for watching, whereas a single position would make the app ask again.
  phone.checkPermissions.mockResolvedValue({ location: 'limited' })
  phone.watchPosition.mockResolvedValue('w1')
  const { watchPosition, lastPosition } = await start()
  const seen: number[] = []
  const watch = await watchPosition(({ lat }) => seen.push(lat))
  const [options, report] = phone.watchPosition.mock.lastCall!
  expect(options).toEqual({ enableHighAccuracy: false, maximumAge: 60_000 })
  report(fix(3))
  // A failure is merely logged and a fix without coordinates is dropped; the watch goes on, so 4
  // still arrives.
  report(null, new Error('no signal'))
  report({ timestamp: NOW })
  report(fix(4))
  expect([seen, lastPosition.value?.lat]).toEqual([[3, 4], 4])
  watch!.clear()
  expect(phone.clearWatch).toHaveBeenCalledWith({ id: 'w1' })

  // A passing watch tells its caller 5, but the shared last position stays at 4.
  await watchPosition(({ lat }) => seen.push(lat), { passing: true })
  phone.watchPosition.mock.lastCall![1](fix(5))
  expect([seen.at(-1), lastPosition.value?.lat]).toEqual([5, 4])
})

it('watches in a browser, but never in a phone’s web view', async () => {
  // The web service is there, yet a watch on a phone without the plugin doesn't turn to it.
  phone.plugins = []
  const onPhone = await start()
  expect(await onPhone.watchPosition(() => {})).toBeUndefined()
  expect(onPhone.error.value).toBe('Geolocation not available')

  phone.isNative = false
  web.watchPosition.mockReturnValue(7)
  const { watchPosition, permissionStatus } = await start()
  const watch = await watchPosition(() => {})
  // The second argument is the failure callback; code 1 changes the permission even though the
  // watch has already started.
  web.watchPosition.mock.lastCall![1]({ code: 1 })
  expect(permissionStatus.value).toBe('denied')
  watch!.clear()
  expect(web.clearWatch).toHaveBeenCalledWith(7)
})

it('knows nothing of the permission in a browser that can’t tell', async () => {
  phone.isNative = false
  // Reading the absent permissions throws inside an async function, so it ends as a rejection that
  // is caught and becomes "unknown".
  expect(await (await start()).checkPermissions()).toBe('unknown')
})
