/*
 * Tests what lies over the app when a match is found or a challenge arrives: the prompt, the
 * opening of an accepted challenge and the invite banner. Events are imitated with `tell`,
 * requests end in `post`, and navigation ends in `router.push`, so a case sends events, moves the
 * fake clock and reads the mocks. State from useQuickMatch() is shared between the mounted
 * components and the cases, which call it again to read or set it. Waiting a tick after an event
 * or a route change matters, since watchers and rendering run only then.
 */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest'
import { defineComponent, h, nextTick, shallowRef } from 'vue'
import { setPlaying } from '#core/page/playing.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { gameKeys } from '#core/storage/games.ts'
import { call } from '../calls/state.ts'
import GameInviteBanner from './GameInviteBanner.vue'
import QuickMatchPrompt from './QuickMatchPrompt.vue'
import { useMatchFound } from './useMatchFound.ts'
import { useQuickMatch } from './useQuickMatch.ts'

/**
 * Hoisted because vi.mock factories run before the imports are ready. For the same reason
 * `currentRoute` starts as a plain object and becomes a ref only in beforeEach.
 */
const router = vi.hoisted(() => ({ push: vi.fn(), currentRoute: {} as { value: object } }))
vi.mock(import('vue-router'), async original => ({ ...(await original()), useRouter: () => router as never }))
// Both ways of navigating end in the same mock, so one list of calls shows every step taken.
vi.mock(import('../links/go.ts'), () => ({ go: router.push }))
const post = vi.fn()
const toast = vi.fn()
const tell = (type: string, detail?: object) => window.dispatchEvent(new CustomEvent(type, { detail }))
const find = (selector: string) => document.body.querySelector<HTMLElement>(selector)
const press = (words: string) =>
  [...document.querySelectorAll('button')].find(button => button.textContent!.includes(words))!.click()

enableAutoUnmount(afterEach)
beforeEach(() => {
  vi.useFakeTimers()
  tellSessionEnded()
  router.push.mockReset()
  // A shallow ref reacts only when its `value` is replaced, so cases assign a whole new route
  // instead of changing a field of it.
  router.currentRoute = shallowRef({ name: 'explorer', query: {} })
  post.mockReset().mockResolvedValue({ status: 'searching' })
  vi.stubGlobal('ApiUtils', { post, get: async () => ({}) })
  // `show` and `showOnce` share one mock: an empty list of calls means that neither was used.
  vi.stubGlobal('ToastUtils', { show: toast.mockReset(), showOnce: toast })
  // Vitest runs a function returned from beforeEach as the cleanup after the case.
  return () => void vi.useRealTimers()
})

/**
 * The bodies of the decline requests alone; the request that starts a search goes through the same
 * mock.
 */
const declined = () => post.mock.calls.filter(([path]) => path.endsWith('/decline')).map(([, body]) => body)

/** The app's root first, as it happens. */
async function findMatch() {
  const setup = () => {
    useMatchFound()
    return () => h(QuickMatchPrompt)
  }
  mount(defineComponent({ setup }))
  await useQuickMatch().startSearch('lines')
  const match = { match_id: '5', game: 'lines', opponent: { nick_name: 'Ben' } }
  tell('lu:game-match-ready', match)
  // The same match is announced twice on purpose: it must still lead to one prompt and one
  // decline.
  tell('lu:game-match-ready', match)
  await nextTick()
}

test('a match that the search took is offered for 30 seconds, and opened by nobody else', async () => {
  await findMatch()
  expect(find('[role=dialog]')!.textContent).toContain('Ben · lines')
  await vi.advanceTimersByTimeAsync(29_900)
  // 100 ms before the end nothing has happened yet; the next step completes 29,900 + 100 = 30,000
  // ms.
  expect([router.push.mock.calls, toast.mock.calls, declined()]).toEqual([[], [], []])
  await vi.advanceTimersByTimeAsync(100)
  expect(declined()).toEqual([{ match_id: '5' }])
})

/** They were sent from here. */
function acceptChallenges(...matches: string[]) {
  // The stored entry joins game and recipient, matching `game_id` and `to_profile_secure_id` of
  // the invites below. Change one and the other has to follow.
  localStorage.setItem(gameKeys.sentHere, '["lines ben"]')
  const invites = matches.map(match_id => ({ match_id, game_id: 'lines', to_profile_secure_id: 'ben' }))
  // Replaces the stub of beforeEach, whose `get` answers without invites; `post` stays the same
  // mock.
  vi.stubGlobal('ApiUtils', { post, get: async () => ({ invites }) })
}

test('an accepted challenge leads into its game, but not back to who has been there meanwhile', async () => {
  acceptChallenges('6', '7')
  const setup = () => {
    useMatchFound()
    return () => null
  }
  mount(defineComponent({ setup }))
  const match = { match_id: '6', game: 'lines' }
  tell('lu:game-match-ready', match)
  await vi.advanceTimersByTimeAsync(800)
  expect(router.push).toHaveBeenCalledTimes(1)

  // The second match is announced, but the player visits its page and leaves again before the 800
  // ms that sufficed for the first have passed. It must not call them back.
  tell('lu:game-match-ready', { ...match, match_id: '7' })
  for (const [name, query] of [
    ['game-player', { match: '7' }],
    ['games', {}],
  ] as const) {
    router.currentRoute.value = { name, query }
    // Without a tick between the two routes, a watcher would see only the last one and miss the
    // visit.
    await nextTick()
  }
  await vi.advanceTimersByTimeAsync(800)
  expect(router.push).toHaveBeenCalledTimes(1)
})

test.each<[string, { match?: string }]>([
  ['a match that they play: the next one opens after its result', { match: '5' }],
  ['a run of their own: the match opens after it', {}],
])('nobody is called out of %s', async (_, query) => {
  acceptChallenges('8')
  const setup = () => {
    useMatchFound()
    return () => null
  }
  mount(defineComponent({ setup }))
  router.currentRoute.value = { name: 'game-player', query }
  setPlaying(true)
  tell('lu:game-match-ready', { match_id: '8', game: 'lines' })
  // Far longer than the 800 ms after which a match opens otherwise, so it is the playing that
  // holds it back.
  await vi.advanceTimersByTimeAsync(5000)
  expect([router.push.mock.calls, toast.mock.calls]).toEqual([[], []])
  setPlaying(false)
  await vi.advanceTimersByTimeAsync(800)
  // With a match in the query, the end of playing is not enough and the result page has to come
  // first. Without one, the match opens right away.
  expect(router.push).toHaveBeenCalledTimes(query.match ? 0 : 1)
  router.currentRoute.value = { name: 'game-result', query: {} }
  await vi.advanceTimersByTimeAsync(800)
  // One call in total for both cases: the first gets its only one here, the second must not get
  // another.
  expect(router.push).toHaveBeenCalledTimes(1)
})

test('a screen that opens matches itself comes first; after it, the 30 seconds begin anew', async () => {
  const { autoNavigate } = useQuickMatch()
  autoNavigate.value = true
  await findMatch()
  // Longer than the 30 seconds of an offer: had they been running meanwhile, the match would be
  // declined by now.
  await vi.advanceTimersByTimeAsync(40_000)
  expect(find('[role=dialog]')).toBeNull()
  autoNavigate.value = false
  await nextTick()
  expect(find('[role=dialog]')!.textContent).toContain('30s')
  // Who has just tapped at something else hasn't seen it yet.
  press('Play now')
  expect(router.push).not.toHaveBeenCalled()
  // Half a second after the prompt has appeared, the same tap counts.
  await vi.advanceTimersByTimeAsync(500)
  press('Play now')
  const player = { name: 'game-player', params: { gameId: 'lines' }, query: { match: '5' } }
  expect(router.push.mock.calls).toEqual([[player]])
})

it('takes the phone’s way back for a no', async () => {
  await findMatch()
  tell('close-topmost-sheet')
  // Moving the clock by 0 ms lets pending promises and due timers run, without using up any of the
  // offer's time.
  await vi.advanceTimersByTimeAsync(0)
  expect(declined()).toEqual([{ match_id: '5' }])
})

it('stays behind a call, where the time runs on', async () => {
  // The call state belongs to a module and outlives the case, so it has to be set back to idle, as
  // happens below.
  call.callState = 'connected'
  await findMatch()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(find('[role=dialog]')).toBeNull()
  call.callState = 'idle'
  await nextTick()
  // 30 seconds less the 10 that passed behind the call.
  expect(find('[role=dialog]')!.textContent).toContain('20s')
})

it('doesn’t ask about, or decline, a match that is being played', async () => {
  await findMatch()
  // The route itself says that match 5 is being played, which takes it out of `pendingMatch`.
  // After 60 seconds, twice the time of an offer, there is still no decline.
  router.currentRoute.value = { name: 'game-player', query: { match: '5' } }
  await vi.advanceTimersByTimeAsync(60_000)
  expect([useQuickMatch().pendingMatch.value, declined()]).toEqual([null, []])
})

const invite = { id: 7, from: 'Ben', game: 'lines' }
/**
 * Announces the same challenge twice, a second apart, and returns right after the second time.
 * Cases therefore count their time from the last announcement.
 */
async function challenge(detail: object = invite) {
  mount(GameInviteBanner)
  tell('games:invite', detail)
  await vi.advanceTimersByTimeAsync(1000)
  tell('games:invite', detail)
  await nextTick()
}

test('a challenge shows for 45 seconds from its last announcement, and not on the games tab', async () => {
  await challenge()
  // 45,900 ms after the first announcement, but only 44,900 after the second: the banner would be
  // gone if the first one counted.
  await vi.advanceTimersByTimeAsync(44_900)
  // Withdrawing challenge 8 must not close the banner of challenge 7.
  tell('games:invite-cancelled', { id: 8 })
  await nextTick()
  expect(find('[role=alert]')).not.toBeNull()
  await vi.advanceTimersByTimeAsync(100)
  expect(find('[role=alert]')).toBeNull()
  router.currentRoute.value = { name: 'games' }
  tell('games:invite', invite)
  await nextTick()
  expect(find('[role=alert]')).toBeNull()
})

it('takes an impatient second tap for the same answer', async () => {
  await challenge()
  // Kept in a variable so that the second click reaches the very same element while the banner is
  // leaving.
  const answer = [...document.querySelectorAll('button')].find(button => button.textContent === 'Decline')!
  answer.click()
  await nextTick()
  // The banner is still on its way out.
  answer.click()
  expect(post.mock.calls.map(([path]) => path)).toEqual(['/api/games/findme/invites/7/decline'])
})

test.each([
  [30, true],
  [31, false],
])('pushed up by %i pixels, a challenge stays: %s', async (way, stays) => {
  await challenge()
  const touch = (type: string, clientY: number) =>
    find('[role=alert]')!.dispatchEvent(Object.assign(new Event(type), { touches: [{ clientY }] }))
  touch('touchstart', 90)
  // Starting at 90, a way of 30 ends at 60 and the banner stays; a way of 31 ends at 59 and
  // dismisses it.
  touch('touchmove', 90 - way)
  // Counted as a movement, this 0 would make a way of 90 pixels and dismiss the banner in both
  // cases. Only touchmove may decide.
  touch('touchend', 0)
  await nextTick()
  expect(!!find('[role=alert]')).toBe(stays)
})

// A reason from the server is shown if it is text of up to 100 characters. A longer one, or an
// object, gives way to the general words.
test.each([
  ['x'.repeat(100), 'x'.repeat(100)],
  ['x'.repeat(101), 'Could not accept the challenge'],
  [{ reason: 'gone' }, 'Could not accept the challenge'],
])('an answer refused with %j leads to the games', async (rawDetail, text) => {
  await challenge()
  post.mockRejectedValue({ status: 404, rawDetail })
  press('Play')
  await vi.advanceTimersByTimeAsync(0)
  expect(toast).toHaveBeenCalledWith(text, 'error', undefined)
  expect(router.push.mock.calls).toEqual([[{ name: 'games' }]])
})

it('takes up no challenge for somebody who has yet to leave another match', async () => {
  await challenge()
  router.currentRoute.value = { name: 'game-player', query: { match: '5' } }
  // Vue Router's push resolves with a failure, instead of rejecting, when a guard holds the
  // navigation. The banner has to look at the result to notice it.
  router.push.mockResolvedValue(new Error('held'))
  press('Play')
  await vi.advanceTimersByTimeAsync(0)
  // No answer was posted, so the challenge remains open; its id travels in the query, as a string,
  // to be taken up later.
  expect([post.mock.calls, router.push.mock.calls]).toEqual([
    [],
    [[{ name: 'games', query: { invite: '7' } }]],
  ])
})

it('opens no game for somebody who signed out while the answer was on its way', async () => {
  localStorage.setItem('jwt', `x.${btoa(JSON.stringify({ uid: 1 }))}.x`)
  await challenge()
  post.mockResolvedValue({ match_id: '9' })
  press('Play')
  // The token goes after the request was sent and before its answer is handled, as promises settle
  // only in the next step.
  localStorage.removeItem('jwt')
  await vi.advanceTimersByTimeAsync(0)
  expect(router.push).not.toHaveBeenCalled()
})
