/*
 * Checks SocketManager without a backend: window.io is a factory that keeps each FakeConnection in
 * made, and the session is a token in localStorage. The clock is fake, so waits pass only when a
 * test moves it. The first tests look at whether and when a connection is made. The later ones
 * begin with connected(), then change the token or play events, and read from the connection's
 * calls what the manager did.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type {
  ApiUtilsModule,
  AppConfigRecord,
  AuthUtilsModule,
  ProfileCacheModule,
} from '#core/globals/session.ts'
import { FakeConnection, tokenFor } from './fake-connection.ts'
import { SocketManager } from './manager.ts'

const made: FakeConnection[] = []
const refreshToken = vi.fn<() => Promise<boolean>>()
const store = (token: string) => localStorage.setItem('jwt', token)

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  made.length = 0
  // Also drops implementations that a test has set. False stands for a refresh that brought no new
  // token, unless a test says otherwise.
  refreshToken.mockReset().mockResolvedValue(false)
  // The options are kept because they hold the auth callback that handshake() asks for the token.
  window.io = (_, options) => {
    made.push(new FakeConnection(options))
    return made.at(-1)!
  }
  window.AppConfig = { API_BASE_URL: 'https://api.test' } as AppConfigRecord
  window.ApiUtils = { refreshToken } as unknown as ApiUtilsModule
  window.__LU_MOBILE_SPA__ = true
  vi.stubGlobal('fetch', vi.fn().mockResolvedValue({}))
  for (const level of ['log', 'warn', 'error', 'debug'] as const)
    vi.spyOn(console, level).mockImplementation(() => {})
  return () => {
    vi.useRealTimers()
    delete window.Capacitor
    delete window.ApiUtils
    delete window.AuthUtils
    delete window.ProfileCache
  }
})

async function connected(token = tokenFor(1)) {
  store(token)
  const manager = new SocketManager()
  await manager.initialize()
  const connection = made[0]!
  // Plays the client library, which asks for the token before it connects. The order matters: the
  // token is sent first, then the connect event arrives.
  connection.handshake()
  connection.arrive('connect')
  return { manager, connection }
}

test('a token that is about to run out is refreshed first, once for all who ask for the connection', async () => {
  // Five seconds are too few to connect with; the 900 s that tokenFor() gives by default need no
  // refresh.
  store(tokenFor(1, 5))
  refreshToken.mockImplementation(async () => {
    store(tokenFor(1))
    return true
  })
  const manager = new SocketManager()
  const [one, other] = await Promise.all([manager.initialize(), manager.initialize()])
  expect(refreshToken).toHaveBeenCalledOnce()
  expect(made).toEqual([one])
  expect(other).toBe(one)
  // The token is read at the handshake, so the refreshed one is sent and not the one that was
  // stored at first.
  expect(made[0]!.handshake()).toBe(localStorage.getItem('jwt'))
})

test('a refresh that never answers holds the connection back for 6 s', async () => {
  store(tokenFor(1, 5))
  refreshToken.mockReturnValue(new Promise(() => {}))
  const manager = new SocketManager()
  // Not awaited: the wait ends only when the clock moves, which happens further down.
  manager.initialize()
  await vi.advanceTimersByTimeAsync(5999)
  expect(made).toHaveLength(0)
  await vi.advanceTimersByTimeAsync(1)
  expect(made).toHaveLength(1)
  expect(await manager.readyPromise).toBe(made[0])
})

const android = { isNativePlatform: () => true, getPlatform: () => 'android' }
test.each<[string, () => unknown]>([
  ['nobody is signed in', () => localStorage.clear()],
  ['no API base is known', () => Object.assign(window.AppConfig!, { API_BASE_URL: '' })],
  ['the client library is missing', () => delete window.io],
  [
    'Android would block it',
    () => {
      // It takes all three: the Android shell, a page on https and an API base on http.
      window.Capacitor = android
      vi.stubGlobal('location', { protocol: 'https:' })
      window.AppConfig!.API_BASE_URL = 'http://api.test'
    },
  ],
])('no connection is tried when %s', async (_, spoil) => {
  // Stored before the spoiling, so that each case lacks just the one thing it names.
  store(tokenFor(1))
  spoil()
  const manager = new SocketManager()
  expect(await manager.initialize()).toBeNull()
  // Whoever waits for readyPromise gets null too, and isn't left hanging.
  expect(await manager.readyPromise).toBeNull()
  expect(made).toHaveLength(0)
})

test('somebody who signs out during the wait is not connected, and neither is a destroyed manager', async () => {
  // The short token makes initialize() wait for a refresh, and the end comes during that wait.
  // What held before it has to be looked at again afterwards.
  for (const end of [() => localStorage.clear(), (manager: SocketManager) => manager.destroy()]) {
    store(tokenFor(1, 5))
    const manager = new SocketManager()
    const connecting = manager.initialize()
    end(manager)
    expect(await connecting).toBeNull()
  }
  expect(made).toHaveLength(0)
})

test('a lost connection comes back as the same object, the heartbeat pauses meanwhile', async () => {
  const { manager, connection } = await connected()
  await vi.advanceTimersByTimeAsync(30_000)
  expect(connection.calls).toEqual(['heartbeat'])
  manager.setOffline(true)
  // Three more heartbeats would fall into these 90 s if being offline did not pause them.
  await vi.advanceTimersByTimeAsync(90_000)
  connection.arrive('disconnect', 'transport close')
  manager.setOffline(false)
  await vi.advanceTimersByTimeAsync(0)
  // It is on its way already: a second introduction would end it.
  expect(connection.calls).toEqual(['heartbeat'])
  expect(await manager.initialize()).toBe(connection)
  expect(made).toHaveLength(1)
  // After a long tunnel, the client would let seconds pass before its next attempt.
  Object.assign(connection, { io: { engine: { readyState: 'closed' } } })
  // The connection still counts as active, but its engine is closed. Ending it and connecting
  // again skips the library's delay.
  manager.setOffline(false)
  await vi.advanceTimersByTimeAsync(0)
  expect(connection.calls).toEqual(['heartbeat', 'disconnect', 'connect'])

  // Somebody has signed out.
  localStorage.clear()
  connection.connected = false
  connection.calls.length = 0
  manager.setOffline(false)
  await vi.advanceTimersByTimeAsync(0)
  expect(connection.calls).toEqual([])
})

test.each([
  ['another person, without events that still waited', tokenFor(2), []],
  ['the same person in a new session', tokenFor(1, 900, { sid: 'b' }), ['waiting']],
])('a sign-in as %s gets a handshake of its own', async (_, token, waiting) => {
  const { manager, connection } = await connected(tokenFor(1, 900, { sid: 'a' }))
  connection.sendBuffer.push('waiting')
  // A later expiry makes it a different token, but person and session are the same, so the
  // connection stays as it is.
  store(tokenFor(1, 1800, { sid: 'a' }))
  await manager.initialize()
  expect(connection.calls).toEqual([])
  store(token)
  await manager.initialize()
  expect(connection.calls).toEqual(['disconnect', 'connect'])
  // What person 1 had waiting must not go out under person 2. In a new session of the same person
  // it is still theirs, and is kept.
  expect(connection.sendBuffer).toEqual(waiting)
  expect(connection.handshake()).toBe(token)
})

test('a refused handshake is tried again with a fresh token, if there is one', async () => {
  const { connection } = await connected(tokenFor(1, 60))
  // An hour later, the token that had 60 s left has long run out.
  await vi.advanceTimersByTimeAsync(3_600_000)
  const session = { _unansweredAt: 0, getStoredToken: () => null }
  window.AuthUtils = session as unknown as AuthUtilsModule
  // Only the first refresh goes unanswered, which the new time in _unansweredAt tells. Later ones
  // fall back to a plain false, a refusal.
  refreshToken.mockImplementationOnce(async () => {
    session._unansweredAt = Date.now()
    return false
  })
  const getProfile = vi.fn()
  window.ProfileCache = { getProfile } as unknown as ProfileCacheModule
  connection.calls = []
  const refuse = () => {
    // After a refused handshake the client library does not try again by itself, so any connect in
    // calls comes from the manager.
    connection.active = false
    connection.arrive('connect_error', new Error('unauthorized'))
  }
  connection.arrive('disconnect', 'transport close')
  refuse()
  await vi.advanceTimersByTimeAsync(999)
  expect(connection.calls).toEqual([])
  await vi.advanceTimersByTimeAsync(1)
  // Splice returns the calls and empties the list, so the next check sees only what is new.
  expect(connection.calls.splice(0)).toEqual(['connect'])
  // The first refresh got no answer; the second is refused. Nobody shows the backend that token again.
  refuse()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(refreshToken).toHaveBeenCalledTimes(2)
  expect(connection.calls).toEqual([])
  // The session may have been ended by another device: that shows once something is asked for.
  expect(getProfile).toHaveBeenCalledOnce()
  // A new token in storage is enough: within 5 s the manager connects again without being asked.
  store(tokenFor(1, 900))
  await vi.advanceTimersByTimeAsync(5000)
  expect(connection.calls.splice(0)).toEqual(['connect'])
  refuse()
  // Signed out right after the refusal: without a token, no further attempt follows.
  localStorage.clear()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(connection.calls).toEqual([])
})
