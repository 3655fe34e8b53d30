/*
 * Checks that `useSocketEvent` follows the life of its scope, with bare effect scopes in place of
 * components. The connection is handed over by resolving `readyPromise` by hand.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { FakeConnection } from './fake-connection.ts'
import { SocketManager } from './manager.ts'
import { useSocketEvent } from './use-socket-event.ts'

afterEach(() => {
  delete window.GlobalSocketManager
})

test('a component hears what comes while it is there, and nothing when it left before the connection came', async () => {
  const manager = new SocketManager()
  window.GlobalSocketManager = manager
  const [stays, leaves] = [vi.fn(), vi.fn()]
  const [there, gone] = [effectScope(), effectScope()]
  there.run(() => useSocketEvent('user_typing', stays))
  gone.run(() => useSocketEvent('user_typing', leaves))
  // Stopped while the promise is still open: there is no connection to take the listener off, so
  // it must never be put on.
  gone.stop()

  const connection = new FakeConnection()
  manager._readyResolve(connection)
  // The composable's `then` was registered earlier on the same promise, so its listener is in
  // place when this resumes.
  await manager.readyPromise
  connection.arrive('user_typing', { user_id: 2 })
  there.stop()
  connection.arrive('user_typing', { user_id: 2 })
  expect([stays.mock.calls, leaves.mock.calls]).toEqual([[[{ user_id: 2 }]], []])
})
