/*
 * Checks the address search against a stubbed `fetch` that records each address and answers for
 * both services. A test sets `mapbox` and `photon` to the replies it needs, and sets a token when
 * the first service should be asked at all. The cases cover reading the places, falling back to
 * the second service, and debouncing with fake timers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { GeocodeModule } from '#core/globals/modals.ts'

const feature = (properties: object, coordinates?: unknown[]) => ({
  properties,
  ...(coordinates && { geometry: { coordinates } }),
})
let geocode: GeocodeModule
let asked: URL[]
let mapbox: () => Response
let photon: () => Response
const reply = (...features: unknown[]) => new Response(JSON.stringify({ features }))

beforeEach(async () => {
  // The module keeps its timer, waiting callers and last provider between calls, so each test
  // imports it afresh.
  vi.resetModules()
  vi.spyOn(console, 'warn').mockReturnValue()
  asked = []
  mapbox = photon = () => reply()
  vi.stubGlobal('fetch', async (address: string) => {
    // The second service's address may be a bare path, which `URL` can't read without a base.
    const url = new URL(address, 'https://site.test')
    asked.push(url)
    return url.pathname.endsWith('/v6/forward') ? mapbox() : photon()
  })
  await import('./geocode.ts')
  geocode = window.GeocodeUtils!
})
afterEach(() => {
  window.AppConfig = undefined
  vi.useRealTimers()
})
const useToken = () => {
  window.AppConfig = { MAPBOX_ACCESS_TOKEN: 'pk' } as never
}

test('reads the places of both services', async () => {
  photon = () =>
    reply(
      feature({ name: 'Paris', city: 'Paris', country: 'France' }, [2.35, 48.85]),
      feature({ street: 'Rue Haute' }, ['2', null]),
      feature({}),
    )
  // Coordinates come with the longitude first: [2.35, 48.85] is lat 48.85 and lng 2.35. Text in
  // place of a number becomes null.
  expect(await geocode.searchAddress(' pa ')).toEqual([
    { name: 'Paris', address: 'Paris, France', lat: 48.85, lng: 2.35 },
    { name: 'Rue Haute', address: 'Rue Haute', lat: null, lng: null },
    { name: 'Location', address: 'Location', lat: null, lng: null },
  ])
  expect([asked[0]!.searchParams.get('q'), geocode.lastProvider]).toEqual(['pa', 'photon'])

  useToken()
  mapbox = () =>
    reply(
      feature({ name: 'Cafe', place_formatted: 'Lyon' }),
      feature({ full_address: 'Quay 1' }),
      feature({}),
    )
  expect((await geocode.searchAddress('cafe')).map(({ name, address }) => [name, address])).toEqual([
    ['Cafe', 'Cafe, Lyon'],
    ['Quay 1', 'Quay 1'],
    ['Location', ''],
  ])
  expect(geocode.lastProvider).toBe('mapbox')
})

test('a refused or broken first service leaves the search to the second, with the same bias', async () => {
  useToken()
  photon = () => reply(feature({ name: 'Here' }))
  // The first answer is refused by its status; the second has a good status, but its body isn't
  // JSON and reading it throws. Both ways must lead to the second service.
  for (const answer of [() => new Response('', { status: 401 }), () => new Response('<html>')]) {
    mapbox = answer
    expect(await geocode.searchAddress('here', { proximity: '-73.98,40.75' })).toHaveLength(1)
  }
  expect(asked[0]!.search).toBe(
    '?q=here&access_token=pk&limit=5&types=address%2Cplace&proximity=-73.98%2C40.75',
  )
  // The bias "-73.98,40.75" is split up here, as the second service takes latitude and longitude
  // as separate parameters.
  expect(asked[1]!.search).toBe('?q=here&limit=5&lat=40.75&lon=-73.98')
  // "ip" has no coordinates in it, so the second service is asked without a bias.
  await geocode.searchAddress('here', { proximity: 'ip' })
  expect(asked.at(-1)!.search).toBe('?q=here&limit=5')
  photon = () => {
    throw new Error('no network')
  }
  expect(await geocode.searchAddress('here')).toEqual([])
  // One letter is too short to search for.
  expect(await geocode.searchAddress('h')).toEqual([])
})

test('of a burst of key presses only the last is searched, and every caller gets its list', async () => {
  vi.useFakeTimers()
  photon = () => reply(feature({ name: 'Rome' }))
  const first = geocode.searchAddressDebounced('ro')
  await vi.advanceTimersByTimeAsync(100)
  const second = geocode.searchAddressDebounced('rome')
  // The second key press at 100 ms moved the search from 300 to 400 ms. This stops at 399, and the
  // next millisecond sets it off.
  await vi.advanceTimersByTimeAsync(299)
  expect(asked).toEqual([])
  await vi.advanceTimersByTimeAsync(1)
  expect(await first).toEqual(await second)
  expect(asked.map(url => url.searchParams.get('q'))).toEqual(['rome'])

  const dropped = geocode.searchAddressDebounced('oslo')
  geocode.cancelPending()
  // Cancelling settles the promise with an empty list; otherwise a caller awaiting it would hang.
  expect(await dropped).toEqual([])
  await vi.advanceTimersByTimeAsync(1000)
  expect(asked).toHaveLength(1)
})
