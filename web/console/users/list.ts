import { computed, reactive } from 'vue'
import type { AdminUser } from '#core/records/admin-users.ts'
import { useToast } from '#ui/useToast.ts'
import { newest } from '../frame/newest.ts'
import { visiblePages as around } from '../kit/pages.ts'
import { fetchFlagged, searchUsers } from './api.ts'

const SIZE = 20
/** Milliseconds without a key press before a search begins. */
const PAUSE = 400

export const list = reactive({
  /** Those who need a look, or those who were searched for. */
  mode: 'flagged' as 'flagged' | 'search',
  searchQuery: '',
  /** The search that waits for the end of the typing. */
  searchTimer: undefined as ReturnType<typeof setTimeout> | undefined,
  users: [] as AdminUser[],
  usersTotalCount: 0,
  usersPage: 1,
  usersPageSize: SIZE,
  usersLoading: false,
  /** What is shown could not be replaced by what was asked for. */
  failed: false,
})

export const pageCount = computed(() => Math.ceil(list.usersTotalCount / SIZE))
export const visiblePages = computed(() => around(pageCount.value, list.usersPage, { near: 0, ends: 2 }))

const begin = newest()

async function load(
  page: number,
  fetchPage: typeof fetchFlagged,
  search: string | null,
  failed: string,
): Promise<void> {
  cancelSearch()
  const isNewest = begin()
  list.usersLoading = true
  list.usersPage = page
  const query = new URLSearchParams({
    ...(search !== null && { search }),
    page: String(page),
    page_size: String(SIZE),
  })
  try {
    const { users = [], total_count = users.length } = await fetchPage(query)
    if (!isNewest()) return
    // What was decided meanwhile may have emptied the last page.
    const last = Math.ceil(total_count / SIZE)
    if (last && page > last) return load(last, fetchPage, search, failed)
    Object.assign(list, { users, usersTotalCount: total_count, failed: false })
  } catch {
    if (!isNewest()) return
    list.failed = true
    useToast().show(failed, 'error')
  }
  list.usersLoading = false
}

export const loadFlagged = (page = 1) => load(page, fetchFlagged, null, 'Failed to load flagged users')

export async function doSearch(page = 1) {
  if (list.searchQuery.trim()) await load(page, searchUsers, list.searchQuery, 'Search failed')
}

export const goPage = (page: number) => (list.mode === 'flagged' ? loadFlagged(page) : doSearch(page))

export function onSearchInput() {
  cancelSearch()
  list.mode = 'search'
  if (list.searchQuery.trim()) {
    list.searchTimer = setTimeout(doSearch, PAUSE)
    return
  }
  // An answer that is still on its way belongs to a text that is gone.
  begin()
  Object.assign(list, { users: [], usersTotalCount: 0, usersLoading: false, failed: false })
}

export function cancelSearch() {
  clearTimeout(list.searchTimer)
  list.searchTimer = undefined
}

/** Back from a search. */
export function showFlagged() {
  Object.assign(list, { mode: 'flagged', searchQuery: '', users: [], usersTotalCount: 0, failed: false })
  return loadFlagged()
}
