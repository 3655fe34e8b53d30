/*
 * Plays losses and returns of a connection to `useReconnect` and counts how often it catches up.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { FakeConnection } from './fake-connection.ts'
import { useReconnect } from './useReconnect.ts'

afterEach(() => {
  delete window.GlobalSocketManager
})

test('reads anew once after each loss, and not when the connection comes for the first time', () => {
  const socket = new FakeConnection()
  window.GlobalSocketManager = { socket } as unknown as typeof window.GlobalSocketManager
  const catchUp = vi.fn()
  const scope = effectScope()
  scope.run(() => useReconnect(catchUp))
  // Returns the running total, not the calls of one batch: 0, then 1, then still 1 after the scope
  // has stopped.
  const callsAfter = (...events: ('connect' | 'connect_error' | 'disconnect')[]) => {
    for (const event of events) socket.arrive(event)
    return catchUp.mock.calls.length
  }
  expect(callsAfter('connect')).toBe(0)
  // Two signs of loss in a row make one gap. The first `connect` catches up and clears it, so the
  // second finds nothing to do.
  expect(callsAfter('disconnect', 'connect_error', 'connect', 'connect')).toBe(1)
  scope.stop()
  expect(callsAfter('disconnect', 'connect')).toBe(1)
})
