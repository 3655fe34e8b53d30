/*
 * Drives the link through a fake connection and a faked clock, without a network or real waiting.
 * A test makes a link, lets it join, speaks as the backend through `hear`, moves the time on and
 * then looks at `sent` or at its own handlers. The bare import of multiplayer-link.ts is there for
 * its side effect: it puts the constructor on `window`, where newLink() takes it from. `wire` is
 * renewed before each test, so no listener or sent event carries over.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Connection, Listener } from '#core/globals/realtime.ts'
import './multiplayer-link.ts'

/** A connection that a test speaks through: `hear` is the backend's voice, `sent` what went out. */
function fakeConnection() {
  const listeners = new Map<string, Set<Listener<never>>>()
  const sent: [event: string, payload: Record<string, unknown>][] = []
  const connection = {
    connected: true as boolean,
    on: (event, listener) => listeners.set(event, (listeners.get(event) ?? new Set()).add(listener)),
    off: (event, listener) => listeners.get(event)?.delete(listener),
    emit: (event, payload) => sent.push([event, payload as Record<string, unknown>]),
    connect() {},
    disconnect() {},
  } satisfies Connection
  return {
    connection,
    sent,
    names: () => sent.map(([event]) => event),
    count: (event: string) => listeners.get(event)?.size ?? 0,
    hear: (event: string, payload?: unknown) => {
      // Goes over a copy, since a listener may add or remove others while it is being called.
      for (const listener of [...(listeners.get(event) ?? [])]) listener(payload as never)
    },
  }
}
type Fake = ReturnType<typeof fakeConnection>

let wire: Fake
const useWire = (connection: Connection | null) => {
  // The manager hands out whatever this call was given, so a test can take the connection away
  // with null and give it back later.
  window.GlobalSocketManager = { getSocket: () => connection } as typeof window.GlobalSocketManager
}
const newLink = (id = 'm1') => new window.MultiplayerLink!.MultiplayerLink(id)

beforeEach(() => {
  vi.useFakeTimers()
  wire = fakeConnection()
  useWire(wire.connection)
})
afterEach(() => vi.useRealTimers())

test('a silent opponent is reported once, and again only after a sign of life', () => {
  const link = newLink()
  const lost = vi.fn()
  link.onPeerDisconnected(lost)
  link.join()
  // Nobody was heard yet: they may still be loading the game.
  vi.advanceTimersByTime(60_000)
  expect(lost).not.toHaveBeenCalled()

  wire.hear('match_ping', { match_id: 'm1' })
  // Watched every 3 s: 3000 and 6000 ms of silence are not over the limit of 6000, 9000 is. The
  // remaining 21 s add no second report.
  vi.advanceTimersByTime(30_000)
  expect(lost).toHaveBeenCalledTimes(1)
  expect(lost.mock.calls[0]![0]).toMatchObject({ match_id: 'm1', reason: 'timeout' })
  expect(lost.mock.calls[0]![0].gap_ms).toBeGreaterThan(6000)
  // It may be this side that is out: another device of the same person was here, and has left.
  expect(wire.names().filter(name => name === 'match_join')).toHaveLength(2)

  wire.hear('match_score', { match_id: 'm1', score: 1 })
  vi.advanceTimersByTime(9000)
  expect(lost).toHaveBeenCalledTimes(2)
})

test('a silence of its own is told as such, and none of it is left when the connection is back', () => {
  const link = newLink()
  const [lost, up] = [vi.fn(), vi.fn()]
  link.onPeerDisconnected(lost)
  link.onConnection(up)
  link.join()
  wire.hear('match_ping', { match_id: 'm1' })
  wire.connection.connected = false
  // The change is told at the first check, after 3 s, and the silence at 9 s, with `offline` as
  // its reason.
  vi.advanceTimersByTime(30_000)
  expect([up.mock.calls, lost.mock.calls.map(([event]) => event.reason)]).toEqual([[[false]], ['offline']])
  wire.connection.connected = true
  // The check at 33 s sees the connection back and starts the silence at 0, so at 36 s the gap is
  // 3000 and not 36,000.
  vi.advanceTimersByTime(6000)
  expect([up.mock.calls, lost.mock.calls.length]).toEqual([[[false], [true]], 1])
  // At 42 s the gap is 9000 again, this time with the line up, hence `timeout`.
  vi.advanceTimersByTime(6000)
  expect(lost.mock.calls.map(([event]) => event.reason)).toEqual(['offline', 'timeout'])
})

test('joins again after every reconnect, until it has left', () => {
  const link = newLink()
  link.join()
  wire.hear('connect')
  expect(wire.names()).toEqual(['match_join', 'match_join'])
  link.leave()
  wire.hear('connect')
  expect(wire.names().at(-1)).toBe('match_leave')
  expect(wire.count('connect')).toBe(0)
  link.join()
  wire.hear('connect')
  expect(wire.names().slice(-2)).toEqual(['match_join', 'match_join'])
})

test('leaving while it still looks for a connection ends the search', () => {
  useWire(null)
  const link = newLink()
  link.join()
  link.leave()
  useWire(wire.connection)
  // The search tries every 400 ms, so 5 s would have found the connection many times over.
  vi.advanceTimersByTime(5000)
  expect(wire.sent).toEqual([])
})

test('a new link takes the place of the old one on the shared connection, beside the listeners of others', () => {
  const others = vi.fn()
  wire.connection.on('match_input', others)
  const old = newLink()
  const heard = vi.fn()
  old.onPeerInput(heard)
  old.join()
  const next = newLink()
  next.onPeerInput(heard)
  next.join()
  // Both links have the same id and the same handler, so a second call would mean that the old one
  // still listens.
  wire.hear('match_input', { match_id: 'm1', action: 'hop' })
  expect(heard).toHaveBeenCalledTimes(1)
  expect(others).toHaveBeenCalledTimes(1)
  // Ids are compared as they came.
  wire.hear('match_input', { match_id: 1, action: 'hop' })
  wire.hear('match_input')
  expect(heard).toHaveBeenCalledTimes(1)
})

test('sends are dropped without a word while there is nothing to send through', () => {
  const link = newLink()
  link.sendInput('hop')
  link.join()
  wire.connection.connected = false
  link.sendScore(3)
  // Two pings fall due in this time and are dropped as well, which is why none shows up in `sent`.
  vi.advanceTimersByTime(4000)
  wire.connection.connected = true
  link.sendInput('hop')
  expect(wire.sent).toEqual([
    ['match_join', { match_id: 'm1' }],
    ['match_input', { match_id: 'm1', action: 'hop', payload: null }],
  ])
})

test('a handler that fails leaves the others their turn', () => {
  const told = vi.spyOn(console, 'error').mockImplementation(() => {})
  const link = newLink()
  const heard = vi.fn()
  link.onPeerPing(() => {
    throw new Error('mine')
  })
  link.onPeerPing(heard)
  link.join()
  wire.hear('match_ping', { match_id: 'm1' })
  expect(heard).toHaveBeenCalled()
  expect(told.mock.calls[0]![0]).toBe('[MultiplayerLink] handler error')
})
