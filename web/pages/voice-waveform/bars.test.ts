/*
 * Checks number, place and size of the bars for one loud level among silent ones.
 */
import { expect, test } from 'vitest'
import { barsOf } from './bars.ts'

test('bars stand about the middle and never vanish', () => {
  // Bar 99 of 100 reads level floor(0.99 * 128) = 126, the loud one. It reaches 42 each way from
  // the middle at 50, hence y 8 and height 84.
  const levels = Array.from({ length: 128 }, (_, bin) => (bin === 126 ? 255 : 0))
  const bars = barsOf(levels, 300, 100)
  expect(bars).toHaveLength(100)
  expect(bars[0]).toEqual({ x: 0, y: 48, width: 2, height: 4 })
  expect(bars[99]).toMatchObject({ x: 297, y: 8, height: 84 })
})
