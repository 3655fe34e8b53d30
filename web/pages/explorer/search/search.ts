import { shallowReactive } from 'vue'
import { searchPeople } from '#core/discovery/api.ts'
import { searchRequest } from '#core/discovery/filters.ts'
import { isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { Way } from '#core/page/service.ts'
import type { DiscoverySearchRequest, DiscoverySearchResult, FilterHint } from '#core/records/discovery.ts'
import { direct } from '#web/http/direct.ts'
import { isUnanswered } from '#web/session/renew.ts'
import { refreshVisibleOnlineStatuses } from '../live/presence.ts'
import { modalLikedIds, state } from '../state.ts'
import { cardOf, type DiscoveryCardProfile } from './card.ts'
import { searchForm, storeFilters } from './form.ts'

/** People a page. */
export const searchLimit = 16
/** Milliseconds for which a new search is seen to work, at least. */
const SEEN_WORKING = 1000

const initial = () => ({
  /** A new search runs. */
  searchLoading: false,
  /** A further page of it is on its way. */
  loadingMore: false,
  hasSearched: false,
  /** Why the last page didn't come. */
  searchError: '',
  /** Why a search found nobody. */
  filterHints: [] as readonly FilterHint[],
  /** How many the search has delivered, those passed since included: where its next page begins. */
  searchOffset: 0,
  hasMoreResults: false,
})
export const search = shallowReactive(initial())

/** Raised by every new search: answers to an older one are dropped. */
let searchSerial = 0
/** What the search asked for whose people are shown. Its later pages ask for the same, whatever the form says by then. */
let shownRequest: DiscoverySearchRequest = {}
export const requestShown = (): Readonly<DiscoverySearchRequest> => shownRequest

/** A new search from what the form says now. */
export async function performSearch() {
  storeFilters()
  const serial = ++searchSerial
  shownRequest = searchRequest(searchForm, state.position)
  Object.assign(search, {
    searchLoading: true,
    loadingMore: false,
    searchError: '',
    hasSearched: true,
    searchOffset: 0,
    hasMoreResults: false,
  })
  state.searchResults = []
  state.totalCount = 0
  const began = performance.now()
  await fetchBatch(0)
  const rest = SEEN_WORKING - (performance.now() - began)
  if (rest > 0) await new Promise(resolve => setTimeout(resolve, rest))
  if (serial === searchSerial) search.searchLoading = false
}

export async function loadMore() {
  if (search.loadingMore || !search.hasMoreResults) return
  const serial = searchSerial
  search.loadingMore = true
  await fetchBatch(search.searchOffset)
  // A page of an older search may hang for long.
  if (serial === searchSerial) search.loadingMore = false
}

async function fetchBatch(offset: number) {
  const serial = searchSerial
  const isOld = () => serial !== searchSerial
  const began = Date.now()
  try {
    const found = await searchPeople(shownRequest, { limit: searchLimit, offset }, patiently)
    if (isOld()) return
    takePage(offset, found ?? {}, began)
    // All of them were passed before the service has heard of it: others come after them.
    if (!state.searchResults.length && search.hasMoreResults) await fetchBatch(search.searchOffset)
  } catch (error) {
    const { status, detail } = Object(error) as Partial<ApiErrorShape>
    // Without a verdict on the session it may still be good.
    if (status === 401 && !isUnanswered(began)) return void toLogin()
    // A proxy's error page says nothing of the search.
    if (!isOld()) search.searchError = status && !isUnclear(error) ? refusalText(detail) : UNREACHED
  }
}

const UNREACHED = 'Network error. Please check your connection and try again.'
const refusalText = (detail: unknown) =>
  typeof detail === 'string' && detail && detail.length <= 100
    ? detail
    : 'Discovery failed. Please try again.'
/** Some searches take long. */
const patiently: Pick<Way, 'post'> = {
  post: (path, body) => direct.post(path, body, { timeoutMs: 60_000 }),
}

function toLogin() {
  if (window.NavigationUtils) window.NavigationUtils.redirectToLogin()
  else location.href = `${location.origin}/auth/login/`
}

function takePage(
  offset: number,
  { users: given, total_count, filter_hints }: DiscoverySearchResult,
  asked: number,
) {
  const users = given ?? []
  // The service may not have heard yet of what was decided here.
  const unsent = (card: DiscoveryCardProfile) => window.Outbox?.unsent(card.id, asked)
  const cards = users.map(cardOf).filter(card => unsent(card) !== 'dislike')
  for (const card of cards) if (card.has_liked || unsent(card) === 'like') modalLikedIds.add(card.id)
  state.searchResults = withoutDoubles([...state.searchResults, ...cards])
  state.totalCount = total_count || state.searchResults.length
  search.searchError = ''
  search.searchOffset = offset + users.length
  search.hasMoreResults = users.length > 0 && search.searchOffset < (total_count || 0)
  search.filterHints = !state.totalCount && Array.isArray(filter_hints) ? filter_hints : []
  void refreshVisibleOnlineStatuses()
}

/** Pages may overlap, and somebody whom an undo brought back may come again. */
export function withoutDoubles(cards: readonly DiscoveryCardProfile[]): DiscoveryCardProfile[] {
  const ids = new Set<string>()
  return cards.filter(({ id }) => !ids.has(id) && ids.add(id))
}

/** For tests. */
export function resetSearch() {
  searchSerial++
  shownRequest = {}
  Object.assign(search, initial())
}
