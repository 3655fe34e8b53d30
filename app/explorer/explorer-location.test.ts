/*
 * Tests how the explorer finds a position: silently where permission was already given, or after
 * asking when somebody enables it. The phone and the deck are mocked, so a test sets what the
 * phone answers and then reads the toasts, the coordinates and the searches started. Time is
 * faked, because a fix that never comes is ended by a time limit. Each test begins with a new
 * session and empty session storage.
 */
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import type { Coordinates } from '#core/discovery/filters.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'

const phone = vi.hoisted(() => ({
  checkPermissions: vi.fn(),
  requestPermissions: vi.fn(),
  getCurrentPosition: vi.fn(),
  getLastKnownPosition: vi.fn(),
}))
const fetchProfiles = vi.hoisted(() => vi.fn())
vi.mock('../native/geolocation.ts', () => ({ useGeolocation: () => phone }))
const coordinates = shallowRef<Coordinates | null>(null)
vi.mock('./useExplorerDeck.ts', () => ({ useExplorerDeck: () => ({ coordinates, fetchProfiles }) }))
/**
 * Imported only now, because the mocked deck hands out `coordinates`: a static import would be
 * evaluated before that constant is set.
 */
const { useExplorerLocation } = await import('./useExplorerLocation.ts')
const { isAsked, isLocating, seedPosition, locateForDeck, enableLocation } = useExplorerLocation()

const here = { lat: 40, lng: -74, timestamp: 0 }
const toast = vi.fn()
const never = () => new Promise(() => {})
beforeEach(() => {
  vi.useFakeTimers()
  sessionStorage.clear()
  tellSessionEnded()
  coordinates.value = null
  for (const mock of [...Object.values(phone), fetchProfiles, toast]) mock.mockReset()
  phone.checkPermissions.mockResolvedValue('granted')
  vi.stubGlobal('ToastUtils', { show: toast })
})
afterEach(() => void vi.useRealTimers())

it('looks silently, and searches anew only from another place', async () => {
  phone.getLastKnownPosition.mockReturnValue({ ...here, stale: true })
  // The seeded place equals the first fix, so no search follows; only latitude 41 differs and
  // starts one.
  seedPosition()
  phone.getCurrentPosition.mockResolvedValue(here)
  await locateForDeck()
  expect([isAsked.value, fetchProfiles.mock.calls.length]).toEqual([true, 0])
  phone.getCurrentPosition.mockResolvedValue({ ...here, lat: 41 })
  await locateForDeck()
  expect(coordinates.value).toEqual({ latitude: 41, longitude: -74 })
  expect(fetchProfiles.mock.calls).toEqual([[true]])
})

it('asks nothing when nobody has allowed it yet', async () => {
  phone.checkPermissions.mockResolvedValue('prompt')
  await locateForDeck()
  expect(phone.getCurrentPosition).not.toHaveBeenCalled()
  expect(phone.requestPermissions).not.toHaveBeenCalled()
  expect(isAsked.value).toBe(false)
})

test.each([
  ['a fix', { fix: here }, 'Location enabled', true],
  ['an older fix', { fix: { ...here, stale: true } }, 'Using your last known location', true],
  ['no fix, but a last place', { known: { ...here, stale: true } }, 'Using your last known location', true],
  ['nothing', {}, 'Could not get your location yet. Try again or use your profile location.', false],
  ['a refusal', { refused: true }, 'Enable location in your device Settings', true],
])('enabled with %s it says so and searches', async (_, { fix, known, refused }: Outcome, said, answered) => {
  phone.checkPermissions.mockResolvedValue('prompt')
  phone.requestPermissions.mockResolvedValue(refused ? 'denied' : 'granted')
  // Without a fix the promise stays open, so only the time limit can end the wait.
  phone.getCurrentPosition.mockImplementation(fix ? async () => fix : never)
  phone.getLastKnownPosition.mockReturnValue(known)
  const done = enableLocation()
  // The limit is 25 seconds: one millisecond before it, the cases without a fix are still
  // locating, while a fix or a refusal has already ended the wait.
  await vi.advanceTimersByTimeAsync(24_999)
  expect(isLocating.value).toBe(!fix && !refused)
  await vi.advanceTimersByTimeAsync(1)
  await done
  expect(toast.mock.calls.map(([text]) => text)).toEqual([said])
  expect([isAsked.value, isLocating.value, !!coordinates.value]).toEqual([
    answered,
    false,
    answered && !refused,
  ])
  // One search follows in every case, even when no position was found or the permission was
  // refused.
  expect(fetchProfiles).toHaveBeenCalledTimes(1)
})
interface Outcome {
  fix?: object
  known?: object
  refused?: boolean
}

it('starts no search for somebody who has left', async () => {
  phone.getCurrentPosition.mockImplementation(never)
  void enableLocation()
  await nextTick()
  tellSessionEnded()
  // Well past the 25 seconds, so a wait that outlived the session would have shown itself.
  await vi.advanceTimersByTimeAsync(60_000)
  expect([fetchProfiles.mock.calls.length, toast.mock.calls.length]).toEqual([0, 0])
})
