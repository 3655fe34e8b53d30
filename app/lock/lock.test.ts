/*
 * Runs the app lock against a secure store held in memory, with fake clocks. `start` imports the
 * module anew, so its state is read from storage as at a launch, while `store` and `localStorage`
 * last from one start to the next within a test. `move` sends the event by which the lock learns
 * that the app went away or came back.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

/**
 * Hoisted along with the mocks, whose factory uses it.
 */
const store = vi.hoisted(() => ({ kept: new Map<string, string>(), fails: false }))
vi.mock('../session/useSecureStorage.ts', () => ({
  useSecureStorage: () => ({
    getItem: async (key: string) => store.kept.get(key) ?? null,
    setItem: async (key: string, value: string) => {
      if (store.fails) throw new Error('The store is closed')
      store.kept.set(key, value)
    },
  }),
}))
vi.mock('../boot/router.ts', () => ({ router: { afterEach: vi.fn() } }))

/** The lock as a new start of the app finds it. */
async function start() {
  vi.resetModules()
  const lock = (await import('./useAppLock.ts')).useAppLock()
  await lock.init()
  return lock
}
const move = (isActive: boolean) =>
  window.dispatchEvent(new CustomEvent('lu:app-state-change', { detail: { isActive } }))

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  store.kept.clear()
  store.fails = false
  localStorage.setItem('jwt', 'token')
})
afterEach(() => void vi.useRealTimers())

test('the choice outlives the web view’s storage, and can be taken back', async () => {
  const { setEnabled, isLocked } = await start()
  await setEnabled(true)
  expect(isLocked.value).toBe(false)
  // Only the web view's copy goes; the mirror in the secure store turns the choice on again and
  // locks.
  localStorage.removeItem('lu_app_lock_enabled')
  const next = await start()
  expect([next.enabled.value, next.isLocked.value]).toEqual([true, true])
  await next.setEnabled(false)
  expect((await start()).enabled.value).toBe(false)
})

test('a phone that cannot keep the choice changes nothing', async () => {
  const { setEnabled, enabled } = await start()
  // The secure store is written first, so its failure leaves both the flag and the local copy as
  // they were.
  store.fails = true
  await expect(setEnabled(true)).rejects.toThrow('closed')
  expect([enabled.value, localStorage.getItem('lu_app_lock_enabled')]).toEqual([false, null])
})

// Exactly 30 seconds away is still allowed; one millisecond more locks.
test.each([
  [30_000, 'token', false],
  [30_001, 'token', true],
  [30_001, '', false],
])('after %i ms away with the token "%s", locked: %s', async (ms, token, locked) => {
  const { setEnabled, isLocked } = await start()
  await setEnabled(true)
  localStorage.setItem('jwt', token)
  move(false)
  vi.advanceTimersByTime(ms)
  move(true)
  expect(isLocked.value).toBe(locked)
})

test('a clock that is set back opens nothing', async () => {
  const { setEnabled, isLocked } = await start()
  await setEnabled(true)
  const left = Date.now()
  move(false)
  vi.advanceTimersByTime(600_000)
  // By the clock only 10 seconds have passed, which is neither negative nor over the limit. The
  // 600 seconds of `performance.now()` are what locks.
  vi.setSystemTime(left + 10_000)
  move(true)
  expect(isLocked.value).toBe(true)
})
