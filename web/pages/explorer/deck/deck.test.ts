/*
 * Tests likes, matches, passes with their undo, swipe gestures and the choice of photo. Before
 * each test the deck holds a, b and c with a total of 3, and `like` decides how the interaction
 * request is answered. The tests act on the shared `state`, `match` and `passing`, then compare
 * them with the requests and toasts that `openPage` has recorded. The fake clock drives what
 * happens later, such as the next celebration or the end of the time for undoing.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { FeatureGatesModule, GateModalModule } from '#core/globals/gates.ts'
import { cardOf } from '../search/card.ts'
import { performSearch } from '../search/search.ts'
import { modalLikedIds, state } from '../state.ts'
import { openPage, people } from '../test-page.ts'
import { handleQuickLike } from './likes.ts'
import { closeMatchCelebration, match } from './match.ts'
import { dismissUndoToast, passing, passProfile, UNDO, undoPass } from './pass.ts'
import { getCurrentPhoto, PLACEHOLDER_AVATAR } from './photos.ts'
import { badgeOpacity, isSwipe, isThrown } from './swipe.ts'

/**
 * An object is the reply itself, a number a refusal with that status, and an `Error` a request
 * that never got through.
 */
let like: unknown
let page: ReturnType<typeof openPage>
const ids = () => state.searchResults.map(({ id }) => id).join('')

beforeEach(() => {
  vi.useFakeTimers()
  like = { status: 'liked' }
  page = openPage(({ path }) => (path === '/api/search/interaction' ? like : {}))
  match.celebration = null
  state.searchResults = people('a', 'b', 'c').map(cardOf)
  state.totalCount = 3
  return () => {
    // Comes before the real clock returns, since the toast was put up under the fake one.
    dismissUndoToast()
    vi.useRealTimers()
  }
})

it.each([
  ['accepted', { status: 'liked' }, true],
  ['refused', 403, false],
])('a like that is %s', async (_, reply, counts) => {
  like = reply
  const card = state.searchResults[0]!
  const sent = handleQuickLike(card)
  // Counts before the answer is there; a refusal takes it back further down.
  expect(modalLikedIds.has('a')).toBe(true)
  // While it is on its way, it isn't sent again.
  await Promise.all([sent, handleQuickLike(card)])
  expect(modalLikedIds.has('a')).toBe(counts)
  expect(page.asked.map(({ body }) => body)).toEqual([
    { target_profile_secure_id: 'a', interaction_type: 'like', source: 'Explorer' },
  ])
  expect(page.toasts).toEqual([])
})

// Unlike the 403 above, a lost connection is no refusal: the id stays in `modalLikedIds`, and no
// error is shown.
it('a like waits for the network, and counts meanwhile', async () => {
  like = new Error('offline')
  void handleQuickLike(state.searchResults[0]!)
  await vi.advanceTimersByTimeAsync(0)
  expect([modalLikedIds.has('a'), page.toasts]).toEqual([true, []])
})

it('a match may be written to, even where only matches may write', async () => {
  like = { status: 'match' }
  const card = cardOf({ profile_secure_id: 'm', allow_direct_message: false })
  await handleQuickLike(card)
  await vi.advanceTimersByTimeAsync(0)
  expect(match.celebration).toMatchObject({ profile: { id: 'm' }, shared_interest_names: [] })
  // The match itself opens the chat: the card came with `allow_direct_message: false`, and the
  // like changes that same object.
  expect(card.allow_direct_message).toBe(true)
})

it('of two matches in a row each has their moment; away from the page, a line tells', async () => {
  // Clears away what earlier matches may have left waiting, so that the first one shown here is a.
  closeMatchCelebration()
  await vi.runAllTimersAsync()
  like = { status: 'match' }
  await Promise.all(state.searchResults.slice(0, 2).map(card => handleQuickLike(card)))
  await vi.advanceTimersByTimeAsync(0)
  const shown = () => match.celebration?.profile.id
  expect(shown()).toBe('a')
  closeMatchCelebration()
  // The second match doesn't follow at once; there is a pause between the two, over within the
  // 1000 ms below.
  expect(shown()).toBeUndefined()
  await vi.advanceTimersByTimeAsync(1000)
  expect(shown()).toBe('b')
  match.isPageLeft = true
  await handleQuickLike(state.searchResults[2]!)
  await vi.advanceTimersByTimeAsync(0)
  // `match` is shared by the tests, so the flag must not stay set.
  match.isPageLeft = false
  expect([shown(), page.toasts]).toEqual(['b', ["It's a match with C!"]])
})

it('where liking is closed, the way there opens instead', async () => {
  const open = vi.fn()
  vi.stubGlobal('FeatureGates', { canDo: () => false } as unknown as FeatureGatesModule)
  vi.stubGlobal('GateModal', { open } as unknown as GateModalModule)
  await handleQuickLike(state.searchResults[0]!)
  // Taken away before the assertions: a gate left behind would stop the likes of later tests.
  vi.stubGlobal('FeatureGates', undefined)
  expect(open).toHaveBeenCalledWith({ feature: 'like', resumeAction: 'like' })
  expect([modalLikedIds.size, page.asked.length]).toEqual([0, 0])
})

it('undoes the last pass, once, where the person was and as they were, and the service never hears of it', async () => {
  modalLikedIds.add('b')
  passProfile(state.searchResults[0]!)
  passProfile(state.searchResults[0]!)
  // The first card is a, then b, so both are gone and the total falls from 3 to 1. Passing b also
  // drops the like it had.
  expect([ids(), state.totalCount, modalLikedIds.size]).toEqual(['c', 1, 0])
  undoPass()
  undoPass()
  // Only b returns, in front of c, and the total rises to 2; the second undo finds nothing left to
  // bring back.
  expect([ids(), state.totalCount, passing.undoToastVisible]).toEqual(['bc', 2, false])
  await vi.advanceTimersByTimeAsync(UNDO)
  // With the time for undoing over, the service has heard of a alone, and b has its like again.
  expect([modalLikedIds.has('b'), page.asked.map(({ body }) => body.target_profile_secure_id)]).toEqual([
    true,
    ['a'],
  ])
})

it('brings nobody back a second time whom a new search has found', async () => {
  like = {}
  page = openPage(({ path }) => (path.startsWith('/api/search/?') ? { users: people('c', 'a') } : {}))
  state.searchResults = people('a', 'b').map(cardOf)
  passProfile(state.searchResults[0]!)
  void performSearch()
  await vi.advanceTimersByTimeAsync(0)
  undoPass()
  // The search has already brought a back, behind c. The undo must neither add a second a nor
  // raise the total to 3.
  expect([ids(), state.totalCount]).toEqual(['ca', 2])
})

it('tells a swipe from a click and from scrolling, and a throw from a try', () => {
  // 11 across and 3 down is a swipe, 9 is too short, and 20 across with 30 down counts as
  // scrolling.
  expect([isSwipe(9, 0), isSwipe(11, 3), isSwipe(20, 30)]).toEqual([false, true, false])
  // A shift of 100 counts at 150 but not at 1000, while 130 is enough at 600. The negative one
  // shows that both directions can be thrown.
  expect([isThrown(130, 600, 360), isThrown(-100, 150, 360), isThrown(100, 1000, 360)]).toEqual([
    true,
    true,
    false,
  ])
  // The sign doesn't matter: −60 gives half. Below the start the badge is invisible, and 300 is
  // capped at 1.
  expect([19, -60, 300].map(badgeOpacity)).toEqual([0, 0.5, 1])
})

it('shows a still before the other photos, and nobody where an address is none', () => {
  const card = cardOf({ photo_urls: ['https://a/1.jpg', 'https://a/2.jpg', 'javascript:x'] })
  card.explorer_video_thumbnail_url = 'https://a/still.jpg'
  // The still takes the place of the first photo and doesn't push the others back, so index 1 is
  // still the second address. The third is no web address and yields the placeholder.
  expect([0, 1, 2].map(n => getCurrentPhoto(card, n))).toEqual([
    'https://a/still.jpg',
    'https://a/2.jpg',
    PLACEHOLDER_AVATAR,
  ])
})
