/*
 * Plays the deck through searches, swipes, undos and failures without a backend: each test hands
 * answers to takePage or failPage itself. The deck is changed in place, so the order of calls is
 * what is tested. A request taken early and answered late stands for a slow answer, and a card
 * held before a change stands for one still in flight. Times are plain numbers passed in, so no
 * clock is involved.
 */
import { expect, test } from 'vitest'
import type { DiscoveryUserCard } from '../records/discovery.ts'
import {
  advance,
  bringBack,
  currentCard,
  type Deck,
  deckView,
  failPage,
  leaveOut,
  needsFreshSearch,
  newDeck,
  startNextPage,
  startSearch,
  takePage,
} from './deck.ts'

/**
 * The same name and count give the same ids, so two searches can bring the same people; another
 * name keeps them apart.
 */
const people = (count: number, name = 'p'): DiscoveryUserCard[] =>
  Array.from({ length: count }, (_, n) => ({ profile_secure_id: `${name}${n}` }))

/** A deck whose first page brought these people. */
function deckOf(users: DiscoveryUserCard[], now = 1): Deck {
  const deck = newDeck()
  takePage(deck, startSearch(deck), { users }, now)
  return deck
}
const top = (deck: Deck) => currentCard(deck)?.profile_secure_id
/**
 * Copies generation and position at this moment. A later change to the deck leaves the held card
 * as it was, which is how a flight is imitated.
 */
const held = (deck: Deck) => ({
  user: currentCard(deck)!,
  generation: deck.generation,
  position: deck.position,
})
const undoPass = (deck: Deck) => bringBack(deck, deck.pendingUndo!.user)
/**
 * Sets pendingUndo before advancing, and overwrites an earlier one: just the latest pass can be
 * undone.
 */
const pass = (deck: Deck) => {
  const card = held(deck)
  deck.pendingUndo = card
  return advance(deck, card)
}

test('the extra person of a page only tells of more, and opens the next page', () => {
  const all = people(41)
  const deck = deckOf(all.slice(0, 21))
  expect(deck).toMatchObject({ hasMore: true, offset: 20 })
  // Of the 21 people delivered, 20 were kept, so p20 is dropped here and must come again as the
  // first of the page at offset 20.
  const next = startNextPage(deck)!
  expect(next.query).toEqual({ offset: 20, limit: 21 })
  // The first request has set loading, so a second one is refused until an answer or a failure
  // arrives.
  expect(startNextPage(deck)).toBeUndefined()
  // Twenty people without a 21st mean the end. Time 2 is not recorded, because lastFreshLoadAt
  // follows new searches and not further pages.
  takePage(deck, next, { users: all.slice(20, 40) }, 2)
  expect(deck.queue).toEqual(all.slice(0, 40))
  expect(deck).toMatchObject({ hasMore: false, offset: 40, lastFreshLoadAt: 1 })
})

test('the next page is asked for with the third last card', () => {
  const deck = deckOf(people(21))
  // The queue holds 20 cards. At position 16 four are left and nothing is asked; at 17, which is
  // 20 - 3, the request goes out, and the position still moves to 18.
  deck.position = 16
  expect(advance(deck, held(deck))).toBeUndefined()
  expect(advance(deck, held(deck))?.query.offset).toBe(20)
  expect(deck.position).toBe(18)
})

// The late request carries the older generation. Its failure must not clear loading either, as
// that flag now belongs to the fresh search.
test('answers to an older search change nothing', () => {
  const deck = deckOf(people(21))
  const late = startNextPage(deck)!
  const fresh = startSearch(deck)
  expect(takePage(deck, late, { users: people(5, 'old') }, 9)).toBe(false)
  expect(failPage(deck, late, 500)).toBeUndefined()
  expect(deck).toMatchObject({ queue: [], loading: true, loadError: false, offset: 0 })
  takePage(deck, fresh, { users: people(2, 'new') }, 10)
  expect(deck.queue).toEqual(people(2, 'new'))
})

// A 429 leaves loadError alone, so an exhausted deck shows as empty and not as an error. A failure
// without a status sets the error but has no text. With cards left, the view stays on the card.
test.each([
  [429, 0, 'Too many requests, please wait a moment', 'empty'],
  [503, 0, 'Something went wrong, please try again', 'error'],
  [undefined, 0, undefined, 'error'],
  [503, 2, 'Something went wrong, please try again', 'card'],
])('a failure %s with %i cards left', (status, left, text, view) => {
  const deck = deckOf(people(21))
  deck.position = 20 - left
  expect(failPage(deck, startNextPage(deck)!, status)).toBe(text)
  expect(deckView(deck)).toBe(view)
  // The failure has cleared loading, so the next swipe near the end asks for the same page again.
  if (left) expect(advance(deck, held(deck))).toBeDefined()
})

test('a card that a new search has replaced does not skip the first of the new ones', () => {
  const deck = deckOf(people(5))
  // The new search brings the same p0 to the same position 0, so the generation alone tells the
  // flying card from the new one.
  const flying = held(deck)
  takePage(deck, startSearch(deck), { users: people(5) }, 2)
  advance(deck, flying)
  expect(top(deck)).toBe('p0')
})

test('an undo while the next card flies keeps the person who came back', () => {
  const deck = deckOf(people(5))
  pass(deck)
  // This is p1 at position 1. The undo puts p0 back and the position to 0, so the landing card no
  // longer matches and moves nothing.
  const flying = held(deck)
  undoPass(deck)
  advance(deck, flying)
  expect(top(deck)).toBe('p0')
})

test('a passed person comes back once', () => {
  const deck = deckOf(people(5))
  pass(deck)
  pass(deck)
  undoPass(deck)
  // Undoing twice takes p1 out and puts it back at the same place, so the queue gains no
  // duplicate.
  undoPass(deck)
  expect(top(deck)).toBe('p1')
  pass(deck)
  expect(top(deck)).toBe('p2')
  expect(deck.queue).toEqual(people(5))
})

// In the second case p2 lies after the current card and is pulled forward to position 1. In the
// third it lies before position 3, so its removal shifts the position to 2, where it is put back.
// In each case p2 ends up as the current card.
test.each([
  ['is not among the new ones', people(3, 'new'), 0, ['p2', 'new0', 'new1', 'new2'], 0],
  ['comes later again', people(4), 1, ['p0', 'p2', 'p1', 'p3'], 1],
  ['was already there', people(4), 3, ['p0', 'p1', 'p2', 'p3'], 2],
])(
  'after a new search the passed person comes before its current card: %s',
  (_, users, position, ids, at) => {
    const deck = deckOf(people(5))
    deck.position = 2
    pass(deck)
    takePage(deck, startSearch(deck), { users }, 2)
    deck.position = position
    undoPass(deck)
    expect(deck.queue.map(user => user.profile_secure_id)).toEqual(ids)
    expect(deck.position).toBe(at)
  },
)

test('somebody who returns gets a new search when the old one is old and nearly swiped', () => {
  const minutes = 60_000
  const deck = deckOf(people(20), 1)
  deck.position = 18
  // Both conditions hold: two cards are left, fewer than three, and the answer is older than five
  // minutes. The two checks below break one condition each.
  expect(needsFreshSearch(deck, 6 * minutes)).toBe(true)
  expect(needsFreshSearch(deck, 4 * minutes)).toBe(false)
  deck.position = 17
  expect(needsFreshSearch(deck, 6 * minutes)).toBe(false)
  // An answered search without people is repeated whatever its age, but a new deck is still marked
  // as loading and must not start a second search.
  expect(needsFreshSearch(deckOf([]), 2)).toBe(true)
  expect(needsFreshSearch(newDeck(), 2)).toBe(false)
})

test('hints stand until somebody is found', () => {
  const hint = { filter_key: 'distance', label: 'Distance', description: 'Look further', potential_count: 3 }
  const deck = newDeck()
  takePage(deck, startSearch(deck), { users: [], filter_hints: [hint] }, 1)
  expect(deckView(deck)).toBe('empty')
  // An answer with neither people nor hints keeps the earlier hints.
  takePage(deck, startSearch(deck), {}, 2)
  expect(deck.filterHints).toEqual([hint])
  takePage(deck, startSearch(deck), { users: people(1) }, 3)
  expect(deck.filterHints).toEqual([])
})

test('whoever is taken out leaves the others where they are', () => {
  const deck = deckOf(people(5))
  pass(deck)
  pass(deck)
  const out = (...ids: string[]) => leaveOut(deck, user => ids.includes(user.profile_secure_id!))
  // p0 lay before the current card, so the position drops from 2 to 1 and p2 stays on top. p3 lay
  // behind it and changes nothing there. The pending undo of p1 survives because p1 was not taken
  // out.
  out('p0', 'p3')
  expect([top(deck), deck.pendingUndo?.user.profile_secure_id]).toEqual(['p2', 'p1'])
  undoPass(deck)
  expect(top(deck)).toBe('p1')
  out('p1')
  expect([top(deck), deck.queue.length]).toEqual(['p2', 2])
})
