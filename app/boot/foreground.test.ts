import { expect, test, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'
import { call } from '../calls/state.ts'
import { useForeground } from './useForeground.ts'

const phone = vi.hoisted(() => ({ move: (_isActive: boolean) => {}, disconnect: vi.fn() }))
vi.mock('../native/phone.ts', () => ({ isNative: () => true, platform: () => 'ios', hasPlugin: () => false }))
vi.mock('../native/app-state.ts', () => ({
  onAppState: (listener: typeof phone.move) => {
    phone.move = listener
    return () => {}
  },
}))
vi.mock('../realtime/bridge.ts', () => ({ connect: async () => {} }))
vi.mock('../realtime/useSocket.ts', () => ({
  // On its way: it would stand a moment later.
  useSocket: () => ({ isConnected: () => false, getSocket: () => ({ socket: phone }) }),
}))

test('a call keeps the connection of an app in the background, for as long as it lasts', async () => {
  const scope = effectScope()
  scope.run(useForeground)
  call.callState = 'connected'
  phone.move(false)
  await nextTick()
  expect(phone.disconnect).not.toHaveBeenCalled()
  call.callState = 'idle'
  await nextTick()
  expect(phone.disconnect).toHaveBeenCalledTimes(1)

  phone.move(true)
  call.callState = 'connected'
  await nextTick()
  call.callState = 'idle'
  await nextTick()
  expect(phone.disconnect).toHaveBeenCalledTimes(1)
  scope.stop()
})
