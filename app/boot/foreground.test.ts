/*
 * Checks when an app in the background drops its socket connection. The fakes expose the levers:
 * `phone.move` plays the change between foreground and background, `connected` the socket's state,
 * and `call.callState` a running call. Each test runs `useForeground` in a scope of its own and
 * stops it, so that its watchers don't react in the next one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'
import { call } from '../calls/state.ts'
import { useForeground } from './useForeground.ts'

/**
 * Hoisted because the mock factories are lifted above ordinary constants and need it.
 */
const phone = vi.hoisted(() => ({
  kind: 'ios',
  move: (_isActive: boolean) => {},
  disconnect: vi.fn(),
}))
vi.mock('../native/phone.ts', () => ({
  isNative: () => true,
  platform: () => phone.kind,
  hasPlugin: () => false,
}))
vi.mock('../native/app-state.ts', () => ({
  onAppState: (listener: typeof phone.move) => {
    // Keeps the listener that `useForeground` registers, so calling `phone.move(false)` sends the
    // app to the background.
    phone.move = listener
    return () => {}
  },
}))
vi.mock('../realtime/bridge.ts', () => ({ connect: async () => {} }))
const connected = await vi.hoisted(async () => (await import('vue')).ref(false))
vi.mock('../realtime/useSocket.ts', () => ({
  // On its way: it would stand a moment later.
  useSocket: () => ({
    on: () => {},
    connected,
    isConnected: () => false,
    getSocket: () => ({ socket: phone }),
  }),
}))

beforeEach(() => {
  phone.disconnect.mockClear()
})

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
  // Still the one from before: a call that ends while the app is in the foreground drops nothing.
  expect(phone.disconnect).toHaveBeenCalledTimes(1)
  scope.stop()
})

test.each([
  // Another network, perhaps: the person would count as online, and get no pushes.
  ['android', 1],
  // A call woke the app.
  ['ios', 0],
])('a connection that returns to an app in the background: %s', async (kind, dropped) => {
  phone.kind = kind
  const scope = effectScope()
  scope.run(useForeground)
  connected.value = false
  phone.move(false)
  // Going to the background may itself disconnect. Clearing the count here leaves only what the
  // returning connection causes.
  phone.disconnect.mockClear()
  connected.value = true
  await nextTick()
  expect(phone.disconnect).toHaveBeenCalledTimes(dropped)
  scope.stop()
})
