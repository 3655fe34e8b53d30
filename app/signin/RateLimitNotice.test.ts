/*
 * Checks the countdown against a fake clock that the test can also move by hand.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import RateLimitNotice from './RateLimitNotice.vue'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2025, 1, 3, 9, 30) }))
afterEach(() => void vi.useRealTimers())

test('a pause counts by the clock, also through a sleep', async () => {
  const notice = mount(RateLimitNotice, { props: { retryAfterSeconds: 90.2 } })
  // 90.2 seconds are rounded up to 91.
  expect(notice.text()).toContain('Try again in 1:31')
  await vi.advanceTimersByTimeAsync(2000)
  expect(notice.text()).toContain('Try again in 1:29')
  // Moves the clock without running timers, as a sleeping device does; the ticks after it may
  // report the end only once.
  vi.setSystemTime(Date.now() + 3_600_000)
  await vi.advanceTimersByTimeAsync(3000)
  expect(notice.emitted('expired')).toHaveLength(1)
  expect(mount(RateLimitNotice, { props: { retryAfterSeconds: -3 } }).text()).toContain('Try again in 1:00')
})
