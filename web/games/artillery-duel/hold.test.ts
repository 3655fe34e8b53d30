/*
 * Holds a button down under fake timers and notes when the act runs, then lets go and sends two
 * kinds of click.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { holdable } from './hold.ts'

afterEach(() => void vi.useRealTimers())

test('a button that is held acts at once, after 300 ms and then ever faster, until it is let go', () => {
  vi.useFakeTimers()
  const button = document.createElement('button')
  const at: number[] = []
  const start = Date.now()
  holdable(button, () => at.push(Date.now() - start))
  button.dispatchEvent(new PointerEvent('pointerdown'))
  vi.advanceTimersByTime(3000)
  const gaps = at.slice(1).map((time, n) => time - at[n]!)
  expect(at[0]).toBe(0)
  // In tens of milliseconds, as the gaps are fractions: 300, then 220 * 0.82 = 180.4, then 147.9.
  expect(gaps.slice(0, 3).map(gap => Math.round(gap / 10))).toEqual([30, 18, 15])
  expect(gaps.at(-1)).toBe(45)

  button.dispatchEvent(new PointerEvent('pointerup'))
  const held = at.length
  vi.advanceTimersByTime(3000)
  // The click that a finger leaves behind is no second press; one by key is.
  button.dispatchEvent(new MouseEvent('click', { detail: 1 }))
  // Neither the 3 s after letting go nor the pointer's click may add anything.
  expect(at).toHaveLength(held)
  button.dispatchEvent(new MouseEvent('click', { detail: 0 }))
  expect(at).toHaveLength(held + 1)
})
