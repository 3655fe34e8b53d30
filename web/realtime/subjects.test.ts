/*
 * Feeds backend events into a fake connection and checks what the page does in answer: window
 * events, notices, the sign-out and the entry into a match. `beforeEach` binds the subjects'
 * listeners straight to that connection and puts stubs on `window`, so a test calls `arrive` and
 * then looks at the stubs, at `told` or at what is stored. Time is faked: a delay that follows an
 * event passes only when the test advances it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { ToastUtilsModule } from '#core/globals/interface.ts'
import type { ApiUtilsModule, AuthUtilsModule } from '#core/globals/session.ts'
import { gameKeys } from '#core/storage/games.ts'
import { FakeConnection, tokenFor } from './fake-connection.ts'
import { SocketManager } from './manager.ts'
import { bindSubjects } from './subjects.ts'

const logout = vi.fn()
const endSession = vi.fn()
const showOnce = vi.fn()
const told: string[] = []
let connection: FakeConnection
let manager: SocketManager
let isSigningIn: boolean

beforeEach(() => {
  vi.useFakeTimers()
  // The mocks above are shared by all tests here; without this, calls from one would count in the
  // next.
  vi.clearAllMocks()
  localStorage.setItem('jwt', tokenFor(1))
  isSigningIn = false
  window.AuthUtils = {
    logout,
    getStoredToken: () => localStorage.getItem('jwt'),
  } as unknown as AuthUtilsModule
  window.ApiUtils = {
    isAuthHandoffInFlight: () => isSigningIn,
    _handleAuthFailure: endSession,
  } as unknown as ApiUtilsModule
  window.ToastUtils = { showOnce, showToast: vi.fn() } as unknown as ToastUtilsModule
  for (const level of ['log', 'warn', 'debug'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  told.length = 0
  manager = new SocketManager()
  // Counts the attempts to connect without making any. As the real method never runs, `sentToken`
  // stays empty and the unmocked `isOutdated` answers false.
  vi.spyOn(manager, 'initialize').mockResolvedValue(null)
  connection = new FakeConnection()
  connection.connected = true
  manager.socket = connection
  window.GlobalSocketManager = manager
  bindSubjects(connection)
  const hear = ({ type }: Event) => void told.push(type)
  window.addEventListener('lu:token-expired', hear)
  // Vitest runs a function returned from `beforeEach` after the test. If `hear` stayed on the
  // window, the next test would find each event in `told` twice.
  return () => {
    window.removeEventListener('lu:token-expired', hear)
    vi.useRealTimers()
    delete window.GlobalSocketManager
    delete window.AuthUtils
    delete window.ApiUtils
    delete window.ToastUtils
  }
})

test('an expired session is signed out after its notice', () => {
  connection.arrive('token_expired')
  expect([connection.connected, told]).toEqual([false, ['lu:token-expired']])
  // The notice gets its full 1500 ms: no sign-out at 1499, exactly one with the next millisecond.
  vi.advanceTimersByTime(1499)
  expect(logout).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(logout).toHaveBeenCalledOnce()
})

test('the app ends an expired session by itself, without leaving the page', () => {
  window.__LU_MOBILE_SPA__ = true
  connection.arrive('token_expired')
  // Removed before the 1500 ms are over, so the app has to be recognised when the event arrives. A
  // check made only once the time is up would sign out here.
  delete window.__LU_MOBILE_SPA__
  vi.advanceTimersByTime(1500)
  expect([told, logout.mock.calls]).toEqual([['lu:token-expired'], []])
})

test('whoever signs in while the notice shows stays signed in, and connected', () => {
  connection.arrive('token_expired')
  // Another token than the one stored when the event came. That difference marks a new sign-in;
  // with the same token the wait ends in `logout`.
  localStorage.setItem('jwt', tokenFor(1, 1800))
  vi.advanceTimersByTime(1500)
  expect(logout).not.toHaveBeenCalled()
  expect(manager.initialize).toHaveBeenCalledOnce()
})

test('a sign-in elsewhere ends the session, but not one that is just being made or newer', () => {
  isSigningIn = true
  connection.arrive('session_invalidated')
  isSigningIn = false
  // The first event falls into a sign-in under way, the second meets a connection whose token is
  // outdated. Neither may close anything; the third, with both conditions off, does.
  const outdated = vi.spyOn(manager, 'isOutdated').mockReturnValue(true)
  connection.arrive('session_invalidated')
  expect([connection.connected, endSession.mock.calls, told]).toEqual([true, [], []])
  outdated.mockReturnValue(false)
  connection.arrive('session_invalidated')
  expect(connection.connected).toBe(false)
  expect(endSession).toHaveBeenCalledExactlyOnceWith('Session expired - logged in elsewhere')
  expect(told).toEqual(['lu:token-expired'])
})

test('the window is told once', () => {
  const hear = vi.fn()
  window.addEventListener('games:invite-cancelled', hear)
  connection.arrive('game_invite_cancelled', { id: 7 })
  window.removeEventListener('games:invite-cancelled', hear)
  expect(hear).toHaveBeenCalledOnce()
  expect(hear.mock.calls[0]![0].detail).toEqual({ id: 7 })
})

// The rows cover the fallbacks: `game_label` wins over `game`, a missing sender becomes "Someone",
// and an event without any payload must still give a whole sentence.
test.each([
  ['game_invite', { from: 'Ben', game: 'lines' }, '🎮 Ben invited you to play lines!'],
  ['game_invite', { game: 'lines', game_label: 'Duel' }, '🎮 Someone invited you to play Duel!'],
  ['game_nudge', undefined, '🎮 Someone nudged you: "a game" challenge is waiting!'],
  ['game_invite_declined', { declined_by: '<b>Ben' }, '🎮 <b>Ben declined your game challenge.'],
] as const)('%s with %j', (event, payload, text) => {
  connection.arrive(event, payload)
  expect(showOnce).toHaveBeenCalledExactlyOnceWith(text, 'info')
})

/** What the service knows of challenges. Those to Ben were sent from here. */
function knowChallenges(known: { sent?: object[]; received?: object[] }) {
  // An entry is the game id and the profile id with a space between, here those of `toBen`. It
  // marks the challenge as sent from this browser.
  localStorage.setItem(gameKeys.sentHere, '["lines ben"]')
  const get = async (path: string) => ({
    invites: (path.endsWith('/sent') ? known.sent : known.received) ?? [],
  })
  // Added to the stub from `beforeEach` instead of replacing it, so that its other methods stay.
  Object.assign(window.ApiUtils!, { get })
}
const toBen = { id: 5, game_id: 'lines', to_profile_secure_id: 'ben' }

test('a match is announced unless somebody takes it over, or no page is known for its game', async () => {
  const match = { match_id: 'm 1', game: 'lines' }
  knowChallenges({ sent: [{ ...toBen, match_id: 'm 1' }] })
  // Plays a page that claims the match during the window event. The flag is deleted as soon as
  // `arrive` returns, so it only counts if it is read right after the dispatch.
  const take = () => {
    window.__LU_QM_HANDLED_MATCH__ = match.match_id
  }
  window.addEventListener('lu:game-match-ready', take, { once: true })
  connection.arrive('match_ready', match)
  delete window.__LU_QM_HANDLED_MATCH__
  // Plain objects inherit a `constructor`, so a careless lookup by game id would find something
  // for it. The event after this one lacks a `match_id`. Both must stay silent.
  connection.arrive('match_ready', { ...match, game: 'constructor' })
  connection.arrive('match_ready', { game: 'lines' })
  await vi.advanceTimersByTimeAsync(500)
  expect(showOnce).not.toHaveBeenCalled()
  connection.arrive('match_ready', match)
  await vi.advanceTimersByTimeAsync(500)
  expect(showOnce).toHaveBeenCalledExactlyOnceWith('Match found! Playing lines', 'success')
  // Drops what is still scheduled 500 ms after the announcement, so that it doesn't run on.
  vi.clearAllTimers()
})

// The last column holds the ids that the window hears as cancelled. Challenge 5 was received, so
// it is withdrawn and nothing is entered; the one sent to Ben leads to match 9 without a
// cancellation.
test.each([
  ['on another device of the same person: they stay', { received: [{ id: 5, match_id: '9' }] }, [5]],
  ['by the other side: they enter the match', { sent: [{ ...toBen, match_id: '9' }] }, []],
])('a challenge was taken up %s', async (_, known, answered) => {
  knowChallenges(known)
  const heard: unknown[] = []
  const hear = ({ detail }: WindowEventMap['games:invite-cancelled']) => heard.push(detail?.id)
  window.addEventListener('games:invite-cancelled', hear)
  connection.arrive('match_ready', { match_id: '9', game: 'lines' })
  await vi.advanceTimersByTimeAsync(1500)
  window.removeEventListener('games:invite-cancelled', hear)
  expect([heard, localStorage.getItem(gameKeys.enteredMatch)]).toEqual([
    answered,
    answered.length ? null : '9',
  ])
})
