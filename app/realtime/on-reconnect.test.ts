/*
 * Checks when the catch-up callback runs: not on a connect without a loss before it, and once
 * after a loss. `early` hears the disconnect itself, while `late` registers offline afterwards.
 */
import { expect, it, vi } from 'vitest'
import { onReconnect } from './on-reconnect.ts'
import { scriptedConnection } from './scripted-connection.ts'

it('catches up once after every loss, also one that came before somebody began', () => {
  const { connection, arrive } = scriptedConnection()
  vi.stubGlobal('GlobalSocketManager', { socket: connection })
  const [early, late] = [vi.fn(), vi.fn()]
  onReconnect(early)
  arrive('connect')
  expect(early).not.toHaveBeenCalled()

  const line = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  window.dispatchEvent(new Event('offline'))
  arrive('disconnect')
  onReconnect(late)
  line.mockReturnValue(true)
  window.dispatchEvent(new Event('online'))
  // The first connect clears the flag, so the second must call nobody.
  for (let n = 0; n < 2; n++) arrive('connect')
  expect([early, late].map(({ mock }) => mock.calls.length)).toEqual([1, 1])
})
