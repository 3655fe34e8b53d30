/*
 * Checks the filters, the rows of people, the range slider and the composables for searching,
 * statuses and chats against a scripted server. Requests end in the `get` and `put` mocks through
 * the global `ApiUtils`, and messages in `said`. Composables run in an effect scope that each test
 * gets anew, so stopping it plays the part of a person leaving the screen. Many tests hold an
 * answer back with `late` to fix the order in which things arrive.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest'
import { type EffectScope, effectScope, shallowRef } from 'vue'
import type { FindMeUser } from '#core/records/find-me.ts'
import type { GeoPosition } from '../location/position.ts'
import { scriptedConnection } from '../realtime/scripted-connection.ts'
import { attachPending } from '../realtime/useSocket.ts'
import DualRangeSlider from './DualRangeSlider.vue'
import { activeCount, type FindMeFilters, newFilters, searchQuery } from './filters.ts'
import { shownPerson } from './shown-person.ts'
import { useNearby } from './useNearby.ts'
import { usePersonActions } from './usePersonActions.ts'
import { useStatuses } from './useStatuses.ts'

/**
 * vi.mock is lifted above the imports, so what its factory uses is hoisted too. Everything in
 * vue-router but `useRouter` stays real.
 */
const push = vi.hoisted(() => vi.fn())
vi.mock('vue-router', async original => ({ ...(await original<object>()), useRouter: () => ({ push }) }))

const get = vi.fn<(path: string) => Promise<unknown>>()
const put = vi.fn<(path: string, body: unknown) => Promise<unknown>>()
const said = vi.fn()
let scope: EffectScope
/** An answer that comes when it is told to. */
function late() {
  // Call this before the code that sends the request: it queues the answer for the next `get`
  // only. The returned function also waits until the promises that hang on the answer have
  // settled.
  let answer = (_: unknown) => {}
  get.mockReturnValueOnce(new Promise(done => (answer = done)))
  return (value: unknown) => {
    answer(value)
    return flushPromises()
  }
}

beforeEach(() => {
  scope = effectScope()
  push.mockReset()
  get.mockReset()
  put.mockReset()
  vi.stubGlobal('ApiUtils', { get, put })
  vi.stubGlobal('ToastUtils', { show: said.mockReset() })
  vi.spyOn(console, 'warn').mockReturnValue()
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/**
 * What untouched filters send; the cases below add to it in the order in which the query is built,
 * since whole strings are compared.
 */
const usual = 'distance_max=500&sort=distance&age_min=18&age_max=99'
test.each<[Partial<FindMeFilters>, string, number]>([
  [{}, usual, 0],
  [{ sort: 'age' }, usual.replace('sort=distance', 'sort=age'), 0],
  [{ heightMax: 75 }, `${usual}&height_min=58&height_max=75`, 1],
  [
    {
      distanceMin: 2,
      gender: 'Other',
      weightMin: 120,
      skinTones: ['Tan', 'Fair'],
      languages: ['Hindi'],
      statuses: ['A walk'],
    },
    `${usual}&distance_min=2&gender=Other&weight_min=120&weight_max=300&skin_tones=Tan%2CFair&languages=Hindi&statuses=A+walk`,
    6,
  ],
])('%j is asked for and counted', (change, query, count) => {
  const filters = { ...newFilters(), ...change }
  expect(String(searchQuery(filters, null))).toBe(query)
  expect(activeCount(filters)).toBe(count)
  // Latitude 0 is a real place on the equator, so it must not be dropped as a falsy value.
  const here = { lat: 0, lng: 7.5, timestamp: 0 }
  expect(String(searchQuery(filters, here))).toBe(`${query}&lat=0&lng=7.5`)
})

it('what is missing or makes no sense in a row breaks nothing', () => {
  const person = (row: object) => shownPerson(row as FindMeUser)
  const places = [
    { lat: 51.48, lng: 0 },
    { lat: '51', lng: 0 },
    { lat: 91, lng: 0 },
    { lat: 5, lng: Number.POSITIVE_INFINITY },
  ]
  // Only the first row is a place: longitude 0 counts, while text, a latitude beyond 90 and an
  // infinite longitude each give null.
  expect(places.map(row => person(row).at)).toEqual([[51.48, 0], null, null, null])
  expect(person({})).toMatchObject({
    initial: '?',
    away: '? miles away · recently',
    looks: '',
    photo: null,
    statuses: [],
  })
  expect(
    person({
      nick_name: 'zoë',
      distance: 2,
      last_online: 'now',
      height_display: '5\'7"',
      skin_tone: 'Tan',
      primary_photo_url: 'javascript:1',
    }),
  ).toMatchObject({ initial: 'Z', away: '2.0 miles away · now', looks: '5\'7" · Tan', photo: null })
})

it('the ends of a range stop at each other', async () => {
  const slider = mount(DualRangeSlider, { props: { min: 1, max: 500, minValue: 20, maxValue: 40 } })
  const [low, high] = slider.findAll('input')
  // The props stay at 20 and 40, as no parent takes up the events. So 60 for the low end is cut to
  // 40, and 10 for the high end is raised to 20.
  await low!.setValue(60)
  await high!.setValue(10)
  expect([slider.emitted('update:minValue'), slider.emitted('update:maxValue')]).toEqual([[[40]], [[20]]])
  expect(slider.emitted('change')).toHaveLength(2)
})

const nearby = () => scope.run(() => useNearby(shallowRef<GeoPosition | null>(null)))!
const ana = { profile_secure_id: 'a' }

it('only the newest search counts, and a failed one is told from an empty one', async () => {
  const { search, nearbyUsers, searching, hasFailed, locationRequired } = nearby()
  const old = late()
  void search()
  const latest = late()
  void search()
  // The older answer comes first and must neither fill the list nor end the searching state, which
  // belongs to the newer request.
  await old({ users: [] })
  expect(searching.value).toBe(true)
  await latest({ users: [ana] })
  expect([nearbyUsers.value, searching.value, hasFailed.value]).toEqual([[ana], false, false])

  // This refusal means that a position is needed, so it sets `locationRequired` and isn't reported
  // as a failure. It also empties the list.
  get.mockRejectedValueOnce({ status: 400, detail: 'location_required: where?' })
  await search()
  expect([nearbyUsers.value, locationRequired.value, hasFailed.value]).toEqual([[], true, false])
  get.mockRejectedValueOnce(new Error('down'))
  await search()
  // An ordinary failure leaves `locationRequired` as the last refusal set it.
  expect([locationRequired.value, hasFailed.value]).toEqual([true, true])

  // Nobody is told where somebody is who has left.
  scope.stop()
  await search()
  // Two overlapping searches and two failed ones make four; the one after the scope stopped sends
  // nothing.
  expect(get).toHaveBeenCalledTimes(4)
})

it('who comes back after a while sees who is around now', async () => {
  const now = vi.spyOn(Date, 'now').mockReturnValue(0)
  const { connection, arrive } = scriptedConnection()
  const { search, nearbyUsers } = nearby()
  attachPending(connection)
  get.mockResolvedValueOnce({ users: [ana] })
  await search()
  // Queued before the loop, so a search after 4 minutes would already use up this empty answer and
  // fail the first round.
  get.mockResolvedValueOnce({ users: [] })
  for (const [minutes, there] of [
    [4, [ana]],
    [6, []],
  ] as const) {
    // The second break lasts only from minute 4 to minute 6 and still brings a new search, so the
    // time isn't counted from the latest disconnect.
    arrive('disconnect')
    now.mockReturnValue(minutes * 60_000)
    arrive('connect')
    await flushPromises()
    expect(nearbyUsers.value).toEqual(there)
  }
})

it('changes go out together once there are no more; none is left behind with the filters', async () => {
  vi.useFakeTimers()
  get.mockResolvedValue({ users: [] })
  const { search, searchSoon, searchWhenChanged, filters } = nearby()
  await search()
  // Each change comes 349 ms after the one before, just short of the 350 ms wait, and starts that
  // wait again.
  for (let age = 20; age < 23; age++) {
    filters.value.ageMin = age
    searchSoon()
    await vi.advanceTimersByTimeAsync(349)
  }
  // Still only the first search. One more millisecond completes the wait, and the three changes go
  // out as a single request.
  expect(get).toHaveBeenCalledOnce()
  await vi.advanceTimersByTimeAsync(1)
  // The filters are the same as in the last search, so this adds no request and the count stays at
  // 2.
  searchWhenChanged()
  await vi.advanceTimersByTimeAsync(1000)
  expect(get).toHaveBeenCalledTimes(2)

  // Choosing this alone asks for nothing.
  filters.value.gender = 'Female'
  searchWhenChanged()
  await vi.advanceTimersByTimeAsync(1000)
  expect(get.mock.lastCall![0]).toContain('gender=Female')
})

it('own statuses that were never read are not replaced; a save that fails stays to be done', async () => {
  get.mockImplementation(async path => {
    if (path.endsWith('/my-statuses')) throw new Error('down')
    return { status_data: { Out: [{ name: 'A walk', emoji: '🚶' }] } }
  })
  // The composable is called in a component's setup, and mounting alone starts the first reading.
  // The catalog arrives although the person's own list fails, so emojis work while `isKnown` is
  // false.
  let statuses!: ReturnType<typeof useStatuses>
  mount({
    setup: () => {
      statuses = useStatuses()
      return () => null
    },
  })
  await flushPromises()
  expect([statuses.isKnown.value, statuses.emojiOf('A walk')]).toEqual([false, '🚶'])

  // Nine statuses leave room for one more: `j` makes ten, and `k` is ignored.
  const nine = [...'abcdefghi']
  get.mockImplementation(async path => (path.endsWith('/my-statuses') ? { statuses: nine } : {}))
  await statuses.load()
  statuses.toggleMine('j')
  statuses.toggleMine('k')
  expect([statuses.isKnown.value, statuses.myStatuses.value]).toEqual([true, [...nine, 'j']])

  // After a timeout nobody knows whether the server stored the ten.
  put.mockRejectedValueOnce({ isTimeout: true })
  expect(await statuses.save()).toBe(false)
  // They may have arrived: the former list is news again.
  statuses.toggleMine('j')
  // Taking `j` out restores the nine that were loaded, yet they count as unsaved because the
  // server may now hold ten.
  expect(statuses.isUnsaved.value).toBe(true)
  expect([await statuses.save(), statuses.isUnsaved.value]).toEqual([true, false])
  // Only the path and the body matter here; further arguments are cut off.
  expect(put.mock.lastCall!.slice(0, 2)).toEqual(['/api/games/findme/my-statuses', { statuses: nine }])
})

it('a chat opens only for whoever still waits for it', async () => {
  const { open, message, selectedUser, isPersonOpen } = scope.run(usePersonActions)!
  const answer = late()
  open(ana)
  void message()
  open({ profile_secure_id: 'b' })
  // The answer for `a` comes when `b` is already open: it must not lead to a chat or close the
  // sheet of `b`.
  await answer({ user_id: 1 })
  expect([push.mock.calls, isPersonOpen.value, selectedUser.value!.profile_secure_id]).toEqual([
    [],
    true,
    'b',
  ])

  // With the same person still selected, the numeric id becomes text for the route, and a missing
  // photo becomes an empty avatar.
  get.mockResolvedValueOnce({ user_id: 2, nick_name: 'Ben' })
  await message()
  expect(push.mock.calls).toEqual([
    [
      {
        name: 'chat',
        params: { otherUserId: '2', profileSecureId: 'b' },
        query: { name: 'Ben', avatar: '' },
      },
    ],
  ])
  get.mockRejectedValueOnce(new Error('down'))
  await message()
  expect(said).toHaveBeenCalledWith('Could not open chat. Please try again.', 'error', undefined)
})
