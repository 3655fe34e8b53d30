/*
 * Follows the heart of a party from the press to the final answer, and the list of saved parties
 * from request to opening. The backend is played by the function given to `openPage`, and results
 * are read from the shared `nearby` and `favorites` stores.
 */
import { expect, test } from 'vitest'
import { favorites, nearby } from '#core/parties/own-parties.ts'
import { found, openPage, party } from '../test-page.ts'
import { isSaved, loadFavoriteParties, showFavoritesModal, toggleFavorite } from './saved.ts'

const FAILED = 'Error updating favorite'
const UNCLEAR = 'No answer yet, so it may have gone through. Check before you try again.'

// Each row gives the answer to saving, the party's record if it is asked for afterwards, whether
// the heart stays, and the toasts. A TypeError is what `fetch` throws when the network fails, so
// it leaves open whether the change went through.
test.each([
  ['the backend agrees', { is_favorited: true }, null, true, []],
  ['the backend has the last word', { is_favorited: false }, null, false, []],
  ['a refusal puts the heart back', 500, null, false, [FAILED]],
  ['a lost answer was a yes', new TypeError(), { party: party(1, { is_favorited: true }) }, true, []],
  ['a lost answer was none', new TypeError(), { party: party(1, { is_favorited: false }) }, false, [FAILED]],
  ['nobody answers', new TypeError(), new TypeError(), false, [UNCLEAR]],
])('saving a party: %s', async (_, answer, details, isKept, toasts) => {
  const page = openPage(({ path }) => (path === '/api/party/details' ? details : answer))
  found(party(1))
  const heart = () => isSaved(nearby.value.value!.parties[0]!)
  // Two presses in a row: the second must be dropped, or it would send another request.
  const saving = [toggleFavorite(party(1)), toggleFavorite(party(1))]
  // No answer has arrived yet: the heart is flipped merely because the change is under way.
  expect(heart()).toBe(true)
  await Promise.all(saving)
  expect(heart()).toBe(isKept)
  expect(page.toasts).toEqual(toasts)
  expect(page.asked.filter(({ path }) => path.includes('/favorite/'))).toMatchObject([
    { method: 'POST', path: '/api/party/favorite/1' },
  ])
})

test('a list that could not be read stays closed', async () => {
  // Read anew at each request, so changing it lets the second load succeed.
  let answer: unknown = 500
  const page = openPage(() => answer)
  await loadFavoriteParties()
  expect([favorites.value.value, showFavoritesModal.value]).toEqual([undefined, false])
  expect(page.toasts).toEqual(['Could not load favorites'])
  // A reply without parties is an empty list, not a failure, so the list opens.
  answer = {}
  await loadFavoriteParties()
  expect([favorites.value.value, showFavoritesModal.value]).toEqual([[], true])
})
