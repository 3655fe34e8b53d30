/*
 * Checks how `steering` turns fingers, mouse and keys into one `input`, on a screen 400 wide. The
 * object is changed in place, so each test reads it after every step.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Input } from './race.ts'
import { steering } from './steering.ts'

let input: Input
let hands: ReturnType<typeof steering>
beforeEach(() => {
  input = { steer: 0, nitro: false }
  hands = steering(input, () => 400)
})

test('the first finger steers, every further one boosts', () => {
  // Full lock is 0.22 * 400 = 88 from the middle at 200, so 244 gives 44 / 88 = 0.5.
  hands.touch(1, 244)
  expect(input).toEqual({ steer: 0.5, nitro: false })
  hands.touch(2, 20)
  // Moving a boosting finger leaves the wheel alone.
  hands.drag(2, 10)
  expect(input).toEqual({ steer: 0.5, nitro: true })
  // (40 - 200) / 88 is about -1.8 and is held at -1.
  hands.drag(1, 40)
  expect(input.steer).toBe(-1)
  hands.lift(1)
  expect(input).toEqual({ steer: 0, nitro: true })
  // The next one takes the wheel, though the second is still there.
  hands.touch(3, 400)
  expect(input).toEqual({ steer: 1, nitro: true })
  hands.lift(2)
  expect(input.nitro).toBe(false)
})

test('rolling from one key to the other never lets go of the wheel', () => {
  hands.key('ArrowLeft', true)
  hands.key('D', true)
  expect(input.steer).toBe(1)
  hands.key('ArrowLeft', false)
  expect(input.steer).toBe(1)
  // Shift changes what the key is called.
  hands.key('Shift', true)
  // Pressed as D and let go as d: both must mean the same key, or it would stay held.
  hands.key('d', false)
  expect(input).toEqual({ steer: 0, nitro: true })
  expect(hands.key('x', true)).toBe(false)
})

test('a resting mouse does not steer between two keys', () => {
  hands.setSteerFromX(390)
  expect(input.steer).toBe(1)
  hands.key('a', true)
  hands.key('a', false)
  expect(input.steer).toBe(0)
})

test('everything is let go when the window loses it', () => {
  hands.touch(1, 300)
  hands.hold('button', true)
  hands.key(' ', true)
  hands.key('a', true)
  hands.release()
  expect(input).toEqual({ steer: 0, nitro: false })
})
