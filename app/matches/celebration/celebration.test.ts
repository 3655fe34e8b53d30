import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useMatchCelebration } from './useMatchCelebration.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('keeps a new match that follows right after the last one was closed', () => {
  const { matchData, showCelebration, hideCelebration } = useMatchCelebration()
  showCelebration({ theirId: 'a', theirName: 'Ana' })
  hideCelebration()
  expect(matchData.value?.theirName).toBe('Ana')
  vi.advanceTimersByTime(399)
  showCelebration({ theirId: 'b', theirName: 'Ben' })
  vi.advanceTimersByTime(1000)
  expect(matchData.value?.theirName).toBe('Ben')
})
