/*
 * Checks the threshold of 24 on either axis, and that a tie counts as vertical.
 */
import { expect, test } from 'vitest'
import { DOWN, LEFT, RIGHT, UP } from './move.ts'
import { swipeOf } from './swipe.ts'

test.each([
  [23, 23, undefined],
  [24, 5, RIGHT],
  [-30, 29, LEFT],
  [0, -24, UP],
  [25, 25, DOWN],
])('a finger that has moved by %d, %d', (dx, dy, direction) => {
  expect(swipeOf(dx, dy)).toBe(direction)
})
