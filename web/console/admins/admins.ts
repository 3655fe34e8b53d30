/*
 * Holds the state of the administrators' page and the actions that change it: loading the list,
 * searching for users, and giving or taking away rights. `grantAdmin` and `revokeAdmin` check
 * whether they may start, then go through `change`, which sends the request and loads the list
 * anew. One flag, `actionLoading`, keeps a second change from being started meanwhile.
 */
import { reactive } from 'vue'
import type { AdminUser } from '#core/records/admin-users.ts'
import { useToast } from '#ui/useToast.ts'
import { newest } from '../frame/newest.ts'
import { type Sensitive, sendSensitive } from '../frame/step-up.ts'
import { fetchAdmins, rightsPath, searchUsers } from './api.ts'

/** The super administrator's number: nobody takes their rights away. */
export const SUPER = 1

export const state = reactive({
  currentUserId: null as number | null,
  admins: [] as AdminUser[],
  adminsLoading: false,
  /** What is shown could not be replaced by what was asked for. */
  failed: false,
  searchQuery: '',
  /** Whoever was found and isn't an administrator. */
  searchResults: [] as AdminUser[],
  searchLoading: false,
  searchFailed: false,
  /** Somebody was searched for. */
  searched: false,
  /** Rights are being given or taken away. */
  actionLoading: false,
})

/**
 * Loads and searches are counted apart, so that a search doesn't make a running load outdated.
 */
const begin = newest()
const beginSearch = newest()

export async function loadAdmins() {
  const isNewest = begin()
  state.adminsLoading = true
  try {
    const admins = await fetchAdmins()
    // An overtaken load leaves everything alone, `adminsLoading` too, which the newest one will
    // clear.
    if (!isNewest()) return
    Object.assign(state, { admins: Array.isArray(admins) ? admins : [], failed: false })
  } catch {
    if (!isNewest()) return
    state.failed = true
    useToast().show('Failed to load admins', 'error')
  }
  state.adminsLoading = false
}

export async function doSearch() {
  if (!state.searchQuery.trim()) return
  const isNewest = beginSearch()
  Object.assign(state, { searchLoading: true, searched: true })
  try {
    const { users = [] } = await searchUsers(state.searchQuery)
    if (!isNewest()) return
    // Taken after the answer, from the list as it is by then. If 1 is an administrator and 1, 2
    // and 3 are found, 2 and 3 remain.
    const known = new Set(state.admins.map(({ user_id }) => user_id))
    Object.assign(state, {
      searchResults: users.filter(({ user_id }) => !known.has(user_id)),
      searchFailed: false,
    })
  } catch {
    if (!isNewest()) return
    Object.assign(state, { searchResults: [], searchFailed: true })
    useToast().show('Search failed', 'error')
  }
  state.searchLoading = false
}

/** Gives rights or takes them away, and stays busy until that shows. */
async function change(userId: number, kind: 'grant-admin' | 'revoke-admin', done: string, how: Sensitive) {
  state.actionLoading = true
  try {
    // Compares the list with the wish: a grant is done once the user is in it, a revocation once
    // they no longer are.
    const isDone = async () =>
      (await fetchAdmins()).some(({ user_id }) => user_id === userId) === (kind === 'grant-admin')
    if (!(await sendSensitive(rightsPath(userId, kind), { ...how, isDone }))) return
    useToast().show(done, 'success')
    // Whoever was granted rights no longer belongs among the results. After a revocation nobody is
    // put back there; that takes a new search.
    if (kind === 'grant-admin')
      state.searchResults = state.searchResults.filter(({ user_id }) => user_id !== userId)
    await loadAdmins()
  } finally {
    // Runs after an undone or failed request too, or no further change could be started.
    state.actionLoading = false
  }
}

export async function grantAdmin(userId: number) {
  if (state.actionLoading) return
  const how = { failed: 'Failed to grant admin', again: () => grantAdmin(userId) }
  await change(userId, 'grant-admin', 'Admin access granted', how)
}

export const mayRevoke = (userId: number) => userId !== state.currentUserId && userId !== SUPER

export async function revokeAdmin(userId: number, nickname: string) {
  if (state.actionLoading || !mayRevoke(userId)) return
  if (window.confirm(`Revoke admin access from ${nickname}?`)) await revoke(userId)
}
const revoke = (userId: number): Promise<void> =>
  change(userId, 'revoke-admin', 'Admin access revoked', {
    failed: 'Failed to revoke admin',
    // Repeats the request itself, so the question isn't asked a second time.
    again: () => revoke(userId),
  })
