/*
 * Checks `useSocketEvent` against a real `SocketManager` that starts with nobody signed in and
 * connects later. Scopes stand in for components that stay, leave early or come late.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import type { AppConfigRecord } from '#core/globals/session.ts'
import { FakeConnection, tokenFor } from './fake-connection.ts'
import { SocketManager } from './manager.ts'
import { useSocketEvent } from './useSocketEvent.ts'

afterEach(() => {
  delete window.GlobalSocketManager
  delete window.io
})

test('a component hears what comes while it is there, also when somebody signs in later, and nothing after it has gone', async () => {
  const connection = new FakeConnection()
  window.io = () => connection
  window.AppConfig = { API_BASE_URL: 'https://api.test' } as AppConfigRecord
  vi.spyOn(console, 'log').mockReturnValue()
  const manager = new SocketManager()
  window.GlobalSocketManager = manager
  // Without a stored token this settles `readyPromise` with null, and a promise settles only once.
  // Whoever waits from here on has to learn of the connection in another way, such as the
  // `lu:connection-made` event.
  expect(await manager.initialize()).toBeNull()

  const [stays, leaves, comes] = [vi.fn(), vi.fn(), vi.fn()]
  const [there, gone, late] = [effectScope(), effectScope(), effectScope()]
  there.run(() => useSocketEvent('user_typing', stays))
  gone.run(() => useSocketEvent('user_typing', leaves))
  gone.stop()
  localStorage.setItem('jwt', tokenFor(1))
  await manager.initialize()
  // This one comes when the connection already exists, so no later announcement can be what it
  // relies on.
  late.run(() => useSocketEvent('user_typing', comes))
  connection.arrive('user_typing', { user_id: 2 })
  there.stop()
  late.stop()
  // Both scopes have stopped, so the second event must add no call: one each for `stays` and
  // `comes`, none for `leaves`.
  connection.arrive('user_typing', { user_id: 2 })
  expect([stays, leaves, comes].map(heard => heard.mock.calls)).toEqual([
    [[{ user_id: 2 }]],
    [],
    [[{ user_id: 2 }]],
  ])
})
