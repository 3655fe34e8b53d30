/*
 * Checks the list of users and the detail beside it, above all that a late answer never replaces
 * what was asked for afterwards. Fake timers stand in for the pause in typing, and `playBackend`
 * records the requests and the messages. The list is module state and is put back before each
 * test; the detail is used by the last test alone.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { playBackend } from '../test-backend.ts'
import { closeDetail, detail, reload, selectUser, tabs } from './detail.ts'
import { doSearch, goPage, list, loadFlagged, onSearchInput, showFlagged } from './list.ts'

/**
 * Taken before a test has changed anything. It is parsed anew each time, so that no two tests
 * share one `users` array.
 */
const fresh = JSON.stringify(list)
beforeEach(() => {
  vi.useFakeTimers()
  Object.assign(list, JSON.parse(fresh))
})
afterEach(() => void vi.useRealTimers())

/**
 * Does what the search field does: the text must be in the list's state before `onSearchInput`
 * reads it.
 */
const type = (text: string) => {
  list.searchQuery = text
  onSearchInput()
}

test('a search waits for the end of the typing and is sent as it was typed', async () => {
  const { asked } = playBackend({
    'GET users/flagged': () => ({ users: [{ user_id: 1 }], total_count: 1 }),
    'GET users': () => ({ users: [{ user_id: 2 }], total_count: 41 }),
  })
  await loadFlagged()
  for (const text of [' a', ' a&', ' a& ']) {
    type(text)
    // One millisecond short of the pause of 400. Each new text starts the pause again, so three
    // waits of 399 send nothing.
    await vi.advanceTimersByTimeAsync(399)
  }
  expect(asked).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(1)
  // Goes on with the search, as the mode is `search` by now. With 41 users and 20 to a page, page
  // 3 is the last and is not corrected.
  await goPage(3)
  expect(asked.slice(1).map(({ query }) => query)).toEqual([
    { search: ' a& ', page: '1', page_size: '20' },
    { search: ' a& ', page: '3', page_size: '20' },
  ])
  // Spaces alone empty the list at once and start no timer, so the number of requests stays at
  // three.
  type('  ')
  await vi.advanceTimersByTimeAsync(1000)
  expect(list).toMatchObject({ mode: 'search', users: [], usersTotalCount: 0 })
  expect(asked).toHaveLength(3)
  await showFlagged()
  expect(list).toMatchObject({ mode: 'flagged', searchQuery: '', users: [{ user_id: 1 }] })
})

test('answers to a text that is gone change nothing; a failed search leaves the list and says so', async () => {
  let answer!: (page: object) => void
  const search = () =>
    new Promise(resolve => {
      answer = resolve
    })
  playBackend({ 'GET users': search })
  list.searchQuery = 'ben'
  const searching = doSearch()
  // Clearing the text makes the running search outdated, so the answer below must not fill the
  // list.
  type('')
  answer({ users: [{ user_id: 102 }], total_count: 1 })
  await searching
  expect(list).toMatchObject({ users: [], usersLoading: false })

  list.users = [{ user_id: 7 }]
  const { said } = playBackend({ 'GET users': () => Promise.reject(new TypeError('Failed to fetch')) })
  list.searchQuery = 'cleo'
  await doSearch()
  expect(list).toMatchObject({ users: [{ user_id: 7 }], failed: true, usersLoading: false })
  expect(said).toEqual(['Search failed'])
})

test('the detail is that of whoever was chosen last', async () => {
  const waiting: Record<string, () => void> = {}
  const { asked, said } = playBackend({
    'GET users/1': () =>
      new Promise(resolve => {
        waiting.first = () => resolve({ user_id: 1 })
      }),
    'GET users/2': () => ({ user_id: 2, standing: 'suspended', reports_against: [{}, {}] }),
    'GET users/NaN': () => Promise.reject(new Error('404')),
  })
  list.users = [{ user_id: 2 }]
  const first = selectUser(1)
  await selectUser(2)
  // The first person's answer arrives after the second's and must be dropped.
  waiting.first!()
  await first
  expect(detail.userDetail?.user_id).toBe(2)
  expect(tabs.value.map(({ label, count }) => [label, count])).toEqual([
    ['Reports Against', 2],
    ['Filed', 0],
    ['Trust History', undefined],
    ['Suspensions', undefined],
  ])
  // Reading the detail also copies the standing into that person's row of the list.
  expect(list.users[0]!.standing).toBe('suspended')

  // Something was done about somebody whom the administrator has left meanwhile.
  await reload(1)
  // `reload` asks only for the person who is selected, which is 2, so no third request was sent.
  expect(asked).toHaveLength(2)
  // Gives `NaN`, as an unreadable id would. When the first read fails, nobody stays selected and
  // the id moves to `failedUser`, which `closeDetail` then clears.
  await selectUser(Number.parseInt('x', 10))
  expect(detail).toMatchObject({ selectedUser: null, detailLoading: false })
  expect(said).toEqual(['Failed to load user detail'])
  closeDetail()
  expect(detail.failedUser).toBeNull()
})
