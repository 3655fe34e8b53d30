/*
 * Checks how a card is filled from a leaderboard row and an optional profile, and that the sheet
 * ignores an answer for a player who has been replaced. The first part compares plain values; the
 * second holds the profile requests open and answers them in a chosen order.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { type PlayerProfile, playerCard } from './player-card.ts'
import { usePlayerSheet } from './usePlayerSheet.ts'

const row = { name: 'Ben', avatar: '/b.jpg', profile_secure_id: 'b', user_id: 2, rank: 1, score: 30 }
const six = ['a', 'b', 'c', 'd', 'e', 'f']

// Null means no profile and gives no trust at all, while an empty profile gives a score of 0. A
// `shared_interests` of 3 is no list, so `interests` is used.
test.each<[string, PlayerProfile | null, object]>([
  [
    'without a profile, nothing is said of the trust in somebody',
    null,
    { name: 'Ben', photo: '/b.jpg', trust: null },
  ],
  ['a profile that says nothing', {}, { name: 'Ben', age: null, compatibility: null, trust: { score: 0 } }],
  [
    'the older name of a field',
    { trust_score: 140, profile_photo: '/c.jpg' },
    { photo: '/c.jpg', trust: { score: 140 } },
  ],
  ['a match of 0 %', { compatibility_score: 0 }, { compatibility: 0 }],
  ['more interests than fit', { shared_interests: six }, { interests: six.slice(0, 5) }],
  ['only the number of those in common', { shared_interests: 3, interests: ['a'] }, { interests: ['a'] }],
  [
    'a check under another name',
    { verification_badges: { has_phone: true } },
    { badges: [{ label: 'Phone' }] },
  ],
])('%s', (_, profile, shown) => {
  expect(playerCard(row, profile)).toMatchObject(shown)
})

test('what is learned of one player isn’t shown of the next', async () => {
  const answers: Record<string, (profile: object) => void> = {}
  // Head-to-head is answered at once, so each opening waits for its profile alone, kept under the
  // last part of its path.
  const get = (path: string) =>
    path.includes('head-to-head') ? {} : new Promise(done => (answers[path.split('/').at(-1)!] = done))
  vi.stubGlobal('ApiUtils', { get })
  const { open, profile, isLoading } = usePlayerSheet()
  void open(row)
  void open({ ...row, profile_secure_id: 'c' })
  await flushPromises()
  answers.b!({ nickname: 'Ben' })
  await flushPromises()
  // Ben's opening was number 1 and the counter stands at 2, so his answer changes neither the
  // profile nor the loading state.
  expect([profile.value, isLoading.value]).toEqual([null, true])
  answers.c!({ nickname: 'Cleo' })
  await flushPromises()
  expect([profile.value, isLoading.value]).toEqual([{ nickname: 'Cleo' }, false])
})
