/*
 * Runs `standing` against a mocked session and a fake clock, through silence, return and departure
 * of the other side.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { standing } from './standing.ts'

const session = { update: vi.fn(), showScores: vi.fn(), finish: vi.fn() }
let scores: ReturnType<typeof standing>
beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  scores = standing(session)
  // Hearing their 1000 confirms the 900 sent before it. The 1400 is sent afterwards, so it is not
  // yet known to both.
  scores.update(900)
  scores.heardScore(1000)
  scores.update(1400)
})

test('while nothing is heard, the own score runs on; in the end both pages compare what both know', () => {
  scores.silent()
  scores.update(3000)
  expect(session.showScores).toHaveBeenLastCalledWith(3000, 1000)
  // Past the 24,000 ms of settling: the shown scores fall back to 900 and 1000, and the 5000 that
  // follows changes nothing.
  vi.advanceTimersByTime(24_500)
  scores.update(5000)
  expect(session.showScores).toHaveBeenLastCalledWith(900, 1000)
  expect(session.update).toHaveBeenLastCalledWith(1400)
  scores.finish(9000)
  expect(session.finish).not.toHaveBeenCalled()
  // The end was held back during the silence and is handed on now.
  scores.heard()
  expect(session.finish.mock.calls).toEqual([[9000]])
})

test('after a hole in the network the race goes on as before', () => {
  scores.silent()
  scores.joined()
  scores.update(5000)
  scores.finish(9000)
  expect(session.update).toHaveBeenLastCalledWith(5000)
  expect(session.finish.mock.calls).toEqual([[9000]])
})

test.each(['finished', 'left'] as const)('who has %s takes nothing from the own run', how => {
  scores[how]()
  scores.silent()
  scores.update(5000)
  scores.finish(9000)
  expect(session.showScores).not.toHaveBeenCalled()
  expect(session.finish.mock.calls).toEqual([[9000]])
})
