/*
 * Checks usePartiesLocation with a mocked device: when it watches, when it moves the map, and when
 * it says that no position can be had. The device's watches are collected in `watches`, so a test
 * can send positions through `tell` and see which watches were cleared. Fake timers stand in for
 * the waiting, and the screen's refs are shared by the tests and set back before each one.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope, ref, shallowRef } from 'vue'
import type { GeoPosition } from '../../location/position.ts'
import { type PartiesPosition, usePartiesLocation } from './usePartiesLocation.ts'

/**
 * Hoisted because vi.mock is moved above the imports, and its factories need these mocks to exist
 * by then.
 */
const device = vi.hoisted(() => ({
  getLastKnownPosition: vi.fn(),
  getCurrentPosition: vi.fn(),
  watchPosition: vi.fn(),
  checkPermissions: vi.fn(),
  requestPermissions: vi.fn(),
}))
const isNative = vi.hoisted(() => vi.fn())
vi.mock('../../native/geolocation.ts', () => ({ useGeolocation: () => device }))
// Replaces isNative alone; the rest of the module stays real.
vi.mock('../../native/phone.ts', async original => ({ ...(await original<object>()), isNative }))

const here = { lat: 40, lng: -74, timestamp: 0 }
const userLocation = shallowRef<PartiesPosition | null>(null)
const isShown = ref(true)
const mapInteracted = ref(false)
const goThere = vi.fn()
const toast = vi.fn()
let scope: EffectScope
let location: ReturnType<typeof usePartiesLocation>
/** The watches that were begun: how, what they tell, and whether they go on. */
let watches: { precise: boolean; tell: (position: GeoPosition) => void; clear: () => void }[]
/**
 * A watch counts as running until its `clear` has been called. The result lists whether each one
 * is precise.
 */
const running = () =>
  watches.filter(({ clear }) => !vi.mocked(clear).mock.calls.length).map(({ precise }) => precise)

beforeEach(() => {
  vi.useFakeTimers()
  // After the reset a mock returns undefined, so a test runs as if not on a phone unless it sets
  // isNative.
  for (const mock of [...Object.values(device), isNative, goThere, toast]) mock.mockReset()
  vi.stubGlobal('ToastUtils', { show: toast })
  userLocation.value = null
  isShown.value = true
  mapInteracted.value = false
  watches = []
  device.watchPosition.mockImplementation(async (tell, { enableHighAccuracy }) => {
    const watch = { precise: enableHighAccuracy, tell, clear: vi.fn() }
    watches.push(watch)
    return watch
  })
  scope = effectScope()
  location = scope.run(() =>
    usePartiesLocation(userLocation, { isShown, mapInteracted, goThere, showHere: () => true }),
  )!
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

it('a phone finds the first position precisely, then follows at its ease, until the screen is left', async () => {
  isNative.mockReturnValue(true)
  device.requestPermissions.mockResolvedValue('granted')
  await location.startLocationWatch()
  // Starting again while a watch runs adds none: the next entry in `watches` is the relaxed one
  // that follows the first position.
  await location.startLocationWatch()
  expect(running()).toEqual([true])
  watches[0]!.tell(here)
  await vi.advanceTimersByTimeAsync(0)
  expect(running()).toEqual([false])
  watches[1]!.tell({ ...here, lat: 41 })
  // The map moves once, for the first position. The second only updates the place, because a fresh
  // one was already known.
  expect([goThere.mock.calls.length, userLocation.value?.lat]).toEqual([1, 41])
  location.stopLocationWatch()
  // A position that arrives after the stop is ignored, so the latitude stays 41.
  watches[1]!.tell({ ...here, lat: 42 })
  expect([running(), userLocation.value?.lat]).toEqual([[], 41])
})

it('whoever leaves while the phone still asks them is not followed', async () => {
  isNative.mockReturnValue(true)
  let allow = (_: string) => {}
  device.requestPermissions.mockReturnValue(new Promise(done => (allow = done)))
  void location.startLocationWatch()
  location.stopLocationWatch()
  allow('granted')
  // Longer than the 8 s of grace, so a timer started by mistake would have reported the location
  // as unavailable.
  await vi.advanceTimersByTimeAsync(10_000)
  expect([watches, location.locationUnavailable.value]).toEqual([[], false])
})

it('whoever turns to another app while the phone still asks them is followed once they are back', async () => {
  isNative.mockReturnValue(true)
  device.requestPermissions.mockResolvedValue('granted')
  const setActive = (isActive: boolean) =>
    window.dispatchEvent(new CustomEvent('lu:app-state-change', { detail: { isActive } }))
  void location.startLocationWatch()
  // Comes before the permission promise is handled, so the start finds itself paused and begins no
  // watch until the app is active again.
  setActive(false)
  await vi.advanceTimersByTimeAsync(0)
  expect(running()).toEqual([])
  setActive(true)
  await vi.advanceTimersByTimeAsync(0)
  expect(running()).toEqual([true])
})

it('nothing found in 8 s is told, and taken back by the first position', async () => {
  await location.startLocationWatch()
  await vi.advanceTimersByTimeAsync(7999)
  expect(location.locationUnavailable.value).toBe(false)
  await vi.advanceTimersByTimeAsync(1)
  expect(location.locationUnavailable.value).toBe(true)
  // Somebody who has moved the map keeps their view: the position is taken, but goThere isn't
  // called.
  mapInteracted.value = true
  watches[0]!.tell(here)
  expect([location.locationUnavailable.value, goThere.mock.calls.length]).toEqual([false, 0])
})

it('an old position is a beginning: the first real one is followed, and asked for by hand', async () => {
  // Answers only the second, more patient question: nothing within 300,000 ms, but a stale
  // position within a day.
  device.getLastKnownPosition.mockImplementation(({ maxAgeMs }) =>
    maxAgeMs > 300_000 ? { ...here, stale: true } : undefined,
  )
  location.takeRemembered()
  expect(userLocation.value).toMatchObject({ accuracy: 'cached', stale: true })
  let find = (_: unknown) => {}
  device.getCurrentPosition.mockReturnValue(new Promise(done => (find = done)))
  // Not awaited, so that the second tap meets a request still under way. That tap shows the toast
  // and doesn't ask the device again.
  const located = location.locateMe()
  await location.locateMe()
  expect(toast.mock.calls.map(([text]) => text)).toEqual(['Getting your location…'])
  find({ ...here, lat: 41 })
  await located
  expect([userLocation.value?.stale, goThere.mock.calls.length]).toEqual([false, 1])
  // The position is fresh now, so showing it on the map is enough and the device has still been
  // asked just once.
  await location.locateMe()
  expect(device.getCurrentPosition).toHaveBeenCalledOnce()
})

it('a position that comes after the screen was left moves nothing', async () => {
  // Leaves the screen while the device is still answering. The position is then dropped, and
  // enableLocation starts no watch either.
  device.getCurrentPosition.mockImplementation(async () => {
    isShown.value = false
    return here
  })
  await location.enableLocation()
  expect([userLocation.value, goThere.mock.calls.length, watches.length]).toEqual([null, 0, 0])
})
