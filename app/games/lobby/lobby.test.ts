/*
 * Follows a lobby search from its request to the opened match, and checks the words shown
 * meanwhile. `open` sets the route and runs the composable in an effect scope of its own, so that
 * stopping the scope stands for leaving the lobby. A match is announced through a window event, as
 * `announce` does, and opens only after a short wait on the fake clock.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest'
import { effectScope, shallowRef } from 'vue'
import type { GamesCatalogModule } from '#core/globals/games.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { useQuickMatch } from '../useQuickMatch.ts'
import { lobbyGame } from './lobby-games.ts'
import { searchWords } from './search-words.ts'
import { useLobbySearch } from './useLobbySearch.ts'

const router = vi.hoisted(() => ({ push: vi.fn(), replace: vi.fn(), currentRoute: {} as { value: object } }))
vi.mock('vue-router', async original => ({ ...(await original<object>()), useRouter: () => router }))
const post = vi.fn<(path: string, body: object) => Promise<unknown>>()

/**
 * In snake, while the lobby is for lines, so the test shows which game is opened.
 */
const found = { match_id: '5', game: 'snake' }
const announce = () => window.dispatchEvent(new CustomEvent('lu:game-match-ready', { detail: found }))

let scope: ReturnType<typeof effectScope>
const open = (query = {}) => {
  router.currentRoute = shallowRef({ name: 'game-lobby', params: { gameId: 'lines' }, query })
  scope = effectScope()
  return scope.run(() => useLobbySearch('lines'))!
}
beforeEach(() => {
  vi.useFakeTimers()
  for (const each of [router.push, router.replace]) each.mockReset()
  post.mockReset().mockResolvedValue({ status: 'searching' })
  vi.stubGlobal('ApiUtils', { post, get: async () => ({}) })
  const games = ['snake', 'lines'].map(id => ({ id, duel: true }))
  vi.stubGlobal('GamesCatalog', { duel: () => games, get: () => games[1] } as unknown as GamesCatalogModule)
})
afterEach(() => {
  scope.stop()
  // The quick match state outlives the scope, as the test of an early leave shows, so it has to be
  // cleared between tests.
  tellSessionEnded()
  vi.useRealTimers()
})

it('opens the match that it finds, in whichever game', async () => {
  const lobby = open({ any: '1' })
  await lobby.search()
  // With `any` in the address every duel game is searched, and the lobby's own game is merely
  // preferred.
  expect(post.mock.lastCall![1]).toEqual({ game_ids: ['snake', 'lines'], preferred_game_id: 'lines' })
  announce()
  // Announced twice on purpose: the match must still be opened once.
  announce()
  // The match opens 600 milliseconds after it is found; at 599 nothing has been pushed.
  await vi.advanceTimersByTimeAsync(599)
  // No second search begins meanwhile.
  expect([lobby.status.value, router.push.mock.calls]).toEqual(['matched', []])
  await vi.advanceTimersByTimeAsync(1)
  expect(router.push.mock.calls).toEqual([
    [{ name: 'game-player', params: { gameId: 'snake' }, query: { match: '5' } }],
  ])
})

it('leaves a match to the app’s own question when somebody goes before it opens', async () => {
  const lobby = open({ any: '1' })
  await lobby.search()
  announce()
  await flushPromises()
  // Stopped before the 600 milliseconds are over, so the lobby never navigates. The match stays in
  // `pendingMatch`, with `autoNavigate` off.
  scope.stop()
  await vi.advanceTimersByTimeAsync(1000)
  const { pendingMatch, autoNavigate } = useQuickMatch()
  expect([router.push.mock.calls, pendingMatch.value, autoNavigate.value]).toEqual([[], found, false])
})

it('searches by itself once for each push', async () => {
  open({ autosearch: '1' })
  await flushPromises()
  // The flag is taken out of the address, so that returning to it doesn't start another search.
  expect(router.replace.mock.calls).toEqual([[{ name: 'game-lobby', params: { gameId: 'lines' } }]])
  expect(post).toHaveBeenCalledOnce()
  // Another push, while the search runs.
  router.currentRoute.value = { ...router.currentRoute.value }
  await flushPromises()
  expect([router.replace.mock.calls.length, post.mock.calls.length]).toEqual([2, 1])
})

/**
 * Nine seconds is the last count that goes unmentioned; the next case starts at ten.
 */
const quiet = { phase: 'looking', scope: 'this', elapsed: 9, backgrounded: false, playersOnline: 0 } as const
test.each([
  [{}, 'Searching for an opponent…', "Keep browsing — we'll tell you when someone's found"],
  [
    { scope: 'any', elapsed: 10, backgrounded: true },
    'Searching across all games…',
    '10 seconds · Searching while you browse',
  ],
  [
    { phase: 'quiet', elapsed: 45, playersOnline: 3 },
    "It's quiet right now",
    '45 seconds · 3 online · still trying',
  ],
] as const)('a search with %j says "%s"', (search, title, line) => {
  expect(searchWords({ ...quiet, ...search })).toEqual({ title, line })
})

test('a game that nobody knows has a lobby, too', () => {
  expect(lobbyGame('racer').name).toBe('Racer')
  // Every plain object inherits `constructor`, so this id shows that inherited names don't pass
  // for games.
  expect(lobbyGame('constructor')).toMatchObject({ id: 'constructor', name: 'constructor', emoji: '🎮' })
})
