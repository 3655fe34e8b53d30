/*
 * Checks which people are asked about, how presence news reaches cards and the open profile, how a
 * saved search fills the form, and how a boost runs out. Timers are faked and the page is opened
 * anew before each test, so time moves only when a test moves it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { cardOf } from '../search/card.ts'
import { searchForm } from '../search/form.ts'
import { state } from '../state.ts'
import { openPage, people } from '../test-page.ts'
import { boost, formatBoostTime, startBoostCountdown } from './boost.ts'
import { applyStatusUpdate, idsToAsk } from './presence.ts'
import { applySavedSearch } from './saved-searches.ts'

let page: ReturnType<typeof openPage>
beforeEach(() => {
  vi.useFakeTimers()
  page = openPage(() => ({}))
})
afterEach(() => vi.useRealTimers())

it('asks first for whoever is open, and for fifty at most', () => {
  // The open profile stands at 54, beyond the first fifty. Put in front, it pushes out p49: p54
  // and p0 to p48 make fifty.
  const cards = Array.from({ length: 60 }, (_, n) => cardOf({ profile_secure_id: `p${n}` }))
  state.searchResults = cards
  state.selectedProfile = cards[54]!
  expect(idsToAsk()).toEqual(['p54', ...cards.slice(0, 49).map(({ id }) => id)])
})

it('writes news on the card and into a profile whose card has gone', () => {
  // Only the first is in the results; the second is reachable through the open profile alone.
  const [card, opened] = people('a', 'b').map(cardOf)
  state.searchResults = [card!]
  state.selectedProfile = opened!
  card!.last_active = 'before'
  applyStatusUpdate({ profile_secure_id: 'a', online: true })
  applyStatusUpdate({ profile_secure_id: 'b', status: 'idle', last_seen: 'now' })
  // News without an id, or no news at all, must pass without an error or a change.
  applyStatusUpdate({ online: true })
  applyStatusUpdate(undefined)
  // The news named no time, so the earlier one stays.
  expect(card).toMatchObject({
    online_status: 'online',
    last_active: 'before',
    activity_badge: { label: 'Active now' },
  })
  // A given status wins over the online flag, and last_seen fills in for a missing last_active.
  expect(opened).toMatchObject({ online_status: 'idle', last_active: 'now' })
})

it('searches with a saved search from any client; filters that it lacks stay', async () => {
  searchForm.religions = ['Hindu']
  // Text as well as an object is accepted. Of the two distances 100 is used, a single gender
  // becomes a list, and the null language isn't sent.
  void applySavedSearch(
    JSON.stringify({ maxDistance: 50, distanceMax: 100, genders: 'Female', languages: null, junk: 1 }),
  )
  expect(page.to('/api/search/')[0]?.body).toEqual({
    min_age: 18,
    max_age: 50,
    max_distance: 100,
    genders: ['Female'],
    religions: ['Hindu'],
  })
  expect(searchForm).not.toHaveProperty('junk')
  searchForm.minReputation = 40
  void applySavedSearch({ ageMin: 30 })
  // The second search names only an age; the rest comes from the first one and from the form.
  expect(searchForm).toMatchObject({ ageMin: 30, minReputation: 40, genders: ['Female'], maxDistance: 100 })
})

it('counts a boost down by the clock', () => {
  expect([59, 3600, 5400].map(formatBoostTime)).toEqual(['0m', '1h 0m', '1h 30m'])
  boost.boostStatus = { is_active: true, seconds_remaining: 61 }
  startBoostCountdown(61)
  expect(boost.boostCountdown).toBe('1m')
  // The tab slept.
  vi.setSystemTime(Date.now() + 70_000)
  // One tick is enough after the jump: some 71 of the 61 seconds have passed, so it clears the
  // status and leaves no timer behind.
  vi.advanceTimersByTime(1000)
  expect([boost.boostStatus, boost.boostCountdown, vi.getTimerCount()]).toEqual([null, '', 0])
})
