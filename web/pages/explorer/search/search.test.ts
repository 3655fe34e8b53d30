/*
 * Runs searches against scripted replies and compares what the page then shows: the cards, the
 * loading flags, the error and the hints. Time is faked, so a test decides when a reply arrives
 * and when the minimum loading time is over. The order of replies matters, as the scripts hand
 * them out one by one, whatever offset was asked for. The last tests need no search and check the
 * defaults of a card and its activity badge.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { modalLikedIds, state } from '../state.ts'
import { openPage, people } from '../test-page.ts'
import { getDiscoveryActivityBadge } from './activity.ts'
import { cardOf } from './card.ts'
import { searchForm } from './form.ts'
import { loadMore, performSearch, search } from './search.ts'

const ids = () => state.searchResults.map(({ id }) => id).join('')
/**
 * A reply that the test sends when it likes. The promise runs its function at once, so send is set
 * before it is returned.
 */
const later = () => {
  let send!: (reply: unknown) => void
  const reply = new Promise(resolve => {
    send = resolve
  })
  return { reply, send }
}
/**
 * Moves no time but lets waiting promises go on. The tests don't await performSearch itself: its
 * minimum loading time ends only when the faked clock is moved, so they would hang.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)

beforeEach(() => {
  vi.useFakeTimers()
  // Vitest runs a function returned from beforeEach as the cleanup after the test.
  return () => vi.useRealTimers()
})

it('asks on for the people of the same search, whatever the form says by then', async () => {
  const pages = [people('a', 'b'), people('b', 'c'), []]
  const { to } = openPage(({ path }) =>
    path.startsWith('/api/search/') ? { users: pages.shift(), total_count: 9 } : {},
  )
  void performSearch()
  await settle()
  // Changed between two pages of one search: neither the new age and distance nor the position may
  // show up in the later requests.
  Object.assign(searchForm, { ageMin: 40, maxDistance: 5 })
  state.position = { latitude: 1, longitude: 2 }
  await loadMore()
  expect(ids()).toBe('abc')
  // Four people were delivered out of nine, so there is more, although the double 'b' leaves only
  // three cards.
  expect(search.hasMoreResults).toBe(true)
  await loadMore()
  // This page is empty and ends the search, whatever the total of 9 says.
  await loadMore()
  // The offset counts people delivered, not cards shown: two pages of two make it 4, where
  // counting the cards would give 3 and ask for somebody again.
  const asked = to('/api/search/')
  expect(asked.map(({ path }) => path.split('?')[1])).toEqual([
    'limit=16&offset=0',
    'limit=16&offset=2',
    'limit=16&offset=4',
  ])
  for (const { body } of asked) expect(body).toEqual({ min_age: 18, max_age: 50 })
})

it('looks further when everybody of a page was passed before the service has heard of it', async () => {
  const pages = [people('a', 'b'), people('c')]
  openPage(({ path }) => (path.startsWith('/api/search/') ? { users: pages.shift(), total_count: 3 } : {}))
  // With 'a' and 'b' both passed, the first page leaves no card, but its offset of 2 is below the
  // total of 3. The search therefore fetches once more by itself; 'c' brings the offset to 3 and
  // ends it.
  window.Outbox!.unsent = id => (id === 'c' ? undefined : 'dislike')
  void performSearch()
  await settle()
  expect([ids(), search.hasMoreResults]).toEqual(['c', false])
})

it('drops what an older search brings, and works until the newest has ended', async () => {
  const [old, fresh] = [later(), later()]
  const replies = [old.reply, fresh.reply]
  openPage(({ path }) => (path.startsWith('/api/search/') ? replies.shift() : {}))
  void performSearch()
  void performSearch()
  // Longer than the minimum of 1000 ms, so from here on only the missing reply of the newest
  // search keeps searchLoading true.
  await vi.advanceTimersByTimeAsync(1500)
  old.send({ users: people('x'), total_count: 1 })
  await settle()
  expect([ids(), search.searchLoading]).toEqual(['', true])
  // Without a total_count the number of cards shown, 1, stands in for it, and no further page is
  // expected.
  fresh.send({ users: people('a') })
  await settle()
  expect([ids(), state.totalCount, search.hasMoreResults, search.searchLoading]).toEqual([
    'a',
    1,
    false,
    false,
  ])
})

it('loads on in a new search while a page of the older one hangs', async () => {
  // The second reply never comes. The first search gets 'a', its next page hangs, and the new
  // search gets 'b'.
  const replies = [{ users: people('a'), total_count: 9 }, later().reply]
  openPage(({ path }) =>
    path.startsWith('/api/search/') ? (replies.shift() ?? { users: people('b'), total_count: 9 }) : {},
  )
  void performSearch()
  await settle()
  void loadMore()
  void performSearch()
  await settle()
  // The new search has cleared loadingMore itself, since the hanging call can't. Otherwise
  // loadMore would return at once from then on.
  expect([search.loadingMore, search.hasMoreResults]).toEqual([false, true])
})

// A text of up to 100 characters is shown as it is; a longer one or an object gives way to the
// general sentence. Without a body the connection fails, so there is no status and the network is
// named.
it.each([
  [{ detail: 'x'.repeat(100) }, 'x'.repeat(100)],
  [{ detail: 'x'.repeat(101) }, 'Discovery failed. Please try again.'],
  [{ detail: { error: 'feature_gate_blocked' } }, 'Discovery failed. Please try again.'],
  [undefined, 'Network error. Please check your connection and try again.'],
])('says why nobody came: %j', async (body, text) => {
  openPage(() => new Error('offline'))
  // Must follow openPage, which puts its own fetch in place.
  if (body) vi.stubGlobal('fetch', async () => Response.json(body, { status: 500 }))
  void performSearch()
  await settle()
  expect(search.searchError).toBe(text)
})

it('knows whom the person has liked before, and keeps hints only where nobody was found', async () => {
  const hint = { filter_key: 'age', label: '', description: '', potential_count: 1 }
  // The first reply brings a hint along with a person, so the hint is dropped. The second brings
  // nobody and keeps it, while the like from the first search stays known.
  let users = [{ ...people('a')[0], has_liked: true }]
  openPage(() => ({ users, total_count: users.length, filter_hints: [hint] }))
  void performSearch()
  await settle()
  expect([modalLikedIds.has('a'), search.filterHints]).toEqual([true, []])
  users = []
  void performSearch()
  await settle()
  expect([modalLikedIds.has('a'), search.filterHints]).toEqual([true, [hint]])
})

it('gives what the service leaves out its safe value', () => {
  expect(cardOf({ profile_secure_id: 'a', profile_photo: '/p.jpg' })).toMatchObject({
    photo_urls: ['/p.jpg'],
    trust_tier: 'new',
    trust_tier_label: 'New',
    allow_direct_message: true,
    allow_direct_call: false,
    shared_parties: null,
  })
  // The cast lets a tier past the type check, to show that its label is made from its own words.
  expect(cardOf({ trust_tier: 'gold_member' as never }).trust_tier_label).toBe('Gold Member')
})

/**
 * A fixed moment to count from: the cases lie 12 hours ahead of it, which still counts as today, 3
 * days back, within the week, and 8 days back, which earns no badge.
 */
const now = Date.parse('2026-05-10T12:00:00Z')
it.each([
  [{ online_status: 'idle' }, 'Recently active'],
  [{ online_status: 'online', trust_tier: 'at_risk' }, undefined],
  [{ online_status: 'in_call', last_active: '2026-05-11T00:00:00Z' }, 'Active today'],
  [{ online_status: 'offline', last_active: '2026-05-07T12:00:00Z' }, 'Active this week'],
  [{ last_active: '2026-05-02T12:00:00Z' }, undefined],
  [{ last_active: 'junk' }, undefined],
] as const)('says of %j: %s', (person, label) => {
  expect(getDiscoveryActivityBadge(person, now)?.label).toBe(label)
})
