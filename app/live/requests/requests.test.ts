/*
 * Steps a fake clock through the queue of pop-ins and checks who is shown just before and just
 * after a change. One run covers the timed change, a dismissal and the pause that `view` makes.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { useRequestQueue } from './useRequestQueue.ts'

const scope = effectScope()
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('shows requests one after the other, and waits while a sheet opens', () => {
  const { current, enqueue, dismiss, view } = scope.run(useRequestQueue)!
  const ask = (name: string) =>
    enqueue({ sender_nickname: name, request: { sender_profile_secure_id: name } as never })
  const shown = () => current.value?.sender_nickname
  for (const name of ['Ben', 'Eve', 'Kim', 'Leo']) ask(name)
  vi.advanceTimersByTime(4999)
  expect(shown()).toBe('Ben')
  vi.advanceTimersByTime(1)
  expect(shown()).toBe('Eve')
  dismiss()
  expect(shown()).toBe('Kim')
  // The time of the one before doesn't count for it.
  vi.advanceTimersByTime(4999)
  expect(view()?.sender_profile_secure_id).toBe('Kim')
  // Mia comes while nothing is shown, but the pause holds her back, and Leo goes first when the
  // 300 ms are over.
  ask('Mia')
  vi.advanceTimersByTime(299)
  expect(shown()).toBeUndefined()
  vi.advanceTimersByTime(1)
  expect(shown()).toBe('Leo')
  // Leo fills the first 5000 ms and Mia the rest.
  vi.advanceTimersByTime(10_000)
  expect(shown()).toBeUndefined()
})
