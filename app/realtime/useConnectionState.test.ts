/*
 * Checks the banner's words and flags against a stubbed network and a scripted connection. With
 * neither a manager nor a socket the state reads as connected.
 */
import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { scriptedConnection } from './scripted-connection.ts'
import { useConnectionState } from './useConnectionState.ts'
import { attachPending } from './useSocket.ts'

const isOnline = ref(true)
vi.mock('../native/network.ts', () => ({ useNetwork: () => ({ isOnline, connectionType: ref('wifi') }) }))

it('follows the network and a connection that is made later', () => {
  const { label, detail, isConnected } = useConnectionState()
  expect([label.value, detail.value, isConnected.value]).toEqual(['Connected', '', true])

  const { connection, arrive } = scriptedConnection()
  // The listeners of `useConnectionState` have waited until now; without this step the events
  // below would reach nobody.
  attachPending(connection)
  arrive('connect_error')
  expect([label.value, detail.value]).toEqual(['Reconnecting', 'Live updates are catching up.'])
  arrive('connect')
  expect(label.value).toBe('Connected')

  isOnline.value = false
  expect([label.value, isConnected.value]).toEqual(['Offline', false])
})
