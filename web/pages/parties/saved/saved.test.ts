import { expect, test } from 'vitest'
import { state } from '../state.ts'
import { openPage, party } from '../test-page.ts'
import { loadFavoriteParties, loadSavedPartiesPreview, saved, toggleFavorite } from './saved.ts'

const FAILED = 'Error updating favorite'

test.each([
  ['the backend agrees', { is_favorited: true }, null, true, []],
  ['the backend has the last word', { is_favorited: false }, null, false, []],
  ['a refusal puts the heart back', 500, null, false, [FAILED]],
  ['a lost answer was a yes', new TypeError(), { party: party(1, { is_favorited: true }) }, true, []],
  ['a lost answer was none', new TypeError(), { party: party(1, { is_favorited: false }) }, false, [FAILED]],
  ['nobody answers', new TypeError(), new TypeError(), false, [FAILED]],
])('saving a party: %s', async (_, answer, details, isSaved, toasts) => {
  const page = openPage(({ path }) => (path === '/api/party/details' ? details : answer))
  state.partyMap.searchResults = [party(1)]
  state.selectedParty = party(1)
  const [shown] = state.partyMap.searchResults
  const hearts = () => [!!shown!.is_favorited, !!state.selectedParty!.is_favorited]
  const saving = toggleFavorite(shown!)
  expect(hearts()).toEqual([true, true])
  await Promise.all([saving, toggleFavorite(shown!)])
  expect(hearts()).toEqual([isSaved, isSaved])
  expect(page.toasts).toEqual(toasts)
  expect(page.asked.filter(({ path }) => path.includes('/favorite/'))).toMatchObject([
    { method: 'POST', path: '/api/party/favorite/1' },
  ])
})

test('a list that could not be read stays closed; the few that show by themselves stay', async () => {
  let answer: unknown = { parties: [1, 2, 3, 4].map(id => party(id)) }
  const page = openPage(() => answer)
  await loadSavedPartiesPreview()
  answer = 500
  await loadSavedPartiesPreview()
  await loadFavoriteParties()
  expect([state.savedPartiesPreview.length, saved.showFavoritesModal]).toEqual([3, false])
  expect(page.toasts).toEqual(['Could not load favorites'])
  answer = {}
  await loadFavoriteParties()
  expect([state.favoriteParties, saved.showFavoritesModal]).toEqual([[], true])
})
