import type { DiscoverySearchResult, DiscoveryUserCard, FilterHint } from '../records/discovery.ts'

const PAGE = 20
/** One more than a page: the last only tells that there are more, and comes again on the next page. */
const ASKED = PAGE + 1
const FRESH_MS = 300_000
/** How long a pass can be undone. */
export const UNDO_MS = 5_000

/** A card and where it lay. It carries this through its flight, while the deck may start over beneath it. */
export interface PassedCard {
  user: DiscoveryUserCard
  generation: number
  position: number
}

/** The functions below change it in place, so that a view can watch it. */
export interface Deck {
  /** Everybody whom this search brought, also those already swiped. */
  queue: DiscoveryUserCard[]
  position: number
  /** How many the backend has delivered in this search. */
  offset: number
  hasMore: boolean
  loading: boolean
  loadError: boolean
  /** Raised by every new search; answers to an older one are dropped. */
  generation: number
  /** When the last new search was answered; 0 before the first. */
  lastFreshLoadAt: number
  filterHints: FilterHint[]
  pendingUndo: PassedCard | null
}

export const newDeck = (): Deck => ({
  queue: [],
  position: 0,
  offset: 0,
  hasMore: true,
  loading: true,
  loadError: false,
  generation: 0,
  lastFreshLoadAt: 0,
  filterHints: [],
  pendingUndo: null,
})

const isSame = (user: DiscoveryUserCard) => (other: DiscoveryUserCard | undefined) =>
  !!user.profile_secure_id && other?.profile_secure_id === user.profile_secure_id

export const currentCard = (deck: Deck): DiscoveryUserCard | undefined => deck.queue[deck.position]

export interface PageRequest {
  generation: number
  fresh: boolean
  query: { offset: number; limit: number }
}

/** Starts the search over. What is still on its way for the old one no longer counts. */
export function startSearch(deck: Deck): PageRequest {
  deck.generation++
  deck.offset = 0
  deck.queue = []
  deck.position = 0
  deck.loadError = false
  return request(deck, true)
}

/** Nothing while another page is on its way. */
export const startNextPage = (deck: Deck): PageRequest | undefined =>
  deck.loading ? undefined : request(deck, false)

function request(deck: Deck, fresh: boolean): PageRequest {
  deck.loading = true
  return { generation: deck.generation, fresh, query: { offset: deck.offset, limit: ASKED } }
}

/** Tells whether the answer belonged to the running search. */
export function takePage(
  deck: Deck,
  asked: PageRequest,
  result: DiscoverySearchResult,
  now: number,
  /** Who is left out. */
  isDecided: (user: DiscoveryUserCard) => boolean = () => false,
): boolean {
  if (asked.generation !== deck.generation) return false
  deck.loading = false
  const users = result.users ?? []
  if (!Array.isArray(users)) return true
  const kept = users.slice(0, PAGE)
  // An undo may have brought back somebody who comes with this page, too.
  const isThere = (user: DiscoveryUserCard) => deck.queue.some(isSame(user))
  deck.queue.push(...kept.filter(user => !isDecided(user) && !isThere(user)))
  deck.offset += kept.length
  deck.hasMore = users.length > PAGE
  deck.loadError = false
  if (asked.fresh) deck.lastFreshLoadAt = now
  if (kept.length) deck.filterHints = []
  else if (result.filter_hints?.length) deck.filterHints = result.filter_hints
  return true
}

/** Returns what to tell the user, if anything. */
export function failPage(deck: Deck, asked: PageRequest, status?: number): string | undefined {
  if (asked.generation !== deck.generation) return
  deck.loading = false
  if (status === 429) return 'Too many requests, please wait a moment'
  if (!currentCard(deck)) deck.loadError = true
  if (status && status >= 500) return 'Something went wrong, please try again'
}

/**
 * Moves on from a card that has flown off. One that a new search or an undo has meanwhile replaced moves
 * nothing. Returns the request for the next page when it is time for it.
 */
export function advance(deck: Deck, thrown: PassedCard): PageRequest | undefined {
  const { generation, position, user } = thrown
  if (generation !== deck.generation || position !== deck.position) return
  if (currentCard(deck)?.profile_secure_id !== user.profile_secure_id) return
  const next = deck.hasMore && position >= deck.queue.length - 3 ? startNextPage(deck) : undefined
  deck.position++
  return next
}

/** Takes people out who haven't had their turn. */
export function leaveOutNext(deck: Deck, isOut: (user: DiscoveryUserCard) => boolean) {
  deck.queue = deck.queue.filter((user, place) => place < deck.position || !isOut(user))
}

/** Takes people out of the deck, wherever they lie in it. */
export function leaveOut(deck: Deck, isOut: (user: DiscoveryUserCard) => boolean) {
  deck.position -= deck.queue.slice(0, deck.position).filter(isOut).length
  deck.queue = deck.queue.filter(user => !isOut(user))
  if (deck.pendingUndo && isOut(deck.pendingUndo.user)) deck.pendingUndo = null
}

/** Makes somebody the current card again. Whoever was decided about since stays behind; a new search may have begun. */
export function bringBack(deck: Deck, user: DiscoveryUserCard) {
  const again = deck.queue.findIndex(isSame(user))
  if (again >= 0) {
    deck.queue.splice(again, 1)
    if (again < deck.position) deck.position--
  }
  deck.queue.splice(deck.position, 0, user)
}

/** Whether somebody who returns to the deck should get a new search. */
export function needsFreshSearch(deck: Deck, now: number): boolean {
  if (deck.loading || deck.loadError) return false
  if (!deck.queue.length) return true
  const old = deck.lastFreshLoadAt > 0 && now - deck.lastFreshLoadAt > FRESH_MS
  return old && deck.queue.length - deck.position < 3
}

export type DeckView = 'first-page' | 'card' | 'next-page' | 'error' | 'empty'

export function deckView(deck: Deck): DeckView {
  if (deck.loading && !deck.queue.length) return 'first-page'
  if (currentCard(deck)) return 'card'
  if (deck.loading) return 'next-page'
  return deck.loadError ? 'error' : 'empty'
}
