/*
 * Checks on fake timers that a second gift is dropped while the first one shows, and that the
 * first is gone 4000 ms after its trigger.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useGiftCascade } from './useGiftCascade.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('shows one rain of gifts at a time, for exactly four seconds', () => {
  const { isVisible, cascadeData, trigger } = useGiftCascade()
  trigger({ item_emoji: '🦄', message: 'first' })
  vi.advanceTimersByTime(3999)
  // At 3999 ms this neither replaces the first gift nor prolongs it.
  trigger({ item_emoji: '🔥', message: 'second' })
  expect(cascadeData.value?.message).toBe('first')
  vi.advanceTimersByTime(1)
  expect([isVisible.value, cascadeData.value]).toEqual([false, null])
})
