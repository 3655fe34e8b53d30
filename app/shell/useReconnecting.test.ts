/*
 * Checks when the notice of a lost connection appears, with fake timers around the patience of
 * 3500 ms. The steps build on each other, since the module keeps one timer and one late flag
 * throughout.
 */
import { expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { scriptedConnection } from '../realtime/scripted-connection.ts'
import { attachPending } from '../realtime/useSocket.ts'
import { signedIn } from '../session/check-auth.ts'
import { useReconnecting } from './useReconnecting.ts'

it('tells only of a connection that is missed for long', () => {
  vi.useFakeTimers()
  const { connection, arrive } = scriptedConnection()
  attachPending(connection)
  const { reconnecting } = useReconnecting()
  signedIn.value = true

  arrive('connect_error')
  // One millisecond short of the patience; the connect has to cancel the timer.
  vi.advanceTimersByTime(3499)
  arrive('connect')
  vi.advanceTimersByTime(10)
  expect(reconnecting.value).toBe(false)

  arrive('connect_error')
  vi.advanceTimersByTime(2000)
  arrive('connect_error')
  // A second failure doesn't start the wait anew: 2000 + 1500 reaches 3500 from the first one.
  vi.advanceTimersByTime(1500)
  expect(reconnecting.value).toBe(true)
  signedIn.value = false
  expect(reconnecting.value).toBe(false)
  // Signing out only hides the notice. The session's end clears the late flag, so the next sign-in
  // starts without it.
  tellSessionEnded()
  signedIn.value = true
  expect(reconnecting.value).toBe(false)

  // A try that came to nothing while nobody was signed in.
  arrive('connect_error')
  vi.advanceTimersByTime(3500)
  window.dispatchEvent(new CustomEvent('lu:login-success'))
  expect(reconnecting.value).toBe(false)

  vi.stubGlobal('ApiUtils', { isAuthHandoffInFlight: () => true })
  arrive('connect_error')
  vi.advanceTimersByTime(5000)
  expect(reconnecting.value).toBe(false)
  vi.useRealTimers()
})
