/*
 * Tests the explorer deck from loading a page to undoing a swipe, together with the pure rules for
 * drags and card facts. A deck test typically loads a page through the stubbed `post`, swipes as a
 * card would, and then looks at the current user, the queue and the interactions sent. A swipe has
 * two halves, the decision (`swipeLike` or `passUser`) and `advanceDeck`, so a test can act
 * between them, while the card still flies. The deck is shared by the tests, hence the ended
 * session before each.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { DiscoveryUserCard } from '#core/records/discovery.ts'
import { useMatchCelebration } from '../matches/celebration/useMatchCelebration.ts'
import { block } from '../person/blocks.ts'
import { decide } from '../person/decisions.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import { activity, attending, goalSign, interests, photoSlots } from './card-facts.ts'
import { isThrown, locksAxis, stampStrength } from './swipe.ts'
import { useExplorerDeck } from './useExplorerDeck.ts'
import { useExplorerFilters } from './useExplorerFilters.ts'

const explorer = useExplorerDeck()
const post = vi.fn()
const get = vi.fn()
const show = vi.fn()
const somebody = (id: string): DiscoveryUserCard => ({ profile_secure_id: id, nickname: id })
const page = (...ids: string[]) => ({ users: ids.map(somebody) })
/**
 * Passes are counted here too, since they go to the same address; search pages use the same mock
 * but another path.
 */
const likes = () =>
  post.mock.calls.filter(([path]) => path === '/api/search/interaction').map(([, body]) => body)

beforeEach(() => {
  tellSessionEnded()
  for (const mock of [post, get, show]) mock.mockReset()
  vi.stubGlobal('ApiUtils', { post, get })
  vi.stubGlobal('ToastUtils', { show })
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

// A 429 counts as an empty deck, not as an error, and a failure without a status brings no toast.
it.each([
  [429, 'empty', 'Too many requests, please wait a moment'],
  [500, 'error', 'Something went wrong, please try again'],
  [undefined, 'error', undefined],
])('a first page that fails with %s leaves the deck %s', async (status, view, told) => {
  post.mockRejectedValue(Object.assign(new Error('no'), { status }))
  await explorer.fetchProfiles(true)
  expect(explorer.view.value).toBe(view)
  expect(show.mock.calls.map(([message]) => message)).toEqual(told ? [told] : [])
})

it('a like from a sheet throws that person’s card only, and is sent once', async () => {
  // Stands in for the top card, whose throw itself sends the like. If the sheet sent one as well,
  // Ana would be counted twice and the total below would be three.
  const throwCard = vi.fn(() => explorer.swipeLike(explorer.currentUser.value!))
  explorer.topCard.value = { name: 'ana', throwCard, focus: vi.fn() }
  post.mockResolvedValue(page('ana', 'ben'))
  await explorer.fetchProfiles(true)
  post.mockResolvedValue({ status: 'liked' })
  explorer.likeFromSheet(somebody('cleo'))
  expect(throwCard).not.toHaveBeenCalled()
  explorer.likeFromSheet(somebody('ana'))
  await vi.waitFor(() => expect(likes()).toHaveLength(2))
  expect(throwCard).toHaveBeenCalledOnce()
  // The next swipe counts again.
  explorer.swipeLike(somebody('ana'))
  await vi.waitFor(() => expect(likes()).toHaveLength(3))
})

it('somebody blocked on another screen leaves the deck and its sheets, also when the page comes later', async () => {
  post.mockResolvedValue(page('ana', 'ben', 'cleo'))
  await explorer.fetchProfiles(true)
  explorer.profileSheetUser.value = somebody('ana')
  await block({ profile_secure_id: 'ana', reason: 'Other' })
  await vi.waitFor(() => expect(explorer.currentUser.value?.nickname).toBe('ben'))
  expect(explorer.profileSheetUser.value).toBeNull()
  // The service still lists Ana on this page; the deck must leave her out by itself.
  await explorer.fetchProfiles(true)
  expect(explorer.deck.queue.map(({ nickname }) => nickname)).toEqual(['ben', 'cleo'])
})

it('filters that change without a new search skip nobody on its next page', async () => {
  post.mockResolvedValueOnce(page(...Array.from({ length: 21 }, (_, n) => `m${n}`)))
  await explorer.fetchProfiles(true)
  // The offset counts people found under the old filters. Carried over to the new ones, it would
  // pass over people never shown, so the next page begins at 0.
  useExplorerFilters().filters.value.genders = ['Non-binary']
  post.mockResolvedValueOnce(page('ana'))
  await explorer.fetchProfiles()
  expect(post.mock.lastCall?.[0]).toContain('offset=0')
  expect(explorer.deck.queue.at(-1)?.nickname).toBe('ana')
})

it('a match is celebrated, but not before somebody who signed in since', async () => {
  post.mockResolvedValue({ status: 'match' })
  const { matchData } = useMatchCelebration()
  // Not awaited, so the session ends while the like is under way. Its match belongs to the one who
  // left and must not show; the same like in the new session does.
  const late = explorer.likeUser(somebody('ben'))
  tellSessionEnded()
  await late
  expect(matchData.value).toBeNull()
  await explorer.likeUser(somebody('ben'))
  expect(matchData.value?.theirName).toBe('ben')
})

it('a closed gate sends nothing, and whoever was meant is on top again afterwards', async () => {
  post.mockResolvedValueOnce(page('ana', 'ben', 'cleo'))
  await explorer.fetchProfiles(true)
  const throwRight = () => {
    // Taken before the like, because `advanceDeck` is told which card was thrown and where it lay.
    const thrown = {
      user: explorer.currentUser.value!,
      generation: explorer.deck.generation,
      position: explorer.deck.position,
    }
    explorer.swipeLike(thrown.user)
    explorer.advanceDeck(thrown)
  }
  const closed = { feature: 'like', resumeAction: 'like' }

  // Only the backend knows of it yet. Somebody else was passed on meanwhile.
  post.mockRejectedValueOnce({ status: 403, rawDetail: { error: 'feature_gate_blocked', gate: 'like' } })
  throwRight()
  // The deck now stands two past Ana, so a single step back would show Ben; closing the sheet has
  // to find Ana herself.
  explorer.deck.position++
  await vi.waitFor(() => expect(explorer.gateSheet.value).toMatchObject(closed))
  explorer.closeGateSheet()
  expect(explorer.currentUser.value?.nickname).toBe('ana')

  // This time the gate is known to be closed beforehand: the sheet opens at once, without the wait
  // used above, and no request goes out.
  get.mockResolvedValue({ gates: { can_like: false }, requirements: {} })
  await useFeatureGates().refresh(true)
  post.mockClear()
  throwRight()
  expect(explorer.gateSheet.value).toMatchObject(closed)
  explorer.closeGateSheet()
  expect([explorer.gateSheet.value, explorer.currentUser.value?.nickname]).toEqual([null, 'ana'])
  expect(post).not.toHaveBeenCalled()
})

it('a pass can be undone for five seconds; only then does the service hear of it', async () => {
  vi.useFakeTimers()
  post.mockResolvedValue(page('ana', 'ben'))
  await explorer.fetchProfiles(true)
  const { deck } = explorer
  const pass = () => {
    const passed = { user: explorer.currentUser.value!, generation: deck.generation, position: deck.position }
    explorer.passUser(passed)
    explorer.advanceDeck(passed)
  }
  pass()
  // One millisecond short of the limit the undo still works. The five seconds that follow send
  // nothing, so it also cancelled the waiting request.
  vi.advanceTimersByTime(4_999)
  explorer.undoPass()
  expect(explorer.currentUser.value?.nickname).toBe('ana')
  await vi.advanceTimersByTimeAsync(5_000)
  expect(likes()).toEqual([])
  // A new search finds them again.
  await explorer.fetchProfiles(true)
  expect(explorer.currentUser.value?.nickname).toBe('ana')
  pass()
  await vi.advanceTimersByTimeAsync(5_000)
  // Too late: the pass has been sent, so Ben stays on top.
  explorer.undoPass()
  expect(explorer.currentUser.value?.nickname).toBe('ben')
  expect(likes()).toHaveLength(1)
  vi.useRealTimers()
})

it('an undo brings back whom the last pass was about, also while that card flies', async () => {
  post.mockResolvedValue(page('ana', 'ben', 'cleo'))
  await explorer.fetchProfiles(true)
  const { deck } = explorer
  const held = () => ({
    user: explorer.currentUser.value!,
    generation: deck.generation,
    position: deck.position,
  })
  const first = held()
  explorer.passUser(first)
  explorer.advanceDeck(first)
  // Ben is passed but the deck hasn't moved on. The undo concerns him, the last one passed, and
  // must not bring Ana back.
  explorer.passUser(held())
  explorer.undoPass()
  expect(explorer.currentUser.value?.nickname).toBe('ben')
  // The second pass sends the first without its five seconds: `waitFor` gives up after one second
  // by default.
  await vi.waitFor(() => expect(likes()).toHaveLength(1))

  const second = held()
  explorer.passUser(second)
  explorer.advanceDeck(second)
  explorer.swipeLike(explorer.currentUser.value!)
  explorer.advanceDeck(held())
  explorer.undoPass()
  // Ben is on top after the undo; past him the deck is empty, since Cleo was liked and may not
  // come again.
  explorer.advanceDeck(held())
  expect(explorer.currentUser.value, 'whoever was liked meanwhile').toBeUndefined()
})

it('an undo shows nobody again whose card still flies', async () => {
  post.mockResolvedValue(page('ana', 'ben', 'cleo'))
  await explorer.fetchProfiles(true)
  const passed = { user: explorer.currentUser.value!, generation: explorer.deck.generation, position: 0 }
  explorer.passUser(passed)
  explorer.advanceDeck(passed)
  // No `advanceDeck` follows, so Ben's card is still flying when the undo comes. Having been
  // liked, he drops out of the queue while Ana returns.
  explorer.swipeLike(explorer.currentUser.value!)
  await vi.waitFor(() => expect(likes()).toHaveLength(1))
  explorer.undoPass()
  expect(explorer.deck.queue.map(({ nickname }) => nickname)).toEqual(['ana', 'cleo'])
})

it('whoever was liked on another screen has had their turn, those swiped before come again', async () => {
  post.mockResolvedValue(page('ana', 'ben', 'cleo'))
  await explorer.fetchProfiles(true)
  explorer.advanceDeck({
    user: explorer.currentUser.value!,
    generation: explorer.deck.generation,
    position: 0,
  })
  const left = Date.now()
  await decide({ target_profile_secure_id: 'ben', interaction_type: 'like' })
  // Only Ben leaves the queue; Ana was moved past without a decision, so `rewind` brings her back.
  explorer.leaveDecided(left)
  expect(explorer.currentUser.value?.nickname).toBe('cleo')
  explorer.rewind()
  expect(explorer.currentUser.value?.nickname).toBe('ana')
})

// Distance must exceed 0.35 × 400 = 140 px, so 140 itself fails; ten seconds keep speed out of it.
// Speed must exceed 0.5 px a millisecond: 60 / 100 = 0.6 throws, 100 / 250 = 0.4 doesn't.
it.each([
  // Pixels, milliseconds; the card is 400 px wide.
  [140, 10_000, false],
  [141, 10_000, true],
  [60, 100, true],
  [-60, 100, true],
  [100, 250, false],
])('a drag of %i px in %i ms throws the card: %s', (dx, duration, thrown) => {
  expect(isThrown(dx, duration, 400)).toBe(thrown)
})

it('only a touch that goes sideways is a drag, and its stamp grows with it', () => {
  expect([locksAxis(10, 0), locksAxis(11, 0), locksAxis(-30, 31), locksAxis(-30, 30)]).toEqual([
    false,
    true,
    false,
    true,
  ])
  // The stamp starts after 20 px and is full at 80: (50 - 20) / 60 = 0.5, while 200 is capped at
  // 1.
  expect([20, 50, -80, 200].map(stampStrength)).toEqual([0, 0.5, 1, 1])
})

it.each<[DiscoveryUserCard, (string | undefined)[]]>([
  [{}, [undefined]],
  [{ profile_photo: '/a.jpg' }, ['/a.jpg']],
  [{ photos: [], photo_urls: ['/b.jpg'], profile_photo: '/a.jpg' }, ['/a.jpg']],
  [{ photos: ['/a.jpg', { photo_url: 'https://x/b.jpg' }] }, ['/a.jpg', 'https://x/b.jpg']],
  [{ photo_urls: ['/a.jpg', '/b.jpg'], explorer_video_thumbnail_url: '/v.jpg' }, ['/v.jpg', '/b.jpg']],
  [
    { photo_urls: ['/a.jpg'], explorer_video_url: '/v.mp4', explorer_video_thumbnail_url: '/v.jpg' },
    ['/a.jpg'],
  ],
])('%o has the photos %o', (user, slots) => {
  expect(photoSlots(user)).toEqual(slots)
})

it('the card tells what both have in common and whether somebody is there', () => {
  const now = Date.parse('2027-01-10T12:00:00Z')
  const at = (last_active: string, more = {}) => activity({ last_active, ...more }, now)?.label
  // The dates lie 23 hours, 6 days and 9 days back. An unreadable one gives no label, and
  // `at_risk` silences even somebody online.
  expect([
    at('2027-01-09T13:00:00Z'),
    at('2027-01-04T12:00:00Z'),
    at('2027-01-01T12:00:00Z'),
    at('never'),
    at('', { online_status: 'idle' }),
    at('', { online_status: 'online', trust_tier: 'at_risk' }),
  ]).toEqual(['Active today', 'Active this week', undefined, undefined, 'Recently active', undefined])

  expect(attending({ shared_parties: [{ title: 'Rooftop' }, 'Beach'] })).toEqual({
    name: 'Rooftop',
    more: '+1 more',
  })
  expect(attending({ shared_parties: [], mutual_parties: ['Beach'] })).toEqual({ name: 'Beach' })
  expect(attending({ shared_parties: ['Beach'], trust_tier: 'at_risk' })).toBeUndefined()
  expect(interests({ shared_interest_names: ['Art', 'Tea', 'Surf'], shared_interests: 5 }).rest).toBe(
    '+3 more',
  )
  expect(interests({ shared_interest_names: ['Art', 'Tea', 'Surf'] }).rest).toBeUndefined()
  expect(interests({ shared_interests: 4 }).rest).toBe('4 shared interests')
  expect(['Casual friendship', 'Marriage', 'A dance'].map(goalSign)).toEqual(['✨', '💍', '💫'])
})
