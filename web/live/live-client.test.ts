/*
 * Drives a `LiveClient` with a fake connection and fake timers, and checks what its callbacks
 * report. Each callback adds one word to `told`, so an expectation covers the order of the reports
 * and how often they came. Importing the module is enough, since it puts the class on `window`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { FakeConnection } from '#web/realtime/fake-connection.ts'
import './live-client.ts'

let connection: FakeConnection
let told: string[]

beforeEach(() => {
  vi.useFakeTimers()
  connection = new FakeConnection()
  connection.connected = true
  vi.stubGlobal('GlobalSocketManager', { socket: connection })
  told = []
})
afterEach(() => vi.useRealTimers())

function watchOver(session: number | string, peer?: RTCPeerConnection) {
  const watch = new window.LiveClient!({
    onReconnecting: () => told.push('lost'),
    onReconnected: () => told.push('back'),
    onAutoResume: reason => told.push(reason),
    onLowLatency: isPoor => told.push(isPoor ? 'poor' : 'fine'),
  })
  watch.start(session, peer)
  return watch
}

it('ends the view after 15 seconds without a connection, not earlier, and once', () => {
  watchOver('42')
  connection.arrive('connect')
  connection.arrive('disconnect')
  vi.advanceTimersByTime(14_000)
  // Still the same loss: the 15 seconds run on from the first disconnect, and nothing is told
  // twice.
  connection.arrive('disconnect')
  connection.arrive('connect')
  vi.advanceTimersByTime(20_000)
  expect(told.splice(0)).toEqual(['lost', 'back'])
  connection.arrive('disconnect')
  vi.advanceTimersByTime(14_000)
  connection.arrive('disconnect')
  vi.advanceTimersByTime(60_000)
  connection.arrive('connect')
  expect(told).toEqual(['lost', 'Stream Ended'])
})

it('notices what nobody told: a connection that is down, comes late or comes back', () => {
  connection.connected = false
  watchOver(42)
  // No event arrives here, so the heartbeat at 5 seconds is what finds the state of the
  // connection.
  vi.advanceTimersByTime(5000)
  connection.connected = true
  vi.advanceTimersByTime(5000)
  expect(told.splice(0)).toEqual(['lost', 'back'])
  const late = new FakeConnection()
  late.connected = true
  vi.stubGlobal('GlobalSocketManager', { socket: late })
  vi.advanceTimersByTime(5000)
  // The heartbeat has moved on to the new connection, so the old one is no longer heard.
  connection.arrive('disconnect')
  expect(told).toEqual([])
  late.arrive('disconnect')
  expect(told).toEqual(['lost'])
})

it('hears the end of its own session only, and nothing after it was destroyed', () => {
  watchOver('42')
  for (const payload of [undefined, {}, { session_id: 7 }]) connection.arrive('live:session_ended', payload)
  expect(told).toEqual([])
  connection.arrive('live:session_ended', { session_id: 42 })
  const watch = watchOver(42)
  connection.arrive('disconnect')
  watch.destroy()
  // Destroying twice does no harm, and the countdown that the loss began is gone with the first.
  watch.destroy()
  connection.arrive('live:session_ended', { session_id: 42 })
  vi.advanceTimersByTime(60_000)
  expect(told).toEqual(['Stream Ended', 'lost'])
})

// Both limits themselves still pass: 5 lost of 100 is 0.05 and fine, 6 of 100 is poor.
it.each([
  [{ jitter: 0.06 }, 'poor'],
  [{ jitter: 0.05 }, 'fine'],
  [{ packetsLost: 6, packetsReceived: 94 }, 'poor'],
  [{ packetsLost: 5, packetsReceived: 95 }, 'fine'],
  [{ kind: 'audio', jitter: 1 }, 'fine'],
  [{ type: 'outbound-rtp', jitter: 1 }, 'fine'],
])('a video with %o arrives %s', async (entry, verdict) => {
  const report = new Map([['a', { type: 'inbound-rtp', kind: 'video', ...entry }]])
  const peer = { connectionState: 'connected', getStats: async () => report }
  watchOver(1, peer as unknown as RTCPeerConnection)
  // The async variant lets the promise of `getStats` settle before the comparison.
  await vi.advanceTimersByTimeAsync(5000)
  expect(told).toEqual([verdict])
})
