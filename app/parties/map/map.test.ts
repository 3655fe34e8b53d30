/*
 * Checks the rules for badges, first views and distances directly, then drives the composable with
 * the drawn map and the network replaced. The replaced map logs what it is told in `drawn.calls`
 * and hands its callbacks back through `drawn.events`, so a test can play a failed picture, a
 * gesture or a movement. Refs for the person's place and the last search are shared by the tests
 * and reset before each one.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest'
import { type EffectScope, effectScope, nextTick, ref, shallowRef } from 'vue'
import type { Party } from '#core/records/parties.ts'
import type { Centre } from '../filter/filters.ts'
import type { VibeFilter } from '../party-vibes.ts'
import type { OwnPlace } from './own-place.ts'
import { badgeOf, pinsOf } from './pins.ts'
import { usePartyMap } from './usePartyMap.ts'
import { firstView, getDistanceKm, saveLastView } from './view.ts'

const party = (more: Partial<Party>) =>
  ({ party_id: 1, party_title: 'A', latitude: 1, longitude: 1, ...more }) as Party

test('a cluster counts the wanted ones, and fades when there are none', () => {
  const badge = (filter: VibeFilter, ...tags: string[]) => {
    const { count, vibe, isFaint } = badgeOf(
      pinsOf(
        tags.map(tag => party({ vibe_tags: [tag] })),
        filter,
      ),
    )
    return [count, vibe.label, isFaint]
  }
  // No pin is a rave, so all three count and the badge is faint. In the next case the two raves
  // alone count, out of five.
  expect(badge('rave', 'house', 'house', 'house')).toEqual([3, 'House', true])
  expect(badge('rave', 'lounge', 'rave', 'lounge', 'rave', 'lounge')).toEqual([2, 'Rave', false])
  expect(badge('all', 'lounge', 'rave')).toEqual([2, 'Lounge', false])
  expect(pinsOf([party({ latitude: 0 }), party({ longitude: null })], 'all')).toEqual([])
})

test('the map begins around the person, else where it was left, else far away', () => {
  localStorage.clear()
  // This holds `Date.now()` still too, so the age of a saved view is exact to the millisecond.
  vi.useFakeTimers()
  const here = { lat: 40, lng: -74 }
  // Zoom 5 is under the 6 from which a view is saved, so nothing is stored and the world view
  // comes back.
  saveLastView({ lat: 1, lng: 2, zoom: 5 })
  expect(firstView(null)).toEqual({ lat: 20, lng: 0, zoom: 2 })
  saveLastView({ lat: 1, lng: 2, zoom: 9 })
  vi.advanceTimersByTime(30 * 86_400_000)
  expect([firstView(null), firstView(here)]).toEqual([
    { lat: 1, lng: 2, zoom: 9 },
    { ...here, zoom: 14 },
  ])
  // At exactly 30 days the view still holds; one millisecond more is past the limit.
  vi.advanceTimersByTime(1)
  expect(firstView(null).zoom).toBe(2)
  vi.useRealTimers()
  expect(Math.round(getDistanceKm(48.8566, 2.3522, 51.5074, -0.1278))).toBe(344)
})

/** The map itself, as far as the screen's side of it asks. */
const drawn = vi.hoisted(() => ({
  events: {} as Record<string, () => void>,
  centre: { lat: 0, lng: 0 },
  calls: [] as string[],
}))
// `vi.mock` is lifted above the imports, so what its factory uses has to come from `vi.hoisted`.
vi.mock('./party-map.ts', () => ({
  createPartyMap(_: unknown, view: { zoom: number }, __: unknown, events: Record<string, () => void>) {
    drawn.events = events
    drawn.calls.push(`create ${view.zoom}`)
    const say = (name: string) => () => void drawn.calls.push(name)
    return {
      map: { remove: say('remove'), getCenter: () => drawn.centre, getZoom: () => 7, invalidateSize() {} },
      centre: () => drawn.centre,
      moveTo: (at: Centre, zoom: number) => drawn.calls.push(`move ${at.lat} ${zoom}`),
      showAll: say('all'),
      showOwn: say('own'),
      showPins: () => {},
      showOwnPlace: () => null,
    }
  },
}))

const online = vi.hoisted(() => ({ value: true }))
vi.mock('../../native/network.ts', async () => {
  const { reactive, toRef } = await import('vue')
  const state = reactive(online)
  // Watchers react to writes through the reactive proxy, not to writes to the plain object, so
  // `setOnline` needs the proxy.
  Object.assign(online, { state })
  return { useNetwork: () => ({ online: toRef(state, 'value') }) }
})
const setOnline = async (value: boolean) => {
  ;(online as unknown as { state: typeof online }).state.value = value
  await flushPromises()
}

let scope: EffectScope
const userLocation = shallowRef<OwnPlace | null>(null)
const lastSearchCenter = shallowRef<Centre | null>(null)
const showSearchAreaButton = ref(false)
function open() {
  // The scope owns the composable's watchers. Unless it is stopped, an earlier map would go on
  // reacting to the shared refs.
  scope = effectScope()
  const map = scope.run(() =>
    usePartyMap({
      parties: shallowRef([party({})]),
      userLocation,
      lastSearchCenter,
      showSearchAreaButton,
      activeVibeFilter: ref<VibeFilter>('all'),
      haptics: { selection: async () => {} },
      covered: () => 0,
    }),
  )!
  // The body is connected to the document, so a retry doesn't wait for its container.
  map.mapContainer.value = document.body
  return map
}
beforeEach(async () => {
  localStorage.clear()
  drawn.calls = []
  userLocation.value = lastSearchCenter.value = null
  showSearchAreaButton.value = false
  await setOnline(true)
})
afterEach(() => scope?.stop())

it('six pictures in a row that fail are too many; without network it goes on by itself once there is one', async () => {
  const map = open()
  await map.initMap()
  const fail = (times: number) => {
    for (let n = 0; n < times; n++) drawn.events.tileError!()
  }
  fail(5)
  // One loaded picture sets the count back to 0, so the next five stay below the limit of six.
  drawn.events.tileLoad!()
  fail(5)
  expect(map.mapError.value).toBe(false)
  fail(1)
  expect([map.mapError.value, map.tileErrorReason.value]).toEqual([true, 'tiles_unavailable'])

  await setOnline(false)
  await map.retryMap()
  await map.retryMap()
  expect([map.mapError.value, map.tileErrorReason.value]).toEqual([true, 'offline'])
  drawn.calls = []
  await setOnline(true)
  await flushPromises()
  // Where the person was looking.
  expect([map.mapError.value, drawn.calls]).toEqual([false, ['remove', 'create 7']])
})

it('offers another search only when the person has moved the map far enough', async () => {
  lastSearchCenter.value = { lat: 0, lng: 0 }
  const map = open()
  await map.initMap()
  const moveBy = (km: number) => {
    drawn.centre = { lat: km / 111.2, lng: 0 }
    drawn.events.moved!()
    return showSearchAreaButton.value
  }
  // Nine kilometres are past the limit of two, but without a gesture the distance isn't checked.
  expect(moveBy(9)).toBe(false)
  drawn.events.gesture!()
  expect([moveBy(1.5), moveBy(2.5), moveBy(0)]).toEqual([false, true, false])
})

it('what is to be shown waits for the map; the first real position moves it once', async () => {
  const map = open()
  // Without a map the request is kept, and `initMap` carries it out after creating one.
  map.fitBoundsToParties()
  await map.initMap()
  expect(drawn.calls).toEqual(['create 2', 'all'])
  userLocation.value = { lat: 1, lng: 1, stale: true }
  // Each position needs its own tick, or the watcher would see just the last. The stale one moves
  // nothing, the second centres the map, and the third comes too late.
  await nextTick()
  userLocation.value = { lat: 2, lng: 1 }
  await nextTick()
  userLocation.value = { lat: 3, lng: 1 }
  await nextTick()
  expect(drawn.calls.slice(2)).toEqual(['move 2 14'])
})
