/*
 * Checks on fake timers that a second match waits until the first has been closed and its
 * transition is over.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useMatchCelebration } from './useMatchCelebration.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('tells of every match, one after the other', () => {
  const { visible, matchData, showCelebration, hideCelebration } = useMatchCelebration()
  const seen = () => [visible.value, matchData.value?.theirName]
  showCelebration({ theirId: 'a', theirName: 'Ana' })
  showCelebration({ theirId: 'b', theirName: 'Ben' })
  expect(seen()).toEqual([true, 'Ana'])
  hideCelebration()
  // At 399 ms Ana's name still stands for the closing transition; the 400th clears it and shows
  // Ben.
  vi.advanceTimersByTime(399)
  expect(seen()).toEqual([false, 'Ana'])
  vi.advanceTimersByTime(1)
  expect(seen()).toEqual([true, 'Ben'])
  hideCelebration()
  vi.advanceTimersByTime(400)
  expect(seen()).toEqual([false, undefined])
})
