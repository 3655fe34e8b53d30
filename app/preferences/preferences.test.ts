/*
 * Tests the preferences in two layers: first the pure functions that turn stored or typed values
 * into numbers and deck filters, then the composable in a mounted component. The second half
 * replaces the app's globals with mocks, so a reply goes in through `get`, and what was sent, said
 * and stored is read back from `put`, `show` and `localStorage`.
 */
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { newFilters } from '#core/discovery/filters.ts'
import { numbersOf, preferencesIn, withPreferences } from './preferences.ts'

// Empty text and 0 give the defaults, while -5 is a real number and is raised to the minimum of 1.
// The age limits differ: 150 becomes 99 as a minimum age but 120 as a maximum.
test.each([
  [{ min_age: '', max_age: '', max_distance: 0 }, [18, 99, 50]],
  [{ min_age: 12, max_age: 150, max_distance: -5 }, [18, 120, 1]],
  [{ min_age: 150, max_age: '110', max_distance: 900 }, [99, 110, 500]],
])('typed %j is saved as %j', (typed, saved) => expect(Object.values(numbersOf(typed))).toEqual(saved))

// Case doesn't matter in the stored word. Unknown words and null are shown as no choice, and
// search like Everyone, with an empty list.
test.each([
  ['male', 'Male', ['Male']],
  ['Both', 'Both', ['Male', 'Female']],
  ['EVERYONE', 'Everyone', []],
  ['robots', null, []],
  [null, null, []],
])('gender %s is shown as %s and searched as %j', (stored, shown, searched) => {
  const preferences = preferencesIn({ preferred_gender: stored })
  expect(preferences.preferred_gender).toBe(shown)
  expect(withPreferences(newFilters(), preferences).genders).toEqual(searched)
})

test('the deck takes the wishes within its own bounds, and keeps its other filters', () => {
  // A lower distance and a religion have no counterpart among the preferences, so they show
  // whether other filters survive.
  const filters = { ...newFilters(), minDistance: 40, religions: ['Jewish'] }
  const wishes = preferencesIn({ min_age: 85, max_age: 120, max_distance: 500 })
  const { ageMin, ageMax, maxDistance, minDistance, religions } = withPreferences(filters, wishes)
  // The preferences allow ages up to 120 and 500 miles, the deck less: 85 and 120 both end at 80,
  // and 500 at 200.
  expect([ageMin, ageMax, maxDistance, minDistance, religions]).toEqual([80, 80, 200, 40, ['Jewish']])
  // From 40 to 20 miles away there is nobody.
  expect(withPreferences(filters, preferencesIn({ max_distance: 20 })).minDistance).toBe(0)
})

const show = vi.fn()
const get = vi.fn()
const put = vi.fn()
let screen: VueWrapper
const me = { profile_secure_id: 'me' }
beforeEach(() => {
  localStorage.clear()
  // State that modules keep would otherwise pass from one test to the next; this is why `open`
  // imports the composable dynamically.
  vi.resetModules()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.stubGlobal('ToastUtils', { show: show.mockReset() })
  vi.stubGlobal('ApiUtils', { get: get.mockReset(), put: put.mockReset().mockResolvedValue({}) })
  vi.stubGlobal('ProfileCache', { getProfile: async () => me, ensureAuthenticated: async () => me })
})
/**
 * Mounts a throwaway component, because the composable belongs in a `setup`. Flushing lets the
 * sign-in check and the first reading finish before the test looks at the form.
 */
async function open(reply: unknown) {
  get.mockResolvedValue(reply)
  const { usePreferences } = await import('./usePreferences.ts')
  let its!: ReturnType<typeof usePreferences>
  screen = mount({
    setup: () => {
      its = usePreferences()
    },
    template: '<i />',
  })
  await flushPromises()
  return its
}
const said = () => show.mock.calls.at(-1)?.[0]

test('a bare record and a wrapped one are read alike; one that stands in can not be saved over', async () => {
  // A gift is required at a minimum of 0, so the form is expected to fill in the default of 1000.
  const record = { min_age: 30, explorer_call_policy: 'gift_required', call_gift_min_cents: 0 }
  for (const reply of [record, { settings: record }]) {
    const { form, state } = await open(reply)
    expect([state.value, form.min_age, form.call_gift_min_cents]).toEqual(['loaded', 30, 1000])
    screen.unmount()
  }
  expect((await open({ settings: { id: 0, ...record } })).state.value).toBe('failed')
})

test('a refused form stays as it was typed; a saved one reaches the deck', async () => {
  const { form, save, isSaving } = await open({ id: 7 })
  Object.assign(form, { min_age: 30, max_age: 30 })
  await save()
  expect([said(), put.mock.calls]).toEqual(['Minimum age must be less than maximum age', []])

  // The emptied maximum becomes 99 before the request goes out, so it reads 99 after each failure
  // too.
  Object.assign(form, { max_age: '', preferred_gender: 'Female' })
  for (const [error, text] of [
    [{ status: 422 }, 'Invalid values — please check your settings'],
    [{ message: 'Failed to fetch' }, 'No connection — check your network and retry'],
    [{ status: 500 }, 'Failed to save preferences'],
  ] as const) {
    put.mockRejectedValueOnce(Object.assign(new Error(), error))
    await save()
    expect([said(), form.max_age, isSaving.value]).toEqual([text, 99, false])
  }
  // A lost sign-in shows no toast, and the deck isn't told of anything.
  show.mockClear()
  put.mockRejectedValueOnce(new Error('Authentication required'))
  await save()
  expect([show.mock.calls, localStorage.getItem('explorer_filters_dirty')]).toEqual([[], null])

  await save()
  expect(said()).toBe('Preferences saved')
  // The maximum age of 99 equals the default that was loaded, so it is not among the changes.
  const sent = put.mock.calls.at(-1)![1]
  // The rest may have changed on another device.
  expect(sent).toEqual({ min_age: 30, preferred_gender: 'Female' })
  expect(JSON.parse(localStorage.getItem('explorer_filters')!)).toMatchObject({
    genders: ['Female'],
    ageMin: 30,
  })
  expect(localStorage.getItem('explorer_filters_dirty')).toBe('1')
})
