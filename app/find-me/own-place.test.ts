/*
 * Tests how `useOwnPlace` follows the person, with the device's geolocation replaced by mocks.
 * Every watch that begins is kept in `watches`, so a test can send positions through it and see
 * whether it was cleared. Permission is a shared ref, the app's state arrives as a window event,
 * and stopping the scope stands for leaving the screen.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope, nextTick, ref } from 'vue'
import type { GeoPosition } from '../location/position.ts'
import { useOwnPlace } from './useOwnPlace.ts'

const device = vi.hoisted(() => ({
  getLastKnownPosition: vi.fn(),
  getCurrentPosition: vi.fn(),
  watchPosition: vi.fn(),
  checkPermissions: vi.fn(),
  requestPermissions: vi.fn(),
}))
/**
 * `checkPermissions` answers from this ref as well, so one assignment changes both what is
 * observed and what is asked.
 */
const permissionStatus = ref('granted')
vi.mock('../native/geolocation.ts', () => ({ useGeolocation: () => ({ ...device, permissionStatus }) }))

const here = { lat: 40, lng: -74, timestamp: 0 }
const onNews = vi.fn()
const said = vi.fn()
let scope: EffectScope
let place: ReturnType<typeof useOwnPlace>
let watches: { tell: (position: GeoPosition) => void; clear: () => void }[]
/**
 * A watch counts as running until its `clear` has been called.
 */
const running = () => watches.filter(({ clear }) => !vi.mocked(clear).mock.calls.length).length
const setActive = (isActive: boolean) => {
  window.dispatchEvent(new CustomEvent('lu:app-state-change', { detail: { isActive } }))
  return flushPromises()
}

beforeEach(() => {
  for (const mock of [...Object.values(device), onNews, said]) mock.mockReset()
  vi.stubGlobal('ToastUtils', { show: said })
  permissionStatus.value = 'granted'
  device.checkPermissions.mockImplementation(async () => permissionStatus.value)
  watches = []
  device.watchPosition.mockImplementation(async tell => {
    const watch = { tell, clear: vi.fn() }
    watches.push(watch)
    return watch
  })
  scope = effectScope()
  place = scope.run(() => useOwnPlace(onNews))!
})
afterEach(() => scope.stop())

it('nobody is followed behind another app, nor once they have left', async () => {
  await place.begin()
  await flushPromises()
  expect(running()).toBe(1)
  await setActive(false)
  expect(running()).toBe(0)
  await setActive(true)
  expect(running()).toBe(1)

  // They leave the app while the watch begins, and come back.
  await setActive(false)
  // Not awaited, so the app is left again before the new watch has been handed over. That watch
  // must be cleared when it arrives, or it would run on in the background.
  void setActive(true)
  await setActive(false)
  expect(running()).toBe(0)
  await setActive(true)
  expect(running()).toBe(1)
  scope.stop()
  // Even a watch that still reports after the end changes no position and passes on no news.
  watches.at(-1)!.tell(here)
  expect([running(), place.ownPosition.value, onNews.mock.calls.length]).toEqual([0, null, 0])
})

it('whoever takes the permission back is no longer told to be anywhere', async () => {
  device.getLastKnownPosition.mockReturnValue({ ...here, stale: true })
  await place.begin()
  await flushPromises()
  expect(place.ownPosition.value).toMatchObject(here)
  permissionStatus.value = 'denied'
  // The ref is observed: the position and the watch go without another call to `begin`.
  await nextTick()
  expect([place.ownPosition.value, running()]).toEqual([null, 0])
  await place.begin()
  expect([place.ownPosition.value, running()]).toEqual([null, 0])
})

// The last case answers only when an age limit is passed, as for a place too old to count as
// recent. It may be shown, but the first fresh position is still news.
it.each([
  ['nothing', () => undefined, 1],
  ['a place of a moment ago', () => ({ ...here, stale: true }), 0],
  ['a place of yesterday', ({ maxAgeMs = 0 } = {}) => (maxAgeMs ? { ...here, stale: true } : undefined), 1],
])('after %s, the first position is news or none; the next ones never are', async (_, remembered, news) => {
  device.getLastKnownPosition.mockImplementation(remembered)
  await place.begin()
  await flushPromises()
  // Latitude 41 may be news, depending on what was remembered; 42 only moves the own position.
  for (const lat of [41, 42]) watches[0]!.tell({ ...here, lat })
  expect([onNews.mock.calls.length, place.ownPosition.value!.lat]).toEqual([news, 42])
})

it('says how asking for the place has ended, unless the person has gone', async () => {
  device.getCurrentPosition.mockResolvedValueOnce(undefined)
  await place.enableLocation()
  permissionStatus.value = 'denied'
  await place.enableLocation()
  expect(said.mock.calls.map(([text]) => text)).toEqual([
    'Could not get your location yet — try again in a moment',
    'Enable location in your device Settings',
  ])
  permissionStatus.value = 'granted'
  // Holds the position back until the scope has stopped. The late answer then adds no third
  // message, no news and no watch.
  let find = (_: unknown) => {}
  device.getCurrentPosition.mockReturnValue(new Promise(done => (find = done)))
  const asking = place.enableLocation()
  await flushPromises()
  scope.stop()
  find(here)
  await asking
  expect([said.mock.calls.length, onNews.mock.calls.length, running()]).toEqual([2, 0, 0])
})
