import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { useConnectionState } from './useConnectionState.ts'

const isOnline = ref(true)
vi.mock('../native/network.ts', () => ({ useNetwork: () => ({ isOnline, connectionType: ref('wifi') }) }))
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('follows the network and a connection that is made later', () => {
  const manager = { socket: null as unknown, readyPromise: new Promise(() => {}) }
  vi.stubGlobal('GlobalSocketManager', manager)
  const { label, detail, isConnected } = useConnectionState()
  expect([label.value, detail.value, isConnected.value]).toEqual(['Connected', '', true])

  const listeners: Record<string, () => void> = {}
  const on = vi.fn((event: string, listener: () => void) => (listeners[event] = listener))
  manager.socket = { connected: false, on }
  vi.advanceTimersByTime(2000)
  expect([label.value, detail.value]).toEqual(['Reconnecting', 'Live updates are catching up.'])
  listeners.connect!()
  expect(label.value).toBe('Connected')
  vi.advanceTimersByTime(10_000)
  expect(on).toHaveBeenCalledTimes(2)

  isOnline.value = false
  expect([label.value, isConnected.value]).toEqual(['Offline', false])
})
