/*
 * Runs the composables behind the games tab and the wording of its quick-play button against a
 * fake router, backend, toast and clock. `open` mounts an empty component whose setup calls the
 * three hub composables, because they rely on a component's scope for cleanup, and returns their
 * refs and functions together. What the backend says comes from `invites`, `get` and `post`, which
 * a test changes before the step that is to notice it. Timers run only when a test advances them.
 */
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest'
import { shallowRef } from 'vue'
import type { SentRow } from '#core/games/challenge-rows.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { quickPlayWords } from './quick-play-words.ts'
import { useHub } from './useHub.ts'
import { useNamedChallenge } from './useNamedChallenge.ts'
import { useReceived } from './useReceived.ts'
import { useSent } from './useSent.ts'

/**
 * Hoisted because `vi.mock` is moved above the imports, so its factory couldn't use an ordinary
 * constant here.
 */
const router = vi.hoisted(() => ({ push: vi.fn(), replace: vi.fn(), currentRoute: {} as { value: object } }))
vi.mock('vue-router', async original => ({ ...(await original<object>()), useRouter: () => router }))

/** What the backend lists as received. */
let invites: object[]
/**
 * `invites` is read at each call, so assigning a new list changes the next answer, not one already
 * given.
 */
const get = vi.fn(async (path: string): Promise<unknown> => (path.endsWith('pending') ? { invites } : {}))
const post = vi.fn<(path: string) => Promise<unknown>>()
const said = vi.fn()

enableAutoUnmount(afterEach)
beforeEach(() => {
  vi.useFakeTimers()
  // Lists loaded by one test would otherwise still be there in the next.
  tellSessionEnded()
  router.push.mockReset().mockResolvedValue(undefined)
  router.replace.mockReset()
  // The reset brings back the implementation given to `vi.fn`, so a rejection set by one test ends
  // with it.
  get.mockReset()
  // The match is in snake while the challenge names lines, so a test can tell which of the two is
  // followed.
  post.mockReset().mockResolvedValue({ match_id: '9', game: 'snake' })
  vi.stubGlobal('ApiUtils', { get, post })
  vi.stubGlobal('ToastUtils', { show: said.mockReset() })
  vi.stubGlobal('GamesCatalog', {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  invites = [{ id: 1, from: 'Ben', game_id: 'lines', status: 'pending' }]
  // Vitest calls a function returned from `beforeEach` once the test is over.
  return () => vi.useRealTimers()
})

async function open() {
  let made!: ReturnType<typeof useHub> & ReturnType<typeof useReceived> & ReturnType<typeof useSent>
  const screen = mount({
    setup() {
      made = { ...useHub(), ...useReceived(), ...useSent() }
    },
    template: '<i />',
  })
  await flushPromises()
  // `shown` reads the computed list at each call, so it can be compared before and after a step.
  return { ...made, screen, shown: () => made.inboxInvites.value.map(({ id }) => id) }
}

it('shows no challenge that was answered, and tells a failure from an empty list', async () => {
  // The list has arrived but holds nothing pending: the inbox is empty without being a failure.
  invites = [{ id: 1, status: 'accepted' }]
  const { shown, hasFailed, isWaiting } = await open()
  expect([shown(), hasFailed.value, isWaiting.value]).toEqual([[], false, false])
  // With the earlier lists still held, nothing would be missing, and the failed reading wouldn't
  // count as a failure.
  tellSessionEnded()
  get.mockRejectedValue(new Error('500'))
  const again = await open()
  expect([again.hasFailed.value, again.isWaiting.value]).toEqual([true, false])
  // Not awaited: a new reading clears the error at once, and its own rejection has not come in
  // yet.
  again.retry()
  expect(again.isWaiting.value).toBe(true)
})

it('accepts a challenge once, and leads into the game that the match is in', async () => {
  const { accept, shown, inboxInvites } = await open()
  const [row] = inboxInvites.value
  // The first call sets `accepting` before its first await, so the second returns without a
  // request.
  await Promise.all([accept(row!), accept(row!)])
  expect(post.mock.calls.map(([path]) => path)).toEqual(['/api/games/findme/invites/1/accept'])
  expect(router.push.mock.calls).toEqual([
    [{ name: 'game-player', params: { gameId: 'snake' }, query: { match: '9' } }],
  ])
  expect(shown()).toEqual([])
})

it('says why a challenge can’t be accepted, and whether it still stands', async () => {
  const { accept, shown, inboxInvites } = await open()
  post.mockRejectedValue({ status: 404, detail: 'This challenge is no longer available' })
  // Emptied after `open`, so the row is there to be accepted and only a new reading can take it
  // away.
  invites = []
  await accept(inboxInvites.value[0]!)
  await flushPromises()
  expect(said.mock.calls[0]!.slice(0, 2)).toEqual(['This challenge is no longer available', 'error'])
  expect([shown(), router.push.mock.calls]).toEqual([[], []])
})

test('a no can be taken back for five seconds', async () => {
  const { decline, undo, shown, inboxInvites, pendingDeclines } = await open()
  decline(inboxInvites.value[0]!)
  expect([shown(), [...pendingDeclines.keys()]]).toEqual([[], [1]])
  // One millisecond before the no is sent. The next 5000 pass the moment it was due, which shows
  // that undo cleared the timer as well as the entry.
  await vi.advanceTimersByTimeAsync(4999)
  undo(1)
  await vi.advanceTimersByTimeAsync(5000)
  expect([shown(), pendingDeclines.size, post.mock.calls]).toEqual([[1], 0, []])
})

// Each expected pair is the inbox while the request runs, then after its answer.
test.each([
  ['sent', undefined, [[], []]],
  // The backend still holds it.
  ['refused', { status: 500 }, [[], [1]]],
])('a declined challenge stays away while its no is %s', async (_, failure, expected) => {
  const { decline, shown, inboxInvites } = await open()
  let answer = () => {}
  post.mockReturnValue(
    new Promise((done, fail) => {
      answer = () => (failure ? fail(failure) : done({}))
    }),
  )
  decline(inboxInvites.value[0]!)
  await vi.advanceTimersByTimeAsync(5000)
  // The timer has removed the id from `pendingDeclines`; now `declining` alone keeps the row
  // hidden.
  const during = shown()
  if (!failure) invites = []
  answer()
  await flushPromises()
  expect([during, shown()]).toEqual(expected)
  expect(post.mock.calls.map(([path]) => path)).toEqual(['/api/games/findme/invites/1/decline'])
})

// Status 429 and the reason `nudge_cooldown` both count as too soon. Otherwise the backend's own
// text is shown, and a `detail` that isn't text gives way to the general words.
test.each([
  [{ status: 429 }, 'Already nudged — try again later', 'warning'],
  [{ status: 400, rawDetail: { reason: 'nudge_cooldown' } }, 'Already nudged — try again later', 'warning'],
  [{ status: 404, detail: 'This challenge is over' }, 'This challenge is over', 'error'],
  [{ status: 500, detail: {} }, 'Could not send nudge', 'error'],
])('a nudge that ends with %j', async (failure, words, type) => {
  const { nudge, nudging } = await open()
  post.mockRejectedValue(failure)
  await nudge({ id: 3 } as SentRow)
  // The id must be released after a failure too, or this challenge would stay marked as being
  // nudged.
  expect([said.mock.lastCall!.slice(0, 2), nudging.has(3)]).toEqual([[words, type], false])
})

test('whoever leaves the screen for good declines nothing', async () => {
  const { decline, screen, inboxInvites } = await open()
  decline(inboxInvites.value[0]!)
  // Disposing the scope clears the timers of unsent declines; the ten seconds are twice the time
  // for undoing.
  screen.unmount()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(post).not.toHaveBeenCalled()
})

// `parseInt` keeps leading digits, so 12abc gives 12, while 0 and NaN are both falsy and leave the
// address untouched.
test.each([
  ['17', 17],
  ['12abc', 12],
  ['0', undefined],
  ['abc', undefined],
])('the address names challenge %j', async (invite, id) => {
  // A ref, because the composable watches the route. The fake `replace` doesn't change it, so the
  // watcher runs just once.
  router.currentRoute = shallowRef({ name: 'games', query: { invite, more: '1' } })
  const show = vi.fn()
  const screen = mount({ setup: () => ({ named: useNamedChallenge(show) }), template: '{{ named }}' })
  expect([screen.text(), show.mock.calls.length]).toEqual([id ? String(id) : '', id ? 1 : 0])
  expect(router.replace.mock.calls).toEqual(id ? [[{ name: 'games', query: { more: '1' } }]] : [])
  await vi.advanceTimersByTimeAsync(5000)
  expect(screen.text()).toBe('')
})

const still = {
  isSearching: false,
  backgrounded: false,
  searchPhase: 'idle',
  elapsedSeconds: 0,
  status: 'idle',
  endReason: null,
  total: 0,
  playersOnline: 0,
}
const searching = { ...still, isSearching: true, searchPhase: 'looking' }
const found = "Keep browsing — we'll tell you when someone's found"
// The rows also pin the precedence: a search that timed out outranks people who are looking, and
// those outrank people who are online. Nine seconds go unmentioned, ten are told.
test.each<[object, title: string, text: string]>([
  [still, 'Quick Play', 'Match with anyone online · any game'],
  [{ playersOnline: 4 }, 'Quick Play', '4 online now · any game'],
  [{ playersOnline: 4, total: 1 }, 'Quick Play', '1 looking for a match — join instantly'],
  [
    { status: 'timedout', endReason: 'empty', total: 1 },
    'Quick Play',
    'No one turned up · tap to look again',
  ],
  [{ status: 'timedout', endReason: 'connection' }, 'Quick Play', 'Connection dropped — tap to rejoin'],
  [{ ...searching, elapsedSeconds: 9 }, 'Looking for an opponent…', found],
  [{ ...searching, elapsedSeconds: 10 }, 'Looking for an opponent…', `10 seconds · ${found}`],
  [
    { ...searching, searchPhase: 'quiet', elapsedSeconds: 75 },
    "It's quiet — still looking…",
    '75 seconds · Still trying — tap Stop any time',
  ],
  [{ ...searching, backgrounded: true }, 'Looking in the background…', found],
])('quick play with %j', (search, title, text) => {
  expect(quickPlayWords({ ...still, ...search })).toMatchObject({ title, text })
})
