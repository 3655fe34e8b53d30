/*
 * Tests how rights are given and taken away, with a played backend and `sendSensitive` replaced by
 * a mock. Its result decides the outcome: an object means done, and the undefined it gives after a
 * reset means undone.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { playBackend } from '../test-backend.ts'
import { doSearch, grantAdmin, loadAdmins, revokeAdmin, state } from './admins.ts'

/** What becomes of what needs a proof: done, or undone. */
const sent = vi.hoisted(() => vi.fn())
// Vitest moves this call above the imports, which is why `sent` has to come from `vi.hoisted`.
vi.mock('../frame/step-up.ts', () => ({ sendSensitive: sent }))

/**
 * Kept as text, so that every test gets new arrays and none that an earlier one has filled.
 */
const fresh = JSON.stringify(state)
beforeEach(() => {
  Object.assign(state, JSON.parse(fresh), { currentUserId: 1 })
  sent.mockReset()
})

test('whoever is found isn’t an administrator yet; once they are, they change lists', async () => {
  let admins = [{ user_id: 1 }]
  const { asked, said } = playBackend({
    'GET admins': () => admins,
    'GET users': () => ({ users: [{ user_id: 1 }, { user_id: 2 }, { user_id: 3 }] }),
  })
  await loadAdmins()
  state.searchQuery = '  '
  await doSearch()
  expect(state.searched).toBe(false)
  state.searchQuery = 'a b'
  await doSearch()
  expect(asked.at(-1)!.query).toEqual({ search: 'a b', page: '1', page_size: '10' })
  expect(state.searchResults).toEqual([{ user_id: 2 }, { user_id: 3 }])

  await grantAdmin(2)
  expect(state.searchResults).toHaveLength(2)
  sent.mockResolvedValue({})
  admins = [{ user_id: 1 }, { user_id: 2 }]
  // The first call sets `actionLoading` before it waits, so the second returns at once. With the
  // undone attempt above, that makes two requests.
  await Promise.all([grantAdmin(2), grantAdmin(2)])
  expect(sent).toHaveBeenCalledTimes(2)
  expect(state).toMatchObject({ searchResults: [{ user_id: 3 }], admins, actionLoading: false })
  expect(said).toEqual(['Admin access granted'])
})

test('rights are taken away after a yes, never one’s own and never those of the first account', async () => {
  const { said } = playBackend({ 'GET admins': () => [] })
  window.confirm = vi.fn(() => true)
  state.currentUserId = 5
  await revokeAdmin(5, 'Me')
  await revokeAdmin(1, 'Edda')
  // Number 5 is the user's own and 1 is `SUPER`; both are turned away before the question.
  expect(window.confirm).not.toHaveBeenCalled()
  sent.mockResolvedValue({})
  await revokeAdmin(7, 'Olga')
  expect(window.confirm).toHaveBeenCalledWith('Revoke admin access from Olga?')
  window.confirm = () => false
  await revokeAdmin(7, 'Olga')
  expect(sent).toHaveBeenCalledTimes(1)
  expect(said).toEqual(['Admin access revoked'])
})
